import { useCallback, useLayoutEffect, useRef } from 'react';
import useSWR, { mutate as changeCache, preload, type SWRConfiguration } from 'swr';
import type { Load } from '@/lib/async/latest';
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

export interface CachedListOptions {
  /** Asked for anew every minute, and when the user returns to the page or the network comes back. */
  live?: boolean;
  /**
   * Whose list it is, for example login and company. What was shown then stays, marked as `stale`, until another list of
   * the same subject has its first answer. Without a subject nothing stays.
   */
  subject?: ListKey;
}

export interface CachedList<T> extends Load<T> {
  /** The data answer an earlier key, for example the period before. */
  stale: boolean;
  /** Asks again now. With `forget` the old answer goes at once instead of when the new one comes. */
  reload: (how?: { forget?: boolean }) => Promise<void>;
}

/** Who shows each list, by the function that asks for it anew: a list that stands in two places is asked for once a minute, not twice. */
const viewers = new Map<string, Set<() => void>>();
/** How many requests for each list are on their way: the user may ask anew meanwhile. */
const loads = new Map<string, number>();
/** The lists that nobody shows any more, those left last at the end. A screen shows several, and leaves them together. */
let left: Set<string>[] = [];
/** The one of them that is being added to. */
let leaving: Set<string> | null = null;

/** So many screens' lists stay, so that going back is instant. Those of a whole day would fill the memory. */
const KEPT_SCREENS = 3;
/** Those of the last one stay whole. The others may have so many rows together; of longer ones only three lists stay. */
const KEPT_ROWS = 10_000;
const KEPT_LONG_LISTS = 3;
/** The next screen may show the same list, and is given time to come. */
const LEAVING_MS = 1_000;

function leaveList(list: string): void {
  if (!leaving) {
    leaving = new Set();
    left.push(leaving);
    window.setTimeout(forgetOldest, LEAVING_MS);
  }
  leaving.add(list);
}

function forgetOldest(): void {
  leaving = null;
  left = left.filter(({ size }) => size > 0);
  let [lists, rows] = [0, 0];
  for (const [age, screen] of left.toReversed().entries()) {
    for (const list of [...screen].reverse()) {
      const answer = boxes.get(list)?.answer;
      loaders.delete(list);
      if (age === 0) continue;
      lists += 1;
      rows += Array.isArray(answer) ? answer.length : 0;
      if (age < KEPT_SCREENS && (lists <= KEPT_LONG_LISTS || rows <= KEPT_ROWS)) continue;
      screen.delete(list);
      boxes.delete(list);
      void changeCache(list, emptyBox);
    }
  }
}

/** Gives the means to leave the list again. */
function showList(list: string, live: boolean, reload: () => void): () => void {
  for (const lists of left) lists.delete(list);
  const reloads = viewers.get(list) ?? new Set();
  viewers.set(list, reloads.add(reload));
  // The cache's own polling would be merged with the last answer every other time, and it ends with a failure.
  const refresh = () => {
    const [first] = reloads;
    // Asked again while it runs, a list that takes longer than a minute would never arrive.
    if (first === reload && !document.hidden && !loads.has(list)) reload();
  };
  const timer = live ? window.setInterval(refresh, REFRESH_MS) : undefined;
  return () => {
    window.clearInterval(timer);
    reloads.delete(reload);
    if (reloads.size > 0) return;
    viewers.delete(list);
    leaveList(list);
  };
}

// The cache holds on to what a request has brought for a minute, wanted or not, and to the function that has asked: with
// that, to everything its screen had in hand. So it gets the answer in a box that can be emptied, and always one function.

interface Box<T> {
  answer?: T;
}

/** The newest answer of each list. */
const boxes = new Map<string, Box<unknown>>();
/** How each list on the screen is asked for. */
const loaders = new Map<string, () => Promise<unknown>>();

const fetchList = (list: string) => loadBox(list, async () => loaders.get(list)?.());

/** A screen shows it, or has just shown or is about to show it. */
const isWanted = (list: string) => loaders.has(list) || left.some((lists) => lists.has(list));

function emptyBox(box?: Box<unknown>): undefined {
  if (box) box.answer = undefined;
}

async function loadBox<T>(list: string, load: () => Promise<T>): Promise<Box<T>> {
  loads.set(list, (loads.get(list) ?? 0) + 1);
  try {
    const answer = await load();
    // Who has gone on meanwhile leaves nothing behind.
    if (!isWanted(list)) return {};
    const box = { answer };
    boxes.set(list, box);
    return box;
  } finally {
    const others = (loads.get(list) ?? 1) - 1;
    if (others > 0) loads.set(list, others);
    else loads.delete(list);
  }
}

/** Asks for a list before the screen that will show it is there, and does nothing after. The screen takes over the answer or the failure. */
export function askListAhead<T>(key: ListKey, load: () => Promise<T>): void {
  const list = JSON.stringify(key);
  if (loads.has(list) || isWanted(list)) return;
  preload(list, () => loadBox(list, load)).catch(() => {});
  // Should the screen never come, it goes like the others.
  leaveList(list);
}

/** For whoever has changed what the lists of this name show: they are asked for anew, now or when they are shown again. */
export async function reloadLists(name: string): Promise<void> {
  const start = JSON.stringify([name]).slice(0, -1);
  await changeCache((list) => typeof list === 'string' && list.startsWith(start));
}

/** One answer per key for the whole application. Without a key nothing is requested and nothing is given. */
export function useCachedList<T>(
  key: ListKey | null,
  load: () => Promise<T>,
  { live = false, subject }: CachedListOptions = {},
): CachedList<T> {
  const list = key ? JSON.stringify(key) : '';
  const owner = subject ? JSON.stringify(subject) : list;
  // Before the cache's own effect, which asks.
  useLayoutEffect(() => {
    if (list) loaders.set(list, load);
  });
  const cached = useSWR<Box<unknown>>(list, fetchList, cachedListOptions(live));
  const { error, isLoading, mutate } = cached;
  // What a key names has one type, that of its `load`.
  const box = cached.data as Box<T> | undefined;
  const answer = box?.answer;

  const last = useRef<{ data: T; list: string; owner: string } | null>(null);
  useLayoutEffect(() => {
    if (answer !== undefined) last.current = { data: answer, list, owner };
  }, [answer, list, owner]);
  const former = last.current;
  const kept = list && former?.owner === owner && former.list !== list ? former.data : null;

  const reload = useCallback(
    async ({ forget = false } = {}) => {
      await (forget ? mutate(undefined, { revalidate: true }) : mutate());
    },
    [mutate],
  );
  // In one go with the above: in between the list could be taken for one that nobody shows.
  useLayoutEffect(() => {
    if (list) return showList(list, live, () => void reload());
  }, [live, list, reload]);

  return {
    data: answer ?? kept,
    stale: answer === undefined && kept !== null,
    error: !key || error === undefined ? null : failureText(error),
    loading: isLoading,
    reload,
  };
}

/** What the shared list hooks hand out. */
export interface RowList<Row> extends Pick<CachedList<Row[]>, 'error' | 'loading' | 'stale'> {
  items: Row[];
  /** Asks again now and replaces the answer. */
  mutate: CachedList<Row[]>['reload'];
}

const NO_ROWS: never[] = [];

/** `useCachedList` for an answer that is a list of rows. */
export function useCachedRows<Row>(
  key: ListKey | null,
  load: () => Promise<Row[]>,
  options?: CachedListOptions,
): RowList<Row> {
  const { data, reload, ...state } = useCachedList(key, load, options);
  return { items: data ?? NO_ROWS, mutate: reload, ...state };
}
