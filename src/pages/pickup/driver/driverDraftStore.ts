import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobClosed } from '@/lib/pickup/statuses';
import { driverDraftKey, readDriverDraft } from './driverDraft';

/** Writes of one key land in the order in which they were started, and a read waits for them. */
export function createSerialCacheStore(read = readPickupCache, write = writePickupCache) {
  const lastWrites = new Map<string, Promise<void>>();
  /** Whoever comes next does not care how the write before ended. */
  const settled = (key: string) => lastWrites.get(key)?.catch(() => undefined);

  return {
    async read(key: string): Promise<unknown> {
      await settled(key);
      return read(key);
    },
    /** Nothing as the value removes the key. */
    write(key: string, value: unknown): Promise<void> {
      const before = settled(key);
      const mine = (async () => {
        await before;
        await write(key, value);
      })();
      lastWrites.set(key, mine);
      const forget = () => {
        if (lastWrites.get(key) === mine) lastWrites.delete(key);
      };
      mine.then(forget, forget);
      return mine;
    },
  };
}

/** One for all stops: a draft may be read again while its last write is still under way. */
export const driverDraftStore = createSerialCacheStore();

/** Where drafts of the stops that are done would lie. */
export function draftKeysOfDone(login: string, jobs: readonly PickupJob[]): string[] {
  const done = jobs.filter(({ status }) => status === 'problem' || isPickupJobClosed(status));
  return done.map(({ id }) => driverDraftKey(login, id));
}

/**
 * The page may close while a mark is on its way. Where the loaded day has the stop as done, it got through: its draft is
 * nothing unsent. What was never sent stays, whoever has closed the stop.
 */
export async function forgetSentDrafts(keysOfDone: readonly string[]): Promise<void> {
  for (const key of keysOfDone) {
    const draft = readDriverDraft(await driverDraftStore.read(key));
    if (draft?.sentAs) await driverDraftStore.write(key, undefined);
  }
}
