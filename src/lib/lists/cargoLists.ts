/*
 * Loads shipment lists for React screens. Each hook builds a cache key, or null when nothing can
 * be asked for, and hands it with a loading function to the shared list cache. The loader posts
 * credentials and period and reads the rows from the answer. Where roles or accounts are combined,
 * rows are first merged by cargo number and their amounts made numbers last, since afterwards a
 * missing amount could not be told from 0. The row helpers write into the rows they get, so give
 * them rows that nobody else holds.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { mergeCargoRows } from '@/lib/cargo/list/mergeRows';
import type { CargoRole, Perevozka } from '@/lib/cargo/perevozka';
import { CARGO_TRANSPORT_FILTER_PATH, PEREVOZKI_PATH } from '@/lib/http/endpoints';
import { jsonPost } from '@/lib/http/jsonPost';
import { apiRequest, requestJson } from '@/lib/http/request';
import { parseAmount } from '@/lib/payments/amounts';
import { readInstantMs } from '@/lib/wire/instants';
import { asText, isRecord, textsOf, type WireRecord } from '@/lib/wire/record';
import { hasCredentials, type ListChoices, type ListPeriod, postListRequest } from './listRequest';
import { readListRows } from './listRows';
import { askListAhead, type ListKey, type RowList, useCachedList, useCachedRows } from './useCachedList';

interface RoleChoice {
  roleCustomer: boolean;
  roleSender: boolean;
  roleReceiver: boolean;
}

interface CargoRequest extends ListPeriod {
  auth: AuthRecord | null;
  useServiceRequest?: boolean;
  /** In place of the account's own company. */
  inn?: string;
  /** Shipments to add whatever their date. */
  includeCargoNumbers?: string[];
}

export interface CargoListRequest extends CargoRequest {
  /** The date by which the period is taken: delivery, receipt, or the back end's own choice. */
  dateField?: 'default' | 'vr' | 'prih';
}

export interface CargoByRolesRequest extends CargoListRequest, RoleChoice {}

/**
 * There is no `inn` to choose here: each account is asked for its own company.
 */
export interface CargoForAccountsRequest extends Omit<CargoRequest, 'auth' | 'inn'>, RoleChoice {
  auths: AuthRecord[];
}

/** Amounts of shipments are read like those of invoices. */
export const parseLenientNumber = parseAmount;

const AMOUNT_FIELDS = ['Mest', 'PW', 'W', 'Value', 'Sum'] as const;

/** Makes the amounts of a fresh row numbers, 0 where there is none. In place: copying 20,000 rows takes a third of the loading. */
export function normalizeCargoRow(row: WireRecord, role?: CargoRole): Perevozka {
  for (const field of AMOUNT_FIELDS) {
    // A value that is a number already is left alone, so a second pass over a row does not change
    // its amounts.
    if (typeof row[field] !== 'number') row[field] = parseLenientNumber(row[field]);
  }
  // The lower-case field fills in when `Customer` is absent. An empty string in `Customer` is a
  // string too and stays.
  if (typeof row.Customer !== 'string' && row.customer) row.Customer = asText(row.customer);
  // Without a role given, one that the row got while merging is kept.
  if (role) row._role = role;
  return row;
}

/**
 * The higher number wins between rows of the same date. The numbers are only compared with each
 * other, so their order matters and not their size.
 */
export const CARGO_ROLE_RANK: Record<CargoRole, number> = { Customer: 3, Sender: 2, Receiver: 1 };

/** Of two rows of one shipment the one received later, else the one seen in the stronger role, else the first. */
export function pickNewerCargoRow(first: Perevozka, next: Perevozka): Perevozka {
  // `DateVr` counts only where `DatePrih` gives no instant. A row with neither gets 0, the start
  // of 1970, and so loses to a row with a later date.
  const time = (row: Perevozka) => readInstantMs(row.DatePrih) ?? readInstantMs(row.DateVr) ?? 0;
  // A row without a role ranks as the weakest, Receiver.
  const rank = (row: Perevozka) => CARGO_ROLE_RANK[row._role ?? 'Receiver'];
  // Rank is looked at only when the times differ by 0. For example, a Sender row followed by a
  // Customer row of the same time gives 0, then 3 - 2 = 1, so the Customer row wins. A full tie
  // gives 0 and keeps the first.
  return (time(next) - time(first) || rank(next) - rank(first)) > 0 ? next : first;
}

/** One row per cargo number, in the place of its first; rows without a number are dropped. Fresh rows are given their role. */
function mergeByNumber(rows: Perevozka[], role?: CargoRole): Perevozka[] {
  // A Map keeps a key where it was first inserted, even when its value is replaced later; the
  // order of the result rests on this.
  const byNumber = new Map<string, Perevozka>();
  for (const row of rows) {
    const number = asText(row.Number);
    if (!number) continue;
    // The role has to be set before the comparison below, which ranks the rows by it.
    if (role) row._role = role;
    const known = byNumber.get(number);
    const newer = known ? pickNewerCargoRow(known, row) : row;
    // The preferred row goes first and the other one second, whichever of them came earlier. The
    // merged row then stands for both when a third with the same number turns up.
    byNumber.set(number, known ? mergeCargoRows(newer, newer === row ? known : row) : row);
  }
  return [...byNumber.values()];
}

async function requestCargoRows(
  request: CargoListRequest & { auth: AuthRecord },
  mode?: CargoRole,
): Promise<WireRecord[]> {
  const { auth, dateFrom, dateTo, dateField, useServiceRequest, inn, includeCargoNumbers } = request;
  // Parameters that are undefined stay out of the request. That is why a service mode that is off,
  // the default date field and an empty list of numbers are turned into undefined. An empty `inn`
  // falls back to the account's own company.
  const answer = await postListRequest(PEREVOZKI_PATH, auth, {
    dateFrom,
    dateTo,
    dateField: dateField === 'default' ? undefined : dateField,
    serviceMode: useServiceRequest || undefined,
    mode,
    inn: inn || auth.inn || undefined,
    cacheOnly: auth.isRegisteredUser,
    includeCargoNumbers: includeCargoNumbers?.length ? includeCargoNumbers : undefined,
  });
  return readListRows(answer);
}

export async function fetchCargoList(request: CargoListRequest): Promise<Perevozka[]> {
  const { auth, useServiceRequest } = request;
  // Without login and password the list is empty and no request is sent; this is not an error.
  if (!hasCredentials(auth)) return [];
  const rows = await requestCargoRows({ ...request, auth });
  // Nothing is merged here: rows that share a number, or have none, all stay in the list. In
  // service mode they count as the customer's.
  return rows.map((row) => normalizeCargoRow(row, useServiceRequest ? 'Customer' : undefined));
}

/** Rows as they came, so that an amount which one role is not shown is still absent when rows are merged. */
async function requestRowsByRoles(request: CargoByRolesRequest & { auth: AuthRecord }): Promise<Perevozka[]> {
  const { roleCustomer, roleSender, roleReceiver, useServiceRequest } = request;
  // In service mode the three role flags are not looked at: one request without a role brings the
  // rows, and all are marked Customer.
  if (useServiceRequest) return mergeByNumber(await requestCargoRows(request), 'Customer');
  const chosen: Record<CargoRole, boolean> = { Customer: roleCustomer, Sender: roleSender, Receiver: roleReceiver };
  const lists: Perevozka[][] = [];
  // The roles are requested one after another, and a failing request ends the whole load. This
  // order also decides the places in the joined list: a shipment found as Customer and as Receiver
  // stands where the Customer list had it.
  for (const role of ['Customer', 'Sender', 'Receiver'] as const) {
    if (chosen[role]) lists.push(mergeByNumber(await requestCargoRows(request, role), role));
  }
  return joinLists(lists);
}

function joinLists(lists: Perevozka[][]): Perevozka[] {
  const [first = [], ...others] = lists;
  // A single list has been merged by number already and is returned as it is; no list at all gives
  // an empty one. Several are merged again without a role, so that each row keeps the one it was
  // given.
  return others.length > 0 ? mergeByNumber(lists.flat()) : first;
}

export async function fetchCargoListByRoles(request: CargoByRolesRequest): Promise<Perevozka[]> {
  const { auth } = request;
  if (!hasCredentials(auth)) return [];
  // The amounts become numbers only now, after merging, and the roles set there stay.
  return (await requestRowsByRoles({ ...request, auth })).map((row) => normalizeCargoRow(row));
}

export async function fetchCargoListForAccounts({ auths, ...request }: CargoForAccountsRequest): Promise<Perevozka[]> {
  // Accounts are asked at the same time, the roles within each one in turn. Accounts without
  // credentials are left out, but if one request fails, the whole list fails.
  const lists = await Promise.all(auths.filter(hasCredentials).map((auth) => requestRowsByRoles({ ...request, auth })));
  return joinLists(lists).map((row) => normalizeCargoRow(row));
}

export interface CargoTransportRequest extends ListPeriod {
  auth: AuthRecord | null;
  vehicle: string;
  useServiceRequest?: boolean;
}

/** The numbers of the shipments that travel on a vehicle. */
export async function fetchCargoTransportFilter(request: CargoTransportRequest): Promise<string[]> {
  const { auth, vehicle, dateFrom, dateTo, useServiceRequest = false } = request;
  // A vehicle of blanks alone would name nothing, so it gives no numbers and no request.
  if (!hasCredentials(auth) || !vehicle.trim()) return [];
  const { login, password } = auth;
  // The vehicle is sent as typed, blanks around it included, and the service mode is named even
  // when it is off.
  const body = { login, password, vehicle, dateFrom, dateTo, serviceMode: useServiceRequest };
  const answer = await apiRequest(CARGO_TRANSPORT_FILTER_PATH, jsonPost(body));
  return isRecord(answer) ? textsOf(answer.cargoNumbers) : [];
}

/** The list for staff screens that hold the console's token: uncached, rows as they came. */
export async function fetchAdminPerevozki(
  token: string,
  { dateFrom, dateTo }: ListPeriod,
  { dateField }: Pick<CargoListRequest, 'dateField'> = {},
): Promise<Perevozka[]> {
  const body = { adminToken: token, dateFrom, dateTo, dateField: dateField === 'default' ? undefined : dateField };
  return readListRows(await requestJson(PEREVOZKI_PATH, { token, json: body, failure: 'Ошибка загрузки перевозок' }));
}

/**
 * Sorted on a copy, so that the same texts in another order give the same key and the caller's
 * array is left as it was: B2, A1 becomes "A1,B2". No texts give an empty string.
 */
const sortedText = (texts: string[] = []): string => texts.toSorted().join(',');

export function useCargoList({
  enabled = true,
  keepRows,
  ...request
}: CargoListRequest & ListChoices): RowList<Perevozka> {
  const { auth, dateFrom, dateTo, useServiceRequest = false, inn, dateField = 'default' } = request;
  // The company falls back just as in the request, so naming the account's own company or leaving
  // it out leads to the same entry.
  const key: ListKey | null =
    enabled && hasCredentials(auth)
      ? [
          'perevozki',
          auth.login,
          dateFrom,
          dateTo,
          useServiceRequest,
          inn || auth.inn || '',
          dateField,
          sortedText(request.includeCargoNumbers),
        ]
      : null;
  // The subject tells whose rows these are. The period is left out on purpose: a new one may keep
  // the former rows on screen, while another login, company or service mode may not.
  const subject = keepRows ? [auth?.login ?? '', inn || auth?.inn || '', useServiceRequest] : undefined;
  return useCachedRows(key, () => fetchCargoList(request), { live: auth?.isRegisteredUser, subject });
}

export function useCargoListByRoles({
  enabled = true,
  keepRows,
  ...request
}: CargoByRolesRequest & ListChoices): RowList<Perevozka> {
  const { auth, dateFrom, dateTo, useServiceRequest = false, inn, dateField = 'default' } = request;
  const { roleCustomer, roleSender, roleReceiver } = request;
  // The role flags are part of the key, because each combination of them is a list of its own.
  const key: ListKey | null =
    enabled && hasCredentials(auth)
      ? [
          'perevozki-multi',
          auth.login,
          dateFrom,
          dateTo,
          useServiceRequest,
          roleCustomer,
          roleSender,
          roleReceiver,
          inn || auth.inn || '',
          dateField,
        ]
      : null;
  const subject = keepRows ? [auth?.login ?? '', inn || auth?.inn || '', useServiceRequest] : undefined;
  return useCachedRows(key, () => fetchCargoListByRoles(request), { live: auth?.isRegisteredUser, subject });
}

/** Null when nothing can be asked for: one account without credentials switches the list off. */
function accountsListKey(request: CargoForAccountsRequest): ListKey | null {
  const { auths, dateFrom, dateTo, useServiceRequest = false, roleCustomer, roleSender, roleReceiver } = request;
  // Stricter than `fetchCargoListForAccounts`, which skips accounts without credentials and loads
  // the others.
  if (auths.length === 0 || !auths.every(hasCredentials)) return null;
  return [
    'perevozki-multi-accounts',
    accountsText(auths),
    dateFrom,
    dateTo,
    useServiceRequest,
    roleCustomer,
    roleSender,
    roleReceiver,
    sortedText(request.includeCargoNumbers),
  ];
}

/**
 * One text for a set of accounts, whatever their order: b with company 2 and a without one give
 * "a:,b:2".
 */
const accountsText = (auths: AuthRecord[]): string => sortedText(auths.map(({ login, inn = '' }) => `${login}:${inn}`));

/** Asks for what `useCargoListForAccounts` will show once its screen is there. */
export function askCargoListAhead(request: CargoForAccountsRequest): void {
  // The key has to come from the same function as the hook's, or the hook would not find what was
  // loaded ahead.
  const key = accountsListKey(request);
  if (key) askListAhead(key, () => fetchCargoListForAccounts(request));
}

/** The shipments of all chosen accounts together. */
export function useCargoListForAccounts({
  enabled = true,
  keepRows,
  ...request
}: CargoForAccountsRequest & ListChoices): RowList<Perevozka> {
  const { auths, useServiceRequest = false } = request;
  const key = enabled ? accountsListKey(request) : null;
  // With no accounts this is true as well, but then the key is null and nothing is loaded.
  const live = auths.every((auth) => auth.isRegisteredUser);
  const subject = keepRows ? [accountsText(auths), useServiceRequest] : undefined;
  return useCachedRows(key, () => fetchCargoListForAccounts(request), { live, subject });
}

export interface PreviousPeriodCargoRequest extends Omit<CargoListRequest, 'dateFrom' | 'dateTo'>, ListChoices {
  dateFromPrev: string;
  dateToPrev: string;
}

/** The period before, which the dashboard compares with in service mode. */
export function usePreviousPeriodCargo(request: PreviousPeriodCargoRequest): Omit<RowList<Perevozka>, 'stale'> {
  const { enabled = true, dateFromPrev, dateToPrev, ...rest } = request;
  const { auth, inn } = rest;
  const key: ListKey | null =
    enabled && hasCredentials(auth)
      ? ['perevozki-prev', auth.login, dateFromPrev, dateToPrev, inn || auth.inn || '']
      : null;
  // The service mode stands after `rest`, so it is on whatever the caller passed; the key
  // therefore does not name it.
  const load = () => fetchCargoList({ ...rest, dateFrom: dateFromPrev, dateTo: dateToPrev, useServiceRequest: true });
  const { items, error, loading, mutate } = useCachedRows(key, load);
  return { items, error, loading, mutate };
}

/**
 * One array for every render without data, so that effects and memos which depend on it do not run
 * again. It is shared: do not change it.
 */
const NO_NUMBERS: string[] = [];

export function useCargoTransportFilter({ enabled = true, ...request }: CargoTransportRequest & ListChoices) {
  const { auth, vehicle, dateFrom, dateTo, useServiceRequest = false } = request;
  // Tests the vehicle for blanks as the fetch does, so that an empty choice makes no cache entry.
  const key: ListKey | null =
    enabled && hasCredentials(auth) && vehicle.trim()
      ? ['cargo-transport-filter', auth.login, vehicle, dateFrom, dateTo, useServiceRequest]
      : null;
  const { data, error, loading } = useCachedList(key, () => fetchCargoTransportFilter(request));
  return { cargoNumbers: data ?? NO_NUMBERS, error, loading };
}
