import type { Context } from 'hono';
import { isRecord } from '@/lib/wire/record';
import { ApiError } from './request';

const LIFETIME_MS = 30 * 60_000;
/** Stands where a real token has its signature: this back end guards sample data only. */
const SIGNATURE = 'sample';

export function issueConsoleToken(login: string): string {
  const payload = JSON.stringify({ login, exp: Date.now() + LIFETIME_MS });
  return `${btoa(payload).replaceAll('+', '-').replaceAll('/', '_').replace(/=+$/, '')}.${SIGNATURE}`;
}

/** The login of a valid console token in the `Authorization` header, or null. */
export function consoleLogin(c: Context): string | null {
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

export function requireConsole(c: Context): string {
  const login = consoleLogin(c);
  if (!login) throw new ApiError(401, 'Сессия администратора истекла');
  return login;
}
