/*
 * Looks up a company for the active account, first among those that fetchCompaniesOfAccount gives
 * and then in the customers' answer for its login, and merges it into the saved account.
 */
import { useAsyncEffect } from '@/lib/async/latest';
import { fetchCustomersForLogin } from '@/lib/cargo/cargoRequests';
import { stripCompanyForm } from '@/lib/format/names';
import { activeCompanyInn, companyChanges, normalizeAccount } from './accountRules';
import { updateAccount } from './accountsState';
import { companiesFromCustomersAnswer, fetchCompaniesOfAccount, pickCompanyByName } from './companyClient';
import type { Account, CustomerCompany } from './types';
import { useAuth } from './useAuth';

/** Finds the company of an active account that has no tax number yet, since the lists are asked for by it. */
export function useEnsureActiveCompany(): void {
  const { activeAccount: account, auth, setAccounts } = useAuth();
  const isMissing = account !== null && !account.accessAllInns && !activeCompanyInn(account, auth);
  useAsyncEffect(
    async (isCurrent) => {
      if (!isMissing) return;
      const company = await findCompany(account);
      // Inputs may have changed or the screen closed during the requests; a late company is
      // dropped then.
      if (!company || !isCurrent()) return;
      // Merges into the account as it is saved now, so changes made during the requests are kept.
      setAccounts((accounts) =>
        updateAccount(accounts, account.id, (old) => normalizeAccount({ ...old, ...companyChanges(old, company) })),
      );
    },
    [isMissing, account?.id, account?.login, account?.password, account?.customer],
  );
}

async function findCompany(account: Account): Promise<CustomerCompany | null> {
  const name = stripCompanyForm(account.customer);
  // A failed request counts as an empty list, so the second source still gets its turn.
  const saved = await fetchCompaniesOfAccount(account).catch(() => []);
  const company = pickCompanyByName(saved, name);
  // Without a password the second request is impossible, and the first result stands, even null.
  if (company || !account.password) return company;
  const answer = await fetchCustomersForLogin(account.login, account.password).catch(() => null);
  return answer?.ok ? pickCompanyByName(companiesFromCustomersAnswer(answer.data), name) : null;
}
