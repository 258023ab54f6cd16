import { Hono } from 'hono';
import { asText } from '@/lib/wire/record';
import { companyScope, inPeriod, inScope, readPeriod } from '../access';
import { readBody } from '../request';
import type { Sample } from '../sample/sample';

export default function documentRoutes(sample: Sample): Hono {
  const routes = new Hono();

  routes.post('/invoices', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const number = asText(body.invoiceNumber);
    const rows = sample.invoices
      .filter((invoice) => inScope(scope, invoice.customer) && inPeriod(invoice.day, period))
      .filter((invoice) => !number || invoice.number === number)
      .filter(({ state }) => body.unpaidOnly !== true || state === 'Не оплачен' || state === 'Оплачен частично');
    return c.json({ Invoices: rows.map((invoice) => invoice.row) });
  });

  routes.post('/acts', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const rows = sample.acts.filter((act) => inScope(scope, act.customer) && inPeriod(act.day, period));
    return c.json({ Acts: rows.map((act) => act.row) });
  });

  routes.post('/orders', async (c) => {
    const body = await readBody(c);
    const scope = companyScope(sample, body);
    const period = readPeriod(body);
    const items = sample.orders
      .filter(({ customer, sender, day }) => inScope(scope, customer, sender) && inPeriod(day, period))
      .map((order) => order.row);
    return c.json(body.withMetadata === true ? { items, metadata: { total: items.length } } : items);
  });

  return routes;
}
