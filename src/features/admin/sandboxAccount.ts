import type { Account } from '@/lib/accounts/types';

/** The administrator as a portal user, for the sections that try out the customers' requests. Held in memory only. */
export function buildAdminSandboxAccount(login: string, password: string): Account {
  return {
    id: '__admin_sandbox__',
    login,
    password,
    isRegisteredUser: true,
    permissions: { quarn: true, service_mode: true },
    customers: [],
  };
}
