import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { useReloadToEnd, useView } from './changedData';

/** Runs an asynchronous effect; `isCurrent` turns false when the inputs change or the screen closes, so late answers are dropped. */
export function useAsyncEffect(effect: (isCurrent: () => boolean) => Promise<void>, deps: DependencyList): void {
  useEffect(() => {
    let current = true;
    void effect(() => current);
    return () => {
      current = false;
    };
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller states the inputs, as with useEffect
  }, deps);
}

/** Numbers the runs of an action started by hand: `begin()` gives a test that turns false with the next `begin` or on closing. */
export function useLatest(): () => () => boolean {
  const run = useRef(0);
  useEffect(
    () => () => {
      run.current += 1;
    },
    [],
  );
  return useCallback(() => {
    run.current += 1;
    const mine = run.current;
    return () => run.current === mine;
  }, []);
}

/** What every loading hook hands out. */
export interface Load<T> {
  data: T | null;
  error: string | null;
  loading: boolean;
  reload: () => void;
}

interface Outcome<T> {
  data: T | null;
  error: string | null;
  /** What it was asked for, and the subject that it belongs to. */
  asked: DependencyList;
  subject: DependencyList;
}

/**
 * Loads once per set of inputs and on `reload`. What is shown stays while the same inputs load anew. With a `subject`
 * it stays also while other inputs of the same subject load, for example the next page of one list.
 * No `load` means nothing to load yet.
 *
 * Data that must not be changed twice have a name, which every view of them gives here. Whoever changes them tells it to
 * `reloadViews` when the change has ended, however it ended, or has `run` of `useAction` do so.
 */
export function useLatestLoad<T>(
  load: (() => Promise<T>) | null,
  deps: DependencyList,
  subject: DependencyList = deps,
  dataName?: string,
): Load<T> {
  const [outcome, setOutcome] = useState<Outcome<T> | null>(null);
  const [running, setRunning] = useState(true);
  const [round, setRound] = useState(0);
  const hasLoad = load !== null;
  const asked = [...deps, round];
  useAsyncEffect(
    async (isCurrent) => {
      if (!load) return;
      setRunning(true);
      try {
        const data = await load();
        if (isCurrent()) setOutcome({ data, error: null, asked, subject });
      } catch (failure) {
        const error = failureText(failure);
        const kept = (old: Outcome<T> | null) => (old && isSame(old.subject, subject) ? old.data : null);
        if (isCurrent()) setOutcome((old) => ({ data: kept(old), error, asked, subject }));
      }
      if (isCurrent()) setRunning(false);
    },
    [...asked, hasLoad],
  );
  const reload = useCallback(() => setRound((count) => count + 1), []);

  const isAnswered = outcome !== null && isSame(outcome.asked, asked);
  const loading = hasLoad && (running || !isAnswered);
  useView(hasLoad ? dataName : undefined, useReloadToEnd(reload, loading));
  return {
    data: hasLoad && outcome && isSame(outcome.subject, subject) ? outcome.data : null,
    error: hasLoad && isAnswered && !loading ? outcome.error : null,
    loading,
    reload,
  };
}

function isSame(one: DependencyList, other: DependencyList): boolean {
  return one.length === other.length && one.every((value, place) => Object.is(value, other[place]));
}
