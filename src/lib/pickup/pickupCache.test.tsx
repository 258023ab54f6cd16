/*
 * Checks the pickup cache on the device: which login owns a key, what counts as unsent work, when
 * snapshots expire, and how a purge shuts out later writes. The tests share one database and the
 * module's set of logins that are signing out. Hence the store is emptied and the driver allowed
 * to write again before each test.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import {
  allowPickupCacheWrites,
  hasUnsentPickupData,
  isPickupCacheKeyOfLogin,
  openPickupCacheDb,
  PICKUP_SNAPSHOT_TTL_MS,
  purgePickupCacheForLogins,
  readPickupCache,
  unwrapPickupCacheValue,
  wrapPickupCacheValue,
  writePickupCache,
} from './pickupCache';

const DRIVER = 'driver@x.example';
const OUTBOX = `outbox:${DRIVER}`;
const DRAFT = `driver-draft:${JSON.stringify([DRIVER, 'job-1'])}`;
const SNAPSHOT = `snapshot:${DRIVER}:driver:moscow:2026-03-05`;
/**
 * Has the prefix of a draft, but the rest is not valid JSON, so no login can be read from it.
 */
const NOBODYS = 'driver-draft:["broken';

beforeEach(async () => {
  // A successful purge leaves its login blocked beyond the end of a test.
  allowPickupCacheWrites(DRIVER);
  const db = await openPickupCacheDb();
  const transaction = db.transaction('cache', 'readwrite');
  transaction.objectStore('cache').clear();
  // The clearing is only certain once the transaction completes; a test must not start before
  // that.
  await new Promise((resolve) => {
    transaction.oncomplete = resolve;
  });
  db.close();
});

// An outbox key is compared as a whole, otherwise the driver would also own the fourth key, whose
// login merely begins like his. A snapshot key needs a colon after the login, which the fifth
// lacks.
test.each([
  [OUTBOX, true],
  [SNAPSHOT, true],
  [DRAFT, true],
  [`${OUTBOX}.ru`, false],
  [`snapshot:${DRIVER}`, false],
  [NOBODYS, false],
])('%s belongs to the driver: %s', (key, isOwn) => {
  expect(isPickupCacheKeyOfLogin(key, ' Driver@X.example')).toBe(isOwn);
});

test('only marks, and drafts with something in them, are unsent work', () => {
  expect(hasUnsentPickupData(OUTBOX, [])).toBe(false);
  expect(hasUnsentPickupData(OUTBOX, [{}])).toBe(true);
  // The step alone is no work to lose: only actual, note or a photo counts.
  expect(hasUnsentPickupData(DRAFT, { step: 2, actual: '', note: '', photos: [] })).toBe(false);
  expect(hasUnsentPickupData(DRAFT, { photos: ['data:'] })).toBe(true);
  expect(hasUnsentPickupData(SNAPSHOT, { note: 'x' })).toBe(false);
});

test('a snapshot expires after a week, an outbox never; an old bare one tells its age itself', () => {
  const now = Date.now();
  // One millisecond past the limit; an age of exactly seven days would still be fresh.
  const old = wrapPickupCacheValue([1], now - PICKUP_SNAPSHOT_TTL_MS - 1);
  expect(unwrapPickupCacheValue(SNAPSHOT, old, now)).toEqual({ value: undefined, expired: true });
  expect(unwrapPickupCacheValue(OUTBOX, old, now)).toEqual({ value: [1], expired: false });
  const bare = { syncedAt: new Date(now - 1000).toISOString() };
  expect(unwrapPickupCacheValue(SNAPSHOT, bare, now)).toEqual({ value: bare, expired: false });
  // Without syncedAt the parsed age is NaN, which fails the comparison and so counts as expired.
  expect(unwrapPickupCacheValue(SNAPSHOT, {}, now).expired).toBe(true);
});

test('an expired snapshot is gone after it was read', async () => {
  const weeksAgo = () => vi.spyOn(Date, 'now').mockReturnValue(1000);
  const then = weeksAgo();
  await writePickupCache(SNAPSHOT, { jobs: [] });
  expect(await readPickupCache(SNAPSHOT)).toEqual({ jobs: [] });
  then.mockRestore();
  expect(await readPickupCache(SNAPSHOT)).toBeUndefined();
  // Back at the time of writing the entry would be fresh again. That it is still undefined proves
  // that the read before deleted it and did not just hide it.
  const again = weeksAgo();
  expect(await readPickupCache(SNAPSHOT)).toBeUndefined();
  again.mockRestore();
});

test('unsent work is purged only with consent; then late answers cannot bring it back', async () => {
  await writePickupCache(OUTBOX, [{ id: 1 }]);
  await writePickupCache('outbox:other@x.example', [{ id: 2 }]);
  await writePickupCache(NOBODYS, { note: 'x' });

  expect(await purgePickupCacheForLogins([DRIVER], () => false)).toBe(false);
  expect(await readPickupCache(OUTBOX)).toEqual([{ id: 1 }]);
  // A refused purge lifts the block again, so this write has to succeed.
  await writePickupCache(DRAFT, { note: 'still allowed' });

  // Not awaited on purpose: the write passes its first check, then the purge marks the login while
  // the database is still opening, and the second check rejects.
  const startedBefore = writePickupCache(SNAPSHOT, {});
  const purging = purgePickupCacheForLogins([` ${DRIVER.toUpperCase()}`], () => true);
  await expect(startedBefore).rejects.toThrow('Аккаунт выходит из приложения');
  expect(await purging).toBe(true);
  expect(await Promise.all([OUTBOX, DRAFT, SNAPSHOT].map(readPickupCache))).toEqual([undefined, undefined, undefined]);
  await expect(writePickupCache(OUTBOX, [])).rejects.toThrow('Аккаунт выходит из приложения');
  expect(await readPickupCache('outbox:other@x.example')).toEqual([{ id: 2 }]);
  expect(await readPickupCache(NOBODYS)).toEqual({ note: 'x' });

  allowPickupCacheWrites(DRIVER);
  await writePickupCache(OUTBOX, []);
});

test('once somebody has signed out in another window nothing is kept', async () => {
  // The driver himself is not blocked here, so the refusal can only come from this mark.
  localStorage.setItem('quarn.signOutMark', 'other window');
  await expect(writePickupCache(SNAPSHOT, {})).rejects.toThrow('Аккаунт выходит из приложения');
});

test('nothing is asked when nothing would be lost', async () => {
  await writePickupCache(OUTBOX, []);
  // Would answer no, so a purge that gives true cannot have depended on it.
  const confirm = vi.fn(() => false);
  expect(await purgePickupCacheForLogins([DRIVER], confirm)).toBe(true);
  expect(confirm).not.toHaveBeenCalled();
});
