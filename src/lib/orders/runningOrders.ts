import { useSyncExternalStore } from 'react';
import { createListeners } from '@/lib/async/listeners';

/** An order on its way, or what became of it. */
export type OrderRun =
  { state: 'running' } | { state: 'placed'; number: string } | { state: 'failed'; message: string };

// The form closes with its screen, the order goes on: it lives here, under a key of its form.
const runs = new Map<string, OrderRun>();
const listeners = createListeners();

function setRun(key: string, run: OrderRun | null): void {
  if (run) runs.set(key, run);
  else runs.delete(key);
  listeners.tell();
}

/** Does nothing while an order of the same form is on its way: nothing is ordered twice. */
export async function runOrder(
  key: string,
  place: () => Promise<string>,
  wordFailure: (failure: unknown) => string,
): Promise<void> {
  if (runs.get(key)?.state === 'running') return;
  setRun(key, { state: 'running' });
  try {
    setRun(key, { state: 'placed', number: await place() });
  } catch (failure) {
    setRun(key, { state: 'failed', message: wordFailure(failure) });
  }
}

/** What was said about an order that failed no longer fits. */
export function forgetFailedOrder(key: string): void {
  if (runs.get(key)?.state === 'failed') setRun(key, null);
}

/** Somebody has seen the number of the new order. */
export function forgetPlacedOrder(key: string): void {
  if (runs.get(key)?.state === 'placed') setRun(key, null);
}

export const orderRun = (key: string): OrderRun | null => runs.get(key) ?? null;

export function useOrderRun(key: string): OrderRun | null {
  return useSyncExternalStore(listeners.subscribe, () => orderRun(key));
}
