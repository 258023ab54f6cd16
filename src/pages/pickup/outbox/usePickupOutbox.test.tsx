/*
 * Runs the outbox hook against the device's pickup cache to show that saving does not lose marks
 * written by someone else. Another tab is imitated by writing to the cache directly, past the
 * hook. Each test starts from two stored marks and waits until the hook has loaded before it uses
 * `save`.
 */
import { beforeEach, expect, test } from 'vitest';
import { renderHook } from 'vitest-browser-react';
import { allowPickupCacheWrites, readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import { flushOutbox, type PickupOutboxItem } from './outbox';
import { usePickupOutbox } from './usePickupOutbox';

const LOGIN = 'driver@tabs.example';
const KEY = `outbox:${LOGIN}`;
const mark = (id: string): PickupOutboxItem => ({
  id,
  body: { action: 'arrive', id: `stop ${id}`, version: 1, requestId: id },
  title: 'Прибыл на точку',
  context: { address: '', date: '2026-03-20', city: 'moscow' },
});

// Writing is allowed for the login first, then the stored list is reset, so nothing carries over
// from the test before.
beforeEach(async () => {
  allowPickupCacheWrites(LOGIN);
  await writePickupCache(KEY, [mark('1'), mark('2')]);
});

test('marks that another tab keeps while these are sent stay on the device', async () => {
  const { result } = await renderHook(() => usePickupOutbox(KEY, () => {}));
  await expect.poll(() => result.current.ready).toBe(true);
  const send = async ({ id }: PickupOutboxItem) => {
    // The foreign mark appears while mark 1 is being sent. The save after it passes [2], knows 1
    // and 2, finds [1, 2, other tab] stored and so keeps [2, other tab].
    if (id === '1') await writePickupCache(KEY, [mark('1'), mark('2'), mark('other tab')]);
  };
  const { items, save } = result.current;
  expect(await flushOutbox(items, { send, isKnown: async () => false, save, goesOn: () => true })).toEqual([
    mark('other tab'),
  ]);
  expect(await readPickupCache(KEY)).toEqual([mark('other tab')]);
  await expect.poll(() => result.current.items).toEqual([mark('other tab')]);
});

test('a stored value that is no list counts as none', async () => {
  await writePickupCache(KEY, { broken: true });
  const { result } = await renderHook(() => usePickupOutbox(KEY, () => {}));
  await expect.poll(() => result.current).toMatchObject({ ready: true, items: [] });
});

test('a page that opens while marks are being sent does not cost the ones that another tab has kept', async () => {
  const { result, unmount } = await renderHook(() => usePickupOutbox(KEY, () => {}));
  await expect.poll(() => result.current.ready).toBe(true);
  // This `save` remembers the marks of this render, and it is used again after the page has
  // closed.
  const { items, save } = result.current;
  await writePickupCache(KEY, [...items, mark('other tab')]);
  await unmount();
  const reopened = await renderHook(() => usePickupOutbox(KEY, () => {}));
  await expect.poll(() => reopened.result.current.items).toContainEqual(mark('other tab'));
  // Still the first page's `save`: it knows only marks 1 and 2, so the foreign mark survives. Had
  // it gone by what the reopened page shows, that mark would count as known and be dropped.
  await save(items.slice(1));
  expect(await readPickupCache(KEY)).toEqual([...items.slice(1), mark('other tab')]);
});
