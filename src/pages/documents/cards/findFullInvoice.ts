/*
 * Narrows the invoices loaded for one year down to the one that a reference means. Rows pass when
 * number, year and customer agree, and `closestInvoices` then chooses among them. The finder turns
 * none, several or a row without its lines into an error for the user. The filter also serves
 * alone, to learn whether a year has a candidate before settling on it.
 */
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { closestInvoices, haveSameCustomer } from '@/lib/documents/actInvoice';
import { asText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';

const SEVERAL_TEXT =
  'Найдено несколько счетов с этим номером. Откройте нужный счёт в разделе «Счета» по дате и заказчику.';
const WITHOUT_LINES_TEXT = 'Сервер вернул счёт без подробностей. Обновите данные и повторите загрузку.';

const invoiceNumberKey = (row: WireRecord): string => {
  const number = asText(firstPresent(row, ['Number', 'number']));
  return number && cargoNumberKey(number).toUpperCase();
};

/** The invoices of that year which a reference may mean. */
export function invoicesLike(
  reference: WireRecord,
  invoices: readonly WireRecord[],
  year: string,
): readonly WireRecord[] {
  const number = invoiceNumberKey(reference);
  // A reference without a number matches nothing; otherwise its empty key would equal that of an
  // invoice without one.
  const alike = invoices.filter(
    (invoice) =>
      number !== '' &&
      invoiceNumberKey(invoice) === number &&
      firstText(invoice, ['DateDoc', 'Date', 'date']).startsWith(year) &&
      haveSameCustomer(reference, invoice),
  );
  return closestInvoices(reference, alike);
}

/** The one invoice that the reference means, with its lines; throws with a text for the user. */
export function findFullInvoice(invoices: readonly WireRecord[], reference: WireRecord, year: string): WireRecord {
  // Two places are enough to tell none, one and several apart.
  const [invoice, another] = invoicesLike(reference, invoices, year);
  if (!invoice) {
    throw new Error(`Счёт за ${year} год не найден среди доступных документов. Проверьте период и доступ к заказчику.`);
  }
  if (another) throw new Error(SEVERAL_TEXT);
  if (!Array.isArray(invoice.List)) throw new Error(WITHOUT_LINES_TEXT);
  return invoice;
}
