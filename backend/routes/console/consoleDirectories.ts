import { type Context, Hono } from 'hono';
import { ACCOUNTING_SERVICE_ORIGIN } from '@/lib/settings';
import type { WireRecord } from '@/lib/wire/record';
import { type ConsoleEnv, requireSuperAdmin } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { findCompanies } from '../../sample/companySearch';
import type { Sample } from '../../sample/sample';

/** What the accounting system keeps and the back end only copies. */
export default function directoryRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-suppliers-search', (c) => {
    const found = findCompanies(sample.suppliers, ({ supplier_name }) => supplier_name, c.req.query('q'));
    return c.json({ suppliers: found.slice(0, Number(c.req.query('limit')) || 500) });
  });

  routes.get('/pvz', (c) => c.json({ pvz: sample.pickupPoints }));

  routes.post('/admin-refresh-customers-cache', async (c) => {
    requireSuperAdmin(c);
    const { dryRun } = await readBody(c);
    return c.json({ ...calledBy('Getcustomers'), customers_count: sample.customers.length, dry_run: dryRun === true });
  });

  routes.post('/admin-refresh-suppliers-cache', (c) => {
    requireSuperAdmin(c);
    return c.json({ ...calledBy('GETALLKontragents'), suppliers_count: sample.suppliers.length });
  });

  // Where only the address is told, the credential stands in it.
  routes.post('/admin-refresh-tariffs-cache', (c) =>
    c.json({ upstream_url: calledBy('GETTarifs').upstream_url, tariffs_count: sample.papers.tariffs.length }),
  );

  // The accounting system is slow with acts: every other time it gives up.
  let askedForActs = 0;
  routes.post('/admin-refresh-sverki-cache', (c: Context<ConsoleEnv>) => {
    askedForActs += 1;
    if (askedForActs % 2 === 1) throw new ApiError(502, '1С не ответила за 60 секунд');
    return c.json({ ...calledBy('GETsverki'), sverki_count: sample.papers.sverki.length });
  });

  routes.post('/admin-refresh-dogovors-cache', (c) =>
    c.json({ ...calledBy('GETdogovors'), dogovors_count: sample.papers.dogovors.length }),
  );

  routes.post('/admin-refresh-pvz-cache', (c) => c.json({ pvz_count: sample.pickupPoints.length }));

  return routes;
}

/** How the back end reached the accounting system, with the invented credentials that a careless one would tell. */
function calledBy(method: string): WireRecord {
  const url = `${ACCOUNTING_SERVICE_ORIGIN}/workbase/hs/DeliveryWebService/GETAPI?metod=${method}`;
  return {
    upstream_url: url.replace('://', '://exchange:invented-secret@'),
    upstream_curl: [
      `curl --location "${url}"`,
      '--header "Auth: Basic exchange:invented-secret"',
      '--header "Authorization: Basic aW52ZW50ZWQ6c2VjcmV0"',
    ].join(' '),
  };
}
