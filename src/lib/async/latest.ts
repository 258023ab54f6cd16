import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import { failureText } from '@/lib/http/errorTexts';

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

export interface LoadState<T> {
  data: T | null;
  error: string;
  loading: boolean;
}

/** Loads once per set of inputs and on `reload`; old data stays while new data loads. No `load` means nothing to load yet. */
export function useLatestLoad<T>(load: (() => Promise<T>) | null, deps: DependencyList) {
  const [state, setState] = useState<LoadState<T>>({ data: null, error: '', loading: load !== null });
  const [round, setRound] = useState(0);
  useAsyncEffect(
    async (isCurrent) => {
      if (!load) {
        setState({ data: null, error: '', loading: false });
        return;
      }
      setState((old) => ({ ...old, error: '', loading: true }));
      try {
        const data = await load();
        if (isCurrent()) setState({ data, error: '', loading: false });
      } catch (failure) {
        if (isCurrent()) setState((old) => ({ ...old, error: failureText(failure), loading: false }));
      }
    },
    [...deps, round],
  );
  const reload = useCallback(() => setRound((count) => count + 1), []);
  return { ...state, reload };
}
