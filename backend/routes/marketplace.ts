/*
 * Answers the reading side of the `/wb` section: tab lists, the lines behind one group, partner
 * steps of a shipment or parcel, and file exports. A request passes the permission check, is
 * narrowed by the find functions, turned into wire rows by the row builders, and then cut to a
 * page or written to a file. All of it works on the one `marketplace` of the sample, which the
 * handlers added at the end by `addChanges` modify, so the next read shows their effect.
 */
import { Hono } from 'hono';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { asText, type WireRecord } from '@/lib/wire/record';
import { requirePermission, signedInByHeaders } from '../access';
import { ApiError } from '../request';
import { partnerNumber, partnerSteps } from '../sample/marketplace/parcels';
import type { Marketplace } from '../sample/marketplace/records';
import { claimsRow, inventoryLine, inventoryRow, returnedRow, sentBoxes } from '../sample/marketplace/rows';
import { returnedBoxes, summaryHeader } from '../sample/marketplace/summary';
import type { Sample } from '../sample/sample';
import { addChanges } from './marketplace/changes';
import { csvOf, exportedRows, workbookOf } from './marketplace/exports';
import { findClaims, findInventories, findReturned, findSummary, pageOf, type Query } from './marketplace/lists';

type Block = 'inbound' | 'returned' | 'claims' | 'summary';

/** What the tabs list. */
const LISTS: Record<Block, (market: Marketplace, query: Query) => WireRecord[]> = {
  inbound: (market, query) => findInventories(market, query).map(({ group }) => inventoryRow(group)),
  returned: (market, query) => {
    // Built once per request rather than once per group, since the same boxes serve every row.
    const sent = sentBoxes(market);
    return findReturned(market, query).map(({ group }) => returnedRow(group, sent));
  },
  claims: (market, query) => {
    // Taken from all revisions before the filters apply. Were it taken from the found ones, a
    // search that hides the newest revision would mark an older one as active.
    const [active] = market.claims.newestFirst();
    return findClaims(market, query).map(({ group }) => claimsRow(group, group === active));
  },
  summary: (market, query) => findSummary(market, query).map(({ row }) => row),
};

/** The lines of one group. */
const LINES: Record<'inbound' | 'returned' | 'claims', (market: Marketplace, query: Query) => WireRecord[]> = {
  inbound: (market, query) => {
    const returned = returnedBoxes(market);
    return findInventories(market, query).flatMap(({ group, lines }) =>
      lines.map((line) => inventoryLine(group, line, returned)),
    );
  },
  // Both `gDoc` and `gBatch` have to be sent: a missing one is undefined and equals no text, so no
  // lines come back.
  returned: (market, { gDoc, gBatch, ...query }) =>
    findReturned(market, query)
      .filter(({ group }) => asText(group.documentNumber) === gDoc && asText(group.batchId) === gBatch)
      .flatMap(({ lines }) => lines),
  claims: (market, { revisionId, ...query }) =>
    findClaims(market, query)
      .filter(({ group }) => String(group.id) === revisionId)
      .flatMap(({ lines }) => lines.map(({ columns }) => ({ shk: columns.ШК, allColumns: columns }))),
};

export default function marketplaceRoutes(sample: Sample): Hono {
  const { marketplace } = sample;
  const routes = new Hono();

  // Has to be registered before the routes, because Hono runs handlers in the order of
  // registration. It covers every method, so the changes pass it as well, ahead of their own
  // check.
  routes.use('/wb/*', async (c, next) => {
    requirePermission(signedInByHeaders(sample, c), 'wb', 'wb_admin', 'cms_access');
    await next();
  });

  for (const block of ['inbound', 'returned', 'claims'] as const) {
    routes.get(`/wb/${block}`, (c) => {
      const query = c.req.query();
      const rows = (query.view === 'summary' ? LISTS : LINES)[block](marketplace, query);
      // A limit in the address wins over 15000, as the query is spread last. With `limit=0` or an
      // unreadable one, `pageOf` falls back to 50, not to 15000.
      return c.json(pageOf(rows, { limit: '15000', ...query }));
    });
  }

  routes.get('/wb/summary', (c) => {
    const query = c.req.query();
    return c.json({
      ...pageOf(LISTS.summary(marketplace, query), query),
      summaryHeader: summaryHeader(marketplace.summary),
    });
  });

  routes.get('/wb/trimo-getapi', (c) => {
    const { kind, number, code, refresh } = c.req.query();
    const now = sample.clock();
    if (kind === 'perevozka') {
      const shipment = sample.shipments.find((entry) => cargoNumberKey(entry.number) === cargoNumberKey(number));
      return c.json({ steps: shipment ? partnerSteps(shipment, now) : [] });
    }
    if (!code) throw new ApiError(400, 'Не указан код посылки');
    const { rows, formedAt } = marketplace.summary;
    // Either barcode finds the parcel. An unknown code is no error: it gets empty texts and no
    // steps.
    const parcel = rows.find(({ row }) => row.inboundBoxShk === code || row.shk === code)?.parcel;
    // Without being told to ask again, the back end repeats what the partner said last.
    const posilkaSteps = parcel ? partnerSteps(parcel.shipment, refresh === '1' ? now : (formedAt ?? now)) : [];
    return c.json({
      lastStatus: posilkaSteps.at(-1)?.title ?? '',
      perevozka: parcel ? partnerNumber(parcel.shipment) : '',
      posilkaSteps,
    });
  });

  routes.get('/wb/export', async (c) => {
    const { block = '', format, ...query } = c.req.query();
    // Own keys only, so that an inherited name such as `toString` is refused too. The cast to
    // `Block` below relies on this check.
    if (!Object.hasOwn(LISTS, block)) throw new ApiError(400, 'Неизвестный раздел');
    // `view` is set last so that the address cannot change it; without it `findInventories` would
    // want one exact number. No `pageOf` here: the file holds every found row, whatever page the
    // screen shows.
    const table = exportedRows(LISTS[block as Block](marketplace, { ...query, view: 'summary' }));
    return format === 'xlsx' ? c.body(await workbookOf(table)) : c.body(csvOf(table));
  });

  addChanges(routes, sample);
  return routes;
}
