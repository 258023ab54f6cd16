import { accountIdOf } from './accountIds';
import {
  authOfAccount,
  isActiveInnOutsideCompanies,
  isRestrictedRegisteredUser,
  normalizeAccount,
} from './accountRules';
import type { Account, AccountsState, AuthRecord } from './types';

// Every change of the saved accounts as a function of their state. A change that changes nothing gives the same objects
// back, so that nobody who watches them starts anew.

export const NO_ACCOUNTS: AccountsState = { accounts: [], activeAccountId: null, selectedAccountIds: [] };

/** What holds after every change: a user works for a company of the own list, and an active account is also a selected one. */
export function settleAccounts(state: AccountsState): AccountsState {
  const accounts = mapKeeping(state.accounts, (account) =>
    isRestrictedRegisteredUser(account) || isActiveInnOutsideCompanies(account) ? normalizeAccount(account) : account,
  );
  const { activeAccountId, selectedAccountIds } = state;
  const hasActive = accounts.some((account) => account.id === activeAccountId);
  if (activeAccountId !== null && hasActive && selectedAccountIds.length === 0) {
    return { accounts, activeAccountId, selectedAccountIds: [activeAccountId] };
  }
  return accounts === state.accounts ? state : { ...state, accounts };
}

export function updateAccount(accounts: Account[], id: string, change: (account: Account) => Account): Account[] {
  return mapKeeping(accounts, (account) => (account.id === id ? change(account) : account));
}

/** Saves a login that has just been confirmed, as a change of the account that has exactly this login or as a new one, and works with it alone. */
export function upsertAccount(
  state: AccountsState,
  login: string,
  patchExisting: (account: Account) => Account,
  buildNew: () => Omit<Account, 'id' | 'login'>,
): AccountsState {
  const saved = state.accounts.find((account) => account.login === login);
  if (saved)
    return switchAccount({ ...state, accounts: updateAccount(state.accounts, saved.id, patchExisting) }, saved.id);
  const id = accountIdOf(login);
  return switchAccount({ ...state, accounts: [...state.accounts, { id, login, ...buildNew() }] }, id);
}

export function switchAccount(state: AccountsState, id: string): AccountsState {
  return { ...state, activeAccountId: id, selectedAccountIds: [id] };
}

/** Adds the account to those whose shipments are shown together, or takes it out; the last one stays. */
export function toggleSelectedAccount(state: AccountsState, id: string): AccountsState {
  const { selectedAccountIds: selected } = state;
  if (!selected.includes(id)) {
    const activeAccountId = selected.length === 0 ? id : state.activeAccountId;
    return { ...state, activeAccountId, selectedAccountIds: [...selected, id] };
  }
  const remaining = selected.filter((other) => other !== id);
  const [first] = remaining;
  return first === undefined ? state : { ...state, activeAccountId: first, selectedAccountIds: remaining };
}

/** The credentials of the accounts whose shipments are shown together. */
export function authsOfSelected({
  accounts,
  selectedAccountIds,
}: Pick<AccountsState, 'accounts' | 'selectedAccountIds'>): AuthRecord[] {
  const selected = selectedAccountIds.flatMap((id) => accounts.find((account) => account.id === id) ?? []);
  return selected.map(authOfAccount);
}

export function removeAccount(state: AccountsState, id: string): AccountsState {
  const accounts = state.accounts.filter((account) => account.id !== id);
  const [first] = accounts;
  if (!first) return NO_ACCOUNTS;
  const selected = state.selectedAccountIds.filter((other) => other !== id);
  return {
    accounts,
    activeAccountId: state.activeAccountId === id ? first.id : state.activeAccountId,
    selectedAccountIds: selected.length > 0 ? selected : [first.id],
  };
}

function mapKeeping(accounts: Account[], change: (account: Account) => Account): Account[] {
  const changed = accounts.map((account) => {
    const next = change(account);
    return JSON.stringify(next) === JSON.stringify(account) ? account : next;
  });
  return changed.some((account, index) => account !== accounts[index]) ? changed : accounts;
}
