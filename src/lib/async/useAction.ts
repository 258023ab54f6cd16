import { useCallback, useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';

export interface Action {
  /** The key of the job that runs, or null. */
  busyKey: string | null;
  /** Why the last job failed; null also while the next one runs. */
  error: string | null;
  /** Runs the job unless another one runs. Gives whether it ran to its end. */
  run: (key: string, job: () => unknown, failureText?: string) => Promise<boolean>;
}

/**
 * What a screen does on a press, one thing at a time. A second press does nothing, even before the screen could show
 * that it is busy. Failures go to `report` where there is one, else into `error`.
 */
export function useAction(report?: (message: string) => void): Action {
  const running = useRef(false);
  const [busyKey, setBusyKey] = useState<string | null>(null);
  const [error, setError] = useState<string | null>(null);

  const run = useCallback(
    async (key: string, job: () => unknown, fallback?: string) => {
      if (running.current) return false;
      running.current = true;
      setBusyKey(key);
      setError(null);
      try {
        await job();
        return true;
      } catch (failure) {
        const message = failureText(failure, fallback);
        if (report) report(message);
        else setError(message);
        return false;
      } finally {
        running.current = false;
        setBusyKey(null);
      }
    },
    [report],
  );
  return { busyKey, error, run };
}
