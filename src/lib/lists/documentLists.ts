/*
 * Loads the invoices, acts, sendings and orders of an account. Each hook derives a cache key and
 * options from the request and passes them to the shared list cache with a fetch function, which
 * posts the common parameters plus its own and reads the rows. A null key keeps the cache from
 * loading; the fetch functions check the credentials once more, so they can be called without a
 * hook. A parameter that changes the answer belongs in the key as well, or two different lists
 * would share one entry.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { ACTS_PATH, INVOICES_PATH, ORDERS_PATH, SENDINGS_PATH } from '@/lib/http/endpoints';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { hasCredentials, type ListChoices, type ListPeriod, postListRequest } from './listRequest';
import { readListRows } from './listRows';
import { type CachedListOptions, type ListKey, type RowList, useCachedList, useCachedRows } from './useCachedList';

export interface DocumentListRequest extends ListPeriod {
  auth: AuthRecord | null;
  activeInn?: string;
  useServiceRequest?: boolean;
}

export interface InvoicesRequest extends DocumentListRequest {
  /** The dashboard's monitors ask for invoices of their own choice. */
  monitor?: 'edo' | 'debt';
  unpaidOnly?: boolean;
}

export interface OrdersRequest extends DocumentListRequest {
  activeCustomerName?: string;
  mode?: string;
}

/** What every document list sends besides the credentials. Unlike the cargo list it names the service mode even when off. */
function listParameters({ dateFrom, dateTo, activeInn, useServiceRequest }: DocumentListRequest): WireRecord {
  // An empty company stays out of the request; unlike in the cargo list, the account's own does
  // not take its place. A service mode of false is sent, an undefined one is not.
  return { dateFrom, dateTo, inn: activeInn || undefined, serviceMode: useServiceRequest };
}

export async function fetchInvoicesList(request: InvoicesRequest): Promise<WireRecord[]> {
  const { auth, monitor, unpaidOnly } = request;
  if (!hasCredentials(auth)) return [];
  // `unpaidOnly` is sent only when it is true, so false and undefined make the same request.
  const answer = await postListRequest(INVOICES_PATH, auth, {
    ...listParameters(request),
    monitor,
    unpaidOnly: unpaidOnly || undefined,
    cacheOnly: auth.isRegisteredUser,
  });
  return readListRows(answer, ['items', 'Invoices', 'invoices']);
}

export async function fetchActsList(request: DocumentListRequest): Promise<WireRecord[]> {
  const { auth } = request;
  if (!hasCredentials(auth)) return [];
  return readListRows(await postListRequest(ACTS_PATH, auth, listParameters(request)), ['items', 'Acts', 'acts']);
}

export async function fetchSendingsList(request: DocumentListRequest): Promise<WireRecord[]> {
  const { auth, useServiceRequest } = request;
  if (!hasCredentials(auth)) return [];
  const parameters = listParameters(request);
  // In service mode sendings are asked for without a company, even when one is active. The object
  // was made for this call, so it can be changed here.
  if (useServiceRequest) parameters.inn = undefined;
  return readListRows(await postListRequest(SENDINGS_PATH, auth, parameters));
}

/**
 * Orders come with a record beside the rows, so their hook keeps the whole answer in the cache and
 * not just a list.
 */
export interface OrdersAnswer {
  items: WireRecord[];
  metadata?: WireRecord;
}

export async function fetchOrdersList(request: OrdersRequest): Promise<OrdersAnswer> {
  const { auth, activeCustomerName, mode } = request;
  if (!hasCredentials(auth)) return { items: [] };
  const answer = await postListRequest(ORDERS_PATH, auth, {
    ...listParameters(request),
    customerName: activeCustomerName || undefined,
    withMetadata: true,
    mode: mode || undefined,
  });
  const metadata = isRecord(answer) ? answer.metadata : undefined;
  // Metadata that is not a record is treated as absent, while the rows are still returned.
  return { items: readListRows(answer), metadata: isRecord(metadata) ? metadata : undefined };
}

/** Null, so that nothing is requested, for a list that is switched off or has no credentials. */
function listKey(name: string, request: DocumentListRequest & ListChoices, further: ListKey = []): ListKey | null {
  // The defaults make a value left out and its empty form one key: no `activeInn` and an empty one
  // ask for the same list.
  const { auth, dateFrom, dateTo, activeInn = '', useServiceRequest = false, enabled = true } = request;
  if (!enabled || !hasCredentials(auth)) return null;
  return [name, auth.login, dateFrom, dateTo, activeInn, useServiceRequest, ...further];
}

function listOptions({ auth, activeInn = '', useServiceRequest = false, keepRows }: DocumentListRequest & ListChoices) {
  // The period is missing here on purpose: rows may outlast a change of dates, but not one of
  // login, company or service mode.
  const subject = keepRows && auth ? [auth.login, activeInn, useServiceRequest] : undefined;
  return { live: auth?.isRegisteredUser, subject } satisfies CachedListOptions;
}

export function useInvoicesList(request: InvoicesRequest & ListChoices): RowList<WireRecord> {
  const key = listKey('invoices', request, [request.monitor ?? '', request.unpaidOnly ?? false]);
  return useCachedRows(key, () => fetchInvoicesList(request), listOptions(request));
}

export function useActsList(request: DocumentListRequest & ListChoices): RowList<WireRecord> {
  return useCachedRows(listKey('acts', request), () => fetchActsList(request), listOptions(request));
}

export function useSendingsList(request: DocumentListRequest & ListChoices): RowList<WireRecord> {
  return useCachedRows(listKey('sendings', request), () => fetchSendingsList(request), listOptions(request));
}

/**
 * Shared by all renders without an answer, so that the empty list keeps its identity; do not
 * change it.
 */
const NO_ORDERS: WireRecord[] = [];

export function useOrdersList(
  request: OrdersRequest & ListChoices,
): RowList<WireRecord> & Pick<OrdersAnswer, 'metadata'> {
  const key = listKey('orders', request, [request.activeCustomerName ?? '', request.mode ?? '']);
  // `reload` is taken out of the state and returned as `mutate`, the name that the other lists
  // use.
  const { data, reload, ...state } = useCachedList(key, () => fetchOrdersList(request), listOptions(request));
  return { items: data?.items ?? NO_ORDERS, metadata: data?.metadata, mutate: reload, ...state };
}
