import { useCallback, useEffect, useEffectEvent, useSyncExternalStore } from 'react';
import { createListeners } from '@/lib/async/listeners';
import { changePickupCache, readPickupCache } from '@/lib/pickup/pickupCache';
import { type PickupOutboxItem, readOutbox } from './outbox';

interface Marks {
  /** What the device keeps; null until that is known. */
  items: readonly PickupOutboxItem[] | null;
  /** The mark that is on its way. */
  sending: PickupOutboxItem | null;
}

export interface PickupOutbox extends Marks {
  items: readonly PickupOutboxItem[];
  /** The stored marks are known; before that none may be added. */
  ready: boolean;
  /** In place of `items`. Gives what is stored then: marks that another tab has kept meanwhile stay. */
  save: (items: readonly PickupOutboxItem[]) => Promise<readonly PickupOutboxItem[]>;
  showSending: (item: PickupOutboxItem | null) => void;
}

const LOAD_FAILURE =
  'Локальное хранилище недоступно. Сохранённые отметки не загружены. Перезапустите приложение после восстановления хранилища.';
const SAVE_FAILURE = 'Не удалось сохранить отметку на устройстве. Повторите при наличии связи.';

const NO_ITEMS: readonly PickupOutboxItem[] = [];
const UNKNOWN: Marks = { items: null, sending: null };

// A driver may leave the page while a mark is on its way: wherever the page opens next, it shows what becomes of it.
const outboxes = new Map<string, Marks>();
const listeners = createListeners();

const marksOf = (key: string) => outboxes.get(key) ?? UNKNOWN;

function change(key: string, marks: Partial<Marks>): void {
  outboxes.set(key, { ...marksOf(key), ...marks });
  listeners.tell();
}

/** The marks kept on the device under a key, and the one that is being sent. */
export function usePickupOutbox(key: string, onError: (message: string) => void): PickupOutbox {
  const { items, sending } = useSyncExternalStore(listeners.subscribe, () => marksOf(key));

  const report = useEffectEvent(onError);
  useEffect(() => {
    let isOpen = true;
    readPickupCache(key).then(
      (stored) => change(key, { items: readOutbox(stored) }),
      () => isOpen && report(LOAD_FAILURE),
    );
    return () => {
      isOpen = false;
      // Signing out empties the device: who opens the page next reads it anew.
      change(key, { items: null });
    };
  }, [key]);

  const save = useCallback(
    async (own: readonly PickupOutboxItem[]) => {
      let all = own;
      // Only what the caller knew of may be left out, whatever a page that was opened meanwhile has shown.
      const known = new Set([...(items ?? NO_ITEMS), ...own].map(({ id }) => id));
      try {
        await changePickupCache(key, (stored) => {
          all = [...own, ...readOutbox(stored).filter(({ id }) => !known.has(id))];
          return all;
        });
      } catch {
        throw new Error(SAVE_FAILURE);
      }
      change(key, { items: all });
      return all;
    },
    [key, items],
  );
  const showSending = useCallback((item: PickupOutboxItem | null) => change(key, { sending: item }), [key]);

  return { items: items ?? NO_ITEMS, ready: items !== null, sending, save, showSending };
}
