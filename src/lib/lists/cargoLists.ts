import type { AuthRecord } from '@/lib/accounts/types';
import { mergeCargoRows } from '@/lib/cargo/list/mergeRows';
import type { CargoRole, Perevozka } from '@/lib/cargo/perevozka';
import { CARGO_TRANSPORT_FILTER_PATH, PEREVOZKI_PATH } from '@/lib/http/endpoints';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { apiRequest, bearerHeaders, fetchJson } from '@/lib/http/request';
import { parseAmount } from '@/lib/payments/amounts';
import { readInstantMs } from '@/lib/wire/instants';
import { asText, firstPresent, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { hasCredentials, type ListPeriod, postListRequest, type Switchable } from './listRequest';
import { type ListKey, type RowList, useCachedList, useCachedRows } from './useCachedList';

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

export interface CargoByRolesRequest extends CargoRequest, RoleChoice {}

export interface CargoForAccountsRequest extends Omit<CargoByRolesRequest, 'auth' | 'inn'> {
  auths: AuthRecord[];
}

/** Amounts of shipments are read like those of invoices. */
export const parseLenientNumber = parseAmount;

/** A copy of the row with its amounts as numbers, 0 where there is none. */
export function normalizeCargoRow(row: WireRecord, role?: CargoRole): Perevozka {
  const normal: Perevozka = { ...row };
  for (const field of ['Mest', 'PW', 'W', 'Value', 'Sum'] as const) normal[field] = parseLenientNumber(row[field]);
  const customer = firstPresent(row, ['Customer', 'customer']);
  if (customer !== undefined) normal.Customer = asText(customer);
  if (role) normal._role = role;
  return normal;
}

export const CARGO_ROLE_RANK: Record<CargoRole, number> = { Customer: 3, Sender: 2, Receiver: 1 };

/** Of two rows of one shipment the one received later, else the one seen in the stronger role, else the first. */
export function pickNewerCargoRow(first: Perevozka, next: Perevozka): Perevozka {
  const time = (row: Perevozka) => readInstantMs(row.DatePrih) ?? readInstantMs(row.DateVr) ?? 0;
  const rank = (row: Perevozka) => CARGO_ROLE_RANK[row._role ?? 'Receiver'];
  return (time(next) - time(first) || rank(next) - rank(first)) > 0 ? next : first;
}

/** One row per cargo number, in the place of its first; rows without a number are dropped. */
function mergeByNumber(rows: Perevozka[]): Perevozka[] {
  const byNumber = new Map<string, Perevozka>();
  for (const row of rows) {
    const number = asText(row.Number);
    if (!number) continue;
    const known = byNumber.get(number);
    const newer = known ? pickNewerCargoRow(known, row) : row;
    byNumber.set(number, known ? mergeCargoRows(newer, newer === row ? known : row) : row);
  }
  return [...byNumber.values()];
}

async function requestCargoRows(
  request: CargoListRequest & { auth: AuthRecord },
  mode?: CargoRole,
): Promise<WireRecord[]> {
  const { auth, dateFrom, dateTo, dateField, useServiceRequest, inn, includeCargoNumbers } = request;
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
  return rowsOf(answer);
}

export async function fetchCargoList(request: CargoListRequest): Promise<Perevozka[]> {
  const { auth, useServiceRequest } = request;
  if (!hasCredentials(auth)) return [];
  const rows = await requestCargoRows({ ...request, auth });
  return rows.map((row) => normalizeCargoRow(row, useServiceRequest ? 'Customer' : undefined));
}

/** Rows as they came, so that an amount which one role is not shown is still absent when rows are merged. */
async function requestRowsByRoles(request: CargoByRolesRequest & { auth: AuthRecord }): Promise<Perevozka[]> {
  const { roleCustomer, roleSender, roleReceiver, useServiceRequest } = request;
  if (useServiceRequest) return tagRows(await requestCargoRows(request), 'Customer');
  const chosen: Record<CargoRole, boolean> = { Customer: roleCustomer, Sender: roleSender, Receiver: roleReceiver };
  const lists: Perevozka[][] = [];
  for (const role of ['Customer', 'Sender', 'Receiver'] as const) {
    if (chosen[role]) lists.push(tagRows(await requestCargoRows(request, role), role));
  }
  return mergeByNumber(lists.flat());
}

/** The rows are fresh from the answer and nobody else's: no need to copy 20,000 of them for one field. */
function tagRows(rows: WireRecord[], role: CargoRole): Perevozka[] {
  for (const row of rows) row._role = role;
  return rows;
}

export async function fetchCargoListByRoles(request: CargoByRolesRequest): Promise<Perevozka[]> {
  const { auth } = request;
  if (!hasCredentials(auth)) return [];
  return (await requestRowsByRoles({ ...request, auth })).map((row) => normalizeCargoRow(row));
}

export async function fetchCargoListForAccounts({ auths, ...request }: CargoForAccountsRequest): Promise<Perevozka[]> {
  const lists = await Promise.all(auths.filter(hasCredentials).map((auth) => requestRowsByRoles({ ...request, auth })));
  const rows = lists.length > 1 ? mergeByNumber(lists.flat()) : lists.flat();
  return rows.map((row) => normalizeCargoRow(row));
}

export interface CargoTransportRequest extends ListPeriod {
  auth: AuthRecord | null;
  vehicle: string;
  useServiceRequest?: boolean;
}

/** The numbers of the shipments that travel on a vehicle. */
export async function fetchCargoTransportFilter(request: CargoTransportRequest): Promise<string[]> {
  const { auth, vehicle, dateFrom, dateTo, useServiceRequest = false } = request;
  if (!hasCredentials(auth) || !vehicle.trim()) return [];
  const { login, password } = auth;
  const body = { login, password, vehicle, dateFrom, dateTo, serviceMode: useServiceRequest };
  const answer = await apiRequest(CARGO_TRANSPORT_FILTER_PATH, jsonPost(body));
  const numbers = isRecord(answer) ? answer.cargoNumbers : null;
  return Array.isArray(numbers) ? numbers.map(asText) : [];
}

/** The list for staff screens that hold the console's token: uncached, rows as they came. */
export async function fetchAdminPerevozki(
  token: string,
  { dateFrom, dateTo }: ListPeriod,
  { dateField }: Pick<CargoListRequest, 'dateField'> = {},
): Promise<Perevozka[]> {
  const body = { adminToken: token, dateFrom, dateTo, dateField: dateField === 'default' ? undefined : dateField };
  const { ok, data } = await fetchJson(PEREVOZKI_PATH, jsonPost(body, bearerHeaders(token)));
  if (!ok) throw new Error(errorTextFromBody(data, 'Ошибка загрузки перевозок'));
  return rowsOf(data);
}

const sortedText = (texts: string[] = []): string => texts.toSorted().join(',');

export function useCargoList({ enabled = true, ...request }: CargoListRequest & Switchable): RowList<Perevozka> {
  const { auth, dateFrom, dateTo, useServiceRequest = false, inn, dateField = 'default' } = request;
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
  return useCachedRows(key, () => fetchCargoList(request), auth?.isRegisteredUser);
}

export function useCargoListByRoles(request: CargoByRolesRequest): RowList<Perevozka> {
  const { auth, dateFrom, dateTo, useServiceRequest = false, roleCustomer, roleSender, roleReceiver, inn } = request;
  const key: ListKey | null = hasCredentials(auth)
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
      ]
    : null;
  return useCachedRows(key, () => fetchCargoListByRoles(request), auth?.isRegisteredUser);
}

/** The shipments of all chosen accounts together. One account without credentials switches the list off. */
export function useCargoListForAccounts({
  enabled = true,
  ...request
}: CargoForAccountsRequest & Switchable): RowList<Perevozka> {
  const { auths, dateFrom, dateTo, useServiceRequest = false, roleCustomer, roleSender, roleReceiver } = request;
  const key: ListKey | null =
    enabled && auths.length > 0 && auths.every(hasCredentials)
      ? [
          'perevozki-multi-accounts',
          sortedText(auths.map(({ login, inn = '' }) => `${login}:${inn}`)),
          dateFrom,
          dateTo,
          useServiceRequest,
          roleCustomer,
          roleSender,
          roleReceiver,
          sortedText(request.includeCargoNumbers),
        ]
      : null;
  const live = auths.every((auth) => auth.isRegisteredUser);
  return useCachedRows(key, () => fetchCargoListForAccounts(request), live);
}

export interface PreviousPeriodCargoRequest extends Omit<CargoListRequest, 'dateFrom' | 'dateTo'>, Switchable {
  dateFromPrev: string;
  dateToPrev: string;
}

/** The period before, which the dashboard compares with in service mode. */
export function usePreviousPeriodCargo(request: PreviousPeriodCargoRequest): Omit<RowList<Perevozka>, 'mutate'> {
  const { enabled = true, dateFromPrev, dateToPrev, ...rest } = request;
  const { auth, inn } = rest;
  const key: ListKey | null =
    enabled && hasCredentials(auth)
      ? ['perevozki-prev', auth.login, dateFromPrev, dateToPrev, inn || auth.inn || '']
      : null;
  const load = () => fetchCargoList({ ...rest, dateFrom: dateFromPrev, dateTo: dateToPrev, useServiceRequest: true });
  const { items, error, loading } = useCachedRows(key, load);
  return { items, error, loading };
}

const NO_NUMBERS: string[] = [];

export function useCargoTransportFilter({ enabled = true, ...request }: CargoTransportRequest & Switchable) {
  const { auth, vehicle, dateFrom, dateTo, useServiceRequest = false } = request;
  const key: ListKey | null =
    enabled && hasCredentials(auth) && vehicle.trim()
      ? ['cargo-transport-filter', auth.login, vehicle, dateFrom, dateTo, useServiceRequest]
      : null;
  const { data, error, loading } = useCachedList(key, () => fetchCargoTransportFilter(request));
  return { cargoNumbers: data ?? NO_NUMBERS, error, loading };
}
