/*
 * Checks how postSummaryAction goes through the endpoints: when it moves on to the next one, when
 * it stops, and what it reports in the end. Each row gives the answers in order and expects the
 * number of endpoints asked together with the result or the error text.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { postSummaryAction, SUMMARY_ENDPOINTS } from './summaryApi';

const UNKNOWN = { status: 404, body: { error: 'API route not found' } };
const DONE = { status: 200, body: { sentTo: 'anna@otdel.example' } };
const OUTDATED = 'Устаревший API: обновите сервер (quarn-summary / invoices action=users)';

afterEach(() => vi.unstubAllGlobals());

/** The endpoints answer in this order; gives how many were asked and what came of it. */
async function post(action: string, ...answers: { status: number; body: unknown }[]) {
  const asked: string[] = [];
  vi.stubGlobal('fetch', async (path: string) => {
    // The length is read before the path is added, so the first call gets answers[0]. Once the
    // list is used up, an endpoint answers as one without the route: two given answers and a third
    // request end in UNKNOWN.
    const { status, body } = answers[asked.length] ?? UNKNOWN;
    asked.push(path);
    return typeof body === 'string'
      ? new Response(body, { status, headers: { 'content-type': 'text/html' } })
      : Response.json(body, { status });
  });
  // A failure is turned into its message, so rows can compare successes and errors alike.
  const outcome = await postSummaryAction(SUMMARY_ENDPOINTS, { action }, 'admin', 'secret').catch(
    (failure: Error) => failure.message,
  );
  // The endpoints must be asked in their listed order, none skipped or repeated.
  expect(asked).toEqual(SUMMARY_ENDPOINTS.slice(0, asked.length));
  return [asked.length, outcome];
}

test.each([
  ['an endpoint that lacks the route is left', 'send', [UNKNOWN, DONE], [2, DONE.body]],
  [
    'and one that names the missing path, whatever its status',
    'send',
    [{ status: 500, body: { path: 'route not found' } }, DONE],
    [2, DONE.body],
  ],
  [
    'any other refusal is final',
    'send',
    [{ status: 404, body: { error: 'Нет пользователя' } }],
    [1, 'Нет пользователя'],
  ],
  [
    'a gateway that gave up may have sent the letters',
    'cron_run',
    [{ status: 504, body: '<h1>504</h1>' }],
    [1, 'HTTP 504'],
  ],
  ['nobody knows the route', 'send', [UNKNOWN, UNKNOWN, UNKNOWN], [3, 'API route not found']],
  ['a list of invoices is no sent letter', 'send', [{ status: 200, body: { Invoices: [] } }, DONE], [2, DONE.body]],
  [
    'nor are saved rules',
    'cron_save',
    [
      { status: 200, body: [] },
      { status: 200, body: { items: [] } },
    ],
    [3, 'API route not found'],
  ],
  ['nor is a web page', 'send', [UNKNOWN, UNKNOWN, { status: 200, body: '<!doctype html>' }], [3, OUTDATED]],
  [
    'a directory has users or companies',
    'users',
    [DONE, { status: 200, body: { customers: [] } }],
    [2, { customers: [] }],
  ],
])('%s', async (_why, action, answers, outcome) => {
  expect(await post(action, ...answers)).toEqual(outcome);
});
