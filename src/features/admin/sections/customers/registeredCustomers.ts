import { loginKey } from '@/lib/accounts/loginKey';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import type { AdminUser } from '../../users/usersApi';

/**
 * A test whether a customer of the directory has a user: one who signs in with its e-mail, or works for its company.
 * Without an e-mail nobody could be registered, whoever works for the company.
 */
export function registeredCustomers(users: readonly AdminUser[]): (customer: CustomerDirectoryEntry) => boolean {
  const logins = new Set(users.map(({ login }) => loginKey(login)));
  const taxNumbers = new Set(users.flatMap(({ inn, companies }) => [inn, ...companies.map((company) => company.inn)]));
  taxNumbers.delete('');
  return ({ inn, email }) => {
    const login = loginKey(email);
    return login !== '' && (logins.has(login) || taxNumbers.has(inn));
  };
}
