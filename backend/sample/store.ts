import { asText } from '@/lib/wire/record';
import { once } from './once';

interface Stored {
  id: string | number;
}

/** Records of one kind, in memory. Changing a record means saving a new one under its id. */
export interface Store<T extends Stored> {
  /** Ids come as numbers in bodies and as text in addresses: both find the record. */
  find: (id: unknown) => T | undefined;
  /** A new record is the newest; a changed one keeps its place. */
  save: (record: T) => T;
  remove: (id: unknown) => void;
  oldestFirst: () => T[];
  newestFirst: () => T[];
  /** An id for a new record, which no other has had. */
  nextId: () => number;
}

/** `rows`, the oldest first, are made when the store is first used. */
export function createStore<T extends Stored>(rows: () => readonly T[] = () => []): Store<T> {
  let lastId = 0;
  const put = (records: Map<string, T>, record: T) => {
    records.set(String(record.id), record);
    lastId = Math.max(lastId, Number(record.id) || 0);
  };
  const records = once(() => {
    const made = new Map<string, T>();
    for (const row of rows()) put(made, row);
    return made;
  });
  return {
    find: (id) => records().get(asText(id)),
    save(record) {
      put(records(), record);
      return record;
    },
    remove: (id) => void records().delete(asText(id)),
    oldestFirst: () => [...records().values()],
    newestFirst: () => [...records().values()].reverse(),
    nextId() {
      records();
      lastId += 1;
      return lastId;
    },
  };
}
