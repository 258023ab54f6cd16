/*
 * Checks address rewriting twice: as a pure function over a table of cases, then through the
 * installed `fetch`, with a mock in the platform's place recording what would be sent.
 */
import { afterEach, expect, it, vi } from 'vitest';
import { installApiFetchRewrite, rewriteApiUrl } from './apiFetchRewrite';

const API = 'https://api.quarn.example';

it.each([
  ['/api/perevozki?a=1', `${API}/api/perevozki?a=1`],
  ['/api', `${API}/api`],
  ['/apiary', '/apiary'],
  ['api/x', 'api/x'],
  ['', ''],
  [`${API}/api/x`, `${API}/api/x`],
  ['http://localhost:3000/api/x#y', `${API}/api/x#y`],
  ['capacitor://localhost/api/x', `${API}/api/x`],
  ['https://localhost/apiary', 'https://localhost/apiary'],
  ['https://localhost.test/api/x', 'https://localhost.test/api/x'],
])('%s goes to %s', (url, rewritten) => {
  // The origin comes with spaces, extra slashes and no scheme, so this also requires
  // `rewriteApiUrl` to normalise it.
  expect(rewriteApiUrl(url, ' api.quarn.example// ')).toBe(rewritten);
  // An origin that cannot be parsed turns rewriting off, even for `/api`.
  expect(rewriteApiUrl(url, 'http://[')).toBe(url);
});

afterEach(() => vi.unstubAllGlobals());

it('rewrites every form of a request and leaves the others untouched', async () => {
  const sent = vi.fn(async (_input: RequestInfo | URL, _init?: RequestInit) => new Response());
  // Has to precede the install, which binds the current `window.fetch` once.
  vi.stubGlobal('window', { fetch: sent });
  installApiFetchRewrite(API);

  const init = { method: 'POST' };
  const other = new URL('https://tiles.test/1');
  await window.fetch('/api/a', init);
  await window.fetch(new URL('http://localhost/api/b'));
  await window.fetch(other);
  await window.fetch(
    new Request('http://localhost/api/c', { method: 'PUT', body: 'груз', headers: { 'x-login': 'a' } }),
  );

  // `init` is passed on, and an address needing no change arrives as the same `URL`, not as text.
  expect(sent.mock.calls.slice(0, 3)).toEqual([
    [`${API}/api/a`, init],
    [`${API}/api/b`, undefined],
    [other, undefined],
  ]);
  // A redirected `Request` is a new object, so its parts are compared singly.
  const request = sent.mock.calls[3]?.[0];
  if (!(request instanceof Request)) throw new Error('A request object was sent as something else');
  expect([request.url, request.method, request.headers.get('x-login'), await request.text()]).toEqual([
    `${API}/api/c`,
    'PUT',
    'a',
    'груз',
  ]);
});
