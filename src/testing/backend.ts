import { type BackendOptions, createBackend } from '@backend/app';
import { later } from './later';

let backend = createBackend();
let gate = Promise.resolve();
let gatedPath = '';
let lostPath: string | null = null;

/** Answers the rest of this test from another back end: failing, slow, or with other data. */
export function useBackend(options: BackendOptions): void {
  backend = createBackend(options);
  gate = Promise.resolve();
  lostPath = null;
}

/** The next change at an address with `path` in it is carried out, but its answer gets lost. */
export function loseAnswer(path: string): void {
  lostPath = path;
}

/** From now on no answer from an address with `path` in it comes until the test calls what it is given here. */
export function holdAnswers(path = ''): () => void {
  const { answer, arrive } = later();
  gate = answer;
  gatedPath = path;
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
  const opened = request.url.includes(gatedPath) ? gate : Promise.resolve();
  const isLost = lostPath !== null && request.method !== 'GET' && request.url.includes(lostPath);
  if (isLost) lostPath = null;
  const answer = async () => {
    await opened;
    const response = await backend.request(request);
    if (isLost) throw new TypeError('Failed to fetch');
    return response;
  };
  return Promise.race([aborted, answer()]);
}
