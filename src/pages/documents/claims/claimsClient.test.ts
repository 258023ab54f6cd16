/*
 * Checks that both claim loaders reject with their own failure text when the answer is an HTML
 * page, and that the list request carries a cleaned query and the credentials as headers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchClaim, fetchClaimsList } from './claimsClient';

const auth = { login: 'two@client.example', password: 'two', inn: ' 3907128530 ' };

afterEach(() => vi.unstubAllGlobals());

test('a web page is neither an empty list nor an empty draft', async () => {
  const request = vi.fn(async (_path: string, _init: RequestInit) => new Response('<h1>Вход в сеть</h1>'));
  vi.stubGlobal('fetch', request);
  await expect(fetchClaim(auth, 7, 'Не удалось загрузить черновик')).rejects.toThrow('Не удалось загрузить черновик');
  const filter = { status: 'all', dateFrom: '2026-03-01', dateTo: '2026-03-31' };
  await expect(fetchClaimsList(auth, filter)).rejects.toThrow('Не удалось загрузить претензии');
  // Index 1 is the list's call, as `fetchClaim` went first. Its "all" status adds no parameter.
  const [path, init] = request.mock.calls[1] ?? [];
  expect(path).toBe('/api/claims?dateFrom=2026-03-01&dateTo=2026-03-31&inn=3907128530');
  expect(init?.headers).toEqual({ 'x-login': auth.login, 'x-password': auth.password, 'x-inn': '3907128530' });
});
