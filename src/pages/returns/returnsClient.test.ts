/*
 * Runs the returns client with `fetch` replaced by the mock `send`. Some tests pass its requests
 * on to a sample backend in the same process and follow whole runs, such as download, upload,
 * processing and loading. Others script single answers to reach conflicts, incomplete replies, web
 * pages in place of data and unusual file names. The mock is shared, so its answers and its count
 * of calls are cleared after each test.
 */
import { createBackend } from '@backend/app';
import { SAMPLE_LOGINS } from '@backend/sample/logins';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { normalizeReturnsWorkbook } from '@/lib/returns/normalize';
import type { ReturnsWorkbook } from '@/lib/returns/types';
import { packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import {
  createReturnsJob,
  exportCustomsDocument,
  fetchReturnsSheet,
  fetchReturnsSourceFile,
  isConflictFailure,
  listReturnsJobs,
  loadReturnsJob,
  processReturnsJob,
  requestItogTranslation,
  saveReturnsWorkbook,
  uploadReturnsFiles,
} from './returnsClient';
import { returnsErrorText } from './returnsErrors';
import { translateItogDescriptions } from './translateItog';
import type { TranslationItem } from './translation';

const auth = SAMPLE_LOGINS.returns;
const send = vi.fn<typeof fetch>();

beforeEach(() => {
  vi.stubGlobal('fetch', send);
});
// Without the reset, scripted answers would reach the next test, and the exact call counts below
// would include earlier requests.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
  vi.resetAllMocks();
});

/**
 * `Request` needs a full address here, while the client may send a bare path. A base is put before
 * such a path; a full address stays as it is.
 */
const requestOf = (input: RequestInfo | URL, init?: RequestInit) =>
  new Request(new URL(String(input), 'https://quarn.example'), init);
/**
 * Gives a function, not a response: a body can be read only once, so every call needs a response
 * of its own.
 */
const json =
  (body: unknown, status = 200) =>
  () =>
    Promise.resolve(Response.json(body, { status }));
/**
 * Work that succeeds against expectation gives its result as JSON, which then shows up in the
 * failed comparison.
 */
const messageOf = (work: Promise<unknown>) => work.then(JSON.stringify, (failure: Error) => failure.message);

/**
 * One backend answers all requests of the test, so a later call finds what an earlier one stored.
 */
function askSample(): void {
  const backend = createBackend();
  send.mockImplementation(async (input, init) => backend.request(requestOf(input, init)));
}

test('files that were downloaded from one session make another one with the same result', async () => {
  askSample();
  const [newest] = await listReturnsJobs(auth);
  const source = await loadReturnsJob(auth, newest?.id ?? '');
  const uploads = await Promise.all(
    source.files.map(async ({ id, file_role, original_filename }) => ({
      role: file_role,
      file: new File([await fetchReturnsSourceFile(auth, source.job.id, id)], original_filename),
    })),
  );
  const jobId = await createReturnsJob(auth, 'Снова');
  const progress = vi.fn();
  // The 0 switches off the pause between uploads.
  await uploadReturnsFiles(auth, jobId, uploads, progress, 0);
  expect(progress).toHaveBeenLastCalledWith(4, 4, uploads.at(-1)?.file.name);
  await processReturnsJob(auth, jobId);

  const made = await loadReturnsJob(auth, jobId);
  expect(made.job).toMatchObject({ id: jobId, title: 'Снова', status: 'ready', file_count: 4 });
  expect(made.workbook?.itogControlKeys).toEqual(source.workbook?.itogControlKeys);
  expect(made.workbook?.sheets.filter((sheet) => sheet.ulDeferred).map(({ name }) => name)).toEqual([
    '0071',
    '5010001',
    '5010003',
  ]);
  // The rows of itog are asked for on their own, as a single sheet.
  const itog = await fetchReturnsSheet(auth, jobId, 'itog');
  expect(itog.rows).toHaveLength(301);
});

test('a saved workbook comes back with its customs texts, removed lists and edited rows', async () => {
  askSample();
  // Picks the session made from two files. Without one the id is "", and the test stops at the
  // missing workbook.
  const jobId = (await listReturnsJobs(auth)).find(({ file_count }) => file_count === 2)?.id ?? '';
  const { workbook } = await loadReturnsJob(auth, jobId);
  if (!workbook) throw new Error('no workbook');
  const rows = [{ _rowId: 'a', rowNum: '1', parcel: 'QR1', markColor: '#FFF1CC' }];
  // Normalized before it is saved, so that it can be compared directly with the stored workbook,
  // which has to come back in the same form.
  const edited: ReturnsWorkbook = normalizeReturnsWorkbook({
    ...workbook,
    excludedUlNumbers: new Set(['71']),
    tdDraft: { specification: { title: 'Спецификация №2' } },
    sheets: workbook.sheets.map((sheet) =>
      sheet.id.startsWith('ul-') ? { ...sheet, rows, ulDeferred: false, ulLocallyEdited: true } : sheet,
    ),
  });
  // The second one meets the first and has to try again.
  await Promise.all([saveReturnsWorkbook(auth, jobId, edited), saveReturnsWorkbook(auth, jobId, edited)]);
  // Loaded anew because a save returns the very workbook it was given, which would prove nothing
  // about the server.
  const stored = (await loadReturnsJob(auth, jobId)).workbook;
  expect(stored?.excludedUlNumbers).toEqual(new Set(['71']));
  expect(stored?.tdDraft).toEqual(edited.tdDraft);
  expect(stored?.sheets).toEqual(edited.sheets);
});

test('a save gives up after six conflicts, and says so', async () => {
  // The pauses between attempts run on fake time, so the test need not wait for them.
  vi.useFakeTimers();
  send.mockImplementation(json({ error: 'слишком много параллельных сохранений' }, 500));
  const workbook = { sheets: [], itogControlKeys: new Set<string>(), excludedUlNumbers: new Set<string>() };
  // The failure is caught at once. It arrives while the timers run, and without a handler by then
  // it would count as an unhandled rejection.
  const failure = saveReturnsWorkbook(auth, '7', workbook).catch((reason: unknown) => reason);
  await vi.runAllTimersAsync();
  expect(isConflictFailure(await failure)).toBe(true);
  expect(send).toHaveBeenCalledTimes(6);
});

test('an incomplete session is asked for once more', async () => {
  const job = { id: 17 };
  // The first answer has no `workbook` field, which makes it incomplete. The second has null
  // there, which is a complete answer for a session without a result. The numeric id 17 matches
  // the text "17".
  send.mockImplementationOnce(json({ job, files: [] }));
  send.mockImplementationOnce(json({ job, files: [], workbook: null }));
  expect(await loadReturnsJob(auth, '17')).toMatchObject({ job: { id: '17' }, files: [], workbook: null });
  // A session with another id counts as incomplete as well. Both tries get it, so this load adds
  // two calls to the two before it: four in all.
  send.mockImplementation(json({ job: { id: 18 }, files: [], workbook: null }));
  expect(await messageOf(loadReturnsJob(auth, '17'))).toBe(
    '[загрузка сессии 17] Неполный ответ API: HTTP 200, поля: job, files, workbook. Ожидались job, files, workbook.',
  );
  expect(send).toHaveBeenCalledTimes(4);
});

test('failures are worded from what the server sent', async () => {
  // 2500 ms are shown rounded as 3 s. The same limit sent as a text is left out.
  expect(returnsErrorText({ status: 504 }, { error: 'Долго', timeout_ms: 2500 })).toBe('Долго (3s)');
  expect(returnsErrorText({ status: 504 }, { error: 'Долго', timeout_ms: '2500' })).toBe('Долго');
  send.mockResolvedValue(new Response('A server error: FUNCTION_INVOCATION_FAILED', { status: 500 }));
  expect(await messageOf(requestItogTranslation(auth, []))).toContain('[перевод] сервер перевода не запустился');
});

test('a web page in place of an answer is neither an upload nor a file', async () => {
  // A new response for each call, since several requests follow and each reads the body.
  send.mockImplementation(async () => new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html' } }));
  const unexplained = 'Не удалось выполнить запрос. Попробуйте позже.';
  const upload = { role: 'otpravka', file: new File(['x'], 'a.xlsx') } as const;
  expect(await messageOf(uploadReturnsFiles(auth, '7', [upload]))).toBe(`[загрузка «a.xlsx»] ${unexplained}`);
  expect(await messageOf(requestItogTranslation(auth, []))).toBe(`[перевод] ${unexplained}`);
  expect(await messageOf(fetchReturnsSourceFile(auth, '7', '1'))).toBe(unexplained);
  const paper = exportCustomsDocument(auth, { jobId: '7', docType: 'specification', draft: {} });
  expect(await messageOf(paper)).toBe(unexplained);
});

test('brand names that stay as they are do not undo the translation of the others', async () => {
  // Stands in for a translator that knows one word: "lamp" becomes "лампа", and any other name
  // comes back unchanged.
  send.mockImplementation(async (_address, init) => {
    const { items } = JSON.parse(String(init?.body));
    return Response.json({
      items: items.map(({ rowKey, text }: TranslationItem) => ({ rowKey, translation: text.replace('lamp', 'лампа') })),
    });
  });
  // Every name gets a parcel that is both shipped and on the packing list, which brings it into
  // itog. The result holds only the translations that were accepted.
  const translate = async (names: string[]) => {
    const parcels = names.map((_, index) => `P${index}`);
    const list = packingList(
      '5',
      names.map((name, index) => ({ parcel: `P${index}`, name })),
    );
    const workbook = workbookOf({ otpravka: shipment(...parcels), ulPrio1: [list] });
    return [...(await translateItogDescriptions(auth, workbook, () => {})).values()];
  };
  const lamps = Array.from({ length: 40 }, () => 'lamp');
  // 41 names go in and 40 translations come out: the unchanged brand is dropped without a failure.
  // On its own, as in the next line, it is one.
  expect(await translate([...lamps, 'Rowenta'])).toEqual(lamps.map(() => 'лампа'));
  expect(await messageOf(translate(['Rowenta']))).toContain('не вернул русский перевод');
  // An empty list is told apart from texts that came back untranslated and has a message of its
  // own.
  send.mockImplementation(json({ items: [] }));
  expect(await messageOf(translate(lamps))).toContain('Сервер не ответил на запрос перевода');
});

test.each([
  ["attachment; filename*=UTF-8''%D0%A2%D0%94%201.xlsx; size=3", 'ТД 1.xlsx'],
  ['attachment; filename="plain %41.xlsx"', 'plain %41.xlsx'],
  ["attachment; filename*=utf-8''%D0%", 'Spetsifikatsiya.xlsx'],
  ['attachment', 'Spetsifikatsiya.xlsx'],
])('a customs paper sent with %j is named %s', async (disposition, name) => {
  // The body must not be empty, or the export would fail before it comes to the name.
  send.mockResolvedValue(new Response('abc', { headers: { 'Content-Disposition': disposition } }));
  const { fileName } = await exportCustomsDocument(auth, { jobId: '7', docType: 'specification', draft: {} });
  expect(fileName).toBe(name);
});

test('the papers of the sample arrive, all of them as an archive; a refusal is none of them', async () => {
  askSample();
  // The third session is one whose customs papers have not been prepared, so the server refuses
  // the export.
  const [newest, , other] = await listReturnsJobs(auth);
  const ask = (jobId = '', docType: 'all' | 'writeoff' = 'all') =>
    exportCustomsDocument(auth, { jobId, docType, draft: {} });
  const { file, fileName } = await ask(newest?.id);
  expect(fileName).toBe('Документы ТД.zip');
  // A ZIP archive begins with the letters "PK".
  expect(await file.slice(0, 2).text()).toBe('PK');
  expect((await ask(newest?.id, 'writeoff')).file.size).toBeGreaterThan(5000);
  expect(await messageOf(ask(other?.id))).toBe('Сначала подготовьте ТД');
});
