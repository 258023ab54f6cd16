/*
 * Lists the stored work schedules and changes them for one or more customers in a single request,
 * both for super administrators. A change is laid over what is stored, so a field missing from the
 * request keeps its value.
 */
import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { readBody } from '../../request';
import { namedCustomers } from '../../sample/customers';
import type { Sample } from '../../sample/sample';

/** The hours set here are those by which the customers' deliveries are judged. */
export default function workScheduleDeskRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-work-schedule', (c) => {
    requireSuperAdmin(c);
    return c.json({ items: sample.workSchedules.oldestFirst() });
  });

  routes.post('/admin-work-schedule', async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const { days_of_week, work_start, work_end } = body;
    for (const { inn, customer_name } of namedCustomers(sample.customers, body)) {
      // A customer without a schedule starts with empty hours, filed under the INN.
      const known = sample.workSchedules.find(inn) ?? {
        id: inn,
        inn,
        customer_name,
        work_start: null,
        work_end: null,
      };
      // Later spreads win and a false one adds nothing: with 09:00 to 18:00 stored, a body with
      // work_start 10:00 alone leaves 10:00 to 18:00.
      sample.workSchedules.save({
        ...known,
        ...(Array.isArray(days_of_week) && { days_of_week: days_of_week.map(Number) }),
        ...(work_start !== undefined && { work_start: asText(work_start) }),
        ...(work_end !== undefined && { work_end: asText(work_end) }),
      });
    }
    return c.json({ ok: true });
  });

  return routes;
}
