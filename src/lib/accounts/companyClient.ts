import { stripCompanyForm } from '@/lib/format/names';
import { requestJson } from '@/lib/http/request';
import { asText, firstNonEmptyText, firstText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { dedupeCompaniesByInn, readCompany } from './accountRules';
import { loginKey } from './loginKey';
import type { Account, CustomerCompany } from './types';

/** A company together with the saved account it belongs to. */
export interface CompanyRow extends CustomerCompany {
  /** As `loginKey` writes it. */
  login: string;
}

/** The companies of these accounts, as the portal knows them. */
export async function fetchCompaniesForAccounts(accounts: readonly Account[]): Promise<CompanyRow[]> {
  if (accounts.length === 0) return [];
  const credentials = accounts.map(({ login, password }) => ({ login, password }));
  const answer = await requestJson('/api/companies', {
    json: { accounts: credentials },
    failure: 'Не удалось загрузить компании',
  });
  return rowsOf(answer, ['companies']).map((row) => ({
    login: loginKey(asText(row.login)),
    ...readCompany(row),
  }));
}

export async function fetchCompaniesOfAccount(account: Account): Promise<CompanyRow[]> {
  const rows = await fetchCompaniesForAccounts([account]);
  return rows.filter((row) => row.login === loginKey(account.login));
}

export async function fetchSavedCompanyInns(accounts: readonly Account[]): Promise<Set<string>> {
  const rows = await fetchCompaniesForAccounts(accounts);
  return new Set(rows.map((row) => row.inn).filter(Boolean));
}

interface CompaniesToSave {
  login: string;
  password: string;
  customers: readonly CustomerCompany[];
}

/** Tells the portal which companies a login has. Never fails: the login works without it. */
export async function saveCompanies(body: CompaniesToSave): Promise<WireRecord> {
  const request = requestJson('/api/companies-save', { json: body, anyStatus: true, failure: '' });
  const answer = await request.catch(() => null);
  return isRecord(answer) ? answer : {};
}

/** The companies in an answer of `fetchCustomersForLogin`. */
export function companiesFromCustomersAnswer(answer: unknown): CustomerCompany[] {
  const companies = rowsOf(answer, ['customers', 'Customers']).flatMap((row) => {
    const inn = firstText(row, ['inn', 'INN', 'Inn']);
    return inn ? [{ name: firstNonEmptyText(row, ['name', 'Name']) || inn, inn }] : [];
  });
  return dedupeCompaniesByInn(companies);
}

/** The company of that name, else the first one; only companies with a tax number count. */
export function pickCompanyByName(rows: readonly CustomerCompany[], name: string): CustomerCompany | null {
  const wanted = name.trim().toLowerCase();
  const withInn = rows.filter((row) => row.inn.trim());
  const named = wanted && withInn.find((row) => stripCompanyForm(row.name).trim().toLowerCase() === wanted);
  const row = named || withInn[0];
  return row ? { inn: row.inn.trim(), name: (row.name || name || row.inn).trim() } : null;
}
