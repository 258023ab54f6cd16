/*
 * Lets `navigator.share` reject and checks which outcome `shareText` makes of the error's name.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { shareText } from './shareText';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test.each([
  ['closed by the person', new DOMException('Share canceled', 'AbortError'), 'dismissed'],
  ['refused by the system', new DOMException('Permission denied', 'NotAllowedError'), 'failed'],
])('a share sheet %s', async (_, failure, outcome) => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // Without `copyIfDismissed` the failure decides the outcome before the clipboard is tried, so
  // `share` is all the stub needs.
  vi.stubGlobal('navigator', { share: () => Promise.reject(failure) });
  expect(await shareText({ title: 'Перевозка', text: '118204' })).toBe(outcome);
});
