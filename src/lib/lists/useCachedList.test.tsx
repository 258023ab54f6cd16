/*
 * Checks when the cached list hook sends requests, which rows it shows in the meantime and which
 * lists it forgets. All but the last test render it through `renderList`, settle its requests by
 * hand and move the clock with fake timers. The cache and the record of who shows which list
 * belong to the modules and outlast a test, so keys start with the test's name and each test ends
 * by unmounting and running out its timers.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { cleanup, renderHook } from 'vitest-browser-react';
import { reloadLists, useCachedRows } from './useCachedList';

interface Props {
  month?: string;
  live?: boolean;
  /** Whose rows may stay while those of another month load. */
  owner?: string;
}

/** Each test has lists of its own: the cache keeps those of the tests before. */
const listName = () => expect.getState().currentTestName ?? '';

/** A list whose answers the test gives by hand, newest request last. */
async function renderList(initialProps: Props) {
  // `requests[n]` belongs to call n of `load`, so the length also tells how often the list was
  // asked for.
  const requests: { resolve: (rows: string[]) => void; reject: (failure: Error) => void }[] = [];
  const load = () => new Promise<string[]>((resolve, reject) => requests.push({ resolve, reject }));
  const hook = await renderHook(
    ({ month, live, owner }: Props = {}) => {
      // Without a month the key is null and nothing is requested. The test's name stands first
      // because `reloadLists` matches the beginning of the serialized key.
      const key = month ? [listName(), month, owner ?? ''] : null;
      // Without an owner no subject is passed; the hook then takes the list itself as its owner,
      // and no rows outlive a change of month.
      const options = { live, ...(owner && { subject: [owner] }) };
      // A second place that shows the same list causes no further request.
      useCachedRows(key, load, options);
      return useCachedRows(key, load, options);
    },
    { initialProps },
  );
  return { ...hook, requests };
}

// Promises stay real, so an answer arrives without moving the clock, while the refresh and the
// forgetting wait for it.
beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }));
afterEach(async () => {
  // What a test leaves open would count as a screen that the next one has left.
  await cleanup();
  // Unmounting has just started the one-second timer that closes the group of lists being left.
  // Were it dropped unfired, later tests would add their lists to that same group and none would
  // be forgotten.
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

test('rows stay while another period loads or fails, marked as old, but never for another owner', async () => {
  const { result, rerender, requests } = await renderList({ month: 'март', owner: 'anna' });
  expect(result.current).toMatchObject({ items: [], loading: true, error: null, stale: false });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current).toMatchObject({ items: ['a'], loading: false, stale: false });

  await rerender({ month: 'апрель', owner: 'anna' });
  expect(result.current).toMatchObject({ items: ['a'], loading: true, stale: true });
  // Nothing has answered for April, so the rows of March stay and stay marked even after the
  // failure.
  requests[1]?.reject(new Error('Ошибка сервера. Попробуйте позже.'));
  await expect.poll(() => result.current.error).toBe('Ошибка сервера. Попробуйте позже.');
  expect(result.current).toMatchObject({ items: ['a'], loading: false, stale: true });

  // The rows in hand belong to anna, and another owner's list starts empty even for the same
  // month.
  await rerender({ month: 'апрель', owner: 'boris' });
  expect(result.current).toMatchObject({ items: [], loading: true, stale: false });
  requests[2]?.reject(new Error('Ошибка сервера. Попробуйте позже.'));
  await expect.poll(() => result.current.loading).toBe(false);
  expect(result.current.items).toEqual([]);

  await rerender({});
  expect(result.current).toMatchObject({ items: [], loading: false, error: null });
});

test('rows go with their period unless the screen asks to keep them', async () => {
  const { result, rerender, requests } = await renderList({ month: 'март' });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current.items).toEqual(['a']);
  await rerender({ month: 'апрель' });
  expect(result.current).toMatchObject({ items: [], loading: true });
});

test('asking anew leaves the rows, unless they are to be forgotten first', async () => {
  const { result, requests } = await renderList({ month: 'март', owner: 'anna' });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current.items).toEqual(['a']);
  // The cache would merge an ordinary request with one less than a minute old; `mutate` asks
  // regardless. As an answer is already there, `loading` stays false.
  void result.current.mutate();
  await expect.poll(() => requests.length).toBe(2);
  expect(result.current).toMatchObject({ items: ['a'], loading: false });
  requests[1]?.resolve(['b']);
  await expect.poll(() => result.current.items).toEqual(['b']);

  // The owner is the same, but rows are kept only from a different list, so forgetting this one
  // leaves nothing to show.
  void result.current.mutate({ forget: true });
  await expect.poll(() => result.current).toMatchObject({ items: [], loading: true });
  requests[2]?.resolve(['c']);
  await expect.poll(() => result.current).toMatchObject({ items: ['c'], loading: false });
});

test('a list whose rows were changed elsewhere is asked for anew when it is shown again', async () => {
  const first = await renderList({ month: 'март' });
  first.requests[0]?.resolve(['a']);
  await expect.poll(() => first.result.current.items).toEqual(['a']);
  await first.unmount();
  // Nobody shows the list now, so nothing is requested yet. The cache only drops its note of the
  // recent request, and the next hook asks at once instead of waiting out the minute.
  await reloadLists(listName());
  const { result, requests } = await renderList({ month: 'март' });
  expect(result.current.items).toEqual(['a']);
  await expect.poll(() => requests.length).toBe(1);
  requests[0]?.resolve(['b']);
  await expect.poll(() => result.current.items).toEqual(['b']);
});

test('a list that takes longer than a minute arrives: the refresh skips its turn', async () => {
  const { result, requests } = await renderList({ month: 'март', live: true });
  await expect.poll(() => requests.length).toBe(1);
  // The refresh falls due at 60 and at 120 seconds, and both times finds the first request still
  // on its way.
  vi.advanceTimersByTime(120_000);
  expect(requests).toHaveLength(1);
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current.items).toEqual(['a']);
});

test('nor does the refresh cut off a list that somebody has asked for anew meanwhile', async () => {
  const { result, requests } = await renderList({ month: 'март', live: true });
  void result.current.mutate();
  await expect.poll(() => requests.length).toBe(2);
  requests[0]?.resolve(['a']);
  // The first request ends before the refresh falls due, which takes the count of running ones
  // from two to one. A plain flag would be cleared by then, and a third request would discard the
  // second.
  await vi.advanceTimersByTimeAsync(60_000);
  requests[1]?.resolve(['b']);
  await expect.poll(() => result.current.items).toEqual(['b']);
  expect(requests).toHaveLength(2);
});

test('a live list is asked for again every minute, also after a failure; others are not', async () => {
  const { result, rerender, requests } = await renderList({ month: 'март', live: true });
  requests[0]?.resolve(['a']);
  await expect.poll(() => result.current.items).toEqual(['a']);

  // Both places that show the list have a timer, but only the first viewer asks: one more request,
  // not two.
  vi.advanceTimersByTime(60_000);
  expect(requests).toHaveLength(2);
  // The message contains "сервер", which rules out the cache's own retry, so the third request
  // comes from the timer.
  requests[1]?.reject(new Error('Нет связи с сервером.'));
  await expect.poll(() => result.current.error).toBe('Нет связи с сервером.');

  vi.advanceTimersByTime(60_000);
  expect(requests).toHaveLength(3);
  requests[2]?.resolve(['b']);
  await expect.poll(() => result.current).toMatchObject({ items: ['b'], error: null });

  await rerender({ month: 'март', live: false });
  vi.advanceTimersByTime(180_000);
  expect(requests).toHaveLength(3);
});

test('of the lists that nobody shows any more those of the last three screens stay', async () => {
  const { result, rerender, requests } = await renderList({});
  const months = ['март', 'апрель', 'май', 'июнь', 'июль'];
  for (const [index, month] of months.entries()) {
    await rerender({ month });
    requests[index]?.resolve([month]);
    await expect.poll(() => result.current.items).toEqual([month]);
    // Long enough for the next screen to come, and too short for the list to be asked for anew.
    vi.advanceTimersByTime(5_000);
  }

  // With July on screen, the left ones from newest to oldest are June, May, April and March. April
  // has age 2 and stays, March has age 3 and is gone. April's request is also less than a minute
  // old, so showing it asks nothing.
  await rerender({ month: 'апрель' });
  expect(result.current).toMatchObject({ items: ['апрель'], loading: false });
  expect(requests).toHaveLength(5);

  await rerender({ month: 'март' });
  expect(result.current).toMatchObject({ items: [], loading: true });
  requests[5]?.resolve(['март anew']);
  await expect.poll(() => result.current).toMatchObject({ items: ['март anew'], loading: false });
});

// The first case leaves four lists after "грузы", but they count as one screen. In the second,
// four lists of 20,000 rows exceed the limit of 10,000, which does not apply to the screen left
// last.
test.each([
  {
    what: 'many lists the section in between has shown',
    first: ['грузы'],
    between: ['счета', 'акты', 'заявки', 'УПД'],
  },
  { what: 'long the lists are', first: ['счета', 'акты', 'заявки', 'УПД'], between: [], rows: 20_000 },
])('going back is instant, however $what', async ({ first, between, rows = 1 }) => {
  const load = vi.fn(async () => Array.from({ length: rows }, () => 'a'));
  const { result, rerender } = await renderHook(
    ({ names }: { names: string[] } = { names: [] }) =>
      [0, 1, 2, 3].map((place) => useCachedRows(names[place] ? [listName(), names[place]] : null, load)),
    { initialProps: { names: first } },
  );
  // Each round waits for the answers, leaves the screen and lets the forgetting run before the
  // next step.
  for (const names of [between, []]) {
    await expect.poll(() => result.current.some(({ loading }) => loading)).toBe(false);
    await rerender({ names });
    vi.advanceTimersByTime(5_000);
  }
  await rerender({ names: first });
  // One call per list, 1 + 4 and 4 + 0: returning added none.
  expect(load).toHaveBeenCalledTimes(first.length + between.length);
});
