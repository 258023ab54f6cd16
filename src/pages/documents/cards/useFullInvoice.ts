import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { DAY_MS } from '@/lib/dates/calendar';
import { getTodayDate } from '@/lib/dates/periods';
import { closestInvoices } from '@/lib/documents/actInvoice';
import { INVOICES_PATH } from '@/lib/http/endpoints';
import { hasCredentials, postListRequest } from '@/lib/lists/listRequest';
import { readListRows } from '@/lib/lists/listRows';
import { readDayMs } from '@/lib/wire/instants';
import { firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { findFullInvoice, invoicesLike } from './findFullInvoice';

/** The invoice with its lines. A reference, which has none, is looked up at the back end. */
export function useFullInvoice(item: WireRecord, auth: AuthRecord | null, useServiceRequest: boolean) {
  const isFull = Array.isArray(item.List);
  const { login, password, inn, isRegisteredUser } = auth ?? {};
  const load = () => loadFullInvoice(item, auth, useServiceRequest);
  const deps = [item, login, password, inn, isRegisteredUser, useServiceRequest];
  const { data, error, reload } = useLatestLoad(isFull ? null : load, deps);
  return { invoice: isFull ? item : data, error, reload };
}

export async function loadFullInvoice(
  reference: WireRecord,
  auth: AuthRecord | null,
  useServiceRequest: boolean,
): Promise<WireRecord> {
  if (!hasCredentials(auth)) throw new Error('Требуется авторизация для загрузки счёта');
  const invoicesOf = (year: string) => fetchInvoicesByNumber(reference, auth, useServiceRequest, year);

  const year = yearOf(reference, ['DateDoc', 'Date', '_invoiceReferenceDate']) ?? getTodayDate().slice(0, 4);
  const invoices = await invoicesOf(year);
  const found = invoicesLike(reference, invoices, year);
  const otherYear = otherYearOf(reference, year, found.length > 0);
  if (otherYear) {
    const others = await invoicesOf(otherYear);
    const [meant] = closestInvoices(reference, [...found, ...invoicesLike(reference, others, otherYear)]);
    const isThere = meant && !found.includes(meant) && !isFarFrom(reference, meant);
    if (isThere) return findFullInvoice(others, reference, otherYear);
  }
  return findFullInvoice(invoices, reference, year);
}

const HALF_A_YEAR_MS = 183 * DAY_MS;

/** An invoice of the same number so long before or after the shipment is that of another one. */
function isFarFrom(reference: WireRecord, invoice: WireRecord): boolean {
  const near = readDayMs(firstText(reference, ['_invoiceReferenceDate']));
  const day = readDayMs(firstText(invoice, ['DateDoc', 'Date', 'date']));
  return near !== null && day !== null && Math.abs(day - near) > HALF_A_YEAR_MS;
}

/** Undefined also for an empty date, which the accounting system writes as one of long ago. */
function yearOf(reference: WireRecord, dates: readonly string[]): string | undefined {
  const date = firstText(reference, dates);
  return readDayMs(date) === null ? undefined : /^\d{4}(?=-)/.exec(date)?.[0];
}

/** Where the invoice may be besides the year in which it was looked for; null for nowhere else. */
function otherYearOf(reference: WireRecord, year: string, isFound: boolean): string | null {
  if (yearOf(reference, ['DateDoc', 'Date'])) return null;
  const near = firstText(reference, ['_invoiceReferenceDate']);
  // In January most shipments still have an invoice of December.
  if (!yearOf(reference, ['_invoiceReferenceDate'])) return isFound ? null : String(Number(year) - 1);
  // Who pays in advance has an invoice that is older than the shipment, in winter often one of December.
  if (!isFound && near.slice(5, 7) <= '03') return String(Number(year) - 1);
  // Others follow the shipment: of one in December it may be of January, whoever has its number in December.
  const isEarlier = year < getTodayDate().slice(0, 4);
  return isEarlier && (!isFound || near.slice(5, 7) === '12') ? String(Number(year) + 1) : null;
}

async function fetchInvoicesByNumber(
  reference: WireRecord,
  auth: AuthRecord,
  useServiceRequest: boolean,
  year: string,
): Promise<WireRecord[]> {
  const answer = await postListRequest(INVOICES_PATH, auth, {
    inn: (!useServiceRequest && auth.inn) || undefined,
    serviceMode: useServiceRequest,
    cacheOnly: true,
    invoiceNumber: firstText(reference, ['Number', 'number']),
    dateFrom: `${year}-01-01`,
    dateTo: `${year}-12-31`,
  });
  const lists = isRecord(answer) ? [answer.items, answer.Invoices, answer.invoices] : [answer];
  const list = lists.find((part) => Array.isArray(part));
  if (!list) throw new Error('Некорректный ответ при загрузке счёта');
  return readListRows(list);
}
