/*
 * Checks what an administrator reads when the server answers with an HTML page instead of data, by
 * replacing the global `fetch` and restoring it after each test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { failureText } from '@/lib/http/errorTexts';
import { fetchMediaProgram } from './growth/growthApi';
import { mediaRequest } from './mediaRequest';

afterEach(() => vi.unstubAllGlobals());

test('a failure without a reason is never told as "OK" or "Bad Gateway"', async () => {
  const told = async (status: number, statusText: string, ask: () => Promise<unknown>) => {
    // The HTML body can't be parsed as JSON, even with status 200.
    vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { status, statusText }));
    return ask().catch((failure: unknown) => failureText(failure, 'Слова экрана'));
  };
  const askForProgram = () => fetchMediaProgram('t');
  const askForPlans = () => mediaRequest('t', '/api/admin-media-plans');
  // The programme's own reason wins over the fallback; the other two cases have none, so the words
  // of the screen appear.
  expect(await told(200, 'OK', askForProgram)).toMatch(/^API программы вернул неожиданный ответ/);
  expect(await told(502, 'Bad Gateway', askForProgram)).toBe('Слова экрана');
  expect(await told(200, 'OK', askForPlans)).toBe('Слова экрана');
});
