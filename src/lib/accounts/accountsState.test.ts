/*
 * Checks the transitions of the accounts state: signing in, toggling the selection, removing and
 * settling. Each takes a state and returns the next one, and the cases compare the list, the
 * active id and the selected ids together. Where nothing changes, identity is compared too,
 * because watchers rely on getting the same objects back.
 */
import { expect, test } from 'vitest';
import {
  NO_ACCOUNTS,
  removeAccount,
  settleAccounts,
  toggleSelectedAccount,
  updateAccount,
  upsertAccount,
} from './accountsState';
import type { AccountsState } from './types';

const accounts = ['a', 'b', 'c'].map((id) => ({ id, login: `${id}@x.example`, password: id }));
const state = (activeAccountId: string, selectedAccountIds: string[]): AccountsState => ({
  accounts,
  activeAccountId,
  selectedAccountIds,
});

test('a new login becomes active and is selected alone; a known one keeps its account', () => {
  const added = upsertAccount(
    state('a', ['a', 'b']),
    'A@x.example',
    (old) => old,
    () => ({ password: 'new' }),
  );
  const last = added.accounts.at(-1);
  expect(last).toMatchObject({ login: 'A@x.example', password: 'new' });
  expect(added).toMatchObject({ activeAccountId: last?.id, selectedAccountIds: [last?.id] });

  const patched = upsertAccount(
    state('a', ['a']),
    'b@x.example',
    (old) => ({ ...old, password: 'new' }),
    () => ({ password: '' }),
  );
  expect(patched.accounts[1]).toEqual({ id: 'b', login: 'b@x.example', password: 'new' });
  expect(patched).toMatchObject({ activeAccountId: 'b', selectedAccountIds: ['b'] });
});

// Columns: active, selected, toggled id, next active, next selected. Taking a out of [a, c, b]
// leaves [c, b], so c becomes active; taking out the last one changes nothing.
test.each([
  ['a', ['a'], 'a', 'a', ['a']],
  ['a', ['a', 'c', 'b'], 'a', 'c', ['c', 'b']],
  ['a', ['a'], 'c', 'a', ['a', 'c']],
  ['a', [], 'c', 'c', ['c']],
])('active %s of %j, toggled %s: active %s of %j', (active, selected, id, nextActive, nextSelected) => {
  expect(toggleSelectedAccount(state(active, selected), id)).toEqual(state(nextActive, nextSelected));
});

test('removing the active account activates the first of the list, not of the selection', () => {
  expect(removeAccount(state('b', ['b', 'c']), 'b')).toMatchObject({ activeAccountId: 'a', selectedAccountIds: ['c'] });
  // Removing c empties the selection, which falls back to the first account of the list while b
  // stays active.
  expect(removeAccount(state('b', ['c']), 'c')).toMatchObject({ activeAccountId: 'b', selectedAccountIds: ['a'] });
  expect(removeAccount({ ...state('a', ['a']), accounts: accounts.slice(0, 1) }, 'a')).toEqual(NO_ACCOUNTS);
});

test('the active account is selected when nothing is; a change without effect keeps the objects', () => {
  expect(settleAccounts(state('b', []))).toEqual(state('b', ['b']));
  const settled = state('b', ['b']);
  expect(settleAccounts(settled)).toBe(settled);
  // The callback builds a new object, but its JSON is equal, so the original array comes back.
  expect(updateAccount(accounts, 'a', (account) => ({ ...account, login: 'a@x.example' }))).toBe(accounts);
});
