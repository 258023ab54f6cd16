import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import type { PickupJob } from '@/lib/pickup/records';
import { isPickupJobClosed } from '@/lib/pickup/statuses';
import { type DriverStopDraft, driverDraftKey, readDriverDraft } from './driverDraft';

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

export function doneStops(jobs: readonly PickupJob[]): PickupJob[] {
  return jobs.filter(({ status }) => status === 'problem' || isPickupJobClosed(status));
}

/**
 * The page may close while a mark is on its way. Where the stop has what the mark says, it got through: its draft is
 * nothing unsent. Any other stays, for the dispatcher may have closed the stop by hand, and may give it back.
 */
export async function forgetSentDrafts(login: string, stops: readonly PickupJob[]): Promise<void> {
  for (const stop of stops) {
    const key = driverDraftKey(login, stop.id);
    const draft = readDriverDraft(await driverDraftStore.read(key));
    if (draft?.sentAs && hasMark(stop, draft)) await driverDraftStore.write(key, undefined);
  }
}

function hasMark(stop: PickupJob, { step, note, photos }: DriverStopDraft): boolean {
  return step === 'problem' ? stop.note.trim() === note.trim() : stop.photo_count === photos.length;
}
