import { useCallback, useRef, useState } from 'react';

/** Rows whose change is under way: any number of them, and of each row one change at a time. */
export function useBusyRows() {
  const running = useRef(new Set<string>());
  const [busyRows, setBusyRows] = useState<ReadonlySet<string>>(new Set());

  const run = useCallback(async (row: string, job: () => Promise<void>) => {
    // Known at once: a second press may come before the row can show that it is busy.
    if (running.current.has(row)) return;
    running.current.add(row);
    setBusyRows(new Set(running.current));
    try {
      await job();
    } finally {
      running.current.delete(row);
      setBusyRows(new Set(running.current));
    }
  }, []);

  return { busyRows, run };
}
