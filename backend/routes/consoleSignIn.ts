import { Hono } from 'hono';
import { signedIn } from '../access';
import { issueConsoleToken } from '../consoleToken';
import { ApiError, readBody } from '../request';
import type { Sample } from '../sample/sample';

export default function consoleSignInRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/verify-admin-access', async (c) => {
    const account = signedIn(sample, await readBody(c));
    if (!account.permissions?.cms_access) throw new ApiError(403, 'Доступ запрещён');
    return c.json({ adminToken: issueConsoleToken(account.login) });
  });

  return routes;
}
