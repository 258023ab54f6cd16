import { Hono } from 'hono';
import { readTexts, signedIn } from '../access';
import { readBody } from '../request';
import { COMPANIES } from '../sample/companies';
import type { Sample } from '../sample/sample';

const { yantar, mebel, tkach, apteka } = COMPANIES;

/** Companies without an entry have told no schedule; a missing value means the usual one. */
const SCHEDULES = [
  { ...named(yantar), days_of_week: [1, 2, 3, 4, 5, 6], work_start: '10:00', work_end: '19:00' },
  { ...named(mebel), days_of_week: [1, 2, 3, 4, 5], work_start: '09:00', work_end: '18:00' },
  { ...named(tkach), days_of_week: [2, 4], work_start: '8:30', work_end: '13:00' },
  { ...named(apteka), days_of_week: null, work_start: null, work_end: '17:00' },
];

function named({ inn, name }: { inn: string; name: string }) {
  return { inn, customer_name: name };
}

export default function workScheduleRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/customer-work-schedules', async (c) => {
    const body = await readBody(c);
    signedIn(sample, body);
    const inns = new Set(readTexts(body.inns));
    return c.json({ items: SCHEDULES.filter((schedule) => inns.has(schedule.inn)) });
  });

  return routes;
}
