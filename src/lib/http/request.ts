import type { AuthRecord } from '@/lib/accounts/types';
import { nativePost } from '@/lib/native/bridge';
import { parseJson } from '@/lib/wire/json';
import {
  answerText,
  errorTextFromBody,
  errorTextFromResponseBody,
  httpStatusMessage,
  isJsonResponse,
  isWebPage,
  readResponseBody,
  readText,
  TIMEOUT_TEXT,
  toNetworkError,
} from './errorTexts';
import { isNativeShell, toApiUrl } from './origins';

export const REQUEST_TIMEOUT_MS = 90_000;

const UNSENDABLE_HEADER_TEXT =
  'Логин или пароль содержит знаки, которые нельзя передать с запросом, например русские буквы. Смените пароль и войдите снова.';

/** Sends a request and gives the parsed answer; an answer that is not JSON counts as empty. Every failure throws with a text for the user. */
export async function apiRequest(input: RequestInfo | URL, init: RequestInit = {}): Promise<unknown> {
  const inShell = isNativeShell();
  if (inShell && init.method?.toUpperCase() === 'POST') return postThroughShell(input, init);

  const sending = init.signal || inShell ? sendRequest(input, init) : sendWithTimeout(input, init);
  const response = await withWordedFailure(sending, init.signal);
  if (!response.ok) throw new Error(answerText(await readResponseBody(response)) || httpStatusMessage(response.status));
  if (!isJsonResponse(response)) return {};
  // A connection lost halfway is a failure; it must not pass for an empty answer.
  return parsedOrEmpty(await withWordedFailure(readText(response), init.signal));
}

/** Words the failure of a step of a request for the user, one that took too long included. */
export async function withWordedFailure<T>(step: Promise<T>, signal?: AbortSignal | null): Promise<T> {
  try {
    return await step;
  } catch (failure) {
    throw signal?.aborted || isCancellation(failure) ? new Error(TIMEOUT_TEXT) : toNetworkError(failure);
  }
}

/** The platform's `fetch`, with a Russian text in place of its own when a login or password cannot travel in a header. */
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
  try {
    const { status, data } = await nativePost({
      url: toApiUrl(input instanceof Request ? input.url : String(input)),
      headers: nativeHeaders(init.headers),
      data: init.body ? JSON.parse(String(init.body)) : {},
      timeoutMs: REQUEST_TIMEOUT_MS,
    });
    if (status < 200 || status > 299) throw new Error(errorTextFromResponseBody(data) || httpStatusMessage(status));
    return data ?? {};
  } catch (failure) {
    throw toNetworkError(failure);
  }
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
    throw new Error(UNSENDABLE_HEADER_TEXT);
  }
}

function isCancellation(failure: unknown): boolean {
  return failure instanceof Error && (failure.name === 'AbortError' || failure.name === 'TimeoutError');
}

function parsedOrEmpty(text: string): unknown {
  const parsed = parseJson(text);
  return parsed === undefined ? {} : parsed;
}

export interface JsonAnswer {
  /** The status is 200 to 299. */
  ok: boolean;
  status: number;
  /** The parsed body; an empty object when the body is not JSON. */
  data: unknown;
  isJson: boolean;
  /** A gateway or a host of files has answered in place of the back end. */
  isWebPage: boolean;
  /** For callers that need its headers; the body has been read. */
  res: Response;
}

/** Sends a request and leaves a failed status to the caller, who words it with `errorTextFromBody`. Rejects only when no answer came. */
export async function fetchJson(input: RequestInfo | URL, init?: RequestInit): Promise<JsonAnswer> {
  const res = await sendRequest(input, init);
  const text = await readText(res);
  const parsed = parseJson(text);
  const isJson = parsed !== undefined;
  return { ok: res.ok, status: res.status, data: isJson ? parsed : {}, isJson, isWebPage: isWebPage(text), res };
}

/** A request that the server refused. Without an answer there is no status: such failures keep their own kind. */
export class ApiError extends Error {
  override readonly name = 'ApiError';

  constructor(
    readonly status: number,
    message: string,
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
  /** The text behind the answer's own `error`; a function words the whole failure. */
  failure: string | ((body: unknown, response: Response) => string);
  /** The browser's cache is passed over. */
  noStore?: boolean;
  /** Also a failed status is an answer. */
  anyStatus?: boolean;
}

/**
 * Sends a request and gives the parsed answer, an empty object when it is not JSON. A failed status throws an `ApiError`, and so
 * does a web page: with a good status it would pass for an empty list, or for something saved.
 */
export async function requestJson(path: string, request: JsonRequest): Promise<unknown> {
  const { auth, token, headers, method, query, json, failure, noStore, anyStatus, ...init } = request;
  const { ok, status, data, isWebPage, res } = await fetchJson(path + queryText(query), {
    ...init,
    method: method ?? (json ? 'POST' : 'GET'),
    headers: {
      ...(json && { 'Content-Type': 'application/json' }),
      ...(auth && credentialHeaders(auth)),
      ...(token && bearerHeaders(token)),
      ...headers,
    },
    ...(json && { body: JSON.stringify(json) }),
    ...(noStore && { cache: 'no-store' }),
  });
  if (anyStatus || (ok && !isWebPage)) return data;
  throw new ApiError(status, typeof failure === 'string' ? errorTextFromBody(data, failure) : failure(data, res));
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
