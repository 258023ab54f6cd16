/*
 * Checks what the console's bearer token opens, how long it does so, and what the console's
 * sign-in and journal record. Tokens mostly come straight from `issueConsoleToken`, without a
 * sign-in, and `ask` keeps only the status of an answer. Two tests build a back end of their own,
 * so that their expenses and failed sign-ins do not reach the shared one.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { getTodayDate } from '@/lib/dates/periods';
import { createBackend } from './app';
import { issueConsoleToken } from './consoleToken';
import { SPECIAL_CARGO } from './sample/specialShipments';

const backend = createBackend();

/**
 * Without a token the header is left out altogether. That matters to `askedByConsole`, which takes
 * a request without it for one of the portal.
 */
async function ask(path: string, token?: string, body: object = {}) {
  const headers = token === undefined ? undefined : { Authorization: `Bearer ${token}` };
  const response = await backend.request(`/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) });
  return response.status;
}

// Runs after a failed test too, so a frozen clock cannot reach the next one.
afterEach(() => void vi.useRealTimers());

test('what lies among the console routes answers with a token only, and nothing else asks for one', async () => {
  expect(await ask('admin-refresh-token')).toBe(401);
  expect(await ask('admin-refresh-token', issueConsoleToken('admin@quarn.example'))).toBe(200);
  expect((await backend.request('/api/auth-config')).status).toBe(200);
  // An unknown path gives 404, not 401: the token is asked for route by route, not for everything
  // under /api.
  expect(await ask('unknown')).toBe(404);
});

test('the console may ask for any cargo and document, until its token runs out', async () => {
  const token = issueConsoleToken('admin@quarn.example');
  const document = { metod: 'ЭР', number: SPECIAL_CARGO.partner };
  const list = { dateFrom: '2026-12-01', dateTo: '2026-12-02' };
  const both = async (used?: string) => [await ask('download', used, document), await ask('perevozki', used, list)];
  expect(await both(token)).toEqual([200, 200]);
  // Without the header the request would have to name a login, and it names none.
  expect(await both()).toEqual([401, 401]);
  expect(await both('forged.token')).toEqual([401, 401]);
  // A token lasts 30 minutes, so 31 minutes later it has run out. Just Date is replaced; real
  // timers go on running.
  vi.useFakeTimers({ now: Date.now() + 31 * 60_000, toFake: ['Date'] });
  expect(await both(token)).toEqual([401, 401]);
});

test('a token opens the lists for administrators who are still active, and paid expenses for the highest only', async () => {
  const own = createBackend();
  const post = async (path: string, login: string, body: object) => {
    const headers = { Authorization: `Bearer ${issueConsoleToken(login)}` };
    return (await own.request(`/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) })).status;
  };
  const list = { dateFrom: '2026-12-01', dateTo: '2026-12-02' };
  const paid = { id: 'x1', status: 'paid', amount: 900_000, login: 'staff@quarn.example' };
  // The token itself is valid, but `requireAdministrator` looks up the login again at each
  // request.
  expect(await post('perevozki', 'driver@quarn.example', list)).toBe(401);
  expect(await post('perevozki', 'manager@quarn.example', list)).toBe(200);
  expect(await post('expense-requests-webhook', 'manager@quarn.example', paid)).toBe(403);
  expect(await post('expense-requests-webhook', 'admin@quarn.example', paid)).toBe(200);
});

test('five wrong passwords in a minute lock the sign-in for the rest of it', async () => {
  // The clock stands still, so all attempts fall into the same minute however long they take.
  vi.useFakeTimers({ now: Date.now(), toFake: ['Date'] });
  const own = createBackend();
  const signIn = async (login: string, password: string) => {
    const body = JSON.stringify({ login, password });
    return (await own.request('/api/verify-admin-access', { method: 'POST', body })).status;
  };
  for (const _ of [1, 2, 3, 4, 5]) expect(await signIn('admin@quarn.example', 'wrong')).toBe(401);
  // The right password no longer helps after five failures, and the capital letter does not start
  // a new count. The lock is per login: the manager still gets in on the next line.
  expect(await signIn('Admin@quarn.example', 'admin')).toBe(429);
  expect(await signIn('manager@quarn.example', 'manager')).toBe(200);
  expect(await signIn('driver@quarn.example', 'driver')).toBe(403);
  vi.setSystemTime(Date.now() + 60_000);
  expect(await signIn('admin@quarn.example', 'admin')).toBe(200);
});

test('the journal is searched by text, kind and day, and tells of each sign-in', async () => {
  const signIn = { login: 'manager@quarn.example', password: 'manager' };
  await backend.request('/api/verify-admin-access', { method: 'POST', body: JSON.stringify(signIn) });
  const headers = { Authorization: `Bearer ${issueConsoleToken('admin@quarn.example')}` };
  const find = async (query: string) => {
    const { entries } = await (await backend.request(`/api/admin-audit-log?${query}`, { headers })).json();
    return entries;
  };
  const today = getTodayDate();
  const found = [{ action: 'admin_login', details: { login: 'manager@quarn.example' } }];
  // The capitals show that case does not matter. The match also fixes the length, so this has to
  // be the manager's one sign-in of the day on the shared back end.
  expect(await find(`q=MANAGER&target_type=session&from=${today}&to=${today}`)).toMatchObject(found);
  expect(await find('q=manager&to=2020-01-01')).toEqual([]);
  // Needs at least three entries in the journal, whatever their kind.
  expect(await find('limit=3')).toHaveLength(3);
});
