import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { getTodayDate } from '@/lib/dates/periods';
import { INVOICES_PATH } from '@/lib/http/endpoints';
import { hasCredentials, postListRequest } from '@/lib/lists/listRequest';
import { readListRows } from '@/lib/lists/listRows';
import { firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { findFullInvoice, invoicesLike } from './findFullInvoice';

/** The invoice with its lines. A reference, which has none, is looked up at the back end. */
export function useFullInvoice(item: WireRecord, auth: AuthRecord | undefined, useServiceRequest: boolean) {
  const isFull = Array.isArray(item.List);
  const { login, password, inn, isRegisteredUser } = auth ?? {};
  const load = () => loadFullInvoice(item, auth, useServiceRequest);
  const deps = [item, login, password, inn, isRegisteredUser, useServiceRequest];
  const { data, error, reload } = useLatestLoad(isFull ? null : load, deps);
  return { invoice: isFull ? item : data, error, reload };
}

export async function loadFullInvoice(
  reference: WireRecord,
  auth: AuthRecord | undefined,
  useServiceRequest: boolean,
): Promise<WireRecord> {
  if (!hasCredentials(auth)) throw new Error('Требуется авторизация для загрузки счёта');
  const invoicesOf = (year: string) => fetchInvoicesByNumber(reference, auth, useServiceRequest, year);

  const ownYear = /^\d{4}(?=-)/.exec(firstText(reference, ['DateDoc', 'Date', '_invoiceReferenceDate']))?.[0];
  const year = ownYear ?? getTodayDate().slice(0, 4);
  const invoices = await invoicesOf(year);
  if (!ownYear && invoicesLike(reference, invoices, year).length === 0) {
    // In January most shipments still have an invoice of December.
    const yearBefore = String(Number(year) - 1);
    const older = await invoicesOf(yearBefore);
    if (invoicesLike(reference, older, yearBefore).length > 0) return findFullInvoice(older, reference, yearBefore);
  }
  return findFullInvoice(invoices, reference, year);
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
