/*
 * Sends the requests of the returns pages to the server and turns the answers into typed records.
 * A new session is created, gets its files, is processed and is then loaded with its workbook;
 * edits go back as a whole workbook. Most JSON requests pass through `call`, which adds the login
 * and names the failed step, while file transfers, translation and STOP words use the request
 * helpers directly. Answers are not taken on trust: fields are read one by one, and where a
 * missing part would mislead the page, the call fails instead.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { downloadBlobInBrowser } from '@/lib/download/saveFile';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { isHostingPreview, toApiUrl } from '@/lib/http/origins';
import {
  ApiError,
  credentialHeaders,
  fetchJson,
  type JsonRequest,
  loginHeaders,
  requestFile,
  requestJson,
} from '@/lib/http/request';
import { readStoredSheet, readStoredWorkbook, serializeReturnsWorkbook } from '@/lib/returns/savedForm';
import type { StopMatchMode } from '@/lib/returns/stopWords';
import type { ReturnsSheet, ReturnsWorkbook, TdDraft, TdPrepared } from '@/lib/returns/types';
import { API_ORIGIN } from '@/lib/settings';
import { parseJson } from '@/lib/wire/json';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import type { CarrierForm, ReturnsCarrier } from './customs/carriers';
import { type CustomsDocument, defaultCustomsFileName } from './customs/customsFileNames';
import { isReturnsWorkbookConflict, returnsErrorText, returnsPlainErrorText } from './returnsErrors';
import type { TranslationItem } from './translation';

// Every call carries login and password, and fails with a text for the page.

const ROOT = '/api/quarn-returns/';
/**
 * For one attempt. A repeated load starts a new limit, so both together can take up to 90 seconds.
 */
const JOB_TIME_LIMIT_MS = 45_000;
/**
 * Six attempts have five pauses between them. These add up to 80 + 160 + 240 + 320 + 400 = 1200
 * ms, plus a random share of less than 300 ms.
 */
const SAVE_ATTEMPTS = 6;

/** One processing run on the server, with its files and its result. */
export interface ReturnsSession {
  id: string;
  title: string;
  otpravka_filename: string;
  created_at: string;
  /** "ready": the result is stored. */
  status: string;
  file_count: number;
  has_workbook: boolean;
  owner_login: string;
  /** Why the processing failed. */
  error_message: string;
}

export type ReturnsFileRole = 'otpravka' | 'ul_prio1' | 'ul_prio2';

export interface ReturnsSourceFile {
  id: string;
  file_role: ReturnsFileRole;
  original_filename: string;
  /** The number that the server read from a packing list; "" without one. */
  ul_number: string;
}

export interface ReturnsJobReply {
  job: ReturnsSession;
  files: ReturnsSourceFile[];
  workbook: ReturnsWorkbook | null;
}

/** The address for large transfers, which pass by the hosting's preview pages. */
export function returnsApiUrl(path: string): string {
  // Takes a path with or without its leading slash, since the origin is put directly before it.
  const rooted = path.startsWith('/') ? path : `/${path}`;
  return isHostingPreview() ? API_ORIGIN + rooted : toApiUrl(rooted);
}

/**
 * What a caller of `call` may set. Login and failure text are left out because `call` makes them
 * itself.
 */
type Call = Omit<JsonRequest, 'auth' | 'failure'>;
type WordFailure = typeof returnsErrorText;

/** `step` names the failed step before the error's text. */
async function call(
  auth: AuthRecord,
  path: string,
  step: string,
  request: Call = {},
  wordFailure: WordFailure = returnsErrorText,
): Promise<WireRecord> {
  // The order matters: headers in `request` replace the login headers as a whole, as a deletion
  // does, while `failure` comes last and can't be replaced.
  const answer = await requestJson(ROOT + path, {
    headers: loginHeaders(auth),
    ...request,
    failure: (body, response) => `[${step}] ${wordFailure(response, body)}`,
  });
  // Anything but an object becomes an empty record. Callers can then read fields without a check,
  // but have to test those they can't do without.
  return isRecord(answer) ? answer : {};
}

// ---------- Sessions ----------

export async function listReturnsJobs(auth: AuthRecord, limit = 200): Promise<ReturnsSession[]> {
  return rowsOf(await call(auth, 'jobs', 'список сессий', { query: { limit } }), ['jobs']).map(readSession);
}

export async function createReturnsJob(auth: AuthRecord, title = ''): Promise<string> {
  // Without an id the new session could be neither filled nor opened, so its absence is a failure.
  const jobId = asText((await call(auth, 'jobs', 'создание сессии', { json: { title } })).jobId);
  if (!jobId) throw new Error('[создание сессии] Не получен jobId');
  return jobId;
}

export async function processReturnsJob(auth: AuthRecord, jobId: string): Promise<void> {
  // The answer is not used. The result is seen by loading the session afterwards.
  await call(auth, 'job-process', 'обработка на сервере', { query: { jobId }, json: {} });
}

/** An incomplete answer is asked for once more. */
export async function loadReturnsJob(auth: AuthRecord, jobId: string): Promise<ReturnsJobReply> {
  const address = returnsApiUrl(`${ROOT}job?${new URLSearchParams({ jobId })}`);
  const load = async () => {
    // `no-store` makes the second try ask the server again instead of meeting the same incomplete
    // answer in the cache.
    const answer = await fetchJson(address, {
      headers: loginHeaders(auth),
      cache: 'no-store',
      signal: AbortSignal.timeout(JOB_TIME_LIMIT_MS),
    });
    // A refusal throws and so ends the load at once. Only an answer that arrived with a good
    // status but lacks something leads to the second try.
    if (answer.ok) return answer;
    throw new ApiError(answer.status, `[загрузка сессии] ${returnsErrorText(answer, answer.data)}`);
  };
  let { status, data, isJson } = await load();
  if (!isCompleteJob(data, jobId)) ({ status, data, isJson } = await load());
  // Tested again because `data` may now be the second answer. One that is still incomplete falls
  // through to the error below.
  if (isCompleteJob(data, jobId)) {
    return {
      job: readSession(data.job),
      files: rowsOf(data, ['files']).map(readSourceFile),
      workbook: data.workbook && readStoredWorkbook(data.workbook),
    };
  }
  // Names of fields only, at most twelve, so that the message stays short and shows none of the
  // session's data.
  const fields = isJson && isRecord(data) ? Object.keys(data).slice(0, 12).join(', ') : 'невалидный JSON';
  throw new Error(
    `[загрузка сессии ${jobId}] Неполный ответ API: HTTP ${status}, поля: ${fields}. Ожидались job, files, workbook.`,
  );
}

interface CompleteJob extends WireRecord {
  job: WireRecord;
  workbook: WireRecord | null;
}

/**
 * Complete means the session that was asked for, a list of files, and a workbook that is either
 * null or has a list of sheets. Null says that there is no result yet; a missing field says that
 * the answer was cut short. The id is compared as text, so 17 matches "17".
 */
function isCompleteJob(data: unknown, jobId: string): data is CompleteJob {
  if (!isRecord(data) || !isRecord(data.job) || asText(data.job.id) !== jobId || !Array.isArray(data.files))
    return false;
  return data.workbook === null || (isRecord(data.workbook) && Array.isArray(data.workbook.sheets));
}

/** The title as the server keeps it. */
export async function renameReturnsJob(auth: AuthRecord, jobId: string, title: string): Promise<string> {
  const json = { jobId, title: title.trim() };
  const answer = await call(auth, 'job', 'переименование сессии', { method: 'PATCH', json });
  // An empty title from the server counts as well. The trimmed title that was sent stands in only
  // when the answer has no text there.
  return typeof answer.title === 'string' ? answer.title : json.title;
}

export async function deleteReturnsJob(auth: AuthRecord, jobId: string): Promise<void> {
  const headers = credentialHeaders(auth);
  await call(auth, 'job', 'удаление сессии', { method: 'DELETE', headers, query: { jobId } });
}

/**
 * Missing fields don't fail: a count that is no number becomes 0, and `has_workbook` is true only
 * for a literal true, not for 1 or "true".
 */
function readSession(row: WireRecord): ReturnsSession {
  return {
    id: asText(row.id),
    title: asText(row.title),
    otpravka_filename: asText(row.otpravka_filename),
    created_at: asText(row.created_at),
    status: asText(row.status),
    file_count: Number(row.file_count) || 0,
    has_workbook: row.has_workbook === true,
    owner_login: asText(row.owner_login),
    error_message: asText(row.error_message),
  };
}

function readSourceFile(row: WireRecord): ReturnsSourceFile {
  return {
    id: asText(row.id),
    file_role: asText(row.file_role) as ReturnsFileRole,
    original_filename: asText(row.original_filename),
    ul_number: asText(row.ul_number),
  };
}

/**
 * For failures without a step before the text. The two arguments change places: request helpers
 * pass the body first, the wording functions take the response first.
 */
const plainFailure: JsonRequest['failure'] = (body, answer) => returnsPlainErrorText(answer, body);

// ---------- Source files ----------

export async function uploadReturnsFile(
  auth: AuthRecord,
  jobId: string,
  fileRole: ReturnsFileRole,
  file: File,
): Promise<void> {
  // The body is the bare content of the file, so its role, its name and the session travel in the
  // query.
  await requestJson(returnsApiUrl(`${ROOT}job-file`), {
    auth,
    query: { jobId, fileRole, fileName: file.name },
    headers: { 'Content-Type': 'application/octet-stream' },
    body: file,
    failure: (body, answer) => `[загрузка «${file.name}»] ${returnsErrorText(answer, body)}`,
  });
}

export interface ReturnsUpload {
  role: ReturnsFileRole;
  file: File;
}

/** One after the other. The first failure ends the run; what was sent before stays on the server. */
export async function uploadReturnsFiles(
  auth: AuthRecord,
  jobId: string,
  uploads: readonly ReturnsUpload[],
  onProgress: (current: number, total: number, fileName: string) => void = () => {},
  pauseMs = 150,
): Promise<void> {
  for (const [index, { role, file }] of uploads.entries()) {
    // No pause before the first file: four files with the default pause wait three times, 450 ms
    // in all.
    if (index > 0 && pauseMs > 0) await pause(pauseMs);
    // Reported before the file is sent, so "4 of 4" means that the last one is under way, not that
    // it has arrived.
    onProgress(index + 1, uploads.length, file.name);
    await uploadReturnsFile(auth, jobId, role, file);
  }
}

export async function fetchReturnsSourceFile(
  auth: AuthRecord,
  jobId: string,
  fileId: string,
): Promise<Uint8Array<ArrayBuffer>> {
  const { file } = await requestFile(`${ROOT}job-file-download`, {
    auth,
    query: { jobId, fileId },
    failure: plainFailure,
  });
  return new Uint8Array(await file.arrayBuffer());
}

/** Saves a stored file on the user's device. */
export async function downloadReturnsSourceFile(
  auth: AuthRecord,
  jobId: string,
  fileId: string,
  fileName: string,
): Promise<void> {
  downloadBlobInBrowser(new Blob([await fetchReturnsSourceFile(auth, jobId, fileId)]), fileName);
}

// ---------- Workbook ----------

export async function fetchReturnsSheet(auth: AuthRecord, jobId: string, sheetId: string): Promise<ReturnsSheet> {
  const step = `загрузка листа «${sheetId}»`;
  const { sheet } = await call(auth, 'job-sheet', step, { query: { jobId, sheetId } });
  if (!isRecord(sheet)) throw new Error(`[${step}] Пустой ответ`);
  return readStoredSheet(sheet);
}

/** Tries again while another save is under way; the last conflict is a failure like any other. */
export async function saveReturnsWorkbook(
  auth: AuthRecord,
  jobId: string,
  workbook: ReturnsWorkbook,
): Promise<ReturnsWorkbook> {
  // Put into its stored form once, before the first attempt, so every repetition sends the same
  // content.
  const json = { jobId, workbook: serializeReturnsWorkbook(workbook) };
  // The loop has no condition of its own. It ends with the return after a successful save or with
  // the throw.
  for (let attempt = 1; ; attempt++) {
    try {
      await call(auth, 'job-workbook', 'сохранение правок', { method: 'PATCH', json });
      // The workbook as it was passed in; nothing is read from the server's answer.
      return workbook;
    } catch (failure) {
      // Only conflicts are worth another try. Any other failure goes to the caller at the first
      // attempt.
      if (attempt === SAVE_ATTEMPTS || !isConflictFailure(failure)) throw failure;
      // Grows with each attempt: after the third it is between 240 and 300 ms. The random part
      // keeps two saves that met once from meeting again in step.
      await pause(80 * attempt + Math.random() * 60);
    }
  }
}

/** A save that failed because the server holds another version of the workbook. */
export const isConflictFailure = (failure: unknown): boolean =>
  failure instanceof ApiError && isReturnsWorkbookConflict(failure, { error: failure.message });

const pause = (durationMs: number) => new Promise((resolve) => setTimeout(resolve, durationMs));

// ---------- Translation ----------

export interface TranslatedItem {
  rowKey: string;
  translation: string;
}

export async function requestItogTranslation(
  auth: AuthRecord,
  items: readonly TranslationItem[],
): Promise<TranslatedItem[]> {
  const answer = await requestJson(`${ROOT}translate-itog`, {
    auth,
    json: { items },
    // The page of a crashed function is no JSON, but its text tells what happened.
    failure: (body, refusal) => `[перевод] ${returnsErrorText(refusal, refusal.isJson ? body : refusal.text)}`,
  });
  // The key may also come as `rowId`, which is used when `rowKey` is null or missing. There may be
  // fewer items than were asked for, so they are to be matched by key and not by place.
  return rowsOf(answer).map(({ rowKey, rowId, translation }) => ({
    rowKey: asText(rowKey ?? rowId),
    translation: asText(translation),
  }));
}

// ---------- Carriers ----------

export async function listReturnsCarriers(auth: AuthRecord): Promise<ReturnsCarrier[]> {
  return rowsOf(await call(auth, 'carriers', 'перевозчики', {}, returnsPlainErrorText), ['carriers']).map(readCarrier);
}

export function createReturnsCarrier(auth: AuthRecord, carrier: CarrierForm): Promise<ReturnsCarrier> {
  return saveCarrier(auth, 'создание перевозчика', { json: carrierTexts(carrier) });
}

export function updateReturnsCarrier(
  auth: AuthRecord,
  carrierId: string,
  carrier: CarrierForm,
): Promise<ReturnsCarrier> {
  // All six texts are sent, not just the changed ones, so the form has to hold the full carrier.
  const request = { method: 'PATCH', query: { carrierId }, json: carrierTexts(carrier) };
  return saveCarrier(auth, 'обновление перевозчика', request);
}

/**
 * Shared by creating and updating. Both give the carrier as the server answers it, with its id,
 * and fail when the answer has none.
 */
async function saveCarrier(auth: AuthRecord, step: string, request: Call): Promise<ReturnsCarrier> {
  const { carrier } = await call(auth, 'carriers', step, request, returnsPlainErrorText);
  if (!isRecord(carrier)) throw new Error(`[${step}] Пустой ответ`);
  return readCarrier(carrier);
}

/**
 * Serves both directions, from the form to the request and from the answer to the record. Fields
 * that aren't named here are dropped.
 */
const carrierTexts = (row: WireRecord | CarrierForm): CarrierForm => ({
  name: asText(row.name),
  legalAddress: asText(row.legalAddress),
  inn: asText(row.inn),
  kpp: asText(row.kpp),
  loadingAddress: asText(row.loadingAddress),
  unloadingAddress: asText(row.unloadingAddress),
});

const readCarrier = (row: WireRecord): ReturnsCarrier => ({ id: asText(row.id), ...carrierTexts(row) });

// ---------- STOP words of all sessions ----------

function changeStopWords(auth: AuthRecord, method: string, json: object): Promise<unknown> {
  return requestJson(`${ROOT}stop-words`, {
    auth,
    method,
    json,
    // The page has words of its own for a refusal without a reason.
    failure: '',
  });
}

/** Gives the id of the new word, where the server names it. */
export async function addGlobalStopWord(
  auth: AuthRecord,
  word: string,
  matchMode: StopMatchMode,
  result = 'STOP',
): Promise<number | undefined> {
  const answer = await changeStopWords(auth, 'POST', { word, result, matchMode });
  // The word may come inside `item` or as the answer itself: {item: {id: 5}} and {id: 5} both give
  // 5. An `item` of null gives undefined.
  const { item = answer } = isRecord(answer) ? answer : {};
  return (isRecord(item) && readNumber(item.id)) || undefined;
}

export const setGlobalStopWordMatchMode = (auth: AuthRecord, id: number, matchMode: StopMatchMode) =>
  changeStopWords(auth, 'PATCH', { id, matchMode });

/** A word that somebody else has deleted is deleted. */
export const deleteGlobalStopWord = (auth: AuthRecord, { id }: { id: number }) =>
  changeStopWords(auth, 'DELETE', { id }).catch((failure) => {
    // A 404 in the form of a web page doesn't come from the list of words and proves no deletion,
    // so it stays a failure.
    if (!(failure instanceof ApiError && failure.status === 404 && !failure.isWebPage)) throw failure;
  });

// ---------- Customs papers ----------

export interface CustomsExport {
  jobId: string;
  /** One document, or "all" for an archive of them. */
  docType: CustomsDocument | 'all';
  draft: TdDraft;
  /** Names the file when the server doesn't. */
  tdPrepared?: TdPrepared;
  ulNumber?: string;
}

export async function exportCustomsDocument(
  auth: AuthRecord,
  { jobId, docType, draft, tdPrepared, ulNumber }: CustomsExport,
): Promise<{ file: Blob; fileName: string }> {
  // The server gets the id as a number, "7" as 7. `tdPrepared` is not sent; it only helps to name
  // the file.
  const answer = await requestFile(`${ROOT}td-export`, {
    auth,
    json: { jobId: Number(jobId), docType, draft, ulNumber },
    failure: plainFailure,
  });
  // JSON in place of a document is a refusal, even under a good status. Without this check it
  // would be saved as if it were the paper.
  if (answer.file.type.includes('application/json')) {
    throw new Error(errorTextFromBody(parseJson(await answer.file.text()), 'Ошибка выгрузки'));
  }
  // Same bytes under a neutral type, whatever type the server stated.
  const file = new Blob([answer.file], { type: 'application/octet-stream' });
  if (file.size === 0) throw new Error('Пустой файл — повторите «Подготовить ТД»');
  const fileName = statedFileName(answer.headers.get('Content-Disposition'));
  return { file, fileName: fileName || defaultCustomsFileName(docType, draft, tdPrepared) };
}

/** The name in a `Content-Disposition` header; "" when there is none that can be read. */
function statedFileName(header: string | null): string {
  // The first group holds the encoded form up to the next semicolon, the second a quoted name. A
  // name without quotes matches neither and gives "".
  const found = /filename\*\s*=\s*utf-8''([^;]+)|filename\s*=\s*"([^"]*)"/i.exec(header ?? '');
  // A quoted name is taken literally, so "plain %41.xlsx" keeps its percent sign.
  if (!found?.[1]) return found?.[2] ?? '';
  try {
    return decodeURIComponent(found[1].trim());
  } catch {
    // Decoding throws on a broken sequence such as "%D0%". The empty name makes the caller use the
    // default one, so the download isn't lost over its name.
    return '';
  }
}
