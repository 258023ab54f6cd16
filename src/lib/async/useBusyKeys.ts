import { useCallback, useRef, useState } from 'react';

/** Jobs that run side by side, of each key one at a time: rows that are being changed, files on their way. */
export function useBusyKeys<Key>() {
  const running = useRef(new Set<Key>());
  const [busyKeys, setBusyKeys] = useState<ReadonlySet<Key>>(new Set());

  /** Gives what the job gave, or nothing when one of the same key was still running. */
  const run = useCallback(async <Result>(key: Key, job: () => Promise<Result>): Promise<Result | undefined> => {
    // Known at once: a second press may come before the screen can show that the first one is being worked on.
    if (running.current.has(key)) return undefined;
    running.current.add(key);
    setBusyKeys(new Set(running.current));
    try {
      return await job();
    } finally {
      running.current.delete(key);
      setBusyKeys(new Set(running.current));
    }
  }, []);
  return { busyKeys, run };
}
