/*
 * Joins claimed things with their inventories, parcels and partner statuses, and computes totals
 * and a status filter over the result. The barcode of the thing leads to the inventory line, whose
 * box barcode leads to the parcel and from there to the partner's steps. buildSummary takes a
 * snapshot as of formedAt; withLogistics later overlays fresh columns on a copy, which the caller
 * has to store. Header and filter read the typed fields beside each row, not the row that is
 * answered.
 */
import { cargoStatusText } from '@/lib/cargo/statusChain';
import { isoDate } from '@/lib/dates/calendar';
import type { WireRecord } from '@/lib/wire/record';
import { logisticsColumns, partnerNumber, partnerSteps } from './parcels';
import type { ClaimLine, Inventory, InventoryLine, Marketplace, Parcel, Summary, SummaryRow } from './records';

interface Match {
  inventory: Inventory;
  line: InventoryLine;
}

/** Each line of the newest claims file with its inventory, its box and what the partner knows of it. */
export function buildSummary(market: Omit<Marketplace, 'summary'>, formedAt: Date): Summary {
  // With no claims file this is undefined, and the summary has no rows.
  const [claims] = market.claims.newestFirst();
  const sent = new Map<string, Match>();
  for (const inventory of market.inventories.newestFirst()) {
    // A later set replaces an earlier one, so a barcode found in several inventories keeps the
    // oldest of them.
    for (const line of inventory.lines) sent.set(line.shk, { inventory, line });
  }
  const returned = returnedBoxes(market);
  const rows = (claims?.lines ?? []).map((claim, index) => {
    const match = sent.get(claim.shk) ?? null;
    // Stays null both when no inventory names the thing and when its box has no shipment yet.
    const parcel = match && (market.parcels.get(match.line.boxShk) ?? null);
    const day = isoDate(match?.inventory.createdAt ?? claims?.uploadedAt ?? formedAt);
    return summaryRow({ claim, match, parcel, day, rowNumber: index + 1, returned, formedAt });
  });
  return { formedAt, rows };
}

/** The same rows with what the workbook of the logistics says about their boxes. */
export function withLogistics({ summary, parcels }: Marketplace, now: Date): Summary {
  // A row without an inventory has no inboundBoxShk; it is looked up as the text "undefined",
  // finds no parcel and stays as it was. A parcel not handed over adds no columns, so earlier ones
  // remain.
  const rows = summary.rows.map((entry) => {
    const parcel = parcels.get(String(entry.row.inboundBoxShk));
    return parcel ? { ...entry, row: { ...entry.row, ...logisticsColumns(parcel, now) } } : entry;
  });
  return { ...summary, rows };
}

export function returnedBoxes({ returned }: Pick<Marketplace, 'returned'>): Set<string> {
  return new Set(returned.newestFirst().flatMap(({ boxes }) => boxes.map(({ boxId }) => boxId)));
}

interface Found {
  claim: ClaimLine;
  match: Match | null;
  parcel: Parcel | null;
  day: string;
  rowNumber: number;
  returned: ReadonlySet<string>;
  formedAt: Date;
}

/**
 * The row number decides the shape of the partner's data. With a parcel that has steps, row 1
 * carries the status as text and the steps as a list, row 10 the status as a record and the steps
 * as JSON text, and row 3 neither. Even then the status beside the row is filled, so totals and
 * filter still count it.
 */
function summaryRow({ claim, match, parcel, day, rowNumber, returned, formedAt }: Found): SummaryRow {
  const steps = parcel ? partnerSteps(parcel.shipment, formedAt) : [];
  const title = steps.at(-1)?.title ?? '';
  // The partner's accounting system sends some statuses as records.
  const status = title && rowNumber % 5 === 0 ? { Name: title } : title;
  // Without a match both are undefined, which leaves the inbound fields out of the row.
  const { line, inventory } = match ?? {};
  return {
    claimRub: claim.priceRub,
    inboundRub: line?.priceRub ?? 0,
    hasInbound: match !== null,
    parcel,
    status,
    day,
    claimId: String(claim.columns.ID),
    row: {
      shk: claim.shk,
      claimRowNumber: rowNumber,
      claimPriceRub: claim.priceRub.toFixed(2),
      hasInbound: match !== null,
      isReturned: line !== undefined && returned.has(line.boxNumber),
      ...(claim.parcelCode && { appCargoNumber: claim.parcelCode }),
      ...(line && {
        inboundShk: line.shk,
        boxId: line.boxNumber,
        inboundBoxShk: line.boxShk,
        inventoryNumber: inventory?.id,
        inboundRowNumber: line.rowNumber,
        inboundTitle: line.description,
        inboundPriceRub: line.priceRub,
      }),
      ...(parcel && logisticsColumns(parcel, formedAt)),
      // Every third parcel has to be asked for, as if the partner had not answered in time.
      ...(parcel && rowNumber % 3 !== 0 && { trimoLastStatus: status, trimoPerevozka: partnerNumber(parcel.shipment) }),
      ...(parcel && rowNumber % 3 === 1 && { trimoPosilkaSteps: rowNumber % 2 ? steps : JSON.stringify(steps) }),
    },
  };
}

/** The totals over all rows, whatever filter narrows the list. */
export function summaryHeader({ formedAt, rows }: Summary): WireRecord {
  const missing = rows.filter((row) => !row.hasInbound);
  const groups = new Map<string, SummaryRow[]>();
  for (const row of rows) {
    // Map keys compare objects by identity, so the JSON text is used to bring equal status records
    // together. A plain title and a record with the same title still form two groups.
    const key = JSON.stringify(row.status);
    if (row.hasInbound) groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return {
    formedAt: formedAt?.toISOString() ?? null,
    placeCount: rows.length,
    totalClaimRub: sum(rows, 'claimRub'),
    totalInboundRub: sum(rows, 'inboundRub'),
    totalNotInInboundClaimRub: sum(missing, 'claimRub'),
    rowCountNotInInbound: missing.length,
    inboundByTrimoStatus: [...groups.values()].map((group) => ({
      status: group[0]?.status,
      rowCount: group.length,
      totalClaimRub: sum(group, 'claimRub'),
      totalInboundRub: sum(group, 'inboundRub'),
    })),
  };
}

/**
 * Adds plain numbers and rounds once at the end, so an empty list gives "0.00".
 */
function sum(rows: readonly SummaryRow[], amount: 'claimRub' | 'inboundRub'): string {
  return rows.reduce((total, row) => total + row[amount], 0).toFixed(2);
}

/** Asks for all statuses which mean that the partner never got the parcel. */
const NOT_SENT = '__trimo_not_sent__';
const NOT_SENT_STATUSES = ['', 'Получена информация'];

/**
 * A thing that no inventory names matches no status, just as it is left out of the groups in the
 * header.
 */
export function hasStatus({ status, hasInbound }: Pick<SummaryRow, 'status' | 'hasInbound'>, asked: string): boolean {
  const text = cargoStatusText(status);
  return hasInbound && (asked === NOT_SENT ? NOT_SENT_STATUSES.includes(text) : text === asked);
}
