import { afterEach, expect, test, vi } from 'vitest';
import { createBackend } from './app';
import { issueConsoleToken } from './consoleToken';
import { SPECIAL_CARGO } from './sample/specialShipments';

const backend = createBackend();

async function ask(path: string, token?: string, body: object = {}) {
  const headers = token === undefined ? undefined : { Authorization: `Bearer ${token}` };
  const response = await backend.request(`/api/${path}`, { method: 'POST', headers, body: JSON.stringify(body) });
  return response.status;
}

afterEach(() => void vi.useRealTimers());

test('what lies among the console routes answers with a token only, and nothing else asks for one', async () => {
  expect(await ask('admin-refresh-token')).toBe(401);
  expect(await ask('admin-refresh-token', issueConsoleToken('admin@quarn.example'))).toBe(200);
  expect((await backend.request('/api/auth-config')).status).toBe(200);
  expect(await ask('unknown')).toBe(404);
});

test('the console may ask for any cargo and document, until its token runs out', async () => {
  const token = issueConsoleToken('admin@quarn.example');
  const document = { metod: 'ЭР', number: SPECIAL_CARGO.partner };
  const list = { dateFrom: '2026-12-01', dateTo: '2026-12-02' };
  const both = async (used?: string) => [await ask('download', used, document), await ask('perevozki', used, list)];
  expect(await both(token)).toEqual([200, 200]);
  expect(await both()).toEqual([401, 401]);
  expect(await both('forged.token')).toEqual([401, 401]);
  vi.useFakeTimers({ now: Date.now() + 31 * 60_000, toFake: ['Date'] });
  expect(await both(token)).toEqual([401, 401]);
});
