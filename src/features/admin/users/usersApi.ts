import type { CustomerCompany, Permissions } from '@/lib/accounts/types';
import { rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../adminRequest';
import { normalizeAdminUser } from './userRules';

/** Somebody who signs in to the portal with an e-mail address. */
export interface AdminUser {
  id: string | number;
  /** The e-mail address; empty when the back end sends none. */
  login: string;
  /** False: cannot sign in. */
  active: boolean;
  /** When the user was registered, as the back end wrote it; may be empty. */
  created_at: string;
  /** The last sign-in with e-mail and password; null: never. */
  last_login_at: string | null;
  /** As the portal reads them. */
  permissions: Permissions;
  /** As the back end keeps them: what nobody has changed goes back like this. */
  storedPermissions: Permissions;
  /** Sees sums. */
  financial_access: boolean;
  /** Works for all customers. Absent when the back end keeps nothing about it. */
  access_all_inns?: boolean;
  companies: CustomerCompany[];
  /** The user's own customer, which counts where `companies` is empty. */
  inn: string;
  company_name: string;
}

export interface UsersAnswer {
  users: AdminUser[];
  /** False: the back end keeps no times of sign-ins. */
  last_login_available: boolean;
}

export async function fetchAdminUsers(token: string, failure = 'Ошибка загрузки'): Promise<UsersAnswer> {
  const answer = await adminRequest(token, '/api/admin-users', { failure });
  return {
    users: rowsOf(answer, ['users']).map(normalizeAdminUser),
    last_login_available: answer.last_login_available !== false,
  };
}

/** What a new user is registered with: all of it in the registration form, the e-mail and a company in the directory. */
export interface UserRegistration {
  login?: string;
  email: string;
  /** Absent when the back end makes one and mails it. */
  password?: string;
  send_email: boolean;
  permissions?: Permissions;
  financial_access?: boolean;
  access_all_inns?: boolean;
  customers?: CustomerCompany[];
  inn?: string;
  company_name?: string;
}

export function registerUser(token: string, registration: UserRegistration): Promise<WireRecord> {
  return adminRequest(token, '/api/admin-register-user', { json: registration, failure: 'Ошибка регистрации' });
}

export interface UserRights {
  permissions: Permissions;
  financial_access: boolean;
  access_all_inns: boolean;
  /** Left out, they stay as they are. */
  customers?: CustomerCompany[];
}

/** One change of one user. */
export type UserUpdate =
  | UserRights
  | { reset_password: true; send_password_to_email: boolean }
  | { login: string }
  | { delete_profile: true }
  | { active: boolean };

/** `failure` is the text for a refusal without a reason. */
export function updateUser(
  token: string,
  id: AdminUser['id'],
  update: UserUpdate,
  failure: string,
): Promise<WireRecord> {
  return adminRequest(token, '/api/admin-user-update', {
    method: 'PATCH',
    query: { id },
    json: update,
    failure,
  });
}
