import { readStored, readStoredJson, writeStored } from '@/lib/browser/storage';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { ACCOUNTS_KEY, newAccountId } from './accountIds';
import { normalizeAccount, normalizePermissions } from './accountRules';
import { NO_ACCOUNTS } from './accountsState';
import { forgetConsoleToken } from './consoleToken';
import { clearStoredPasswords, storedPassword, storePasswords, vaultReadable } from './passwordVault';
import type { Account, AccountsState, CustomerCompany } from './types';

const ACTIVE_KEY = 'quarn.activeAccountId';
const SELECTED_KEY = 'quarn.selectedAccountIds';
/** The only account of older builds. */
const SINGLE_ACCOUNT_KEY = 'quarn.auth';

let current: AccountsState | null = null;
/** The saved accounts could not be opened. They stay as they are until somebody signs in. */
let leaveUntouched = false;
/** Accounts of older builds, whose password stays readable in storage until the vault has confirmed that it holds it. */
const withClearPassword = new Set<string>();
/** This window's accounts, by id, as it has last seen them in storage. What differs since then was changed by another window. */
let seen: ReadonlyMap<string, string> | null = null;

/** The saved accounts. The password vault has to be open. */
export function loadAccountsState(): AccountsState {
  if (current) return current;
  seen = storedRecords();
  leaveUntouched = !vaultReadable();
  if (leaveUntouched) return NO_ACCOUNTS;
  const accounts = readAccounts();
  const [first] = accounts;
  if (!first) return NO_ACCOUNTS;

  const isKept = (id: unknown) => accounts.some((account) => account.id === id);
  const storedActiveId = readStored(ACTIVE_KEY);
  const activeAccountId = storedActiveId !== null && isKept(storedActiveId) ? storedActiveId : first.id;
  const storedSelection = readStoredJson(SELECTED_KEY);
  const selected = Array.isArray(storedSelection) ? storedSelection.filter(isKept).map(String) : [];
  current = { accounts, activeAccountId, selectedAccountIds: selected.length > 0 ? selected : [activeAccountId] };
  return current;
}

export function saveAccountsState(state: AccountsState): void {
  if (leaveUntouched && state.accounts.length === 0) return;
  leaveUntouched = false;
  const before = current;
  current = { ...state, accounts: state.accounts.map(normalizeAccount) };
  const stored = writeAccounts(current, before);
  const own = state.accounts.filter(({ id }) => stored.delete(id));
  const passwords = new Map(own.map(({ id, password }) => [id, password]));
  void storePasswords(passwords, [...stored]).then((confirmed) => {
    if (!confirmed || withClearPassword.size === 0) return;
    withClearPassword.clear();
    if (current) writeAccounts(current, current);
  });
}

/** Tells which of this window's accounts another window has signed out. Gives the function that ends the watch. */
export function watchAccountsEndedElsewhere(end: (ids: readonly string[]) => void): () => void {
  const look = ({ key }: StorageEvent) => {
    // Without a key everything was cleared.
    if (key !== null && key !== ACCOUNTS_KEY) return;
    const stored = storedRecords();
    const ended = [...(seen ?? stored).keys()].filter((id) => !stored.has(id));
    if (ended.length > 0) end(ended);
  };
  window.addEventListener('storage', look);
  return () => window.removeEventListener('storage', look);
}

/** For resets that reload the page afterwards: removes the accounts from storage, past the running application. */
export function forgetStoredAccounts(): void {
  for (const key of [ACCOUNTS_KEY, ACTIVE_KEY, SELECTED_KEY, SINGLE_ACCOUNT_KEY]) writeStored(key, null);
  forgetConsoleToken();
  void clearStoredPasswords();
}

/**
 * Writes what has changed here. It brings back no account that another window has removed, and drops none that it has
 * added. Gives the ids of all accounts that are stored now.
 */
function writeAccounts(state: AccountsState, before: AccountsState | null): Set<string> {
  const stored = storedRecords();
  const known = seen ?? stored;
  const records = new Map<string, string>();
  for (const { password, ...rest } of state.accounts) {
    const { id } = rest;
    const text = JSON.stringify(withClearPassword.has(id) ? { ...rest, password } : rest);
    const elsewhere = stored.get(id);
    if (elsewhere === undefined && known.has(id)) continue;
    records.set(id, elsewhere !== undefined && text === known.get(id) ? elsewhere : text);
  }
  for (const [id, text] of stored) {
    if (!known.has(id) && !records.has(id)) records.set(id, text);
  }
  writeStored(ACCOUNTS_KEY, records.size > 0 ? `[${[...records.values()].join()}]` : null);
  writeStored(SINGLE_ACCOUNT_KEY, null);

  if (records.size === 0) {
    for (const key of [ACTIVE_KEY, SELECTED_KEY]) writeStored(key, null);
  } else if (state.accounts.some(({ id }) => records.has(id))) {
    const selection = (choices: AccountsState | null) => JSON.stringify(choices?.selectedAccountIds ?? []);
    writeChoice(ACTIVE_KEY, state.activeAccountId, before?.activeAccountId);
    writeChoice(SELECTED_KEY, selection(state), selection(before));
  }
  // Read again: storage may be full or forbidden. What other windows have added never becomes this one's.
  seen = new Map([...storedRecords()].filter(([id]) => state.accounts.some((account) => account.id === id)));
  return new Set(records.keys());
}

function writeChoice(key: string, choice: string | null, former: string | null | undefined): void {
  if (choice !== former || readStored(key) === null) writeStored(key, choice);
}

/** The stored accounts as they are, each as its text. */
function storedRecords(): Map<string, string> {
  const records = rowsOf(readStoredJson(ACCOUNTS_KEY));
  return new Map(
    records.flatMap((record) => (readText(record.id) ? [[String(record.id), JSON.stringify(record)]] : [])),
  );
}

function readAccounts(): Account[] {
  const accounts = rowsOf(readStoredJson(ACCOUNTS_KEY)).flatMap((stored) => readAccount(stored) ?? []);
  if (accounts.length > 0) return accounts;
  const single = readStoredJson(SINGLE_ACCOUNT_KEY);
  const account = isRecord(single) ? readAccount(single) : null;
  return account?.login && account.password ? [account] : [];
}

const FLAGS = [
  'isRegisteredUser',
  'accessAllInns',
  'financialAccess',
  'roleCustomer',
  'roleSender',
  'roleReceiver',
  'twoFactorEnabled',
  'twoFactorTelegramLinked',
  'twoFactorGoogleSecretSet',
  'isSuperAdmin',
] as const satisfies readonly (keyof Account)[];

/** Leaves `inCustomerDirectory` out: it is asked anew after each start. */
function readAccount(stored: WireRecord): Account | null {
  const id = readText(stored.id) || newAccountId();
  const login = readText(stored.login);
  const password = storedPassword(id) ?? readText(stored.password);
  if (login === undefined || password === undefined) return null;
  if (storedPassword(id) === undefined) withClearPassword.add(id);

  const account: Account = { id, login, password };
  for (const flag of FLAGS) {
    const value = stored[flag];
    if (typeof value === 'boolean') account[flag] = value;
  }
  const permissions = normalizePermissions(stored.permissions);
  if (permissions) account.permissions = permissions;
  if (Array.isArray(stored.customers)) account.customers = stored.customers.filter(isRecord).map(readStoredCompany);
  const customer = readText(stored.customer) || account.customers?.[0]?.name;
  if (customer) account.customer = customer;
  const activeInn = readText(stored.activeCustomerInn);
  if (activeInn !== undefined) account.activeCustomerInn = activeInn;
  const method = stored.twoFactorMethod;
  if (method === 'google' || method === 'telegram') account.twoFactorMethod = method;
  return normalizeAccount(account);
}

function readStoredCompany(stored: WireRecord): CustomerCompany {
  return { name: readText(stored.name) ?? '', inn: readText(stored.inn) ?? '' };
}

function readText(value: unknown): string | undefined {
  return typeof value === 'string' ? value : undefined;
}
