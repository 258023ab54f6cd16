import { type Context, Hono } from 'hono';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { sortBy } from '@/lib/lists/sorting';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { DAY, inPeriod, requirePermission, signedInByHeaders } from '../access';
import { ApiError } from '../request';
import { dayText } from '../sample/calendar';
import { partnerNumber, partnerSteps } from '../sample/marketplace/parcels';
import { claimsRow, inventoryLine, inventoryRow, returnedRow, sentBoxes } from '../sample/marketplace/rows';
import { hasStatus, returnedBoxes, summaryHeader } from '../sample/marketplace/summary';
import type { Sample } from '../sample/sample';

export default function marketplaceRoutes(sample: Sample): Hono {
  const { marketplace } = sample;
  const routes = new Hono();

  routes.use('/wb/*', async (c, next) => {
    requirePermission(signedInByHeaders(sample, c), 'wb', 'wb_admin', 'cms_access');
    await next();
  });

  routes.get('/wb/inbound', (c) => {
    const filter = readFilter(c);
    const number = asText(c.req.query('inventoryNumber'));
    const isList = c.req.query('view') === 'summary';
    const found = marketplace.inventories.newestFirst().flatMap((inventory) => {
      const isAsked = isList ? inventory.id.includes(number) : inventory.id === number;
      if (!isAsked || !filter.holdsDay(inventory.createdAt)) return [];
      const lines = inventory.lines.filter((line) =>
        filter.holds(line.boxNumber, [inventory.id, ...Object.values(line)]),
      );
      return lines.length > 0 ? { inventory, lines } : [];
    });
    if (isList)
      return c.json(
        pageOf(
          c,
          found.map(({ inventory }) => inventoryRow(inventory)),
        ),
      );
    const returned = returnedBoxes(marketplace);
    const lines = found.flatMap(({ inventory, lines }) =>
      lines.map((line) => inventoryLine(inventory, line, returned)),
    );
    return c.json(pageOf(c, lines));
  });

  routes.get('/wb/returned', (c) => {
    const filter = readFilter(c);
    const sent = sentBoxes(marketplace);
    const found = marketplace.returned.newestFirst().flatMap((group) => {
      if (!filter.holdsDay(group.uploadedAt)) return [];
      const lines = group.boxes
        .map(({ boxId }) => ({ boxId, ...sent.get(boxId) }))
        .filter((line) => filter.holds(line.boxId, [group.documentNumber, ...Object.values(line)]));
      return lines.length > 0 ? { group, lines } : [];
    });
    if (c.req.query('view') === 'summary')
      return c.json(
        pageOf(
          c,
          found.map(({ group }) => returnedRow(group, sent)),
        ),
      );
    const document = asText(c.req.query('gDoc'));
    const batch = asText(c.req.query('gBatch'));
    const asked = found.find(
      ({ group }) => asText(group.documentNumber) === document && asText(group.batchId) === batch,
    );
    return c.json({ items: asked?.lines ?? [] });
  });

  routes.get('/wb/claims', (c) => {
    const filter = readFilter(c);
    const boxes = new Map<string, string>();
    if (filter.boxId) {
      for (const { lines } of marketplace.inventories.newestFirst()) {
        for (const line of lines) boxes.set(line.shk, line.boxNumber);
      }
    }
    const revisions = marketplace.claims.newestFirst();
    const found = revisions.flatMap((revision) => {
      if (!filter.holdsDay(revision.uploadedAt)) return [];
      const lines = revision.lines.filter((line) =>
        filter.holds(boxes.get(line.shk) ?? '', [revision.sourceFilename, ...Object.values(line.columns)]),
      );
      return lines.length > 0 ? { revision, lines } : [];
    });
    if (c.req.query('view') === 'summary') {
      return c.json(
        pageOf(
          c,
          found.map(({ revision }) => claimsRow(revision, revision === revisions[0])),
        ),
      );
    }
    const asked = found.find(({ revision }) => String(revision.id) === c.req.query('revisionId'));
    return c.json({ items: asked?.lines.map(({ columns }) => ({ shk: columns.ШК, allColumns: columns })) ?? [] });
  });

  routes.get('/wb/summary', (c) => {
    const filter = readFilter(c);
    const { summary } = marketplace;
    const claim = asText(c.req.query('claimNumber'));
    const status = asText(c.req.query('filterLogisticsStatus'));
    const rows = summary.rows.filter(
      (entry) =>
        (c.req.query('onlyNotInInbound') !== 'true' || !entry.hasInbound) &&
        (!status || hasStatus(entry, status)) &&
        (!claim || entry.claimId.includes(claim) || String(entry.row.claimRowNumber) === claim) &&
        filter.holdsDay(entry.day) &&
        filter.holds(asText(entry.row.boxId), Object.values(entry.row)),
    );
    return c.json({
      ...pageOf(
        c,
        rows.map(({ row }) => row),
      ),
      summaryHeader: summaryHeader(summary),
    });
  });

  routes.get('/wb/trimo-getapi', (c) => {
    const now = sample.clock();
    if (c.req.query('kind') === 'perevozka') {
      const number = cargoNumberKey(c.req.query('number'));
      const shipment = sample.shipments.find((entry) => cargoNumberKey(entry.number) === number);
      return c.json({ steps: shipment ? partnerSteps(shipment, now) : [] });
    }
    const code = asText(c.req.query('code'));
    if (!code) throw new ApiError(400, 'Не указан код посылки');
    const { rows, formedAt } = marketplace.summary;
    const parcel = rows.find(({ row }) => row.inboundBoxShk === code || row.shk === code)?.parcel;
    // Without being asked to look again, the partner's last answer holds.
    const steps = parcel
      ? partnerSteps(parcel.shipment, c.req.query('refresh') === '1' || !formedAt ? now : formedAt)
      : [];
    return c.json({
      lastStatus: steps.at(-1)?.title ?? '',
      perevozka: parcel ? partnerNumber(parcel.shipment) : '',
      posilkaSteps: steps,
    });
  });

  return routes;
}

/** What every list of the section can be narrowed by. */
function readFilter(c: Context) {
  const from = asText(c.req.query('dateFrom'));
  const to = asText(c.req.query('dateTo'));
  const period = { from: DAY.test(from) ? from : '', to: DAY.test(to) ? to : '9999' };
  const boxId = asText(c.req.query('boxId')).toLowerCase();
  const search = asText(c.req.query('q')).toLowerCase();
  return {
    boxId,
    holdsDay: (day: Date | string) => inPeriod(typeof day === 'string' ? day : dayText(day), period),
    holds: (box: string, values: readonly unknown[]) =>
      box.toLowerCase().includes(boxId) &&
      (!search || values.some((value) => asText(value).toLowerCase().includes(search))),
  };
}

/** The asked page in the asked order. */
function pageOf(c: Context, rows: readonly WireRecord[]): { items: WireRecord[]; total: number } {
  const limit = Number(c.req.query('limit')) || 50;
  const start = (Math.max(1, Number(c.req.query('page')) || 1) - 1) * limit;
  const column = c.req.query('sortBy');
  const sorted = column ? sortBy(rows, sortKey(column), c.req.query('sortDir') === 'desc' ? 'desc' : 'asc') : rows;
  return { items: sorted.slice(start, start + limit), total: rows.length };
}

const sortKey = (column: string) => (row: WireRecord) => {
  const value = row[column];
  return typeof value === 'number' ? value : (readPlainNumber(value) ?? asText(value));
};
