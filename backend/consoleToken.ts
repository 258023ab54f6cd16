import { type Context, Hono } from 'hono';
import { isRecord } from '@/lib/wire/record';
import { ApiError } from './request';
import { findLogin, type Login } from './sample/logins';
import type { Sample } from './sample/sample';

const LIFETIME_MS = 30 * 60_000;
/** Stands where a real token has its signature: this back end guards sample data only. */
const SIGNATURE = 'sample';

export function issueConsoleToken(login: string, lifetimeMs = LIFETIME_MS): string {
  const payload = JSON.stringify({ login, exp: Date.now() + lifetimeMs });
  return `${btoa(payload).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '')}.${SIGNATURE}`;
}

/** The login of a valid token in the `Authorization` header, or null. */
function consoleLogin(c: Context): string | null {
  const [payload = '', signature] = (c.req.header('authorization') ?? '').replace(/^Bearer /, '').split('.');
  if (signature !== SIGNATURE) return null;
  try {
    const token: unknown = JSON.parse(atob(payload.replaceAll('-', '+').replaceAll('_', '/')));
    if (!isRecord(token) || typeof token.login !== 'string') return null;
    return typeof token.exp === 'number' && token.exp > Date.now() ? token.login : null;
  } catch {
    return null;
  }
}

/** Who asks with the console's token: an administrator still, however long the token is valid. */
function requireAdministrator({ logins }: Sample, c: Context): Login {
  const login = consoleLogin(c);
  if (!login) throw new ApiError(401, 'Сессия администратора истекла');
  const administrator = findLogin(logins, login);
  if (!administrator?.permissions?.cms_access || administrator.active === false) {
    throw new ApiError(401, 'Доступ к консоли закрыт');
  }
  return administrator;
}

/** What is known of a request in the routes of the console. */
export interface ConsoleEnv {
  Variables: { administrator: Login };
}

export function requireSuperAdmin(c: Context<ConsoleEnv>): void {
  checkSuperAdmin(c.get('administrator'));
}

export function checkSuperAdmin({ superAdmin }: Login): void {
  if (!superAdmin) throw new ApiError(403, 'Доступно только суперадминистратору');
}

/** The same routes for administrators only. Each is guarded by itself: a check for whole paths would also meet the
 * areas beside them, because all begin with /api. */
export function behindConsoleToken(area: Hono<ConsoleEnv>, sample: Sample): Hono<ConsoleEnv> {
  const guarded = new Hono<ConsoleEnv>();
  for (const { method, path, handler } of area.routes) {
    guarded.on(method, path, (c, next) => {
      c.set('administrator', requireAdministrator(sample, c));
      return handler(c, next);
    });
  }
  return guarded;
}

/** For what both the console and the portal ask: the administrator, or null, and then the request has to name its login. */
export function askedByConsole(sample: Sample, c: Context): Login | null {
  return c.req.header('authorization') ? requireAdministrator(sample, c) : null;
}
