/*
 * Shows and sets payment terms of customers, for super administrators. The terms live in a map
 * keyed by inn, which is filled from the customer list on first use and then shared by both
 * routes. A POST applies the same change to every customer that namedCustomers finds for the body.
 */
import { Hono } from 'hono';
import { readNumber } from '@/lib/wire/numbers';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { namedCustomers } from '../../sample/customers';
import type { Sample } from '../../sample/sample';

interface Terms {
  inn: string;
  customer_name: string | null;
  days_to_pay: number;
  payment_weekdays: number[];
}

/** For every so many customers; the odd ones are older than today's choices. */
const PAST: readonly Pick<Terms, 'days_to_pay' | 'payment_weekdays'>[] = [
  { days_to_pay: 14, payment_weekdays: [] },
  { days_to_pay: 10, payment_weekdays: [2, 4] },
  { days_to_pay: 30, payment_weekdays: [5, 6, 7] },
  { days_to_pay: 0, payment_weekdays: [1] },
  { days_to_pay: 45, payment_weekdays: [] },
];

export default function paymentTermsRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  // Null until the first request needs it; later edits go into this same map and last as long as
  // the routes.
  let terms: Map<string, Terms> | null = null;
  const all = () => {
    terms ??= new Map(
      sample.customers
        .filter((_, place) => place % 9 === 0)
        .map(({ inn, customer_name }, place) => {
          // Here place counts the chosen customers only. Those at 0, 9, 18, 27 and 36 take the
          // five entries in turn, and the one at 45 starts again with the first.
          const past = PAST[place % PAST.length] ?? { days_to_pay: 14, payment_weekdays: [] };
          return [inn, { inn, customer_name, ...past }] as const;
        }),
    );
    return terms;
  };

  routes.get('/admin-payment-calendar', (c) => {
    requireSuperAdmin(c);
    return c.json({ items: [...all().values()] });
  });

  routes.post('/admin-payment-calendar', async (c) => {
    requireSuperAdmin(c);
    const body = await readBody(c);
    const { days_to_pay, payment_weekdays } = body;
    const days = readNumber(days_to_pay);
    // Null means no readable number came and the days stay as they are, while 0 is a valid term.
    if (days !== null && (days < 0 || days > 365)) throw new ApiError(400, 'Срок оплаты — от 0 до 365 дней');
    for (const { inn, customer_name } of namedCustomers(sample.customers, body)) {
      const known = all().get(inn) ?? { inn, customer_name, days_to_pay: 0, payment_weekdays: [] };
      // Only the parts that were sent replace the known ones. An empty list clears the weekdays, a
      // missing one keeps them.
      all().set(inn, {
        ...known,
        ...(days !== null && { days_to_pay: days }),
        ...(Array.isArray(payment_weekdays) && { payment_weekdays: payment_weekdays.map(Number) }),
      });
    }
    return c.json({ ok: true });
  });

  return routes;
}
