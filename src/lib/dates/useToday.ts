import { useSyncExternalStore } from 'react';
import { getTodayDate } from './periods';

const MINUTE_MS = 60_000;

/** The local day as an ISO date, or the one that `readDay` tells; draws again when another one has begun. */
export function useToday(readDay = getTodayDate): string {
  return useSyncExternalStore(watchDay, readDay);
}

function watchDay(look: () => void): () => void {
  let timer = 0;
  const wait = () => {
    const now = new Date();
    const midnight = new Date(now.getFullYear(), now.getMonth(), now.getDate() + 1);
    // Timers stand still while a device sleeps, so none waits for the whole night.
    timer = window.setTimeout(lookAndWait, Math.min(midnight.getTime() - now.getTime(), MINUTE_MS));
  };
  const lookAndWait = () => {
    look();
    wait();
  };
  wait();
  // Back on the page before the timer has noticed.
  document.addEventListener('visibilitychange', look);
  window.addEventListener('focus', look);
  return () => {
    window.clearTimeout(timer);
    document.removeEventListener('visibilitychange', look);
    window.removeEventListener('focus', look);
  };
}
