/*
 * Ranks active users, and the customers they belong to, by latest sign-in, and cuts each ranking
 * to the same length. Both share one time function, in which a user without a sign-in counts as 0
 * and so sorts last.
 */
import { sortBy } from '@/lib/lists/sorting';
import { lastLoginMs } from '../../users/lastLogin';
import type { AdminUser } from '../../users/usersApi';

const TOP_LENGTH = 15;

export interface TopActiveCustomerEntry {
  customer: string;
  /** The latest of its users. */
  last_login_at: string | null;
  users_count: number;
}

/** Who signed in last, the latest first. */
export function topActiveUsers(users: readonly AdminUser[]): AdminUser[] {
  return latestFirst(users.filter(({ active }) => active)).slice(0, TOP_LENGTH);
}

/** Whose users signed in last; equal ones by name. */
export function topActiveCustomers(users: readonly AdminUser[]): TopActiveCustomerEntry[] {
  const entries = new Map<string, { latest: AdminUser; users_count: number }>();
  for (const user of users.filter(({ active }) => active)) {
    for (const customer of customerNames(user)) {
      const entry = entries.get(customer);
      if (!entry) entries.set(customer, { latest: user, users_count: 1 });
      else {
        entry.users_count += 1;
        // On equal times the user met first stays.
        if (moment(user) > moment(entry.latest)) entry.latest = user;
      }
    }
  }
  // Sorted by name first, so that ties in the second sort can keep that order; this relies on
  // sortBy being stable.
  const byName = sortBy([...entries], ([customer]) => customer);
  return sortBy(byName, ([, { latest }]) => moment(latest), 'desc')
    .slice(0, TOP_LENGTH)
    .map(([customer, { latest, users_count }]) => ({ customer, last_login_at: latest.last_login_at, users_count }));
}

function customerNames({ company_name, companies }: AdminUser): Set<string> {
  // The set counts a user once per name: company A with companies A and B gives A and B.
  const names = new Set([company_name, ...companies.map(({ name }) => name)]);
  names.delete('');
  return names.size > 0 ? names : new Set(['Без заказчика']);
}

/** Never counts as the oldest. */
const moment = (user: AdminUser): number => lastLoginMs(user) ?? 0;

const latestFirst = (users: readonly AdminUser[]) => sortBy(users, moment, 'desc');
