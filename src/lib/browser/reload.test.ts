/*
 * Runs `leavePage` under fake timers with nothing, something failing and something endless to wait
 * for.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { finishBeforeReload, leavePage } from './reload';

afterEach(() => vi.useRealTimers());

test('a page is left at once, or after what is being stored, but never kept by storage that does not answer', async () => {
  vi.useFakeTimers();
  const leave = vi.fn();
  void leavePage(leave);
  expect(leave).toHaveBeenCalledTimes(1);

  finishBeforeReload(new Promise((_, reject) => setTimeout(reject, 100)));
  void leavePage(leave);
  await vi.advanceTimersByTimeAsync(99);
  expect(leave).toHaveBeenCalledTimes(1);
  await vi.advanceTimersByTimeAsync(1);
  expect(leave).toHaveBeenCalledTimes(2);

  // This promise never settles and stays in the module's set, so a later `leavePage` here would
  // wait the full 5000 ms too: it has to come last.
  finishBeforeReload(new Promise(() => {}));
  void leavePage(leave);
  await vi.advanceTimersByTimeAsync(5_000);
  expect(leave).toHaveBeenCalledTimes(3);
});
