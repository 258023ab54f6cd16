/*
 * Handles what changes the marketplace section: imports of workbooks, boxes entered by hand,
 * deletions, and clearing or rebuilding the summary. Each request passes the check registered
 * first; uploads then go through `takeFile`, which refuses unfit files before any callback touches
 * the data. The stores and the summary in `sample.marketplace` are modified in place and shared
 * with the lists. Imports of inventories, returns and claims leave the summary as it stands until
 * a refresh builds it again.
 */
import type { Context, Hono } from 'hono';
import { asText, type WireRecord } from '@/lib/wire/record';
import { requirePermission, signedInByHeaders } from '../../access';
import { ApiError, readBody } from '../../request';
import { revisionOf } from '../../sample/marketplace/claims';
import { inventoryOf } from '../../sample/marketplace/inventories';
import type { Marketplace, ReturnedBox, ReturnedGroup } from '../../sample/marketplace/records';
import { boxesOf } from '../../sample/marketplace/returned';
import { buildSummary, withLogistics } from '../../sample/marketplace/summary';
import type { Sample } from '../../sample/sample';

/** No gateway lets more through. */
const MAX_UPLOAD = 4.5 * 1024 * 1024;
/**
 * An HTML page, unlike the JSON of the other errors, so a client cannot count on parsing the body
 * of a 413.
 */
const TOO_LARGE = '<!doctype html><title>413</title><h1>413 Request Entity Too Large</h1>';

interface Upload {
  file: File;
  /** Records that are there already are replaced, too. */
  replaces: boolean;
  now: Date;
}

/** The workbooks are not read: each brings a group named after the number in its file name, larger for a larger file. */
const IMPORTS: Record<string, (market: Marketplace, upload: Upload) => void> = {
  inbound: ({ inventories }, { file, replaces, now }) => {
    // The first digits in the name become the id: "opis 123.xlsx" gives "123". A name without
    // digits takes the next free id instead.
    const id = numberIn(file) || String(inventories.nextId());
    // A known inventory stays untouched unless the upload replaces, though the answer is the same
    // in both cases.
    if (replaces || !inventories.find(id)) inventories.save(inventoryOf(id, now, linesIn(file)));
  },
  returned: (market, { file, replaces, now }) => {
    const documentNumber = `ВГ-${numberIn(file) || market.returned.nextId()}`;
    const known = findGroup(market, documentNumber, '');
    if (known && !replaces) return;
    // A replaced group keeps its id, and its boxes are made anew under that id.
    const id = known?.id ?? market.returned.nextId();
    // Skips the first inventory and takes the second in newest-first order. With fewer than two
    // inventories, the group is saved without boxes.
    const [, sent] = market.inventories.newestFirst();
    const boxes = boxesOf(
      (sent?.lines ?? []).slice(0, linesIn(file)).map(({ boxNumber }) => boxNumber),
      id,
    );
    market.returned.save({ id, documentNumber, batchId: null, uploadedAt: now, boxes });
  },
  claims: ({ claims, inventories }, { file, now }) => {
    // At most one line from each inventory, so a revision never has more lines than there are
    // inventories, however large the file is. Each upload adds a revision; `replaces` plays no
    // part here.
    const lines = inventories.newestFirst().flatMap((inventory) => inventory.lines.slice(0, 1));
    claims.save(revisionOf(claims.nextId(), file.name, now, lines.slice(0, linesIn(file))));
  },
};

const numberIn = ({ name }: File): string => /\d+/.exec(name)?.[0] ?? '';
/**
 * Gives 8 to 47 lines: a file of 100 bytes has 8 + 100 % 40 = 28.
 */
const linesIn = ({ size }: File): number => 8 + (size % 40);

export function addChanges(routes: Hono, sample: Sample): void {
  const { marketplace } = sample;

  // Registered ahead of the POST routes below, since it guards only what comes after it.
  routes.post('/wb/*', async (c, next) => {
    // Whoever may read may also have the summary put together.
    if (!c.req.path.endsWith('/summary/refresh')) {
      requirePermission(signedInByHeaders(sample, c), 'cms_access', 'wb_admin');
    }
    await next();
  });

  for (const [block, add] of Object.entries(IMPORTS)) {
    routes.post(`/wb/${block}/import`, (c) =>
      takeFile(c, (file, replaces) => {
        add(marketplace, { file, replaces, now: sample.clock() });
        return { ok: true, summaryRebuildAsync: true };
      }),
    );
  }

  routes.post('/wb/logistics-import', (c) =>
    takeFile(c, () => {
      // Setting a key that the map already has keeps its place, so the loop ends after one pass.
      // It has to come before `withLogistics`, which receives the market with the parcels already
      // marked.
      for (const [box, parcel] of marketplace.parcels) marketplace.parcels.set(box, { ...parcel, isHandedOver: true });
      marketplace.summary = withLogistics(marketplace, sample.clock());
      return { ok: true };
    }),
  );

  routes.post('/wb/returned/manual', async (c) => {
    const body = await readBody(c);
    const boxId = asText(body.boxId);
    if (!boxId) throw new ApiError(400, 'Укажите ID короба');
    const documentNumber = asText(body.documentNumber) || null;
    const box: ReturnedBox = {
      boxId,
      cargoNumber: asText(body.cargoNumber),
      description: asText(body.description),
      amountRub: typeof body.amountRub === 'number' ? body.amountRub : null,
    };
    // Boxes without a document number share the group that has neither number nor batch.
    const group = findGroup(marketplace, documentNumber ?? '', '');
    // Saves the whole group again with the present time. A box entered twice replaces its earlier
    // entry and moves to the end: A, B and again A leave B, A.
    marketplace.returned.save({
      id: group?.id ?? marketplace.returned.nextId(),
      documentNumber,
      batchId: null,
      uploadedAt: sample.clock(),
      boxes: [...(group?.boxes ?? []).filter((known) => known.boxId !== boxId), box],
    });
    return c.json({ ok: true });
  });

  routes.post('/wb/inbound/delete-inventory', async (c) => {
    const { inventoryNumber } = await readBody(c);
    if (!marketplace.inventories.find(inventoryNumber)) throw new ApiError(404, 'Ведомость не найдена');
    marketplace.inventories.remove(inventoryNumber);
    return c.json({ ok: true });
  });

  routes.post('/wb/returned/delete-group', async (c) => {
    const { documentNumber, batchId } = await readBody(c);
    // Number and batch together name the group, as one number may occur with several batches.
    const group = findGroup(marketplace, asText(documentNumber), asText(batchId));
    if (!group) throw new ApiError(404, 'Группа возврата не найдена');
    marketplace.returned.remove(group.id);
    return c.json({ ok: true });
  });

  routes.post('/wb/claims/delete-revision', async (c) => {
    const { revisionId } = await readBody(c);
    if (!marketplace.claims.find(revisionId)) throw new ApiError(404, 'Ревизия не найдена');
    marketplace.claims.remove(revisionId);
    return c.json({ ok: true });
  });

  routes.post('/wb/summary/clear', (c) => {
    // With `formedAt` null, nothing counts as formed until the next refresh or logistics import
    // assigns a new summary.
    marketplace.summary = { formedAt: null, rows: [] };
    return c.json({ ok: true });
  });

  routes.post('/wb/summary/refresh', (c) => {
    marketplace.summary = buildSummary(marketplace, sample.clock());
    return c.json({ ok: true });
  });
}

/**
 * Compares as texts, so callers pass '' for a missing number or batch. Of several matching groups
 * the first in newest-first order is taken.
 */
function findGroup({ returned }: Marketplace, document: string, batch: string): ReturnedGroup | undefined {
  return returned
    .newestFirst()
    .find(({ documentNumber, batchId }) => asText(documentNumber) === document && asText(batchId) === batch);
}

/**
 * Runs `take` only after all checks, so a refused upload changes nothing. Only the mode `upsert`
 * replaces existing records.
 */
async function takeFile(c: Context, take: (file: File, replaces: boolean) => WireRecord): Promise<Response> {
  const { file, mode } = await c.req.parseBody();
  // A form field may also arrive as plain text, or not at all; both end here.
  if (!(file instanceof File)) throw new ApiError(400, 'Выберите файл');
  // The limit is 4,718,592 bytes, and a file of exactly that size still passes.
  if (file.size > MAX_UPLOAD) return c.html(TOO_LARGE, 413);
  // A file name beginning with this word brings up the answer for a workbook with a missing
  // column, as contents are not read.
  if (file.name.toLowerCase().startsWith('ошибка')) {
    return c.json({ error: 'В файле нет колонки «Номер короба»', request_id: crypto.randomUUID() }, 422);
  }
  return c.json(take(file, mode === 'upsert'));
}
