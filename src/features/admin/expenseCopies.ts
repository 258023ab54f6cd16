import { readStored, storedKeys, writeStored } from '@/lib/browser/storage';
import { type ExpenseRequest, type ExpenseStatus, readExpenseRequest } from '@/lib/expenses/expenseRequest';
import { parseJson } from '@/lib/wire/json';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

// Expense requests may also lie in the administrator's browser: a list for each login. Nothing here adds to them; they
// stand in for the back end's own, so that what the console changes there is changed in them too. They are changed as
// they are stored: a field that nobody knows today has to survive.

export const EXPENSE_REQUESTS_STORAGE_PREFIX = 'quarn.expense_requests.';

export function expenseRequestsStorageKey(login: string): string {
  return EXPENSE_REQUESTS_STORAGE_PREFIX + login;
}

export interface ExpenseCopy {
  /** That of the request. One without gets an id from its place, which finds it again until its list changes. */
  id: string;
  login: string;
  record: WireRecord;
}

/** Null when the value is damaged. Emptied places count for nothing: the next change drops them. */
function readList(key: string): unknown[] | null {
  const text = readStored(key);
  if (!text) return [];
  const list = parseJson(text);
  if (list === undefined) return null;
  return Array.isArray(list) ? list.filter((entry) => entry !== null) : [];
}

const copyId = (entry: WireRecord, key: string, place: number): string => asText(entry.id) || `${key}-${place}`;

function copiesOf(key: string): ExpenseCopy[] | null {
  const list = readList(key);
  if (!list) return null;
  const login = key.slice(EXPENSE_REQUESTS_STORAGE_PREFIX.length);
  return list.flatMap((entry, place) =>
    isRecord(entry) ? [{ id: copyId(entry, key, place), login, record: entry }] : [],
  );
}

/** Of all logins, as they are stored; null when one of the lists is damaged. */
export function readExpenseCopies(): ExpenseCopy[] | null {
  const lists = storedKeys(EXPENSE_REQUESTS_STORAGE_PREFIX).map(copiesOf);
  return lists.includes(null) ? null : lists.flatMap((copies) => copies ?? []);
}

/** Of all logins, the newest first. A damaged list is passed over. */
export function collectLocalExpenseRequests(): ExpenseRequest[] {
  return storedKeys(EXPENSE_REQUESTS_STORAGE_PREFIX)
    .flatMap((key) => copiesOf(key) ?? [])
    .map(({ id, login, record }) => readExpenseRequest({ ...record, id, login }))
    .filter(({ createdAt }) => createdAt)
    .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
}

/** Null removes the request. */
type Change = (record: WireRecord) => WireRecord | null;

/** Changes a request in the list of whichever login holds it, and tells whether one did. */
export function rewriteLocalExpenseRequest(id: string, change: Change): boolean {
  const found = storedKeys(EXPENSE_REQUESTS_STORAGE_PREFIX).map((key) => rewriteList(key, id, change));
  return found.includes(true);
}

export function updateLocalExpenseRequest(login: string, id: string, change: Change): boolean {
  return rewriteList(expenseRequestsStorageKey(login), id, change);
}

export function updateLocalExpenseStatus(
  login: string,
  id: string,
  { status, rejectionReason }: { status: ExpenseStatus; rejectionReason?: string },
): boolean {
  return updateLocalExpenseRequest(login, id, (record) => ({
    ...record,
    status,
    ...(rejectionReason && { rejectionReason }),
  }));
}

export function removeLocalExpenseRequest(login: string, id: string): boolean {
  return updateLocalExpenseRequest(login, id, () => null);
}

function rewriteList(key: string, id: string, change: Change): boolean {
  const list = readList(key);
  let found = false;
  const changed = list?.flatMap((entry, place) => {
    if (!isRecord(entry) || copyId(entry, key, place) !== id) return [entry];
    found = true;
    return change(entry) ?? [];
  });
  if (found) writeStored(key, JSON.stringify(changed));
  return found;
}
