/*
 * Answers the requests under /quarn-returns: sessions with their uploaded files, the workbook
 * computed from them, and the directories of carriers and stop words. A session is a record in
 * jobs, and handlers save a copy with new fields instead of changing the record in place. Files
 * come first, /job-process turns them into a workbook, and after that the page reads, edits and
 * saves the workbook and asks for customs papers. Each handler checks access through staff, or
 * through jobOf when it works on a session. One that waits after finding its session looks it up
 * again before saving.
 */
import { type Context, Hono } from 'hono';
import { isUlSheet, RETURNS_META_SHEET_ID } from '@/lib/returns/columns';
import { type SavedWorkbook, serializeReturnsWorkbook } from '@/lib/returns/savedForm';
import type { ReturnsSheet } from '@/lib/returns/types';
import { ulNumberFromFileName } from '@/lib/returns/ulTitles';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { requirePermission, signedInByHeaders } from '../access';
import { ApiError, readBody } from '../request';
import type { Login } from '../sample/logins';
import { translateGoods } from '../sample/returns/goods';
import { processSources, readSources } from '../sample/returns/process';
import type { FileRole, GlobalStopWord, ReturnsFile, ReturnsJob } from '../sample/returns/records';
import type { Sample } from '../sample/sample';
import { customsFile } from './returns/customsFile';

/**
 * Uploads are accepted for these roles only, and filesByWeight lists the files in this order, so
 * moving an entry changes what the page sees first.
 */
const ROLES: readonly FileRole[] = ['otpravka', 'ul_prio1', 'ul_prio2'];
/** From here on the rows of itog are fetched by themselves. */
const LONG_ITOG = 200;
/** How long a save takes; another one of the same session must not come in between. */
const SAVING_MS = 40;
/**
 * The limit itself is allowed: 40 rows are translated, while 41 are refused as a whole.
 */
const MOST_TRANSLATED = 40;

/**
 * The set of running saves belongs to one call of this function, so all requests to the routes it
 * returns share it.
 */
export default function returnsRoutes(sample: Sample): Hono {
  const routes = new Hono().basePath('/quarn-returns');
  const { jobs, carriers, stopWords } = sample.returns;
  const saving = new Set<number>();

  // Throws before a handler touches any data. The login is returned because sessions and stop
  // words are stored under their owner.
  const staff = (c: Context): Login => {
    const account = signedInByHeaders(sample, c);
    requirePermission(account, 'red_returns');
    return account;
  };
  // Without an id in the body the default applies, because an undefined argument falls back to the
  // query. Access is checked before the search, so a login without the permission is refused
  // whether or not the session exists. Each call reads the store anew, which the handlers rely on
  // after a wait.
  const jobOf = (c: Context, id: unknown = c.req.query('jobId')): ReturnsJob => {
    staff(c);
    const job = jobs.find(id);
    if (!job) throw new ApiError(404, 'Сессия не найдена');
    return job;
  };

  // ---------- Sessions ----------

  routes.get('/jobs', (c) => {
    staff(c);
    // A missing limit, one that is no number and 0 all end up as 20.
    const limit = Number(c.req.query('limit')) || 20;
    return c.json({ jobs: jobs.newestFirst().slice(0, limit).map(sessionRow) });
  });

  routes.post('/jobs', async (c) => {
    const { login } = staff(c);
    const { title } = await readBody(c);
    const id = jobs.nextId();
    const createdAt = sample.clock().toISOString();
    jobs.save({ id, title: asText(title), createdAt, status: 'new', ownerLogin: login, files: [], workbook: null });
    return c.json({ jobId: id });
  });

  routes.get('/job', (c) => {
    const job = jobOf(c);
    // The workbook is stored as a function or null. It is called only if it exists; otherwise the
    // page gets the null.
    return c.json({
      job: sessionRow(job),
      files: filesByWeight(job).map(fileRow),
      workbook: job.workbook && answeredWorkbook(job.workbook()),
    });
  });

  routes.patch('/job', async (c) => {
    const { jobId, title } = await readBody(c);
    const job = jobOf(c, jobId);
    if (!asText(title)) throw new ApiError(400, 'Введите название сессии');
    return c.json({ title: jobs.save({ ...job, title: asText(title) }).title });
  });

  routes.delete('/job', (c) => {
    jobs.remove(jobOf(c).id);
    return c.json({ ok: true });
  });

  // Reading the files takes time, and the session may be renamed or given another file meanwhile.
  // So it is fetched again by its id before the result is saved; the result itself still comes
  // from the files present at the start.
  routes.post('/job-process', async (c) => {
    const { id, files } = jobOf(c);
    try {
      const sources = await readSources(files);
      const job = jobOf(c, id);
      // The words of the session's owner count, not those of whoever starts the processing. The
      // filter makes a new list, so reversing it to oldest first leaves the store's order alone.
      const ownWords = stopWords.newestFirst().filter(({ ownerLogin }) => ownerLogin === job.ownerLogin);
      const workbook = serializeReturnsWorkbook(processSources(sources, ownWords.reverse()));
      // Clears the message of an earlier failed run. The workbook is computed once, and the stored
      // function hands out that same result.
      jobs.save({ ...job, status: 'ready', errorMessage: undefined, workbook: () => workbook });
    } catch (failure) {
      // Keeps its own status and leaves the session unmarked: one deleted during the reading
      // answers 404, not 422.
      if (failure instanceof ApiError) throw failure;
      const message = failure instanceof Error ? failure.message : 'Не удалось обработать файлы';
      // The copy keeps the workbook of an earlier successful run, so a failure changes only the
      // status and the message.
      jobs.save({ ...jobOf(c, id), status: 'error', errorMessage: message });
      throw new ApiError(422, message);
    }
    return c.json({ ok: true });
  });

  // ---------- Files ----------

  routes.post('/job-file', async (c) => {
    const { id } = jobOf(c);
    const role = ROLES.find((known) => known === c.req.query('fileRole'));
    const name = asText(c.req.query('fileName'));
    const bytes = new Uint8Array(await c.req.arrayBuffer());
    if (!role || !name || bytes.length === 0) throw new ApiError(400, 'Нет файла, его имени или назначения');
    // Looked up again once the bytes have arrived: another upload may have finished meanwhile, and
    // saving the older list would drop its file. Nothing waits between here and the save, so two
    // uploads cannot take the same number.
    const job = jobOf(c, id);
    // File numbers count within one session. The 0 gives an empty list a maximum, so the first
    // file gets 1; after files 1 and 4 comes 5.
    const fileId = Math.max(0, ...job.files.map((file) => file.id)) + 1;
    const ulNumber = role === 'otpravka' ? '' : (ulNumberFromFileName(name) ?? '');
    const file: ReturnsFile = { id: fileId, role, name, ulNumber, bytes: async () => bytes };
    jobs.save({ ...job, files: [...job.files, file] });
    return c.json({ fileId });
  });

  routes.get('/job-file-download', async (c) => {
    // Query values are text, so the number is compared as text. A missing fileId matches nothing
    // and ends in the 404.
    const file = jobOf(c).files.find(({ id }) => String(id) === c.req.query('fileId'));
    if (!file) throw new ApiError(404, 'Файл не найден');
    return c.body(await file.bytes(), 200, { 'Content-Type': 'application/octet-stream' });
  });

  // ---------- Workbook ----------

  routes.get('/job-sheet', (c) => {
    // Gives out the full rows, including those answeredSheet held back. A session without a
    // workbook gets the same 404 as an unknown sheet.
    const sheet = jobOf(c)
      .workbook?.()
      .sheets.find(({ id }) => id === c.req.query('sheetId'));
    if (!sheet) throw new ApiError(404, 'Лист не найден');
    return c.json({ sheet });
  });

  routes.patch('/job-workbook', async (c) => {
    const { jobId, workbook } = await readBody(c);
    const { id } = jobOf(c, jobId);
    if (!isSavedWorkbook(workbook)) throw new ApiError(400, 'Нет листов таблицы');
    // Nothing waits between this check and the mark, so of two simultaneous saves just one gets
    // through. The body is checked before, so a refused one leaves no mark behind.
    if (saving.has(id)) throw new ApiError(409, 'workbook_version_conflict: таблица уже сохраняется');
    saving.add(id);
    await new Promise((resolve) => setTimeout(resolve, SAVING_MS));
    saving.delete(id);
    // Fetched after the pause, so that files or a title saved meanwhile survive, and withheld rows
    // are taken from the latest workbook.
    const job = jobOf(c, id);
    const stored = keepUnsentRows(workbook, job.workbook?.());
    jobs.save({ ...job, workbook: () => stored });
    return c.json({ ok: true });
  });

  routes.post('/translate-itog', async (c) => {
    staff(c);
    const items = rowsOf((await readBody(c)).items);
    if (items.length > MOST_TRANSLATED) throw new ApiError(400, `Не больше ${MOST_TRANSLATED} строк за раз`);
    return c.json({
      items: items.map(({ rowKey, text }) => ({ rowKey: asText(rowKey), translation: translateGoods(asText(text)) })),
    });
  });

  routes.post('/td-export', async (c) => {
    const { jobId, docType, draft, ulNumber } = await readBody(c);
    // The prepared papers come from the stored workbook, while the draft comes with the request
    // and is not saved here.
    const prepared = jobOf(c, jobId)
      .workbook?.()
      .sheets.find(({ id }) => id === RETURNS_META_SHEET_ID)?.tdPrepared;
    // The papers' service answers its refusals with a good status.
    if (!prepared) return c.json({ error: 'Сначала подготовьте ТД' });
    const file = await customsFile(asText(docType), prepared, isRecord(draft) ? draft : {}, asText(ulNumber));
    if (!file) return c.json({ error: 'Такого документа нет' });
    // Header values cannot carry Cyrillic letters as they are, so the file name goes
    // percent-encoded in the filename* form.
    return c.body(file.bytes, 200, {
      'Content-Type': 'application/octet-stream',
      'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(file.name)}`,
    });
  });

  // ---------- Directories ----------

  routes.get('/carriers', (c) => {
    staff(c);
    return c.json({ carriers: carriers.oldestFirst() });
  });

  routes.post('/carriers', async (c) => {
    staff(c);
    return c.json({ carrier: carriers.save({ id: carriers.nextId(), ...carrierTexts(await readBody(c)) }) });
  });

  routes.patch('/carriers', async (c) => {
    staff(c);
    const carrier = carriers.find(c.req.query('carrierId'));
    if (!carrier) throw new ApiError(404, 'Перевозчик не найден');
    // Replaces the whole record except its id: a field left out of the body is not taken over from
    // the old one.
    return c.json({ carrier: carriers.save({ id: carrier.id, ...carrierTexts(await readBody(c)) }) });
  });

  // A word of another login gets the same answer as one that does not exist, since both fail the
  // one comparison.
  const ownStopWord = (account: Login, id: unknown): GlobalStopWord => {
    const found = stopWords.find(id);
    if (found?.ownerLogin !== account.login) throw new ApiError(404, 'Слово не найдено');
    return found;
  };

  routes.post('/stop-words', async (c) => {
    const { login } = staff(c);
    const { word, result, matchMode } = await readBody(c);
    if (!asText(word)) throw new ApiError(400, 'Введите слово');
    const id = stopWords.nextId();
    const stopWord = { id, ownerLogin: login, word: asText(word), result: asText(result) || 'STOP' };
    return c.json({ item: stopWords.save({ ...stopWord, matchMode: modeOf(matchMode) }) });
  });

  routes.patch('/stop-words', async (c) => {
    const account = staff(c);
    const { id, matchMode } = await readBody(c);
    return c.json({ item: stopWords.save({ ...ownStopWord(account, id), matchMode: modeOf(matchMode) }) });
  });

  routes.delete('/stop-words', async (c) => {
    const account = staff(c);
    stopWords.remove(ownStopWord(account, (await readBody(c)).id).id);
    return c.json({ ok: true });
  });

  return routes;
}

/**
 * New files are appended, so the last otpravka is the newest one. The workbook is only tested for
 * presence here, not built.
 */
const sessionRow = (job: ReturnsJob) => ({
  id: job.id,
  title: job.title,
  otpravka_filename: job.files.findLast(({ role }) => role === 'otpravka')?.name ?? '',
  created_at: job.createdAt,
  status: job.status,
  file_count: job.files.length,
  has_workbook: job.workbook !== null,
  owner_login: job.ownerLogin,
  error_message: job.errorMessage,
});

const fileRow = ({ id, role, name, ulNumber }: ReturnsFile) => ({
  id,
  file_role: role,
  original_filename: name,
  ul_number: ulNumber || undefined,
});

/** Of two lists with the same number the one that counts stands first: by priority, then the newest. */
const filesByWeight = ({ files }: ReturnsJob): ReturnsFile[] =>
  ROLES.flatMap((role) => files.filter((file) => file.role === role).reverse());

/** Rows that the page can read from the files stay behind, and so do those of a long itog. */
function answeredWorkbook({ sheets, itogControlKeys }: SavedWorkbook) {
  // The meta sheet is taken out of the list and its draft and prepared papers are sent beside it.
  // Without such a sheet the filter keeps them all.
  const meta = sheets.find(({ id }) => id === RETURNS_META_SHEET_ID);
  return {
    sheets: sheets.filter((sheet) => sheet !== meta).map(answeredSheet),
    itogControlKeys,
    tdDraft: meta?.tdDraft,
    tdPrepared: meta?.tdPrepared,
  };
}

/**
 * An edited UL sheet goes out in full, because its changes are not in the files. An itog of 200
 * rows is still sent whole, while one of 201 goes out empty with a flag.
 */
function answeredSheet(sheet: ReturnsSheet): ReturnsSheet {
  if (isUlSheet(sheet) && !sheet.ulLocallyEdited) return { ...sheet, rows: [], ulDeferred: true };
  return sheet.id === 'itog' && sheet.rows.length > LONG_ITOG ? { ...sheet, rows: [], itogDeferred: true } : sheet;
}

const isSavedWorkbook = (value: unknown): value is SavedWorkbook =>
  isRecord(value) && Array.isArray(value.sheets) && value.sheets.every(isRecord);

/** A page that has not fetched itog yet must not empty it. */
function keepUnsentRows(workbook: SavedWorkbook, before: SavedWorkbook | undefined): SavedWorkbook {
  // A flagged sheet is replaced by the stored one as a whole, not only in its rows. If none is
  // stored, the sent sheet stays.
  const sheets = workbook.sheets.map((sheet) =>
    sheet.itogDeferred ? (before?.sheets.find(({ id }) => id === sheet.id) ?? sheet) : sheet,
  );
  return { ...workbook, sheets };
}

/**
 * Picks the known fields one by one, so an id in the body cannot replace the one the callers set.
 */
function carrierTexts(body: WireRecord) {
  const name = asText(body.name);
  if (!name) throw new ApiError(400, 'Укажите название компании');
  return {
    name,
    legalAddress: asText(body.legalAddress),
    inn: asText(body.inn),
    kpp: asText(body.kpp),
    loadingAddress: asText(body.loadingAddress),
    unloadingAddress: asText(body.unloadingAddress),
  };
}

/**
 * Anything but 'partial', a missing value included, counts as 'exact'.
 */
const modeOf = (value: unknown) => (value === 'partial' ? 'partial' : 'exact');
