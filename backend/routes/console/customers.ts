import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import type { Sample } from '../../sample/sample';

export default function customerRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-customers-search', (c) => {
    const text = (c.req.query('q') ?? '').trim().toLowerCase();
    const found = sample.customers.filter(
      ({ inn, customer_name }) => inn.includes(text) || customer_name.toLowerCase().includes(text),
    );
    return c.json({ customers: found.slice(0, Number(c.req.query('limit')) || 500) });
  });

  return routes;
}
