/*
 * Exercises the two hooks behind a pickup day: one polls for the snapshot and keeps a device copy,
 * the other sends commands. Answers are held back or changed from call to call, and a rerender or
 * refresh is put between request and answer to bring about the races. The driver-mode tests also
 * read the device copy, whose key joins login, mode, city and date.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { readPickupCache } from '@/lib/pickup/pickupCache';
import type { WireRecord } from '@/lib/wire/record';
import { later } from '@/testing/later';
import { pickupJob } from '@/testing/pickupJob';
import { PICKUP_SNAPSHOT_EMPTY } from './daySnapshot';
import { driverDraftKey } from './driver/driverDraft';
import { driverDraftStore } from './driver/driverDraftStore';
import { usePickupCommands } from './usePickupCommands';
import { usePickupSnapshot } from './usePickupSnapshot';

// Fake intervals and the spies on IndexedDB and the draft store would otherwise reach into the
// next test.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/**
 * Spread before the overrides in each test, so a later `date` or `mode` wins.
 */
const day = { login: 'a', mode: 'dispatch', hasAccess: true, city: 'moscow', date: '2026-03-20' } as const;
const handlers = { serviceBrowse: false, onDriverCity: () => false, error: null, onError: () => {} };

test('polls wait for a slow answer in place of making it an old one', async () => {
  // Only intervals are faked; setTimeout keeps real time while the render and the polled
  // expectations wait.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  const slow = later<WireRecord>();
  const call = vi.fn(() => slow.answer);
  const { result } = await renderHook(() => usePickupSnapshot({ call, ...day, ...handlers }));
  const asked = call.mock.calls.length;
  // A minute passes with the first answer still out. The count must not move, since a newer
  // request would make the awaited answer an old one.
  vi.advanceTimersByTime(60_000);
  expect(call).toHaveBeenCalledTimes(asked);
  slow.arrive({ jobs: [pickupJob()] });
  await expect.poll(() => result.current).toMatchObject({ loading: false, snapshot: { jobs: [{ id: '7' }] } });
  // Once the answer is in, 15 seconds bring exactly one more request, so the waiting has not ended
  // the polling.
  vi.advanceTimersByTime(15_000);
  expect(call).toHaveBeenCalledTimes(asked + 1);
});

test('what was begun on another day asks for the day that is shown by then', async () => {
  const call = vi.fn(async () => ({ jobs: [] }));
  const { result, rerender } = await renderHook((date: string = day.date) =>
    usePickupSnapshot({ call, ...day, ...handlers, date }),
  );
  // This `refresh` belongs to the render of 20 March. Called after the rerender it must ask for 21
  // March, so the hook cannot rely on the date its closure was made with.
  const { refresh } = result.current;
  await rerender('2026-03-21');
  await refresh();
  expect(call).toHaveBeenLastCalledWith(expect.objectContaining({ date: '2026-03-21' }));
});

test('a day with gaps can be shown, and the device keeps it without money', async () => {
  const contacts = [{ name: 'Пётр', phone: null }, null];
  const documents = [{ number: '', date: null }, { number: 'СЧ-7' }];
  const data = { address: 'Лесная, 5', zayavkaNumber: null, priceRub: 90817, contacts, documents };
  // The amount stands in two places, `billing_info` and `data.priceRub`; one striking number lets
  // a text search find either.
  const job = { ...pickupJob(), note: null, resolution: null, billing_info: { amount: 90817 }, data };
  const answers = [{ jobs: [job], routes: [{ id: 'r', snapshot: null }], events: null }, {}];
  // The mock records a call before running its body, so the first call reads index 0. The second
  // gets `{}`, which has no jobs.
  const call = vi.fn(async () => answers[call.mock.calls.length - 1] ?? {});
  const { result } = await renderHook(() => usePickupSnapshot({ call, ...day, ...handlers, mode: 'driver' }));
  const read = { address: 'Лесная, 5', zayavkaNumber: '', contacts: [{ name: 'Пётр', phone: '' }] };
  // An empty line is no paper for the driver to ask for.
  const shown = { note: '', resolution: '', data: { ...read, documents: [{ number: 'СЧ-7', date: '' }] } };
  const snapshot = { jobs: [shown], routes: [{ snapshot: {} }], events: [] };
  await expect.poll(() => result.current).toMatchObject({ stale: false, snapshot });

  // An answer that is no day takes the place of none.
  await result.current.refresh();
  // The first day stays on the screen and is only marked stale.
  await expect.poll(() => result.current).toMatchObject({ stale: true, snapshot });
  const copy = () => readPickupCache('snapshot:a:driver:moscow:2026-03-20');
  await expect.poll(copy).toMatchObject(snapshot);
  expect(JSON.stringify(await copy())).not.toContain('90817');
});

test('without room on the device a failed poll leaves the newest day on the screen', async () => {
  // The minute is the number of the call: the first answer says 08:01, the second 08:02.
  const timeOf = (minute: number) => ({ syncedAt: `2026-03-20T08:0${minute}:00Z` });
  const call = vi.fn(async () => ({ jobs: [], ...timeOf(call.mock.calls.length) }));
  const { result } = await renderHook(() => usePickupSnapshot({ call, ...day, ...handlers, mode: 'driver' }));
  const copy = () => readPickupCache('snapshot:a:driver:moscow:2026-03-20');
  await expect.poll(copy).toMatchObject(timeOf(1));
  // From here on nothing can be stored, so the device copy stays at 08:01 while the screen moves
  // on to 08:02.
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError');
  });
  await result.current.refresh();
  call.mockRejectedValueOnce(new TypeError('offline'));
  await result.current.refresh();
  // A hook that fell back to the device copy after the failure would show 08:01 here.
  await expect.poll(() => result.current).toMatchObject({ stale: true, snapshot: timeOf(2) });
});

test('the draft of a finished stop is looked for once, not at every poll', async () => {
  // Every answer holds this same array, so the push below changes what later polls return.
  const jobs = [{ ...pickupJob(), status: 'picked_up' }];
  const call = vi.fn(async () => ({ jobs }));
  const read = vi.spyOn(driverDraftStore, 'read');
  const { result } = await renderHook(() => usePickupSnapshot({ call, ...day, ...handlers, mode: 'driver' }));
  await expect.poll(() => read.mock.calls).toHaveLength(1);
  await result.current.refresh();
  await result.current.refresh();
  expect(read).toHaveBeenCalledTimes(1);
  jobs.push({ ...pickupJob(), id: '8', status: 'problem' });
  await result.current.refresh();
  await expect.poll(() => read.mock.lastCall).toEqual([driverDraftKey('a', '8')]);
});

test('a command that ends on another day loads that day, and is kept for its own', async () => {
  const answers = [later(), later()];
  // The first command waits for `answers[0]`, the second for `answers[1]`; a further call would be
  // rejected.
  const call = vi.fn(() => answers[call.mock.calls.length - 1]?.answer.then(() => ({})) ?? Promise.reject());
  const save = vi.fn(async (items) => items);
  const refreshed: string[] = [];
  const on = (date: string) => ({
    ...{
      call,
      login: 'a',
      hasAccess: true,
      serviceBrowse: false,
      snapshot: PICKUP_SNAPSHOT_EMPTY,
      city: 'moscow' as const,
      date,
    },
    outbox: { items: [], ready: true, sending: null, save, showSending: () => {} },
    // Each render's `refresh` notes its own date, which tells whose version the command called.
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
  // Arriving with a rejected promise makes the call fail with a TypeError, as fetch does without a
  // connection.
  answers[1]?.arrive(Promise.reject(new TypeError('offline')) as never);
  expect(await kept).toBe(true);
  // The act gives true because it was queueable and got kept. Its context names the day it was
  // begun on, not `third`, which is shown by now.
  expect(save).toHaveBeenCalledExactlyOnceWith([
    expect.objectContaining({ context: expect.objectContaining({ date: 'second' }) }),
  ]);
});
