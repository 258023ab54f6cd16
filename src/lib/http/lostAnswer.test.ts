/*
 * Checks which failed requests may have been carried out all the same, and what the user is then
 * told. Stubbed answers go through the real request helpers, and the failure that comes out is
 * handed to `isLostAnswer` or `changeFailureText`. So the tests also hold the helpers to keeping
 * the status, the reason and the web page mark on their errors.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { changeFailureText, isLostAnswer } from './lostAnswer';
import { apiRequest, requestFile, requestJson } from './request';

/**
 * `vi.mock` is lifted above the imports, so what its factory uses has to be hoisted as well.
 */
const native = vi.hoisted(() => ({ isNative: false, post: vi.fn() }));
vi.mock('@/lib/native/bridge', () => ({ bridgeReportsNative: () => native.isNative, nativePost: native.post }));

afterEach(() => {
  vi.unstubAllGlobals();
  // A plain field, which `unstubAllGlobals` does not reset. Left true, it would send later
  // requests through the bridge.
  native.isNative = false;
});

const failureOf = (request: Promise<unknown>) =>
  request.then(
    () => 'no failure',
    (failure: unknown) => failure,
  );
/**
 * Makes a new `Response` for each call, because a body can be read only once and several requests
 * share the stub.
 */
const answer = (status: number, body: string) => async () => new Response(body, { status });
const PAGE = '<!doctype html><title>Подождите</title>';

// Status and body decide together. 504 is lost even with JSON, and a web page is lost with 200 or
// 520 but not with 413, since 400 to 499 is a refusal. 500 with JSON is the back end's own
// failure, so it is not lost.
test.each([
  ['a lost connection', () => Promise.reject(new TypeError('Failed to fetch')), true],
  ['a time-out', () => Promise.reject(new DOMException('signal timed out', 'TimeoutError')), true],
  ['a gateway without an answer, in JSON or not', answer(504, '{"error":"Endpoint request timed out"}'), true],
  ['a web page with a good status', answer(200, PAGE), true],
  ['a web page of a broken host', answer(520, PAGE), true],
  ['a web page that refuses the request', answer(413, PAGE), false],
  ['a refusal', answer(409, '{"error":"Уже выплачено"}'), false],
  ['a failure of the back end', answer(500, '{"error":"Сбой"}'), false],
])('%s: may the request have been carried out? %#', async (_, fetch, isLost) => {
  vi.stubGlobal('fetch', fetch);
  const failures = [
    apiRequest('/api/pay', { method: 'POST' }),
    requestJson('/api/pay', { json: {}, failure: 'Не выплачено' }),
    requestFile('/api/pay', { json: {}, failure: 'Не выплачено' }),
  ].map(failureOf);
  expect((await Promise.all(failures)).map(isLostAnswer)).toEqual([isLost, isLost, isLost]);
});

const LOST = 'Ответ не получен. Проверьте, выполнено ли действие.';

test.each([
  [502, '{"error":"1С: договор закрыт"}', `${LOST} Причина: 1С: договор закрыт`],
  [502, '{}', LOST],
  [503, PAGE, LOST],
])('the answer %i %s may hide a change, and tells the reason of the back end alone', async (status, body, text) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status, headers: { 'content-type': 'application/json' } }));
  const failures = [
    apiRequest('/api/pay', { method: 'POST' }),
    requestJson('/api/pay', { json: {}, failure: 'Не выплачено' }),
  ].map(failureOf);
  // Wrapped in a function because `map` also passes the index, which would land in `fallback`.
  expect((await Promise.all(failures)).map((failure) => changeFailureText(failure))).toEqual([text, text]);
});

test('the native shell words a lost connection in its own way; what was never sent is not lost', async () => {
  expect(isLostAnswer(new TypeError('rows is undefined'))).toBe(false);
  native.isNative = true;
  vi.stubGlobal('window', { location: new URL('https://localhost/') });
  // None of the known network phrases occurs in this text, so the request helper itself has to
  // mark the failure as one without an answer.
  native.post.mockRejectedValue(new Error('Unable to resolve host'));
  expect(isLostAnswer(await failureOf(apiRequest('/api/pay', { method: 'POST' })))).toBe(true);
  // A header value cannot hold Cyrillic letters. This has to fail as a request that never left,
  // not as the bridge's lost connection.
  const headers = { 'x-password': 'пароль' };
  expect(isLostAnswer(await failureOf(apiRequest('/api/pay', { method: 'POST', headers })))).toBe(false);
});
