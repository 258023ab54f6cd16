/*
 * Lets the console read and drive the backfill of the document cache. Both routes go through one
 * accessor, so what a POST changes shows in the next GET, and the POST itself answers with the
 * resulting status.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { createDocumentCache } from '../../sample/documentCache';
import { once } from '../../sample/once';
import type { Sample } from '../../sample/sample';

export default function documentCacheRoutes({ now }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const cache = once(() => createDocumentCache(now));

  routes.get('/admin-document-cache-backfill', (c) => c.json(cache().status()));

  routes.post('/admin-document-cache-backfill', async (c) => {
    const { action, historyDays, stepDays, maxSteps } = await readBody(c);
    if (action !== 'reset' && action !== 'step' && action !== 'reset_and_run') {
      throw new ApiError(400, 'Неизвестное действие');
    }
    if (action !== 'step') cache().reset(within(historyDays, 30, 730));
    // For reset_and_run both conditions hold, so the reset comes first and the steps then work on
    // the emptied state.
    if (action !== 'reset') {
      for (let step = 0; step < within(maxSteps, 1, 20); step += 1) cache().step(within(stepDays, 7, 90));
    }
    return c.json(cache().status());
  });

  return routes;
}

function within(value: unknown, least: number, most: number): number {
  // Negating the range also refuses NaN, for which both comparisons are false.
  if (typeof value !== 'number' || !(value >= least && value <= most)) throw new ApiError(400, 'Неверные параметры');
  return value;
}
