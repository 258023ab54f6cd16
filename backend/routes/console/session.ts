import { Hono } from 'hono';
import { type ConsoleEnv, issueConsoleToken } from '../../consoleToken';

export default function sessionRoutes(): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.post('/admin-refresh-token', (c) => c.json({ adminToken: issueConsoleToken(c.get('administrator')) }));

  return routes;
}
