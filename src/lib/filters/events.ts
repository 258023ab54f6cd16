import { useWindowEvent } from '@/lib/browser/events';

/** The stored period has changed: whoever holds it reads it again. */
export const DATE_FILTER_SYNC_EVENT = 'quarn-date-filter-sync';
/** The person pulled the screen down: screens load their data again. */
export const PULL_REFRESH_EVENT = 'quarn-pull-refresh';
/** All filters are reset: screens clear their own choices and read the shared ones again. */
export const RESET_FILTERS_EVENT = 'quarn-reset-filters';
/** One block of a screen asked for fresh data; the other open lists follow. */
export const SERVICE_REFRESH_EVENT = 'quarn-service-refresh';

/** The period comes first, so that screens load for the right one. */
export function firePullRefresh(): void {
  window.dispatchEvent(new Event(DATE_FILTER_SYNC_EVENT));
  window.dispatchEvent(new Event(PULL_REFRESH_EVENT));
}

export function usePullRefreshListener(refresh: () => unknown): void {
  useWindowEvent(PULL_REFRESH_EVENT, () => {
    // The screen shows its own errors; here a failure has nobody to reach.
    void Promise.resolve(refresh()).catch(() => {});
  });
}

export function useFilterResetListener(reset: () => void): void {
  useWindowEvent(RESET_FILTERS_EVENT, reset);
}
