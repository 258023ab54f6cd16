import { useCallback, useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { reloadViews } from './changedData';

export interface Action {
  /** The key of the job that runs, or null. */
  busyKey: string | null;
  /** Why the last job failed; null also while the next one runs. */
  error: string | null;
  /** For whoever has changed what the failure was about: it no longer fits. */
  clearError: () => void;
  /** Runs the job unless another one runs. Gives whether it ran to its end. */
  run: (
    key: string,
    job: () => unknown,
    failureText?: string,
    changedData?: string,
    busyUntil?: 'done' | 'shown',
  ) => Promise<boolean>;
}

/**
 * What a screen does on a press, one thing at a time. A second press does nothing, even before the screen could show
 * that it is busy. Failures go to `report` where there is one, else into `error`.
 *
 * What does harm when it is done twice (money, messages to many) names the data that it changes. An answer that got lost
 * is no refusal then: the job may be done, and the text says so. However it ended, everything that shows these data loads
 * them again, and after a failure the next press waits for that. After a success it waits only where the screen would offer
 * the same once more ("shown"); a form that was emptied is free at once.
 */
export function useAction(report?: (message: string) => void): Action {
  const running = useRef(false);
  const [busyKey, setBusyKey] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);

  const run = useCallback(
    async (
      key: string,
      job: () => unknown,
      fallback?: string,
      changedData?: string,
      busyUntil: 'done' | 'shown' = 'done',
    ) => {
      if (running.current) return false;
      running.current = true;
      setBusyKey(key);
      setError(null);
      let isDone = false;
      try {
        await job();
        isDone = true;
      } catch (failure) {
        const textOf = changedData === undefined ? failureText : changeFailureText;
        const message = textOf(failure, fallback);
        if (report) report(message);
        else setError(message);
      }
      if (changedData !== undefined) {
        const shown = reloadViews(changedData);
        if (!isDone || busyUntil === 'shown') await shown;
      }
      running.current = false;
      setBusyKey(null);
      return isDone;
    },
    [report],
  );
  const clearError = useCallback(() => setError(null), []);
  return { busyKey, error, clearError, run };
}
