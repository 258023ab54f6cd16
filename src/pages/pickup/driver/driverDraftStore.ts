import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';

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
