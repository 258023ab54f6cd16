import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import type { WireRecord } from '@/lib/wire/record';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { usePickupCommands } from './usePickupCommands';
import { PICKUP_SNAPSHOT_EMPTY, usePickupSnapshot } from './usePickupSnapshot';

afterEach(() => void vi.useRealTimers());

test('polls wait for a slow answer in place of making it an old one', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const slow = later<WireRecord>();
  const call = vi.fn(() => slow.answer);
  const day = { login: 'a', mode: 'dispatch', hasAccess: true, city: 'moscow', date: '2026-03-20' } as const;
  const handlers = { serviceBrowse: false, onDriverCity: () => false, onError: () => {} };
  const { result } = await renderHook(() => usePickupSnapshot({ call, ...day, ...handlers }));
  const asked = call.mock.calls.length;
  vi.advanceTimersByTime(60_000);
  expect(call).toHaveBeenCalledTimes(asked);
  slow.arrive({ jobs: [pickupJob()] });
  await expect.poll(() => result.current).toMatchObject({ loading: false, snapshot: { jobs: [{ id: '7' }] } });
  vi.advanceTimersByTime(15_000);
  expect(call).toHaveBeenCalledTimes(asked + 1);
});

test('a command that ends on another day loads that day, and is kept for its own', async () => {
  const answers = [later(), later()];
  const call = vi.fn(() => answers[call.mock.calls.length - 1]?.answer.then(() => ({})) ?? Promise.reject());
  const save = vi.fn(async (items) => items);
  const refreshed: string[] = [];
  const on = (date: string) => ({
    ...{ call, hasAccess: true, serviceBrowse: false, snapshot: PICKUP_SNAPSHOT_EMPTY, city: 'moscow' as const, date },
    outbox: { items: [], ready: true, save },
    refresh: async () => void refreshed.push(date),
    showError: () => {},
    showNotice: () => {},
  });
  const { result, rerender } = await renderHook((date?: string) => usePickupCommands(on(date ?? 'first')));

  const sent = result.current.act({ action: 'start', id: '1' }, '', true);
  await rerender('second');
  answers[0]?.arrive();
  expect(await sent).toBe(true);
  expect(refreshed).toEqual(['second']);

  const kept = result.current.act({ action: 'start', id: '2' }, '', true);
  await rerender('third');
  answers[1]?.arrive(Promise.reject(new TypeError('offline')) as never);
  expect(await kept).toBe(true);
  expect(save).toHaveBeenCalledExactlyOnceWith([
    expect.objectContaining({ context: expect.objectContaining({ date: 'second' }) }),
  ]);
});
