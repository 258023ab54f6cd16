import { randomId } from '@/lib/browser/randomId';
import { readSession, readStored, writeSession, writeStored } from '@/lib/browser/storage';

/** Kept for the browser tab, where the next person may sign in to the portal. */
const KEY = 'quarn.adminToken';

/** Whose token it is, or was until it ran out; the password is kept nowhere. */
const LOGIN_KEY = 'quarn.adminLogin';

/** Changed by every end of a session: some browsers bring a page back together with what its tab had kept. */
const END_KEY = 'quarn.adminEnd';

export const readConsoleToken = (): string | null => readSession(KEY);
export const keepConsoleToken = (token: string | null): void => writeSession(KEY, token);
export const readConsoleLogin = (): string => readSession(LOGIN_KEY) ?? '';
export const keepConsoleLogin = (login: string): void => writeSession(LOGIN_KEY, login);
export const readConsoleEnd = (): string | null => readStored(END_KEY);

export function forgetConsoleToken(): void {
  if (readConsoleToken() !== null) writeStored(END_KEY, randomId(9));
  for (const key of [KEY, LOGIN_KEY]) writeSession(key, null);
}
