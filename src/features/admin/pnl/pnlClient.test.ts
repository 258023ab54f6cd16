/*
 * Pins down how report requests are addressed and how their answers are read. Answers are built as
 * real Response objects, so status, content type and body can be combined freely; only the test of
 * the three request functions replaces fetch. The recurring rule is that a failed or foreign
 * answer must not pass for an empty one, since empty would read as a period without money.
 */
import { expect, test, vi } from 'vitest';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import {
  acceptedAnswer,
  deletePnlRow,
  pnlApiUrl,
  pnlGet,
  pnlPostJson,
  readPnlResponse,
  resolvePnlApiPath,
} from './pnlClient';
import { readPnlReport, readUnitEconomics, transportLabelLower } from './pnlModel';

// An id moves from the path into the query and is encoded on the way. The word from-statement is
// not taken for an id, and a path with nothing after the slash stays as it is.
test.each([
  ['/api/pnl', '/api/pnl-report'],
  ['/api/subdivisions/42', '/api/pnl-subdivisions?id=42'],
  ['/api/expense-categories/a b/c', '/api/pnl-expense-categories?id=a%20b%2Fc'],
  ['/api/expense-categories/from-statement', '/api/pnl-expense-categories-from-statement'],
  ['/api/subdivisions/from-statement', '/api/subdivisions/from-statement'],
  ['/api/subdivisions/', '/api/subdivisions/'],
  ['/api/other', '/api/other'],
])('%s is asked for at %s', (path, real) => {
  expect(resolvePnlApiPath(path)).toBe(real);
});

test('empty values stay out of the address, and a given one replaces that of the path', () => {
  // Both the empty text and the 0 are left out, so a caller can't send a zero as a value.
  expect(pnlApiUrl('/api/pnl', { from: '2025-01-01', to: '2025-03-31', direction: '', year: 0 })).toBe(
    '/api/pnl-report?from=2025-01-01&to=2025-03-31',
  );
  expect(pnlApiUrl('/api/subdivisions/7', { id: 8, q: 'а' })).toBe('/api/pnl-subdivisions?id=8&q=%D0%B0');
  // The id from the path is encoded once: a second pass would turn %20 into %2520.
  expect(pnlApiUrl('/api/expense-categories/a b')).toBe('/api/pnl-expense-categories?id=a%20b');
});

const answer = (status: number, body: string, type = 'application/json') =>
  readPnlResponse(new Response(body, { status, headers: { 'Content-Type': type } }));

test('a refusal in JSON is an answer, and anything else that failed throws', async () => {
  // Even a 500 resolves when its body is valid JSON, so callers have to look at the error field
  // and can't rely on a rejection.
  expect(await answer(500, '{"error":"Нет"}')).toEqual({ error: 'Нет' });
  expect(await answer(200, 'null')).toBeNull();
  expect(await answer(400, '')).toEqual({ error: 'Ошибка 400' });
  // The message is copied into error and the other fields stay, which gives callers one field to
  // check.
  expect(await answer(429, '{"message":"Позже","code":7}')).toEqual({ message: 'Позже', code: 7, error: 'Позже' });
  expect(await answer(200, '', 'text/plain')).toEqual({});
  expect(await answer(200, '{broken')).toEqual({});
  await expect(answer(500, 'Сбой', 'text/plain')).rejects.toThrow('Сбой');
  // With a failed status, broken JSON is thrown as plain text; with 200 the same kind of body
  // gives an empty record.
  await expect(answer(500, '{broken')).rejects.toThrow('{broken');
  await expect(answer(502, '', 'text/plain')).rejects.toThrow('Ошибка 502');
  // A page of markup is not shown to the user: the status takes its place in the message.
  await expect(answer(503, '<!doctype html><h1>503</h1>', 'text/html')).rejects.toThrow('Ошибка 503');
});

test('what a web page answers is neither saved nor deleted nor a month without costs', async () => {
  // The status is 200 by default, so the content type is what gives this answer away.
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html' } }));
  const path = '/api/manual-entry';
  for (const request of [pnlGet('t', path), pnlPostJson('t', path, {}), deletePnlRow('t', path)]) {
    await expect(request).rejects.toThrow('Не удалось выполнить запрос. Попробуйте позже.');
  }
  vi.unstubAllGlobals();
});

test('a cost is known to be refused, or perhaps saved all the same', async () => {
  const failure = async (status: number) =>
    acceptedAnswer(await answer(status, '{"message":"Endpoint request timed out"}'));
  // The body is the same for 504 and 409, so the status alone decides. The catch turns the
  // rejection into a value that isLostAnswer can judge.
  expect(isLostAnswer(await failure(504).catch((reason: unknown) => reason))).toBe(true);
  expect(isLostAnswer(await failure(409).catch((reason: unknown) => reason))).toBe(false);
});

test('an answer that broke off halfway is no empty one', async () => {
  // A function, because a body can be read only once and each Response needs its own stream.
  const cut = () => new ReadableStream({ start: (stream) => stream.error(new TypeError('network error')) });
  await expect(readPnlResponse(new Response(cut()))).rejects.toThrow('network error');
  // With a failed status the status is reported, not the broken stream.
  await expect(readPnlResponse(new Response(cut(), { status: 500 }))).rejects.toThrow('Ошибка 500');
});

test('totals come with or without their own record, and an answer without any is no period without money', () => {
  // Missing sums become 0 but a missing percentage stays null, so it can't be mistaken for a real
  // 0 %.
  expect(readPnlReport({ revenue: '1 200,5' })?.pnl).toMatchObject({ revenue: 1200.5, cogs: 0, ebitdaPercent: null });
  expect(readPnlReport({ pnl: { ebitdaPercent: 1, cogs: 5 } })?.pnl).toMatchObject({ cogs: 5, ebitdaPercent: 1 });
  for (const nothing of [null, {}, { error: 'Нет' }, []]) {
    expect([readPnlReport(nothing), readUnitEconomics(nothing)]).toEqual([null, null]);
  }
});

test('what is no ferry goes by road', () => {
  // Road is the fallback: an empty or unknown kind gets its label, too.
  expect(['FERRY', '', 'TRAIN'].map(transportLabelLower)).toEqual(['паром', 'авто', 'авто']);
});
