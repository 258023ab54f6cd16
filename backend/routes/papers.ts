/*
 * Serves the customers' tariffs, acts and contracts and takes their orders for new acts, all from
 * the sample it is given. The lists pass through `paperRows`, which narrows them to the companies
 * of the login or gives the console everything. Orders pass through `requireCompany`, which
 * settles the company before anything is read or saved.
 */
import { type Context, Hono } from 'hono';
import { asText, type WireRecord } from '@/lib/wire/record';
import { companyScope, DAY, inScope, signedInByHeaders } from '../access';
import { askedByConsole } from '../consoleToken';
import { ApiError, readBody } from '../request';
import { EDO_PARTNERS, type Papers } from '../sample/papers';
import type { Sample } from '../sample/sample';

export default function paperRoutes(sample: Sample): Hono {
  const routes = new Hono();

  // Each name serves three times: as the path, as the key in `sample.papers` and as the key of the
  // answer.
  for (const kind of ['tariffs', 'sverki', 'dogovors'] satisfies (keyof Papers)[]) {
    routes.get(`/${kind}`, (c) => c.json({ [kind]: paperRows(sample, kind, c) }));
  }

  routes.get('/sverki-requests', (c) => {
    const inn = requireCompany(sample, c, c.req.query('inn'));
    return c.json({ requests: sample.sverkaRequests.newestFirst().filter(({ customerInn }) => customerInn === inn) });
  });

  routes.post('/sverki-requests', async (c) => {
    const body = await readBody(c);
    const customerInn = requireCompany(sample, c, body.customerInn);
    const contract = asText(body.contract);
    const periodFrom = asText(body.periodFrom);
    const periodTo = asText(body.periodTo);
    if (!contract || !DAY.test(periodFrom) || !DAY.test(periodTo)) throw new ApiError(400, 'Укажите период и договор');
    // The login comes from the headers and the status is fixed here, so the body cannot set either
    // of them.
    const request = sample.sverkaRequests.save({
      id: sample.sverkaRequests.nextId(),
      login: signedInByHeaders(sample, c).login,
      customerInn,
      contract,
      periodFrom,
      periodTo,
      createdAt: sample.clock().toISOString(),
      status: 'pending',
    });
    return c.json({ request });
  });

  routes.get('/edo-counterparty-inns', (c) => c.json({ inns: EDO_PARTNERS.map((company) => company.inn) }));

  return routes;
}

/** The console sees the papers of all customers, and whose each of them is. */
function paperRows(sample: Sample, kind: keyof Papers, c: Context): WireRecord[] {
  const papers = sample.papers[kind];
  // The console has to be recognised first: it comes with a token instead of a login, and the
  // sign-in by headers below would turn it away.
  if (askedByConsole(sample, c)) return papers.map(({ customer, row }) => ({ ...row, customerInn: customer.inn }));
  const scope = companyScope(sample, { inn: c.req.query('inn') }, signedInByHeaders(sample, c));
  return papers.filter(({ customer }) => inScope(scope, customer)).map(({ row }) => row);
}

/** The tax number, if the login may act for that company. */
function requireCompany(sample: Sample, c: Context, value: unknown): string {
  const inn = asText(value);
  // Signing in comes before the check for a missing number, so a stranger learns nothing about the
  // input.
  const account = signedInByHeaders(sample, c);
  if (!inn) throw new ApiError(400, 'Не указан ИНН заказчика');
  // Called only because it throws for a company outside the login; its result is not needed.
  companyScope(sample, { inn }, account);
  return inn;
}
