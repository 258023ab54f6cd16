import { useCallback, useEffect } from 'react';
import useSWR, { type SWRConfiguration } from 'swr';
import { failureText } from '@/lib/http/errorTexts';

const REFRESH_MS = 60_000;

/** A gateway or server in trouble, or one that is too slow, gets no second request. */
export function shouldRetryListRequest(failure: unknown): boolean {
  const text = (failure instanceof Error ? failure.message : String(failure)).toLowerCase();
  return !/50[234]|сервер|ожидания|gateway/.test(text);
}

export const CACHED_LIST_OPTIONS = {
  revalidateOnFocus: false,
  revalidateOnReconnect: false,
  dedupingInterval: REFRESH_MS,
  keepPreviousData: true,
  errorRetryCount: 1,
  errorRetryInterval: 1000,
  shouldRetryOnError: shouldRetryListRequest,
  // The default compares answers value by value, which takes longer than drawing 20,000 rows.
  compare: Object.is,
} satisfies SWRConfiguration;

/** A live list also looks for news when the user returns to the page or the network comes back. */
export function cachedListOptions(live: boolean): SWRConfiguration {
  return live ? { ...CACHED_LIST_OPTIONS, revalidateOnFocus: true, revalidateOnReconnect: true } : CACHED_LIST_OPTIONS;
}

/** The list's name and every parameter of its request, never the password. */
export type ListKey = readonly (string | boolean)[];

export interface CachedList<T> {
  /** The answer for the key, or that of the key before while the first answer is on its way. */
  data: T | undefined;
  error: string | null;
  /** The key has no answer yet. */
  loading: boolean;
  /** Asks again now and replaces the answer. */
  mutate: () => Promise<void>;
}

/** Who shows each live list: a list that stands in two places is asked for once a minute, not twice. */
const viewers = new Map<string, Set<() => void>>();

// The cache's own polling would be merged with the last answer every other time, and it ends with a failure.
function refreshEveryMinute(list: string, reload: () => void): () => void {
  const reloads = viewers.get(list) ?? new Set();
  viewers.set(list, reloads.add(reload));
  const timer = window.setInterval(() => {
    const [first] = reloads;
    if (first === reload && !document.hidden) reload();
  }, REFRESH_MS);
  return () => {
    window.clearInterval(timer);
    reloads.delete(reload);
  };
}

/** One answer per key for the whole application. Without a key nothing is requested and nothing is given. */
export function useCachedList<T>(key: ListKey | null, load: () => Promise<T>, { live = false } = {}): CachedList<T> {
  const { data, error, isLoading, mutate: revalidate } = useSWR(key, load, cachedListOptions(live));
  const mutate = useCallback(async () => {
    await revalidate();
  }, [revalidate]);

  const liveList = live && key ? JSON.stringify(key) : '';
  useEffect(() => (liveList ? refreshEveryMinute(liveList, mutate) : undefined), [liveList, mutate]);

  return key
    ? { data, error: error === undefined ? null : failureText(error), loading: isLoading, mutate }
    : { data: undefined, error: null, loading: false, mutate };
}

export interface RowList<Row> {
  items: Row[];
  error: string | null;
  loading: boolean;
  mutate: () => Promise<void>;
}

const NO_ROWS: never[] = [];

/** `useCachedList` for an answer that is a list of rows. */
export function useCachedRows<Row>(key: ListKey | null, load: () => Promise<Row[]>, live = false): RowList<Row> {
  const { data, ...state } = useCachedList(key, load, { live });
  return { items: data ?? NO_ROWS, ...state };
}
