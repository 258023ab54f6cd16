/*
 * Exchanges a login and password for a console token, and slows down guessing. Wrong passwords are
 * kept in memory per login key for a minute; a right one clears them, even if the account then
 * turns out to lack console access.
 */
import { Hono } from 'hono';
import { loginKey } from '@/lib/accounts/loginKey';
import { asText } from '@/lib/wire/record';
import { checkPassword } from '../access';
import { issueConsoleToken } from '../consoleToken';
import { ApiError, readBody } from '../request';
import { noteChange } from '../sample/audit';
import type { Sample } from '../sample/sample';

const GUESSES = 5;
const GUESSING_TIME_MS = 60_000;

export default function consoleSignInRoutes(sample: Sample): Hono {
  const routes = new Hono();
  const wrongPasswords = new Map<string, number[]>();

  routes.post('/verify-admin-access', async (c) => {
    const { login, password } = await readBody(c);
    const key = loginKey(asText(login));
    const now = sample.clock().getTime();
    // After wrong guesses at 0, 10, 20, 30 and 40 s, an attempt at 45 s is refused; at 60 s the
    // first has dropped out and four remain.
    const recent = (wrongPasswords.get(key) ?? []).filter((time) => now - time < GUESSING_TIME_MS);
    // Thrown before the password is checked, so the right one is refused too, and before anything
    // is noted, so attempts made meanwhile do not lengthen the wait.
    if (recent.length >= GUESSES) throw new ApiError(429, 'Слишком много попыток. Подождите минуту.');

    const account = checkPassword(sample, login, password);
    if (!account) {
      wrongPasswords.set(key, [...recent, now]);
      throw new ApiError(401, 'Неверный логин или пароль');
    }
    wrongPasswords.delete(key);
    if (!account.permissions?.cms_access) throw new ApiError(403, 'Доступ запрещён');
    noteChange(sample, {
      action: 'admin_login',
      target_type: 'session',
      target_id: account.id,
      details: { login: account.login },
    });
    return c.json({ adminToken: issueConsoleToken(account.login, account.consoleSessionMs) });
  });

  return routes;
}
