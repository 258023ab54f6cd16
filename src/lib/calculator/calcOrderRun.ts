import { loginKey } from '@/lib/accounts/loginKey';
import { reloadViews } from '@/lib/async/changedData';
import { readSession, writeSession } from '@/lib/browser/storage';
import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { isLostAnswer } from '@/lib/http/lostAnswer';
import { reloadLists } from '@/lib/lists/useCachedList';
import { forgetFailedOrder, forgetPlacedOrder, orderRun, runOrder, useOrderRun } from '@/lib/orders/runningOrders';

/** The saved calculations and orders of the calculator, as `reloadViews` knows them. */
export const CALC_REQUESTS = 'calculator requests';

/** The browser's tab keeps something under it until the order has its answer: phones drop pages in the background. */
const orderKey = (login: string) => `quarn.calc.unansweredOrder ${loginKey(login)}`;

/** The login's last order from the calculator, until somebody has seen what became of it. */
export function useCalcOrder(login: string) {
  const key = orderKey(login);
  const run = useOrderRun(key);
  /** It may have been placed: nothing is ordered again before somebody has looked. */
  const isLost = run?.state !== 'running' && readSession(key) !== null;
  return { run, isLost };
}

/** `place` gives the number of the new order. */
export async function placeCalcOrder(login: string, place: () => Promise<string>): Promise<void> {
  const key = orderKey(login);
  const placeOnce = async () => {
    writeSession(key, 'true');
    const answer = place();
    const isLost = await answer.then(() => false, isLostAnswer);
    if (!isLost) writeSession(key, null);
    return answer;
  };
  await runOrder(key, () => holdPageDuring(placeOnce), failureText);
  void reloadViews(CALC_REQUESTS);
  void reloadLists('orders');
}

export function forgetCalcOrder(login: string): void {
  forgetPlacedOrder(orderKey(login));
  forgetFailedOrder(orderKey(login));
}

/** Whoever has seen the requests knows whether an order without an answer is among them, and may order again. */
export function forgetLostCalcOrder(login: string): void {
  const key = orderKey(login);
  if (orderRun(key)?.state === 'running' || readSession(key) === null) return;
  writeSession(key, null);
  forgetFailedOrder(key);
}
