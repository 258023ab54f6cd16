import { isSignedOut, markSignOut, readStored, readStoredJson, writeStored } from '@/lib/browser/storage';
import { CLAIM_PREFILL_CARGO_KEY } from '@/lib/claims/prefillCargoKey';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { ACCOUNTS_KEY } from './accountIds';
import { normalizeAccount, normalizePermissions } from './accountRules';
import { NO_ACCOUNTS } from './accountsState';
import { clearStoredPasswords, storedPassword, storePasswords } from './passwordVault';
import type { Account, AccountsState, CustomerCompany } from './types';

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
/** The ids that were in storage when this window last read or wrote it. */
let seen: readonly string[] = [];
/** Accounts of older builds, whose password stays readable in storage until the vault has confirmed that it holds it. */
const withClearPassword = new Set<string>();

/** The saved accounts. The password vault has to be open. */
export function loadAccountsState(): AccountsState {
  if (current) return current;
  const accounts = readAccounts();
  seen = [...storedRecords().keys()];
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

/**
 * Puts what has changed here into what is stored: the rest belongs to other windows. A page that never had an account changes
 * nothing: it may not have been able to read them.
 */
export function saveAccountsState(state: AccountsState): void {
  const before = current ?? NO_ACCOUNTS;
  current = { ...state, accounts: state.accounts.map(normalizeAccount) };
  if (state.accounts.length + before.accounts.length === 0 || isSignedOut()) return;
  const { accounts, activeAccountId, selectedAccountIds } = current;
  const stored = storedRecords();
  const former = new Map(before.accounts.map((account) => [account.id, account]));
  // An empty storage took nothing before: it may have been full.
  const isNew = ({ id }: Account) => !former.has(id) || stored.size === 0 || withClearPassword.has(id);
  const changed = accounts.filter(
    (account) => isNew(account) || JSON.stringify(account) !== JSON.stringify(former.get(account.id)),
  );
  const removed = [...former.keys()].filter((id) => !accounts.some((account) => account.id === id));
  // What another window has removed is written by it, with the choice that follows.
  if (removed.length > 0 && !removed.some((id) => stored.has(id))) return;
  writeAccounts(changed, removed);
  // Two windows may each have removed the other one's last account.
  if (stored.size > 0 && seen.length === 0) {
    forgetStoredAccounts();
    return;
  }
  writeChoice(ACTIVE_KEY, activeAccountId, before.activeAccountId);
  writeChoice(SELECTED_KEY, JSON.stringify(selectedAccountIds), JSON.stringify(before.selectedAccountIds));

  const confirmed = changed.filter(
    (account) => isNew(account) || account.password !== former.get(account.id)?.password,
  );
  if (confirmed.length + removed.length === 0) return;
  const passwords = new Map(confirmed.map(({ id, password }) => [id, password]));
  void storePasswords(passwords, removed).then((isStored) => {
    if (!isStored || withClearPassword.size === 0) return;
    withClearPassword.clear();
    writeAccounts((current?.accounts ?? []).filter(({ id }) => passwords.has(id)));
  });
}

/** This window's accounts that another one has removed. With the last one everybody is signed out, which has its own sign. */
export function accountsRemovedElsewhere(): string[] {
  const stored = storedRecords();
  const own = stored.size > 0 ? (current?.accounts ?? []) : [];
  return own.flatMap(({ id }) => (seen.includes(id) && !stored.has(id) ? id : []));
}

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

function writeAccounts(changed: readonly Account[], removed: readonly string[] = []): void {
  const records = storedRecords();
  for (const id of removed) records.delete(id);
  for (const { password, ...rest } of changed) {
    records.set(rest.id, withClearPassword.has(rest.id) ? { ...rest, password } : rest);
  }
  writeStored(ACCOUNTS_KEY, JSON.stringify([...records.values()]));
  writeStored(SINGLE_ACCOUNT_KEY, null);
  // Read again: storage may be full or forbidden.
  seen = [...storedRecords().keys()];
}

/** The choice of another window stays until somebody chooses here. */
function writeChoice(key: string, choice: string | null, former: string | null): void {
  if (choice !== former || readStored(key) === null) writeStored(key, choice);
}

/** By the ids of their accounts. Older builds have stored some without one. */
function storedRecords(): Map<string, object> {
  const records = new Map<string, object>();
  for (const record of rowsOf(readStoredJson(ACCOUNTS_KEY))) {
    const id = readText(record.id);
    if (id) records.set(id, record);
  }
  return records;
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
  const login = readText(stored.login);
  // Two windows may read an old entry at once, and have to call it the same.
  const id = readText(stored.id) || login;
  if (id === undefined || login === undefined) return null;
  const password = storedPassword(id) ?? readText(stored.password);
  if (password === undefined) return null;
  if (stored.password !== undefined) withClearPassword.add(id);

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
