import { stripCompanyForm } from '@/lib/format/names';
import type { RowTest } from '@/lib/lists/rowTests';
import { sendingVehicle } from '@/lib/sendings/sendingModel';
import { firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { deepText, searchPattern } from '@/lib/wire/searchText';

export const DOCUMENT_NUMBER_KEYS = ['Number', 'number', 'Номер', 'N'];
export const DOCUMENT_CUSTOMER_KEYS = ['Customer', 'customer', 'Контрагент', 'Contractor', 'Organization'];

const lineTexts = ({ List }: WireRecord): string[] =>
  Array.isArray(List) ? List.filter(isRecord).map((line) => firstText(line, ['Operation', 'Name'])) : [];

export const invoiceSearchText = rememberObjects((invoice: WireRecord) =>
  [
    firstText(invoice, DOCUMENT_NUMBER_KEYS),
    stripCompanyForm(firstText(invoice, DOCUMENT_CUSTOMER_KEYS)),
    firstText(invoice, ['DateDoc', 'Date', 'date', 'Дата']),
    firstText(invoice, ['SumDoc', 'Sum', 'sum', 'Сумма', 'Amount']),
    ...lineTexts(invoice),
  ].join(' '),
);

export const actSearchText = rememberObjects((act: WireRecord) =>
  [
    firstText(act, ['Number', 'number']),
    firstText(act, ['Invoice', 'invoice', 'Счёт']),
    stripCompanyForm(firstText(act, DOCUMENT_CUSTOMER_KEYS)),
    firstText(act, ['DateDoc', 'Date', 'date']),
    firstText(act, ['SumDoc', 'Sum', 'sum']),
    ...lineTexts(act),
  ].join(' '),
);

/** An order or a sending with everything inside it: parcels, goods, comments. Its vehicle also as it is shown. */
export const orderSearchText = rememberObjects((order: WireRecord) => `${deepText(order, 8)} ${sendingVehicle(order)}`);

/** Passes rows in which the typed text occurs; null when nothing is typed. */
export function documentSearchTest(
  searchText: string | undefined,
  textOf: (row: WireRecord) => string,
): RowTest<WireRecord> | null {
  if (!searchText?.trim()) return null;
  const pattern = searchPattern(searchText);
  return (row) => pattern.test(textOf(row));
}
