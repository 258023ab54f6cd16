import { keepConsoleLogin } from '@/lib/accounts/consoleToken';
import { base64ToBytes } from '@/lib/download/saveFile';
import { bearerHeaders, fetchJson } from '@/lib/http/request';
import { parseJson } from '@/lib/wire/json';
import { isRecord, type WireRecord } from '@/lib/wire/record';

export const ADMIN_SESSION_CHECK_INTERVAL_MS = 30_000;
/** So long before its end a session asks whether it is to go on. */
export const ADMIN_SESSION_WARNING_MS = 120_000;

const ICON = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 32 32"><rect width="32" height="32" rx="6" fill="#b91c1c"/></svg>`;
/** Marks a browser tab with the console red. */
export const ADMIN_FAVICON_DATA_URI = `data:image/svg+xml,${encodeURIComponent(ICON)}`;

/** When the back end stops accepting the token, in milliseconds; null when the token does not tell. */
export function readAdminTokenExpiry(token: string): number | null {
  const [payload = ''] = token.split('.');
  try {
    const content = parseJson(new TextDecoder().decode(base64ToBytes(payload)));
    return isRecord(content) && typeof content.exp === 'number' ? content.exp : null;
  } catch {
    return null;
  }
}

/** What the back end says about the administrator; nothing when it refuses to. Throws when something else has answered. */
export async function fetchAdminMe(token: string): Promise<WireRecord> {
  const { ok, status, data, isJson } = await fetchJson('/api/admin-me', { headers: bearerHeaders(token) });
  if (status >= 500 || !isJson) throw new Error('The back end has not answered');
  return ok && isRecord(data) ? data : {};
}

/** With them some sections try out the customers' requests in the administrator's name. */
export interface AdminSessionCredentials {
  login: string;
  password: string;
}

/** In memory only: after a reload these sections ask for a new sign-in. The login stays beside the token. */
let credentials: AdminSessionCredentials | null = null;

export function saveAdminSessionCredentials(typedLogin: string, password: string): void {
  const login = typedLogin.trim();
  // Whoever signs in again goes on with the same object: a new one would load what stands below the sign-in anew.
  if (credentials?.login !== login || credentials.password !== password) credentials = { login, password };
  keepConsoleLogin(login);
}

export function readAdminSessionCredentials(): AdminSessionCredentials | null {
  return credentials?.login && credentials.password ? credentials : null;
}

export function clearAdminSessionCredentials(): void {
  credentials = null;
}
