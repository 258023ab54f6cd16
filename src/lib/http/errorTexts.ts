import { isStaleChunkError } from '@/lib/bundles/staleChunks';
import { parseJson } from '@/lib/wire/json';
import { firstPresent, isRecord } from '@/lib/wire/record';

// The request cache of the lists does not retry a failure whose text contains "сервер" or "ожидания": keep these words.
export const TIMEOUT_TEXT = 'Превышено время ожидания. Повторите попытку.';
const NO_CONNECTION_TEXT = 'Нет связи с сервером. Проверьте интернет и повторите.';
const MISSING_BUNDLE_TEXT =
  'Не удалось загрузить эту часть страницы. Проверьте интернет и повторите. Если не поможет, сохраните введённое и обновите страницу.';
const NOT_FOUND_TEXT = 'Данные не найдены.';
const SERVER_FAILURE_TEXT = 'Ошибка сервера. Попробуйте позже.';

/** How browsers and the native shell word a lost connection, in lower case. */
const NETWORK_FAILURE_PHRASES = [
  'network connection was lost',
  'the internet connection appears to be offline',
  'network error',
  'networkerror',
  'load failed',
  'failed to fetch',
];

const STATUS_TEXTS: Record<number, string> = {
  400: 'Неверный запрос. Проверьте данные.',
  401: 'Неверный логин или пароль.',
  403: 'Неверный логин или пароль.',
  404: NOT_FOUND_TEXT,
  408: TIMEOUT_TEXT,
  429: 'Слишком много попыток. Попробуйте позже.',
};

export function httpStatusMessage(status: number): string {
  if (status >= 500) return SERVER_FAILURE_TEXT;
  return STATUS_TEXTS[status] ?? 'Не удалось выполнить запрос. Попробуйте позже.';
}

/** All that can be said of an answer without a reason. A good status would only mislead: a web page has come with it. */
export function unexplainedText(status: number, word = 'HTTP'): string {
  return status < 400 ? httpStatusMessage(status) : `${word} ${status}`;
}

export function isJsonResponse(response: Response): boolean {
  return (response.headers.get('content-type') ?? '').toLowerCase().includes('application/json');
}

/** The whole body as text. Browsers hand over many megabytes faster as bytes than as text. */
export async function readText(response: Response): Promise<string> {
  return new TextDecoder().decode(await response.arrayBuffer());
}

/** The body as parsed JSON when it is declared and readable as such, else as text; null when it cannot be read. */
export async function readResponseBody(response: Response): Promise<unknown> {
  let text: string;
  try {
    text = await readText(response);
  } catch {
    return null;
  }
  const parsed = isJsonResponse(response) ? parseJson(text) : undefined;
  return parsed === undefined ? text : parsed;
}

/** A gateway answers with a whole web page. Its markup is no text for people. */
export const isWebPage = (body: unknown): boolean => typeof body === 'string' && /^\s*<[!a-z]/i.test(body);

/** The error text that the server wrote into its answer; "" when there is none. */
export function serverErrorText(body: unknown): string {
  if (typeof body === 'string') {
    const parsed = parseJson(body);
    return parsed === undefined ? plainText(body) : errorField(parsed);
  }
  return errorField(body);
}

function plainText(body: string): string {
  return isWebPage(body) ? '' : body.trim();
}

function errorField(body: unknown): string {
  const text = isRecord(body) ? firstPresent(body, ['Error', 'error', 'message']) : undefined;
  return typeof text === 'string' ? text.trim() : '';
}

/** `serverErrorText` in Russian where the back end passes on the accounting system's English text. */
export function errorTextFromResponseBody(body: unknown): string {
  return translateFileNotFound(serverErrorText(body));
}

export function translateFileNotFound(text: string): string {
  return text.toLowerCase() === 'file not found' ? 'Файл не найден' : text;
}

/** The server's text, or the raw body when it is text that carries no error field; "" when the body says nothing. */
export function answerText(body: unknown): string {
  return errorTextFromResponseBody(body) || (typeof body === 'string' ? plainText(body) : '');
}

/** The `error` field of an answer read by `fetchJson`, or the caller's own text. */
export function errorTextFromBody(body: unknown, fallback: string): string {
  const text = isRecord(body) ? body.error : undefined;
  return (typeof text === 'string' && text.trim()) || fallback;
}

/** A request that ended without an answer, worded for the user. */
export class NoAnswerError extends Error {}

/** Words a lost connection for the user; every other error keeps its own message. */
export function toNetworkError(failure: unknown): Error {
  if (!(failure instanceof Error)) return new NoAnswerError('Не удалось выполнить запрос. Проверьте интернет.');
  // A deployment that has taken the file away and a weak link fail in the same words.
  if (isStaleChunkError(failure)) return new Error(MISSING_BUNDLE_TEXT);
  const message = failure.message.toLowerCase();
  const isLost = NETWORK_FAILURE_PHRASES.some((phrase) => message.includes(phrase));
  return isLost ? new NoAnswerError(NO_CONNECTION_TEXT) : failure;
}

/** The end of a request by its time-out or by the caller's own signal. */
export function isCancellation(failure: unknown): boolean {
  return failure instanceof Error && (failure.name === 'AbortError' || failure.name === 'TimeoutError');
}

/** The text to show for a failed request; the fallback when the failure says nothing. */
export function failureText(failure: unknown, fallback = httpStatusMessage(0)): string {
  // The end of an `AbortSignal.timeout`, which browsers word in English.
  if (failure instanceof Error && failure.name === 'TimeoutError') return TIMEOUT_TEXT;
  return failure instanceof Error && failure.message ? toNetworkError(failure).message : fallback;
}

/** Throws for a failed status. For 404 and server failures the fixed texts win over what the server wrote, unlike in `apiRequest`. */
export async function throwIfNotOk(response: Response, fallback: string): Promise<void> {
  if (response.ok) return;
  if (response.status === 404) throw new Error(NOT_FOUND_TEXT);
  if (response.status >= 500) throw new Error(SERVER_FAILURE_TEXT);
  throw new Error(answerText(await readResponseBody(response)) || fallback);
}
