import { normalizeAccount } from '@/lib/accounts/accountRules';
import { companiesOfUser, type RegisteredUser } from '@/lib/accounts/signInClient';
import type { Account } from '@/lib/accounts/types';

/** The saved account brought up to what the portal says about its user. */
export function mergeRegisteredUser(account: Account, user: RegisteredUser): Account {
  const { accessAllInns, inCustomerDirectory = false } = user;
  const [company] = companiesOfUser(user);
  const known = { ...withRights(account, user), accessAllInns, inCustomerDirectory };
  if (company && !accessAllInns) {
    return normalizeAccount({ ...known, customers: [company], activeCustomerInn: company.inn, customer: company.name });
  }
  return normalizeAccount({
    ...known,
    customers: account.customers?.length ? account.customers : companiesOfUser(user),
    activeCustomerInn: account.activeCustomerInn || user.inn,
    customer: account.customer || user.companyName,
  });
}

/** Only the rights; what the answer left out stays as it was. */
export function withRights(account: Account, user: RegisteredUser): Account {
  return {
    ...account,
    permissions: user.permissions ?? account.permissions,
    financialAccess: user.financialAccess ?? account.financialAccess,
    inCustomerDirectory: user.inCustomerDirectory ?? account.inCustomerDirectory,
  };
}
