import { type DependencyList, useLayoutEffect, useRef } from 'react';
import { failureText } from '@/lib/http/errorTexts';
import { type Load, useLatestLoad } from './latest';

interface Answer<T> {
  question: string;
  data: T | null;
  error: string | null;
}

/**
 * `useLatestLoad` for what is found by a search. What was found before stays on the screen until the next answer, and a
 * failure is one: only what was `searched` for in the same words stays then, and nothing else comes back with the next try.
 */
export function useSearchLoad<T>(
  load: (() => Promise<T>) | null,
  deps: DependencyList,
  ...searched: readonly string[]
): Load<T> {
  const question = JSON.stringify(searched);
  const shown = useRef<Answer<T> | null>(null);
  const answer =
    load &&
    (async (): Promise<Answer<T>> => {
      try {
        return { question, data: await load(), error: null };
      } catch (failure) {
        const former = shown.current;
        return { question, data: former?.question === question ? former.data : null, error: failureText(failure) };
      }
    });
  const { data, loading, reload } = useLatestLoad(answer, deps, []);
  useLayoutEffect(() => {
    shown.current = data;
  }, [data]);
  return { data: data?.data ?? null, error: loading ? null : (data?.error ?? null), loading, reload };
}
