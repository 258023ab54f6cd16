/*
 * Pins down which verdict wins for each broken link between database and browser, and that the
 * same verdict can be read back out of a report. The table starts from a healthy server answer and
 * changes one part or more per row. The last test replaces `window` and `fetch`, to show that a
 * web page with a good status doesn't pass for an API.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { checkConnectivity, connectivityVerdict, verdictOfReport } from './connectivity';
import { fetchIntegrationHealth } from './integrationHealth';

// The globals replaced in the last test must not leak into whatever runs after it.
afterEach(() => vi.unstubAllGlobals());

const YES = { ok: true };
const NO = { ok: false };
/**
 * Healthy in every respect the verdict looks at. Changes replace a whole top-level part, so
 * `samples: { cachePerevozkiRows: 40 }` also drops the number of companies, which then counts as
 * 0.
 */
const SERVER = {
  database: { ok: true },
  env: { databaseUrlConfigured: true, cronSecretConfigured: true },
  samples: { accountCompanies: 3, cachePerevozkiRows: 40 },
};

// Columns: name, partner probe, sign-in probe, changed server parts, expected `ok`, and the start
// of the expected text. Some rows expect `ok` to be true beside a warning, since the two are
// worked out separately.
test.each<[string, { ok: boolean }, { ok: boolean }, WireRecord, boolean, string]>([
  ['everything works', YES, YES, {}, true, 'Фронт → API → Postgres работают'],
  ['the sign-in settings tell of the database', YES, YES, { database: NO }, true, 'Фронт → API'],
  ['the server tells of the database', YES, NO, {}, true, 'Фронт → API'],
  ['no answer for partners', NO, YES, { database: NO, env: null }, false, 'Браузер не получает ответ'],
  ['no address of the database', YES, YES, { env: { databaseUrlConfigured: false } }, true, 'DATABASE_URL не задан'],
  ['no database, with a hint', YES, NO, { database: { ok: false, hint: 'Порт закрыт' } }, false, 'Порт закрыт'],
  ['no database', YES, NO, { database: NO }, false, 'API не подключается'],
  ['no companies', YES, YES, { samples: { cachePerevozkiRows: 40 } }, false, 'БД доступна, но account_companies'],
  ['no cargo', YES, YES, { samples: { accountCompanies: 3 } }, false, 'БД доступна, но cache_perevozki_rows'],
  ['no secret for the jobs', YES, YES, { env: { cronSecretConfigured: false } }, true, 'Цепочка работает.'],
])('%s', (_, partner, authConfig, changes, ok, text) => {
  const verdict = connectivityVerdict(partner, authConfig, { ...SERVER, ...changes });
  expect(verdict).toEqual({ ok, text: expect.stringMatching(new RegExp(`^${text}`)) });
  // Goes through JSON as a real report does, so the verdict must survive being written and parsed.
  expect(verdictOfReport(JSON.stringify({ summary: verdict }))).toEqual(verdict);
});

// The partner probe has to succeed here: when it fails, the text is settled before `env` is looked
// at, as the row with `env: null` shows.
test.each(['database', 'env', 'samples'])('an answer without "%s" gives no verdict', (part) => {
  expect(() => connectivityVerdict(YES, YES, { ...SERVER, [part]: undefined })).toThrow('Сервер ответил не полностью');
});

test('a host that answers with its start page is no API, and reports no figures', async () => {
  vi.stubGlobal('window', { location: new URL('https://quarn.example/') });
  // A `Response` has status 200 unless told otherwise, so only the content gives this one away.
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html' } }));
  await expect(checkConnectivity('t')).rejects.toThrow('Браузер не получает ответ от API');
  await expect(fetchIntegrationHealth('t', 7)).rejects.toThrow('Не удалось выполнить запрос');
});
