/*
 * Trades a login with `cms_access` for a console token, and an accepted console token for a new
 * one, so that a session goes on without the password.
 */
import { Hono } from 'hono';
import { signedIn } from '../access';
import { issueConsoleToken, requireConsole } from '../consoleToken';
import { ApiError, readBody } from '../request';

export default function consoleRoutes(): Hono {
  const routes = new Hono();

  routes.post('/verify-admin-access', async (c) => {
    const account = signedIn(await readBody(c));
    // An account without any `permissions` is refused as well.
    if (!account.permissions?.cms_access) throw new ApiError(403, 'Доступ запрещён');
    return c.json({ adminToken: issueConsoleToken(account.login) });
  });

  routes.post('/admin-refresh-token', (c) => c.json({ adminToken: issueConsoleToken(requireConsole(c)) }));

  return routes;
}
