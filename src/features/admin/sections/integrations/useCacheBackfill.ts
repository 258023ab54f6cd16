/*
 * Holds the settings, the last known status and the error text for filling the document cache.
 * Loading the status and running a step both write the same status and error, so each load takes a
 * ticket from `useLatest`, and only the newest may write its outcome. A finished step takes a
 * ticket too, which shuts out loads begun before it.
 */
import { useState } from 'react';
import { useAsyncEffect, useLatest } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { failureText } from '@/lib/http/errorTexts';
import {
  type BackfillAction,
  type DocumentCacheBackfillStatus,
  fetchDocumentCacheBackfillStatus,
  runDocumentCacheBackfill,
} from './cacheBackfill';
import { wholeWithin } from './wholeWithin';

/** The status loads anew whenever `refreshes` has changed. */
export function useCacheBackfill(token: string, refreshes: number) {
  const [historyDays, setHistoryDays] = useState(365);
  const [stepDays, setStepDays] = useState(30);
  const [maxSteps, setMaxSteps] = useState(3);
  const [backfill, setBackfill] = useState<DocumentCacheBackfillStatus | null>(null);
  const [backfillLoading, setBackfillLoading] = useState(false);
  const [backfillError, setBackfillError] = useState<string | null>(null);
  const beginLoad = useLatest();
  const { busyKey, run } = useAction(setBackfillError);

  const loadBackfillStatus = async () => {
    if (!token) return;
    const isCurrent = beginLoad();
    setBackfillLoading(true);
    setBackfillError(null);
    try {
      const status = await fetchDocumentCacheBackfillStatus(token);
      if (isCurrent()) setBackfill(status);
    } catch (failure) {
      // An overtaken load must neither wipe the newer status nor show its own error.
      if (!isCurrent()) return;
      setBackfill(null);
      setBackfillError(failureText(failure, 'Ошибка загрузки статуса кэша'));
    }
    // An overtaken load leaves the flag alone, since it now belongs to whoever came after.
    if (isCurrent()) setBackfillLoading(false);
  };
  useAsyncEffect(loadBackfillStatus, [token, refreshes]);

  const runBackfill = async (action: BackfillAction) => {
    if (!token) return;
    // A failing request leaves before the ticket is taken, so the last status stays and a load
    // under way may still finish. The error is left to `run`.
    const step = async () => {
      setBackfillError(null);
      const status = await runDocumentCacheBackfill(token, { action, historyDays, stepDays, maxSteps });
      // A load that is still under way may have been answered before the step was done.
      beginLoad();
      // The load just shut out will no longer clear this flag itself.
      setBackfillLoading(false);
      // Cleared a second time, because a load may have failed while the step was running.
      setBackfillError(null);
      setBackfill(status);
    };
    await run(action, step, 'Ошибка backfill кэша');
  };

  return {
    historyDays,
    // The setters take the chosen text and pass it through `wholeWithin` with the limits of their
    // field, so the state holds numbers ready to be sent.
    setHistoryDays: (chosen: string) => setHistoryDays(wholeWithin(chosen, { least: 30, most: 730, otherwise: 365 })),
    stepDays,
    setStepDays: (chosen: string) => setStepDays(wholeWithin(chosen, { least: 7, most: 90, otherwise: 30 })),
    maxSteps,
    setMaxSteps: (chosen: string) => setMaxSteps(wholeWithin(chosen, { least: 1, most: 20, otherwise: 1 })),
    backfill,
    backfillLoading,
    backfillRunning: busyKey !== null,
    backfillError,
    loadBackfillStatus,
    runBackfill,
  };
}

export type CacheBackfill = ReturnType<typeof useCacheBackfill>;
