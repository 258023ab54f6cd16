import { useCallback, useMemo, useRef, useState } from 'react';
import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import type { ReportError } from '../sectionTypes';

/** Whose settings a save changes. */
type Named = { inn: string } | { inns: string[] };

/** For a change of a part that is saved as a whole: it comes on top of what is set right now, if anything. */
type ChangeOfPresent<Setting, Changes> = (present: Setting | undefined) => Changes;

interface CustomerSettingsApi<Setting, Changes extends object> {
  load: (token: string) => Promise<Setting[]>;
  save: (token: string, body: Changes & Named) => Promise<void>;
}

const NONE: readonly never[] = [];
const CUSTOMER_SETTINGS = 'customer settings';

/** What is set for single customers; `api` is made once. Each save names one customer or several, and loads the list again. */
export function useCustomerSettings<Setting extends { inn: string }, Changes extends object>(
  token: string,
  { load, save }: CustomerSettingsApi<Setting, Changes>,
  onError: ReportError,
) {
  const { data, error, loading, reload } = useLatestLoad(() => load(token), [token], [], CUSTOMER_SETTINGS);
  /** Whom each save that is under way concerns. One customer can be in several. */
  const [saves, setSaves] = useState<readonly (readonly string[])[]>([]);
  const [saving, setSaving] = useState(false);
  /** The last save of each customer. */
  const lastSaves = useRef(new Map<string, Promise<unknown>>());

  const saveFor = useCallback(
    async (inns: readonly string[], readBody: () => Promise<Changes & Named>): Promise<boolean> => {
      setSaves((old) => [...old, inns]);
      onError(null);
      try {
        // Of two values of one customer the later one has to stay. Other customers need not wait.
        const before = inns.map((inn) => lastSaves.current.get(inn));
        const sending = Promise.allSettled(before).then(async () => save(token, await readBody()));
        for (const inn of inns) lastSaves.current.set(inn, sending);
        await sending;
        await reloadViews(CUSTOMER_SETTINGS);
        return true;
      } catch (failure) {
        onError(failureText(failure, 'Ошибка'));
        return false;
      } finally {
        setSaves((old) => old.filter((save) => save !== inns));
      }
    },
    [token, save, onError],
  );

  const saveOne = useCallback(
    (inn: string, changes: Changes | ChangeOfPresent<Setting, Changes>) =>
      void saveFor([inn], async () => {
        if (typeof changes !== 'function') return { inn, ...changes };
        const present = await load(token);
        return { inn, ...changes(present.find((item) => item.inn === inn)) };
      }),
    [saveFor, load, token],
  );

  return {
    items: data ?? NONE,
    error,
    loading,
    reload,
    /** The rows show what really is set; until then a single tick would replace it. */
    isKnown: data !== null && error === null,
    /** Their rows wait for the back end. */
    savingInns: useMemo<ReadonlySet<string>>(() => new Set(saves.flat()), [saves]),
    /** The toolbar's own save is under way. */
    saving,
    saveOne,
    saveAll: async (chosen: Iterable<string>, changes: Changes) => {
      const inns = [...chosen];
      setSaving(true);
      const isSaved = await saveFor(inns, async () => ({ inns, ...changes }));
      setSaving(false);
      return isSaved;
    },
  };
}
