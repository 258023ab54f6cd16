/*
 * Gives signed-in users the work schedules of the companies whose tax numbers they send. A company
 * without an entry is left out, so the answer can be shorter than the question.
 */
import { Hono } from 'hono';
import { textsOf } from '@/lib/wire/record';
import { signedIn } from '../access';
import { readBody } from '../request';
import type { Sample } from '../sample/sample';

/** Companies without an entry have told no schedule. */
export default function workScheduleRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/customer-work-schedules', async (c) => {
    const body = await readBody(c);
    signedIn(sample, body);
    const schedules = textsOf(body.inns).map((inn) => sample.workSchedules.find(inn));
    return c.json({ items: schedules.filter(Boolean) });
  });

  return routes;
}
