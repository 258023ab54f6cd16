/*
 * Writes lists straight into localStorage, runs the functions of expenseCopies on them and
 * compares both what they return and what is stored afterwards.
 */
import { expect, test } from 'vitest';
import {
  collectLocalExpenseRequests,
  expenseRequestsStorageKey,
  readExpenseCopies,
  removeLocalExpenseRequest,
  rewriteLocalExpenseRequest,
  updateLocalExpenseStatus,
} from './expenseCopies';

/**
 * A string is stored as it stands, which lets a test put in broken JSON.
 */
const store = (login: string, value: unknown) =>
  localStorage.setItem(expenseRequestsStorageKey(login), typeof value === 'string' ? value : JSON.stringify(value));
/**
 * Null when the login has no list at all.
 */
const stored = (login: string) => JSON.parse(localStorage.getItem(expenseRequestsStorageKey(login)) ?? 'null');

test('the copies of all logins are one list, each under its own login', () => {
  store('anna', [
    { id: 1, createdAt: '2026-03-01', login: 'other', amount: '12 500,50' },
    { id: 2, createdAt: '' },
  ]);
  // Null and plain text are no records and drop out, as does request 2 above for its empty date.
  store('boris', [{ id: 3, createdAt: '2026-03-02' }, null, 'text']);
  const list = collectLocalExpenseRequests().map(({ id, login, amount }) => [id, login, amount]);
  expect(list).toEqual([
    ['3', 'boris', 0],
    ['1', 'anna', 12_500.5],
  ]);
  store('clara', '[broken');
  expect(collectLocalExpenseRequests()).toHaveLength(2);
  // One damaged list makes the whole answer null, while the collected list merely goes without it.
  expect(readExpenseCopies()).toBeNull();
});

test('a change keeps what nobody knows, and says whether there was something to change', () => {
  store('anna', [{ id: 1, future: [1], rejectionReason: 'Было' }, { id: 2 }]);
  expect(updateLocalExpenseStatus('anna', '1', { status: 'approved' })).toBe(true);
  // The change named no reason, so the old one stays beside the unknown field.
  expect(stored('anna')[0]).toEqual({ id: 1, future: [1], rejectionReason: 'Было', status: 'approved' });
  expect(removeLocalExpenseRequest('boris', '2')).toBe(false);
  expect(removeLocalExpenseRequest('anna', '2')).toBe(true);
  expect(stored('anna')).toHaveLength(1);
  // Nothing was found for this login, so no list was written either.
  expect(stored('boris')).toBeNull();
});

test('requests without an id are told apart and found again', () => {
  // Null is dropped before places are counted: amount 2 has place 1, and its id ends in "-1".
  store('anna', [{ amount: 1 }, null, { amount: 2 }]);
  store('boris', [{ amount: 3 }]);
  const ids = readExpenseCopies()?.map(({ id }) => id) ?? [];
  expect(new Set(ids).size).toBe(3);
  const second = readExpenseCopies()?.find(({ record }) => record.amount === 2)?.id ?? '';
  expect(rewriteLocalExpenseRequest(second, (record) => ({ ...record, amount: 20 }))).toBe(true);
  expect([stored('anna'), stored('boris')]).toEqual([[{ amount: 1 }, { amount: 20 }], [{ amount: 3 }]]);
  // The rewrite kept the place, so the same id still finds the request.
  expect(rewriteLocalExpenseRequest(second, () => null)).toBe(true);
  expect(stored('anna')).toEqual([{ amount: 1 }]);
});
