/*
 * Renews the console token with the session length the administrator already has, and tells
 * whether they are a superadministrator; both answers read the administrator found in the
 * request's context.
 */
import { Hono } from 'hono';
import { type ConsoleEnv, issueConsoleToken } from '../../consoleToken';

export default function sessionRoutes(): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.post('/admin-refresh-token', (c) => {
    const { login, consoleSessionMs } = c.get('administrator');
    return c.json({ adminToken: issueConsoleToken(login, consoleSessionMs) });
  });

  routes.get('/admin-me', (c) => c.json({ isSuperAdmin: c.get('administrator').superAdmin === true }));

  return routes;
}
