import { useCallback, useEffect, useRef, useState } from 'react';
import { readPickupCache, writePickupCache } from '@/lib/pickup/pickupCache';
import { type PickupOutboxItem, readOutbox } from './outbox';

export interface PickupOutbox {
  items: readonly PickupOutboxItem[];
  /** The stored marks are known; before that none may be added. */
  ready: boolean;
  /** Gives what is stored then: marks of another tab stay. */
  save: (items: readonly PickupOutboxItem[]) => Promise<readonly PickupOutboxItem[]>;
}

const LOAD_FAILURE =
  'Локальное хранилище недоступно. Сохранённые отметки не загружены. Перезапустите приложение после восстановления хранилища.';
const SAVE_FAILURE = 'Не удалось сохранить отметку на устройстве. Повторите при наличии связи.';

const NO_ITEMS: readonly PickupOutboxItem[] = [];

/** The marks kept on the device under a key. */
export function usePickupOutbox(key: string, onError: (message: string) => void): PickupOutbox {
  const [shown, setShown] = useState<{ key: string; items: readonly PickupOutboxItem[] } | null>(null);
  /** Ids of all marks that this page has shown: only those may it leave out when it saves. */
  const seen = useRef(new Set<string>());
  const currentKey = useRef(key);
  currentKey.current = key;

  const show = useCallback((items: readonly PickupOutboxItem[], of: string) => {
    if (currentKey.current !== of) return;
    for (const { id } of items) seen.current.add(id);
    setShown({ key: of, items });
  }, []);

  const report = useRef(onError);
  report.current = onError;
  useEffect(() => {
    readPickupCache(key).then(
      (stored) => show(readOutbox(stored), key),
      () => currentKey.current === key && report.current(LOAD_FAILURE),
    );
  }, [key, show]);

  const save = useCallback(
    async (items: readonly PickupOutboxItem[]) => {
      try {
        // Another tab of the same driver may have added marks meanwhile.
        const foreign = readOutbox(await readPickupCache(key)).filter(({ id }) => !seen.current.has(id));
        const all = [...items, ...foreign];
        await writePickupCache(key, all);
        show(all, key);
        return all;
      } catch {
        throw new Error(SAVE_FAILURE);
      }
    },
    [key, show],
  );

  const isCurrent = shown?.key === key;
  return { items: isCurrent ? shown.items : NO_ITEMS, ready: isCurrent, save };
}
