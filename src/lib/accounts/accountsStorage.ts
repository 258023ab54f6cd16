import { isSignedOut, markSignOut, readStored, readStoredJson, writeStored } from '@/lib/browser/storage';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { normalizeAccount, normalizePermissions } from './accountRules';
import { NO_ACCOUNTS, newAccountId } from './accountsState';
import { clearStoredPasswords, storedPassword, storePasswords } from './passwordVault';
import type { Account, AccountsState, CustomerCompany } from './types';

const ACCOUNTS_KEY = 'quarn.accounts';
const ACTIVE_KEY = 'quarn.activeAccountId';
const SELECTED_KEY = 'quarn.selectedAccountIds';
/** The only account of older builds. */
const SINGLE_ACCOUNT_KEY = 'quarn.auth';
/** Where people were in the portal, and what they had open there: the next ones begin anew. */
const PLACE_KEYS = [
  'quarn.lastTab',
  'quarn.docs.orders.newFormOpen',
  'quarn.profile.view',
  'quarn.profile.quarnBackView',
  'quarn.profile.calcDraftId',
  CLAIM_PREFILL_CARGO_KEY,
];

let current: AccountsState | null = null;
/** Accounts of older builds, whose password stays readable in storage until the vault has confirmed that it holds it. */
const withClearPassword = new Set<string>();

/** The saved accounts. The password vault has to be open. */
export function loadAccountsState(): AccountsState {
  if (current) return current;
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

/** A page without accounts leaves the stored ones alone: it may not have been able to read their passwords. */
export function saveAccountsState(state: AccountsState): void {
  const before = current && credentialsOf(current);
  current = { ...state, accounts: state.accounts.map(normalizeAccount) };
  if (state.accounts.length === 0) return;
  const stored = rowsOf(readStoredJson(ACCOUNTS_KEY));
  if (credentialsOf(current) === before && stored.length > 0 && withClearPassword.size === 0) {
    // Nobody has come or gone here. In another window somebody may have: the list stays as that one has left it.
    writeAccounts(current, stored);
    return;
  }
  writeAccounts(current);
  void storePasswords(new Map(state.accounts.map(({ id, password }) => [id, password]))).then((confirmed) => {
    if (!confirmed || withClearPassword.size === 0) return;
    withClearPassword.clear();
    if (current) writeAccounts(current);
  });
}

const credentialsOf = ({ accounts }: AccountsState) =>
  JSON.stringify(accounts.map(({ id, password }) => [id, password]));

/** The logins of all accounts, also of those that another window has added. */
export function savedLogins(): string[] {
  const stored = rowsOf(readStoredJson(ACCOUNTS_KEY)).flatMap(({ login }) => readText(login) ?? []);
  return [...new Set([...stored, ...loadAccountsState().accounts.map(({ login }) => login)])];
}

/** Signs everybody out, in every window. */
export function forgetStoredAccounts(): void {
  // Whoever has signed in since another window did so stays.
  if (isSignedOut()) return;
  for (const key of [ACCOUNTS_KEY, ACTIVE_KEY, SELECTED_KEY, SINGLE_ACCOUNT_KEY, ...PLACE_KEYS]) writeStored(key, null);
  void clearStoredPasswords();
  markSignOut();
}

/** Into the list that is given, where only accounts change that are in it. */
function writeAccounts(state: AccountsState, list: readonly { id?: unknown }[] = state.accounts): void {
  const { accounts, activeAccountId, selectedAccountIds } = state;
  const records = new Map<unknown, object>(
    accounts.map(({ password, ...rest }) => [rest.id, withClearPassword.has(rest.id) ? { ...rest, password } : rest]),
  );
  writeStored(ACCOUNTS_KEY, JSON.stringify(list.map((entry) => records.get(entry.id) ?? entry)));
  writeStored(ACTIVE_KEY, activeAccountId);
  writeStored(SELECTED_KEY, selectedAccountIds.length > 0 ? JSON.stringify(selectedAccountIds) : null);
  writeStored(SINGLE_ACCOUNT_KEY, null);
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
