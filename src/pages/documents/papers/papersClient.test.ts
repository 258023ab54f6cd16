/*
 * Checks the client of the papers against a stubbed `fetch`: how answers become lists, and which
 * path and headers are sent.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchContractOptions, fetchSverki } from './papersClient';

const auth = { login: 'two@client.example', password: 'two', inn: '3907128530' };

// Takes the stubbed `fetch` away, so that no test sees the answer of another.
afterEach(() => vi.unstubAllGlobals());

/**
 * Answers every request with the same body and returns the mock, whose calls show what was sent.
 */
function answerWith(body: string) {
  const request = vi.fn(async (_path: string, _init: RequestInit) => new Response(body));
  vi.stubGlobal('fetch', request);
  return request;
}

test('contracts are offered once each, by what they have of number and title', async () => {
  // The first two differ by blanks and date only and give one text; the blank number gives none.
  const dogovors = [
    { docNumber: ' 12/24 ', title: 'Договор перевозки' },
    { docNumber: '12/24', title: 'Договор перевозки', docDate: '2026-03-01' },
    { docNumber: '15' },
    { title: 'Соглашение' },
    { docNumber: ' ' },
  ];
  const request = answerWith(JSON.stringify({ dogovors }));
  expect(await fetchContractOptions(auth, '7701')).toEqual(['12/24 - Договор перевозки', '15', 'Соглашение']);
  expect(request.mock.calls[0]?.[0]).toBe('/api/dogovors?inn=7701');
});

test('the service mode names no company, and a web page in place of the list is a failure', async () => {
  const request = answerWith('<h1>Вход в сеть</h1>');
  await expect(fetchSverki(auth, { inn: '7701', serviceMode: true })).rejects.toThrow(
    'Не удалось загрузить акты сверок',
  );
  const [path, init] = request.mock.calls[0] ?? [];
  expect(path).toBe('/api/sverki');
  // Compared as a whole, so an added `x-inn` would fail here.
  expect(init?.headers).toEqual({ 'x-login': auth.login, 'x-password': auth.password });
});
