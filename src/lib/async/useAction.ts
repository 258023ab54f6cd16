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
  run: (key: string, job: () => unknown, failureText?: string, changedData?: string) => Promise<boolean>;
}

/**
 * What a screen does on a press, one thing at a time. A second press does nothing, even before the screen could show
 * that it is busy. Failures go to `report` where there is one, else into `error`.
 *
 * What does harm when it is done twice (money, messages to many) names the data that it changes. An answer that got lost
 * is no refusal then: the job may be done, and the text says so. However it ended, the next press waits until everything
 * that shows these data has loaded them again.
 */
export function useAction(report?: (message: string) => void): Action {
  const running = useRef(false);
  const [busyKey, setBusyKey] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);

  const run = useCallback(
    async (key: string, job: () => unknown, fallback?: string, changedData?: string) => {
      if (running.current) return false;
      running.current = true;
      setBusyKey(key);
      setError(null);
      try {
        await job();
        return true;
      } catch (failure) {
        const textOf = changedData === undefined ? failureText : changeFailureText;
        const message = textOf(failure, fallback);
        if (report) report(message);
        else setError(message);
        return false;
      } finally {
        if (changedData !== undefined) await reloadViews(changedData);
        running.current = false;
        setBusyKey(null);
      }
    },
    [report],
  );
  const clearError = useCallback(() => setError(null), []);
  return { busyKey, error, clearError, run };
}
