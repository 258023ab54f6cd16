import { type BackendOptions, createBackend } from '@backend/app';
import { later } from './later';

const open = Promise.resolve();
const NOTHING_HELD = { path: '', requests: open, answers: open };

let backend = createBackend();
let held = NOTHING_HELD;
let lostPath: string | null = null;

/** Answers the rest of this test from another back end: failing, slow, or with other data. */
export function useBackend(options: BackendOptions): void {
  backend = createBackend(options);
  held = NOTHING_HELD;
  lostPath = null;
}

/** The next change at an address with `path` in it is carried out, but its answer gets lost. */
export function loseAnswer(path: string): void {
  lostPath = path;
}

/**
 * From now on no answer from an address with `path` in it comes until the test calls what it is given here. The back end
 * is asked at once: a list that comes late knows nothing of what has changed meanwhile.
 */
export function holdAnswers(path = ''): () => void {
  const { answer, arrive } = later();
  held = { path, requests: open, answers: answer };
  return arrive;
}

/** The same with the requests themselves, for a test that decides meanwhile what becomes of them. */
export function holdRequests(path = ''): () => void {
  const { answer, arrive } = later();
  held = { path, requests: answer, answers: open };
  return arrive;
}

/** `fetch` with the sample back end behind `/api/`. An aborted request fails at once, as a real one does. */
export function fetchFromBackend(input: RequestInfo | URL, init?: RequestInit): Promise<Response> | null {
  const request = new Request(input, init);
  if (!new URL(request.url).pathname.startsWith('/api/')) return null;
  const { signal } = request;
  const aborted = new Promise<never>((_, reject) => {
    if (signal.aborted) reject(signal.reason);
    signal.addEventListener('abort', () => reject(signal.reason), { once: true });
  });
  const { requests, answers } = request.url.includes(held.path) ? held : NOTHING_HELD;
  const isLost = lostPath !== null && request.method !== 'GET' && request.url.includes(lostPath);
  if (isLost) lostPath = null;
  const answer = async () => {
    await requests;
    const response = await backend.request(request);
    await answers;
    if (isLost) throw new TypeError('Failed to fetch');
    return response;
  };
  return Promise.race([aborted, answer()]);
}
