import { useEffect, useRef, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';

/** The name of what the parts list. */
export const MEDIA_DATA = 'media';

/**
 * What one part of the media section lists, with the single line in which it says what went wrong. Loads whenever the
 * part is shown; the old rows stay meanwhile.
 */
export function useMediaList<Data>(token: string, fetchList: (token: string) => Promise<Data>) {
  const { data, loading, error, reload } = useLatestLoad(() => fetchList(token), [token], [], MEDIA_DATA);
  // Undefined: what the last load said.
  const [said, say] = useState<string | null>();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a part that is shown again, and a new load, begin without the old text
  useEffect(() => () => say(undefined), [token]);
  const loadAgain = () => {
    say(undefined);
    reload();
  };
  return {
    data,
    loading,
    error: said === undefined ? error : said,
    /** Null clears the line; undefined leaves it to the last load. */
    say,
    /** Leaves what was said since: another change may have failed meanwhile. */
    reload: () => {
      say((now) => now ?? undefined);
      reload();
    },
    /** Only while the line tells of a failed load. */
    onRetry: said === undefined && error !== null ? loadAgain : undefined,
  };
}

export type MediaList = Pick<ReturnType<typeof useMediaList>, 'say' | 'reload'>;

/** A choice in a row of a list that is saved at once. It shows what was chosen until the list has come anew. */
export function useRowChoice<Value>(
  { say, reload }: MediaList,
  row: object,
  stored: Value,
  save: (value: Value) => Promise<void>,
) {
  const [chosen, setChosen] = useState<{ row: object; value: Value } | null>(null);
  const { busyKey, run } = useAction(say);
  // A list that arrives while the choice is being saved was asked for before it.
  if (chosen && busyKey !== null && chosen.row !== row) setChosen({ ...chosen, row });
  /** Another choice may come while the one before is being saved. */
  const wanted = useRef(stored);
  const choose = (value: Value) => {
    wanted.current = value;
    setChosen({ row, value });
    return run('choose', async () => {
      say(null);
      try {
        let saved: Value;
        do {
          saved = wanted.current;
          await save(saved);
        } while (saved !== wanted.current);
      } catch (failure) {
        setChosen(null);
        throw failure;
      }
      reload();
    });
  };
  return [chosen?.row === row ? chosen.value : stored, choose] as const;
}
