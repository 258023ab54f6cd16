import { asText, firstNonEmptyText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import type { Account, AuthRecord, CustomerCompany, Permissions } from './types';

const ON = new Set(['true', '1', 'yes', 'on']);
const OFF = new Set(['false', '0', 'no', 'off']);

function parsePermissionFlag(value: unknown): boolean | undefined {
  const text = asText(value).toLowerCase();
  if (ON.has(text)) return true;
  return OFF.has(text) ? false : undefined;
}

/** The dashboard and analytics go together: the dashboard brings analytics, and without analytics there is no dashboard. */
export function applyAnalyticsRule(permissions: Permissions): Permissions {
  const analytics = permissions.dashboard === true || permissions.analytics === true;
  return { ...permissions, ...(analytics ? { analytics } : { dashboard: false }) };
}

/** Rights as they are stored, as flags, whatever form they came in; nothing when the value is no set of rights. */
export function readPermissionFlags(value: unknown): Permissions | undefined {
  if (!isRecord(value)) return undefined;
  const permissions: Permissions = {};
  for (const [key, given] of Object.entries(value)) {
    const flag = parsePermissionFlag(given);
    if (flag !== undefined) permissions[key] = flag;
  }
  return permissions;
}

/** Rights as the portal reads them. */
export function normalizePermissions(value: unknown): Permissions | undefined {
  const flags = readPermissionFlags(value);
  return flags && applyAnalyticsRule(flags);
}

/** A portal user who may work with the own companies only. */
export function isRestrictedRegisteredUser(account: Account): boolean {
  return account.isRegisteredUser === true && !account.accessAllInns;
}

export function isActiveInnOutsideCompanies(account: Account): boolean {
  const { activeCustomerInn, customers = [], accessAllInns } = account;
  if (!activeCustomerInn || customers.length === 0 || accessAllInns) return false;
  return !customers.some((company) => company.inn === activeCustomerInn);
}

/** Settles which company is active and how it is named. Gives the same object back when nothing is to be changed. */
export function normalizeAccount(account: Account): Account {
  const companies = (account.customers ?? []).filter((company) => company.inn.trim());
  const [first] = companies;
  if (first && companies.length === 1 && isRestrictedRegisteredUser(account)) return withActiveCompany(account, first);

  const activeInn = account.activeCustomerInn?.trim();
  const active = activeInn && companies.find((company) => company.inn === activeInn);
  if (active) return withActiveCompany(account, active);
  // A tax number that came with a name is a real company, only not one of the list.
  if (activeInn && account.customer?.trim()) return account;
  // Nobody can order or ask for papers in a bare name, which older builds took from shipments for a choice.
  if (account.accessAllInns && account.customer) return { ...account, customer: undefined };
  return first && isActiveInnOutsideCompanies(account) ? withActiveCompany(account, first) : account;
}

/** What changes in an account that starts to work for this company, which joins its list. */
export function companyChanges(account: Account, { inn, name }: CustomerCompany) {
  const customer = (name || account.customer || inn).trim();
  const customers = dedupeCompaniesByInn([...(account.customers ?? []), { name: customer, inn }]);
  return { activeCustomerInn: inn, customer, customers };
}

function withActiveCompany(account: Account, { inn, name }: CustomerCompany): Account {
  const customer = name || account.customer;
  if (account.activeCustomerInn === inn && account.customer === customer) return account;
  return { ...account, activeCustomerInn: inn, customer };
}

/** The tax number by which lists are narrowed to the active company; "" when none is known. */
export function activeCompanyInn(account: Account | null, auth: AuthRecord | null): string {
  const companyInn = account?.customers?.find((company) => company.inn.trim())?.inn;
  return account?.activeCustomerInn?.trim() || companyInn?.trim() || auth?.inn?.trim() || '';
}

/** Credentials for data calls. An active tax number that is empty counts as chosen: the first company does not stand in for it. */
export function authOfAccount(account: Account): AuthRecord {
  const inn = account.activeCustomerInn ?? account.customers?.[0]?.inn;
  return {
    login: account.login,
    password: account.password,
    ...(inn && { inn }),
    ...(account.isRegisteredUser && { isRegisteredUser: true }),
  };
}

export function readCompany({ inn, name }: WireRecord): CustomerCompany {
  return { inn: asText(inn), name: asText(name) };
}

/** One company for each tax number, in the place of the first and with the longest name. */
export function dedupeCompaniesByInn<T extends CustomerCompany>(companies: readonly T[]): T[] {
  return keepOne(
    companies,
    (company) => company.inn || `__empty_${company.name}`,
    (kept, other) => other.name.length > kept.name.length,
  );
}

/** One company for each name across all logins; one with a tax number replaces one without. */
export function dedupeCompaniesByName<T extends CustomerCompany>(companies: readonly T[]): T[] {
  return keepOne(
    companies.filter((company) => company.name.trim()),
    (company) => company.name.trim().toLowerCase(),
    (kept, other) => !kept.inn.trim() && other.inn.trim() !== '',
  );
}

function keepOne<T>(items: readonly T[], keyOf: (item: T) => string, isBetter: (kept: T, other: T) => boolean): T[] {
  const byKey = new Map<string, T>();
  for (const item of items) {
    const key = keyOf(item);
    const kept = byKey.get(key);
    if (kept === undefined || isBetter(kept, item)) byKey.set(key, item);
  }
  return [...byKey.values()];
}

const CUSTOMER_KEYS = ['Customer', 'customer'];

/** The customer that an answer with shipments names first; null when none does. */
export function customerNameFromRows(answer: unknown): string | null {
  const row = firstCustomerRow(answer);
  return row ? firstNonEmptyText(row, CUSTOMER_KEYS) : null;
}

/** The tax number in the row from which `customerNameFromRows` takes the name. */
export function customerInnFromRows(answer: unknown): string | null {
  const row = firstCustomerRow(answer);
  return (row && firstNonEmptyText(row, ['INN', 'Inn'])) || null;
}

function firstCustomerRow(answer: unknown): WireRecord | undefined {
  return rowsOf(answer).find((row) => firstNonEmptyText(row, CUSTOMER_KEYS));
}
