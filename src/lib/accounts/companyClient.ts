import { stripCompanyForm } from '@/lib/format/names';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson } from '@/lib/http/request';
import { asText, firstNonEmptyText, firstText, isRecord, rowsOf } from '@/lib/wire/record';
import { dedupeCompaniesByInn } from './accountRules';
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
  const { ok, data } = await fetchJson('/api/companies', jsonPost({ accounts: credentials }));
  if (!ok) throw new Error(errorTextFromBody(data, 'Не удалось загрузить компании'));
  return rowsOf(isRecord(data) ? data.companies : null).map((row) => ({
    login: loginKey(asText(row.login)),
    inn: asText(row.inn),
    name: asText(row.name),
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
export async function saveCompanies(body: CompaniesToSave): Promise<{ saved?: number; warning?: string }> {
  try {
    const { data } = await fetchJson('/api/companies-save', jsonPost(body));
    if (!isRecord(data)) return {};
    const { saved, warning } = data;
    return {
      saved: typeof saved === 'number' ? saved : undefined,
      warning: typeof warning === 'string' ? warning : undefined,
    };
  } catch {
    return {};
  }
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
