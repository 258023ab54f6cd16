import type { AuthRecord } from '@/lib/accounts/types';
import { nativePost } from '@/lib/native/bridge';
import { isAccepted, type JsonAnswer, readAnswer, readFileAnswer } from './answers';
import {
  answerText,
  errorTextFromBody,
  errorTextFromResponseBody,
  httpStatusMessage,
  isCancellation,
  isJsonResponse,
  isWebPage,
  NoAnswerError,
  TIMEOUT_TEXT,
  toNetworkError,
} from './errorTexts';
import { isNativeShell, toApiUrl } from './origins';

export const REQUEST_TIMEOUT_MS = 90_000;

const UNSENDABLE_TEXT = 'содержит знаки, которые нельзя передать с запросом, например русские буквы.';
const CREDENTIAL_HEADERS = ['x-login', 'x-password'];

/**
 * Sends a request and gives the parsed answer; an answer that is not JSON counts as empty. Every failure throws with a text
 * for the user. Without a signal it gives up when no answer has begun after `REQUEST_TIMEOUT_MS`.
 */
export async function apiRequest(input: RequestInfo | URL, init: RequestInit = {}): Promise<unknown> {
  const inShell = isNativeShell();
  if (inShell && init.method?.toUpperCase() === 'POST') return postThroughShell(input, init);

  const sending = init.signal || inShell ? sendRequest(input, init) : sendWithTimeout(input, init);
  const response = await withWordedFailure(sending, init.signal);
  const answer = await withWordedFailure(readAnswer(response), init.signal);
  const { accepted, status } = answer;
  const isJson = answer.isJson && isJsonResponse(response);
  if (accepted) return isJson ? answer.data : {};
  const text = answerText(isJson ? answer.data : answer.text);
  throw new ApiError(status, text || httpStatusMessage(status), answer.isWebPage, errorTextFromBody(answer.data, ''));
}

/** Words the failure of a step of a request for the user, one that took too long included. */
export async function withWordedFailure<T>(step: Promise<T>, signal?: AbortSignal | null): Promise<T> {
  try {
    return await step;
  } catch (failure) {
    throw signal?.aborted || isCancellation(failure) ? new NoAnswerError(TIMEOUT_TEXT) : toNetworkError(failure);
  }
}

/** The platform's `fetch`, with a Russian text in place of its own when something cannot travel in a header. */
export async function sendRequest(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  toHeaders(init?.headers);
  return fetch(input, init);
}

/** The time-out covers the wait for the answer's head, not the reading of its body. */
async function sendWithTimeout(input: RequestInfo | URL, init: RequestInit): Promise<Response> {
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), REQUEST_TIMEOUT_MS);
  try {
    return await sendRequest(input, { ...init, signal: controller.signal });
  } finally {
    clearTimeout(timer);
  }
}

async function postThroughShell(input: RequestInfo | URL, init: RequestInit): Promise<unknown> {
  const request = {
    url: toApiUrl(input instanceof Request ? input.url : String(input)),
    headers: nativeHeaders(init.headers),
    data: init.body ? JSON.parse(String(init.body)) : {},
    timeoutMs: REQUEST_TIMEOUT_MS,
  };
  const { status, data } = await nativePost(request).catch((failure) => {
    throw new NoAnswerError(toNetworkError(failure).message);
  });
  if (isAccepted(status, data)) return data ?? {};
  const text = errorTextFromResponseBody(data) || httpStatusMessage(status);
  throw new ApiError(status, text, isWebPage(data), errorTextFromBody(data, ''));
}

function nativeHeaders(init: HeadersInit | undefined): Record<string, string> {
  const headers = toHeaders(init);
  headers.delete('content-type');
  return { ...Object.fromEntries(headers), 'Content-Type': 'application/json' };
}

function toHeaders(init: HeadersInit | undefined): Headers {
  try {
    return new Headers(init);
  } catch {
    throw new Error(unsendableText(init));
  }
}

function unsendableText(init: HeadersInit = {}): string {
  const headers = Array.isArray(init) ? init : Object.entries(init);
  const [name = ''] = headers.find((header) => !canBeSent(header)) ?? [];
  return CREDENTIAL_HEADERS.includes(name.toLowerCase())
    ? `Логин или пароль ${UNSENDABLE_TEXT} Смените пароль и войдите снова.`
    : `Заголовок «${name}» ${UNSENDABLE_TEXT}`;
}

function canBeSent(header: readonly string[]): boolean {
  const [name = '', value = ''] = header;
  try {
    new Headers().append(name, value);
    return true;
  } catch {
    return false;
  }
}

/** Sends a request and leaves it to the caller what to say of a refusal. Rejects only when no answer came. */
export async function fetchJson(input: RequestInfo | URL, init?: RequestInit): Promise<JsonAnswer> {
  return readAnswer(await sendRequest(input, init));
}

/** A request that the server refused. Without an answer there is no status: such failures keep their own kind. */
export class ApiError extends Error {
  override readonly name = 'ApiError';

  constructor(
    readonly status: number,
    message: string,
    /** Something on the way has answered in place of the back end. */
    readonly isWebPage = false,
    /** What the back end itself has said; "" where the message was made here. */
    readonly reason = isWebPage ? '' : message,
  ) {
    super(message);
  }
}

export interface JsonRequest extends Pick<RequestInit, 'signal' | 'keepalive' | 'credentials'> {
  /** Signs the request with the headers of `credentialHeaders`. */
  auth?: AuthRecord | null;
  /** Signs it with the console's token. */
  token?: string;
  headers?: Record<string, string>;
  /** POST with a body, else GET. */
  method?: string;
  /** Empty texts are sent, undefined values are not. */
  query?: Record<string, string | number | boolean | undefined>;
  json?: object;
  /** Sent as it is. */
  body?: FormData | Blob;
  /** The text behind the answer's own `error`; a function words the whole failure. */
  failure: string | ((body: unknown, answer: JsonAnswer) => string);
  /** The browser's cache is passed over. */
  noStore?: boolean;
  /** Also what the back end says with a failed status is an answer. */
  anyStatus?: boolean;
}

/**
 * Sends a request and gives the parsed answer, an empty object when it is not JSON. Whatever is no good answer throws an
 * `ApiError`. It never gives up by itself: reports of a year take their time. Where a user must not wait, pass a signal.
 */
export async function requestJson(path: string, { anyStatus, ...request }: JsonRequest): Promise<unknown> {
  const answer = await readAnswer(await send(path, request));
  if (answer.accepted || (anyStatus && !answer.isWebPage)) return answer.data;
  throw refusal(answer, request);
}

/** `requestJson` for a file. */
export async function requestFile(
  path: string,
  request: Omit<JsonRequest, 'anyStatus'>,
): Promise<{ file: Blob; headers: Headers }> {
  const response = await send(path, request);
  const file = await readFileAnswer(response);
  if (file instanceof Blob) return { file, headers: response.headers };
  throw refusal(file, request);
}

function send(path: string, request: JsonRequest): Promise<Response> {
  const { auth, token, headers, method, query, json, body, failure: _, noStore, ...init } = request;
  return sendRequest(path + queryText(query), {
    ...init,
    method: method ?? (json || body ? 'POST' : 'GET'),
    headers: {
      ...(json && { 'Content-Type': 'application/json' }),
      ...(auth && credentialHeaders(auth)),
      ...(token && bearerHeaders(token)),
      ...headers,
    },
    ...(json && { body: JSON.stringify(json) }),
    ...(body && { body }),
    ...(noStore && { cache: 'no-store' }),
  });
}

function refusal(answer: JsonAnswer, { failure }: Pick<JsonRequest, 'failure'>): ApiError {
  const { status, data, isWebPage } = answer;
  const reason = errorTextFromBody(data, '');
  const text = typeof failure === 'string' ? reason || failure : failure(data, answer);
  return new ApiError(status, text, isWebPage, reason);
}

function queryText(query: JsonRequest['query'] = {}): string {
  const given = Object.entries(query).filter(([, value]) => value !== undefined);
  return given.length > 0 ? `?${new URLSearchParams(given.map(([name, value]) => [name, String(value)]))}` : '';
}

/** Headers of the endpoints that read the login and password there. They name no content type, so files can be sent with them. */
export function credentialHeaders({ login, password }: AuthRecord): Record<string, string> {
  return { 'x-login': login, 'x-password': password };
}

/** `credentialHeaders` for a JSON body. An extra header replaces the built one of the same name. */
export function loginHeaders(auth: AuthRecord, extra: Record<string, string> = {}): Record<string, string> {
  return { 'Content-Type': 'application/json', ...credentialHeaders(auth), ...extra };
}

/** Headers of the console's and the analysis calls. */
export function bearerHeaders(token: string, extra: Record<string, string> = {}): Record<string, string> {
  return { Authorization: `Bearer ${token}`, ...extra };
}
