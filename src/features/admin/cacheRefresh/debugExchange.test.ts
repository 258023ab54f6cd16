import { expect, test } from 'vitest';
import { buildDebugError, buildDebugExchange } from './debugExchange';

const OWN_REQUEST = 'curl -X POST "https://portal.example/api/refresh" -H "Authorization: Bearer <adminToken>"';

/** The exchange of an answer with this body, as the two texts on the screen. */
function exchangeOf(body: string, exampleRequest?: string) {
  let data = {};
  try {
    data = JSON.parse(body);
  } catch {
    // No JSON: nothing but its text is known.
  }
  const { debugRequest, debugResponse } = buildDebugExchange(502, body, data, OWN_REQUEST, exampleRequest);
  return [debugRequest, debugResponse];
}

test.each([
  ['', 'HTTP 502\n{}'],
  ['{}', 'HTTP 502\n{}'],
  ['<h1>502</h1>', 'HTTP 502\n<h1>502</h1>'],
  ['{"count":1}', 'HTTP 502\n{\n  "count": 1\n}'],
])('the answer %j is shown', (body, response) => {
  expect(exchangeOf(body)).toEqual([OWN_REQUEST, response]);
});

test.each([
  ['{"upstream_url":"https://a.example/x"}', "curl --location 'https://a.example/x'"],
  ['{"upstream_curl":"curl a","upstream_url":"https://a.example"}', 'curl a'],
])('the answer %j tells its request', (body, request) => {
  expect(exchangeOf(body)[0]).toBe(request);
});

test('an example stands in for a request that nobody tells', () => {
  expect(exchangeOf('{"count":1}', "curl 'https://a.example'")[0]).toBe("curl 'https://a.example'");
});

test('credentials are hidden wherever they stand, and nothing else', () => {
  const upstream_curl = 'curl "https://a.example" --header "Auth: Basic user:secret" --header "Accept: */*"';
  const upstream_url = 'https://user:secret@a.example/x';
  const [request, response] = exchangeOf(JSON.stringify({ upstream_curl, upstream_url, password: 'secret', count: 7 }));
  expect(request).toBe('curl "https://a.example" --header "Auth: Basic ***" --header "Accept: */*"');
  expect(JSON.parse(String(response).replace('HTTP 502\n', ''))).toEqual({
    upstream_curl: request,
    upstream_url: 'https://***@a.example/x',
    password: '***',
    count: 7,
  });
  expect(exchangeOf(`Failed: ${upstream_url}`)[1]).not.toContain('secret');
  expect(buildDebugError(upstream_curl, `No answer of ${upstream_url}`)).toEqual({
    debugRequest: request,
    debugResponse: 'Ошибка: No answer of https://***@a.example/x',
  });
});
