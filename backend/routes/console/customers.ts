/*
 * Answers the console's company search by handing the typed text and the customers' names to
 * findCompanies, then cutting the list to length.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import { findCompanies } from '../../sample/companySearch';
import type { Sample } from '../../sample/sample';

export default function customerRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-customers-search', (c) => {
    const found = findCompanies(sample.customers, ({ customer_name }) => customer_name, c.req.query('q'));
    // A missing, zero or non-numeric limit becomes 500.
    return c.json({ customers: found.slice(0, Number(c.req.query('limit')) || 500) });
  });

  return routes;
}
