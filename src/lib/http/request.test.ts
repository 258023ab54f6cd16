import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { failureText, throwIfNotOk, toNetworkError } from './errorTexts';
import { ApiError, apiRequest, fetchJson, loginHeaders, REQUEST_TIMEOUT_MS, requestFile, requestJson } from './request';

/**
 * `vi.mock` is moved above the imports, so its factory can only use what `vi.hoisted` has created
 * by then. The flag sits in an object because the mocked `bridgeReportsNative` reads it anew at
 * each call.
 */
const native = vi.hoisted(() => ({ isNative: false, post: vi.fn() }));
vi.mock('@/lib/native/bridge', () => ({ bridgeReportsNative: () => native.isNative, nativePost: native.post }));

const send = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.stubGlobal('fetch', send);
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  // Drops prepared answers and recorded calls, which the `not.toHaveBeenCalled` checks rely on.
  // The plain `isNative` flag is no mock, so it is put back by hand.
  vi.resetAllMocks();
  native.isNative = false;
});

/**
 * An empty `type` still sets the header, which keeps `Response` from adding its own `text/plain`
 * to a string body.
 */
const answer = (status: number, body: string, type = 'application/json; charset=utf-8') =>
  new Response(body, { status, headers: { 'content-type': type } });

/**
 * Settles either way, so a request that wrongly succeeds shows up as "no failure". The handler is
 * attached at once, so a rejection that comes while fake timers advance is not reported as
 * unhandled.
 */
const messageOf = (work: Promise<unknown>) =>
  work.then(
    () => 'no failure',
    (failure: Error) => failure.message,
  );

// The third column is the wording of `apiRequest`, the fourth that of `throwIfNotOk` with its own
// fallback. For the empty 409 the first gives the general text, the second the caller's. In the
// 401 the `Error` of 7 is no text and `message` is not shown.
test.each([
  [404, '{"error":" Нет такой перевозки "}', 'Нет такой перевозки', 'Данные не найдены.'],
  [503, '<h1>503 Gateway</h1>', 'Ошибка сервера. Попробуйте позже.', 'Ошибка сервера. Попробуйте позже.'],
  [409, '', 'Не удалось выполнить запрос. Попробуйте позже.', 'Своя ошибка'],
  [401, '{"Error":7,"message":"hidden"}', 'Неверный логин или пароль.', 'Своя ошибка'],
  [400, 'File Not Found', 'Файл не найден', 'Файл не найден'],
])('a failed status %i with %j is worded for the user', async (status, body, requestText, checkText) => {
  send.mockImplementation(async () => answer(status, body));
  expect(await messageOf(apiRequest('/api/acts'))).toBe(requestText);
  expect(await messageOf(throwIfNotOk(answer(status, body), 'Своя ошибка'))).toBe(checkText);
});

// A good status does not throw over an unreadable body: `apiRequest` returns data only when the
// body parses and the content type says JSON, so the cut-off JSON and the one typed as plain text
// both give `{}`.
test.each([
  ['{"items":[1]}', 'application/json', { items: [1] }],
  ['{"items":', 'application/json', {}],
  ['{"items":[1]}', 'text/plain', {}],
])('a successful answer %j typed %s gives %j', async (body, type, data) => {
  send.mockResolvedValue(answer(200, body, type));
  expect(await apiRequest('/api/acts')).toEqual(data);
});

const START_PAGE = '\n<!doctype html><title>Портал</title>';

test('a web page with a good status is no answer, whoever reads it', async () => {
  send.mockImplementation(async () => answer(200, START_PAGE, 'text/html'));
  const unexplained = 'Не удалось выполнить запрос. Попробуйте позже.';
  expect(await messageOf(apiRequest('/api/acts'))).toBe(unexplained);
  expect(await messageOf(requestJson('/api/acts', { failure: 'Не сохранено' }))).toBe('Не сохранено');
  expect(await fetchJson('/api/acts')).toMatchObject({ ok: true, accepted: false });
  // `isNativeShell` gives false without a `window`, so the flag alone would not send this POST
  // through `native.post`.
  native.isNative = true;
  vi.stubGlobal('window', { location: new URL('https://localhost/') });
  native.post.mockResolvedValueOnce({ status: 200, data: START_PAGE });
  expect(await messageOf(apiRequest('/api/acts', { method: 'POST' }))).toBe(unexplained);
});

// The declared type counts, not only the markup: HTML typed as a spreadsheet is still a file,
// while a page typed as HTML, or not typed at all, is refused with the caller's text.
test.each([
  ['a start page', START_PAGE, 'text/html; charset=utf-8', false],
  ['a start page without a type', START_PAGE, '', false],
  ['a picture', '<svg xmlns="http://www.w3.org/2000/svg"/>', 'image/svg+xml', true],
  ['a spreadsheet written in HTML', '<html><table></table></html>', 'application/vnd.ms-excel', true],
  ['a text', 'номер;сумма', 'text/csv', true],
])('%s is taken for a file: %#', async (_, body, type, isFile) => {
  send.mockImplementation(async () => answer(200, body, type));
  const text = requestFile('/api/papers', { failure: 'Нет файла' }).then(({ file }) => file.text());
  expect(await text.catch((failure: Error) => failure.message)).toBe(isFile ? body : 'Нет файла');
});

test('a JSON request carries what it is given, and no content type without a body', async () => {
  send.mockImplementation(async () => answer(200, '{"items":[]}'));
  const auth = { login: 'anna', password: 'p' };
  const query = { login: 'a b', limit: 5, empty: '', absent: undefined };
  expect(await requestJson('/api/papers', { auth, headers: { 'x-inn': '39' }, query, failure: '' })).toEqual({
    items: [],
  });
  expect(await requestJson('/api/papers', { token: 't', json: { id: 7 }, noStore: true, failure: '' })).toBeTruthy();
  // Comparing whole calls also shows that `failure` and `noStore` do not reach `fetch` as options.
  // `absent` is dropped while `empty` stays as `empty=`, and the method follows from the body: GET
  // without one, POST with `json`.
  expect(send.mock.calls).toEqual([
    [
      '/api/papers?login=a+b&limit=5&empty=',
      { method: 'GET', headers: { 'x-login': 'anna', 'x-password': 'p', 'x-inn': '39' } },
    ],
    [
      '/api/papers',
      {
        method: 'POST',
        headers: { 'Content-Type': 'application/json', Authorization: 'Bearer t' },
        body: '{"id":7}',
        cache: 'no-store',
      },
    ],
  ]);
});

test('a refused JSON request keeps its status and is worded by the server, else by the caller', async () => {
  const refusal = (status: number, body: string, failure: Parameters<typeof requestJson>[1]['failure']) => {
    send.mockResolvedValueOnce(answer(status, body));
    return requestJson('/api/papers', { failure }).catch((reason: unknown) => reason);
  };
  expect(await refusal(409, '{"error":"Уже согласовано"}', 'Не сохранено')).toEqual(
    new ApiError(409, 'Уже согласовано'),
  );
  expect(await refusal(502, '<h1>502</h1>', 'Не сохранено')).toMatchObject({ status: 502, message: 'Не сохранено' });
  expect(await refusal(404, '{"error":"route"}', (_body, { status }) => `Ошибка ${status}`)).toMatchObject({
    message: 'Ошибка 404',
  });
  send.mockResolvedValueOnce(answer(422, '{"left":2}'));
  expect(await requestJson('/api/papers', { anyStatus: true, failure: '' })).toEqual({ left: 2 });
});

test('a connection lost while the answer is read is a failure, not an empty list', async () => {
  // The head arrives with status 200 and the body breaks on the first read, so `fetch` has already
  // resolved when the failure comes. `apiRequest` words it because it wraps the reading as well as
  // the sending; `fetchJson` passes the raw error on.
  const cut = () =>
    new Response(
      new ReadableStream({
        pull: (stream) => stream.error(new TypeError('network error')),
      }),
      { headers: { 'content-type': 'application/json' } },
    );
  send.mockImplementation(async () => cut());
  expect(await messageOf(apiRequest('/api/acts'))).toBe('Нет связи с сервером. Проверьте интернет и повторите.');
  await expect(fetchJson('/api/acts')).rejects.toThrow('network error');
});

test('a request without an answer is given up after the time-out, one with its own signal only by that signal', async () => {
  // Must come before the requests, as `apiRequest` starts its timer as soon as it is called.
  vi.useFakeTimers();
  send.mockImplementation(
    (_, init) =>
      new Promise((_resolve, reject) => {
        init?.signal?.addEventListener('abort', () => reject(init.signal?.reason));
      }),
  );
  const timed = messageOf(apiRequest('/api/acts'));
  const own = new AbortController();
  let ownMessage = '';
  void messageOf(apiRequest('/api/acts', { signal: own.signal })).then((message) => {
    ownMessage = message;
  });
  await vi.advanceTimersByTimeAsync(REQUEST_TIMEOUT_MS);
  expect(await timed).toBe('Превышено время ожидания. Повторите попытку.');
  expect(ownMessage).toBe('');
  // The reason is a bare string, not an abort error, so the time-out text comes from the check of
  // `signal.aborted`. Advancing by 0 ms lets the pending promise callbacks run before the
  // comparison.
  own.abort('closed');
  await vi.advanceTimersByTimeAsync(0);
  expect(ownMessage).toBe('Превышено время ожидания. Повторите попытку.');
});

test('a request that ran out of its own time is explained in Russian', async () => {
  send.mockImplementation(
    (_, init) =>
      new Promise((_resolve, reject) => {
        init?.signal?.addEventListener('abort', () => reject(init.signal?.reason));
      }),
  );
  // `requestJson` passes the signal's own time-out error on unworded; `failureText` recognises it
  // and leaves the fallback unused.
  const late = requestJson('/api/papers', { signal: AbortSignal.timeout(1), failure: 'Не сохранено' });
  expect(await late.catch((reason: unknown) => failureText(reason, 'Не сохранено'))).toBe(
    'Превышено время ожидания. Повторите попытку.',
  );
});

test('a password that no header can carry is explained in Russian, and nothing is sent', async () => {
  // `loginHeaders` only builds an object, so the Cyrillic password passes here. It fails when
  // `toHeaders` builds real `Headers`, which take no character above code 255, and that happens
  // before `fetch`.
  const headers = loginHeaders({ login: 'a@b.test', password: 'пароль' }, { 'Content-Type': 'text/plain' });
  expect(headers).toEqual({ 'Content-Type': 'text/plain', 'x-login': 'a@b.test', 'x-password': 'пароль' });
  expect(await messageOf(apiRequest('/api/legal-status', { headers }))).toContain('Логин или пароль содержит знаки');
  expect(await messageOf(fetchJson('/api/legal-status', { headers }))).toContain('Логин или пароль содержит знаки');
  const typed = { ...loginHeaders({ login: 'a@b.test', password: 'p' }), 'X-Note': 'касса' };
  expect(await messageOf(fetchJson('/api/legal-status', { headers: typed }))).toMatch(
    /^Заголовок «X-Note» содержит знаки/,
  );
  expect(send).not.toHaveBeenCalled();
});

test('in the native shell a POST goes through its HTTP client', async () => {
  native.isNative = true;
  vi.stubGlobal('window', { location: new URL('https://localhost/') });
  native.post.mockResolvedValueOnce({ status: 200, data: 'готово' });
  // The lower-case method still counts as a POST. `Headers` lower-cases `X-Login`, and the JSON
  // text is parsed into an object for the bridge.
  const init = { method: 'post', headers: [['X-Login', 'a'] as [string, string]], body: '{"inn":"77"}' };
  expect(await apiRequest('/api/acts', init)).toBe('готово');
  expect(native.post).toHaveBeenCalledWith({
    url: 'https://quarn.example/api/acts',
    headers: { 'x-login': 'a', 'Content-Type': 'application/json' },
    data: { inn: '77' },
    timeoutMs: REQUEST_TIMEOUT_MS,
  });

  native.post.mockResolvedValueOnce({ status: 500, data: { error: 'База закрыта' } });
  expect(await messageOf(apiRequest('/api/acts', { method: 'POST' }))).toBe('База закрыта');
  native.post.mockRejectedValueOnce('offline');
  expect(await messageOf(apiRequest('/api/acts', { method: 'POST' }))).toBe(
    'Не удалось выполнить запрос. Проверьте интернет.',
  );
  expect(send).not.toHaveBeenCalled();
});

test.each([
  'Failed to fetch',
  'NetworkError when attempting to fetch resource.',
  'Load failed',
  'The Internet connection appears to be offline.',
])('"%s" tells the user that the connection is gone', (message) => {
  expect(toNetworkError(new TypeError(message)).message).toBe('Нет связи с сервером. Проверьте интернет и повторите.');
});

// This message also begins with "Failed to fetch", so matching that start alone would wrongly
// blame the connection.
test('a bundle that a deployment has taken away is no lost connection', () => {
  const gone = new TypeError(
    'Failed to fetch dynamically imported module: https://quarn.example/assets/htmlToPdf-x1.js',
  );
  expect(failureText(gone)).toMatch(/повторите.*обновите страницу/);
});
