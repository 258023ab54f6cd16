import { useCallback, useEffect, useEffectEvent, useRef } from 'react';

type Reload = () => Promise<unknown>;

/** What is on the screen right now, by the name of the data that it shows. */
const views = new Map<string, Set<Reload>>();

/**
 * For whoever has changed these data, however the change ended: everything that shows them loads them again, also a screen
 * that was opened while the change was on its way. Ends when all have loaded, well or badly.
 */
export async function reloadViews(dataName: string): Promise<void> {
  await Promise.allSettled([...(views.get(dataName) ?? [])].map((reload) => reload()));
}

/** Makes a screen with a load of its own a view of these data. With `useLatestLoad` their name is enough. */
export function useView(dataName: string | undefined, reload: Reload): void {
  const latestReload = useEffectEvent(reload);
  useEffect(() => {
    if (dataName === undefined) return;
    const view = () => latestReload();
    const own = views.get(dataName) ?? new Set();
    views.set(dataName, own.add(view));
    return () => void own.delete(view);
  }, [dataName]);
}

/** `reload` as a promise that ends with the load, or with its screen. */
export function useReloadToEnd(reload: () => void, loading: boolean): Reload {
  const waiting = useRef<(() => void)[]>([]);
  const end = useCallback(() => {
    for (const resolve of waiting.current.splice(0)) resolve();
  }, []);
  useEffect(() => {
    if (!loading) end();
  }, [loading, end]);
  useEffect(() => end, [end]);
  return () =>
    new Promise<void>((resolve) => {
      waiting.current.push(resolve);
      reload();
    });
}
