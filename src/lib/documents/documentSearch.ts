import { formatRub } from '@/lib/format/money';
import { stripCompanyForm } from '@/lib/format/names';
import type { RowTest } from '@/lib/lists/rowTests';
import { invoiceSum } from '@/lib/payments/invoiceFields';
import { sendingVehicle } from '@/lib/sendings/sendingModel';
import { firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { deepText, searchPattern } from '@/lib/wire/searchText';

export const DOCUMENT_NUMBER_KEYS = ['Number', 'number', 'Номер', 'N'];
export const DOCUMENT_CUSTOMER_KEYS = ['Customer', 'customer', 'Контрагент', 'Contractor', 'Organization'];

const lineTexts = ({ List }: WireRecord): string[] =>
  Array.isArray(List) ? List.filter(isRecord).map((line) => firstText(line, ['Operation', 'Name'])) : [];

/** Days also as the screens write them. */
const withShownDays = (text: string): string => text.replace(/(\d{4})-(\d{2})-(\d{2})/g, '$& $3.$2.$1');

export const invoiceSearchText = rememberObjects((invoice: WireRecord) => {
  const sum = invoiceSum(invoice);
  const texts = [
    firstText(invoice, DOCUMENT_NUMBER_KEYS),
    stripCompanyForm(firstText(invoice, DOCUMENT_CUSTOMER_KEYS)),
    firstText(invoice, ['DateDoc', 'Date', 'date', 'Дата']),
    // Without blanks, as on the cards and as in the tables.
    sum,
    formatRub(sum),
    formatRub(sum, true),
    ...lineTexts(invoice),
  ];
  return withShownDays(texts.join(' '));
});

export const actSearchText = rememberObjects(
  (act: WireRecord) => `${firstText(act, ['Invoice', 'invoice', 'Счёт'])} ${invoiceSearchText(act)}`,
);

/** An order or a sending with everything inside it: parcels, goods, comments. Its vehicle also as it is shown. */
export const orderSearchText = rememberObjects((order: WireRecord) =>
  withShownDays(`${deepText(order, 8)} ${sendingVehicle(order)}`),
);

/** Passes rows in which the typed text occurs; null when nothing is typed. */
export function documentSearchTest(
  searchText: string | undefined,
  textOf: (row: WireRecord) => string,
): RowTest<WireRecord> | null {
  if (!searchText?.trim()) return null;
  const pattern = searchPattern(searchText);
  return (row) => pattern.test(textOf(row));
}
