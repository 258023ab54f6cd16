/*
 * Asks the back end for the companies of the active account and writes a sole result into the
 * saved accounts. A failed request counts as an empty list and changes nothing.
 */
import { isRestrictedRegisteredUser } from '@/lib/accounts/accountRules';
import { updateAccount } from '@/lib/accounts/accountsState';
import { fetchCompaniesOfAccount } from '@/lib/accounts/companyClient';
import { useAuth } from '@/lib/accounts/useAuth';
import { useAsyncEffect } from '@/lib/async/latest';

/** Where the back end knows exactly one company of the active login, that one is active, under the name it has there. */
export function useSingleCompany(): void {
  const { activeAccount: account, setAccounts } = useAuth();
  // The count stands in for the list among the dependencies, so a refresh that merely replaces the
  // array does not ask again.
  const companyCount = account?.customers?.length ?? 0;
  useAsyncEffect(
    async (isCurrent) => {
      if (!account?.login || account.accessAllInns) return;
      if (isRestrictedRegisteredUser(account) && companyCount === 1) return;
      const companies = await fetchCompaniesOfAccount(account).catch(() => []);
      // Entries without an inn are dropped before counting: one with and one without still make a
      // single company.
      const [company, another] = companies.filter(({ inn }) => inn);
      if (!isCurrent() || !company || another) return;
      const { inn, name } = company;
      setAccounts((accounts) =>
        updateAccount(accounts, account.id, (old) => ({
          ...old,
          activeCustomerInn: inn,
          customer: name || old.customer,
        })),
      );
    },
    [account?.id, account?.login, account?.accessAllInns, companyCount],
  );
}
