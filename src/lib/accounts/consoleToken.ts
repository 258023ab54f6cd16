import { readSession, writeSession } from '@/lib/browser/storage';

/** Kept for the browser tab, where the next person may sign in to the portal. */
const KEY = 'quarn.adminToken';

/** Whose token it is; the password is kept nowhere. */
const LOGIN_KEY = 'quarn.adminLogin';

export const readConsoleToken = (): string | null => readSession(KEY);
export const readConsoleLogin = (): string => readSession(LOGIN_KEY) ?? '';
export const keepConsoleLogin = (login: string): void => writeSession(LOGIN_KEY, login);
export const forgetConsoleToken = (): void => keepConsoleToken(null);

export function keepConsoleToken(token: string | null): void {
  writeSession(KEY, token);
  if (token === null) writeSession(LOGIN_KEY, null);
}
