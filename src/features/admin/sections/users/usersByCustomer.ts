import { dedupeCompaniesByInn } from '@/lib/accounts/accountRules';
import { userCompanies, worksForAllCustomers } from '../../users/userRules';
import { companyMatchesSearch } from '../../users/userSearch';
import type { AdminUser } from '../../users/usersApi';

/** The group of users who see every customer, and of those without one to show. */
export const ALL_CUSTOMERS_LABEL = 'Доступ ко всем заказчикам';

const TAX_NUMBER = /^(\d{10,12})$|\((\d{10,12})\)$/;

/** Users by the customers they work for; somebody with several customers stands in several groups. */
export function groupUsersByCustomer(users: readonly AdminUser[], searchQuery: string): Map<string, AdminUser[]> {
  const text = searchQuery.trim();
  const companies = dedupeCompaniesByInn(users.flatMap(userCompanies));
  const labelByInn = new Map(companies.map(({ inn, name }) => [inn, name ? `${name} (${inn})` : inn]));
  const groups = new Map<string, AdminUser[]>();
  for (const user of users) {
    const own = worksForAllCustomers(user) ? [] : userCompanies(user);
    const fitting = own.filter((company) => companyMatchesSearch(company, text));
    // Who is found by the login alone stands under all of the own ones.
    const shown = fitting.length > 0 ? fitting : own;
    const labels = shown.map(({ inn }) => labelByInn.get(inn) ?? inn);
    for (const label of new Set(labels.length > 0 ? labels : [ALL_CUSTOMERS_LABEL])) {
      const group = groups.get(label);
      if (group) group.push(user);
      else groups.set(label, [user]);
    }
  }
  return groups;
}

/** In the order of the reader's language, everybody's group last. */
export function sortCustomerLabels(labels: Iterable<string>): string[] {
  const { compare } = new Intl.Collator();
  const isLast = (label: string) => Number(label === ALL_CUSTOMERS_LABEL);
  return [...labels].sort((one, other) => isLast(one) - isLast(other) || compare(one, other));
}

/** The head of a group, with the name from the customer directory where that knows the tax number. */
export function customerLabelWithName(label: string, namesByInn: ReadonlyMap<string, string>): string {
  const [, whole, bracketed] = TAX_NUMBER.exec(label) ?? [];
  const inn = whole ?? bracketed;
  const name = inn && namesByInn.get(inn);
  return name ? `${name} (${inn})` : label;
}
