import { loginKey } from '@/lib/accounts/loginKey';
import { inTransaction, openObjectDb, resultOf, whileOpen } from '@/lib/browser/objectDb';
import { isSignedOut } from '@/lib/browser/storage';
import { DAY_MS } from '@/lib/dates/calendar';
import { parseJson } from '@/lib/wire/json';
import { isRecord } from '@/lib/wire/record';

// What the pickup application keeps on the device, for each login: marks that wait to be sent, the driver's drafts with
// photos, and the last state of each day. Signing out and removing an account purge it.

export const PICKUP_SNAPSHOT_TTL_MS = 7 * DAY_MS;
/** Older drafts are shown to the driver for a second look; they are never deleted by age. */
export const PICKUP_LONG_TTL_MS = 30 * DAY_MS;

const OUTBOX = 'outbox:';
const SNAPSHOT = 'snapshot:';
const DRAFT = 'driver-draft:';

interface PickupCacheEntry {
  __pickupCache: 2;
  writtenAt: number;
  value: unknown;
}

/** Logins whose data is being purged or has been: a late answer must not bring it back. */
const signingOut = new Set<string>();

/** Every operation opens the database for itself, and closes it. */
export function openPickupCacheDb(): Promise<IDBDatabase> {
  return openObjectDb('quarn-pickup', 'cache');
}

export function wrapPickupCacheValue(value: unknown, now = Date.now()): PickupCacheEntry {
  return { __pickupCache: 2, writtenAt: now, value };
}

/** The value of a stored entry. Older entries are the bare value; a snapshot then tells its age itself. */
export function unwrapPickupCacheValue(key: string, stored: unknown, now = Date.now()) {
  const entry = isRecord(stored) && stored.__pickupCache === 2 ? stored : null;
  const value = entry ? entry.value : stored;
  if (stored === undefined || !key.startsWith(SNAPSHOT)) return { value, expired: false };
  const writtenAt = entry ? entry.writtenAt : isRecord(value) && Date.parse(String(value.syncedAt));
  const isFresh = typeof writtenAt === 'number' && now - writtenAt <= PICKUP_SNAPSHOT_TTL_MS;
  return isFresh ? { value, expired: false } : { value: undefined, expired: true };
}

/** The value under the key; undefined when there is none or it is too old. */
export function readPickupCache(key: string): Promise<unknown> {
  return whileOpen(openPickupCacheDb(), (db) =>
    inTransaction(db, 'readwrite', async (store) => {
      const { value, expired } = unwrapPickupCacheValue(key, await resultOf<unknown>(store.get(key)));
      if (expired) await resultOf(store.delete(key));
      return value;
    }),
  );
}

/** Stores the value; null or undefined removes the key. Refused while the key's login is signing out. */
export function writePickupCache(key: string, value: unknown): Promise<void> {
  return putInCache(key, async () => value);
}

/** Stores what `change` makes of the stored value. In between nobody else writes, in other tabs either. */
export function changePickupCache(key: string, change: (value: unknown) => unknown): Promise<void> {
  return putInCache(key, async (store) =>
    change(unwrapPickupCacheValue(key, await resultOf<unknown>(store.get(key))).value),
  );
}

async function putInCache(key: string, find: (store: IDBObjectStore) => Promise<unknown>): Promise<void> {
  refuseWhileSigningOut(key);
  await whileOpen(openPickupCacheDb(), async (db) => {
    // Opening takes a moment, in which a purge may have begun.
    refuseWhileSigningOut(key);
    await inTransaction(db, 'readwrite', async (store) => {
      const value = await find(store);
      if (value === undefined || value === null) await resultOf(store.delete(key));
      else await resultOf(store.put(wrapPickupCacheValue(value), key));
    });
  });
}

function refuseWhileSigningOut(key: string): void {
  if (isSignedOut() || isPickupLoginSigningOut(key)) throw new Error('Аккаунт выходит из приложения');
}

export function isPickupCacheKeyOfLogin(key: string, login: string): boolean {
  const owner = loginKey(login);
  if (key === OUTBOX + owner || key.startsWith(`${SNAPSHOT}${owner}:`)) return true;
  return key.startsWith(DRAFT) && draftOwner(key) === owner;
}

/** The login of a draft's key, which ends in the JSON text of login and job. */
function draftOwner(key: string): unknown {
  const parts = parseJson(key.slice(DRAFT.length));
  return Array.isArray(parts) ? parts[0] : undefined;
}

export function isPickupLoginSigningOut(key: string): boolean {
  return [...signingOut].some((login) => isPickupCacheKeyOfLogin(key, login));
}

/** The login works with the pickup application again. */
export function allowPickupCacheWrites(login: string): void {
  signingOut.delete(loginKey(login));
}

/** True for marks and drafts that would be lost for good. */
export function hasUnsentPickupData(key: string, value: unknown): boolean {
  if (key.startsWith(OUTBOX)) return Array.isArray(value) && value.length > 0;
  if (!key.startsWith(DRAFT) || !isRecord(value)) return false;
  return Boolean(value.actual || value.note || (Array.isArray(value.photos) && value.photos.length > 0));
}

/**
 * Deletes all that is kept for the logins. Where unsent work is among it, `confirm` decides: false gives false and deletes
 * nothing. After a purge the logins' data cannot be written until `allowPickupCacheWrites`.
 */
export async function purgePickupCacheForLogins(logins: readonly string[], confirm: () => boolean): Promise<boolean> {
  const owners = logins.map(loginKey);
  for (const owner of owners) signingOut.add(owner);
  let isPurged = false;
  try {
    isPurged = await whileOpen(openPickupCacheDb(), (db) => purge(db, owners, confirm));
  } finally {
    if (!isPurged) owners.forEach(allowPickupCacheWrites);
  }
  return isPurged;
}

async function purge(db: IDBDatabase, owners: readonly string[], confirm: () => boolean): Promise<boolean> {
  const entries = await inTransaction(db, 'readonly', async (store) => {
    const keys = (await resultOf(store.getAllKeys()))
      .filter((key) => typeof key === 'string')
      .filter((key) => owners.some((owner) => isPickupCacheKeyOfLogin(key, owner)));
    return Promise.all(keys.map(async (key) => ({ key, stored: await resultOf<unknown>(store.get(key)) })));
  });
  const isUnsent = entries.some(({ key, stored }) =>
    hasUnsentPickupData(key, unwrapPickupCacheValue(key, stored).value),
  );
  if (isUnsent && !confirm()) return false;
  await inTransaction(db, 'readwrite', async (store) => {
    await Promise.all(entries.map(({ key }) => resultOf(store.delete(key))));
  });
  return true;
}
