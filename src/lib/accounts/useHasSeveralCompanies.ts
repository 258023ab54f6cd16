/*
 * Answers from the account itself where that suffices, and sends a request only when the local
 * answer is no.
 */
import { useLatestLoad } from '@/lib/async/latest';
import { dedupeCompaniesByInn, dedupeCompaniesByName } from './accountRules';
import { fetchCompaniesOfAccount } from './companyClient';
import type { Account } from './types';

/** Whether lists need a column with the customer: asked from the back end when the account itself does not tell. */
export function useHasSeveralCompanies(account: Account | null, serviceMode: boolean): boolean {
  const isKnown = hasSeveralCompaniesLocally(account, serviceMode);
  // One string compares by value; a new array with the same numbers would start another load.
  const inns = account?.customers?.map((company) => company.inn).join();
  const { data } = useLatestLoad(isKnown || !account ? null : () => hasSeveralCompanies(account), [
    isKnown,
    account?.id,
    account?.login,
    inns,
  ]);
  // Until the first answer arrives data is null, which counts as no.
  return isKnown || data === true;
}

export function hasSeveralCompaniesLocally(account: Account | null, serviceMode: boolean): boolean {
  if (serviceMode || !account || account.accessAllInns) return true;
  return dedupeCompaniesByInn(account.customers ?? []).length > 1;
}

async function hasSeveralCompanies(account: Account): Promise<boolean> {
  // A failed request gives an empty list, 0 > 1, and so no column.
  const companies = await fetchCompaniesOfAccount(account).catch(() => []);
  return dedupeCompaniesByName(companies).length > 1;
}
