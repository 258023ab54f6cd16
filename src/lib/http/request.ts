import type { AuthRecord } from '@/lib/accounts/types';
import { nativePost } from '@/lib/native/bridge';
import { parseJson } from '@/lib/wire/json';
import {
  answerText,
  errorTextFromResponseBody,
  httpStatusMessage,
  isJsonResponse,
  readResponseBody,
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
  return parsedOrEmpty(await withWordedFailure(response.text(), init.signal));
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
  /** For callers that need its headers; the body has been read. */
  res: Response;
}

/** Sends a request and leaves a failed status to the caller, who words it with `errorTextFromBody`. Rejects only when no answer came. */
export async function fetchJson(input: RequestInfo | URL, init?: RequestInit): Promise<JsonAnswer> {
  const res = await sendRequest(input, init);
  return { ok: res.ok, status: res.status, data: parsedOrEmpty(await res.text()), res };
}

/** Headers of the endpoints that read the login and password there. An extra header replaces the built one of the same name. */
export function loginHeaders(auth: AuthRecord, extra: Record<string, string> = {}): Record<string, string> {
  return { 'Content-Type': 'application/json', 'x-login': auth.login, 'x-password': auth.password, ...extra };
}

/** Headers of the console's and the analysis calls. */
export function bearerHeaders(token: string, extra: Record<string, string> = {}): Record<string, string> {
  return { Authorization: `Bearer ${token}`, ...extra };
}
