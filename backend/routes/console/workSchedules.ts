import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import { readTexts } from '../../access';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import type { Sample } from '../../sample/sample';

/** The hours set here are those by which the customers' deliveries are judged. */
export default function workScheduleDeskRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-work-schedule', (c) => {
    requireSuperAdmin(c);
    return c.json({ items: sample.workSchedules.newestFirst().reverse() });
  });

  routes.post('/admin-work-schedule', async (c) => {
    requireSuperAdmin(c);
    const { inn, inns, days_of_week, work_start, work_end } = await readBody(c);
    for (const one of inn === undefined ? readTexts(inns) : [asText(inn)]) {
      const customer = sample.customers.find((known) => known.inn === one);
      if (!customer) throw new ApiError(404, `Заказчик с ИНН ${one} не найден`);
      const { customer_name } = customer;
      const known = sample.workSchedules.find(one) ?? {
        id: one,
        inn: one,
        customer_name,
        work_start: null,
        work_end: null,
      };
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
