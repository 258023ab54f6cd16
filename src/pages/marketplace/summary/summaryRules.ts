import { normalizeMarketplaceCargoNumber } from '@/lib/cargo/cargoNumber';
import { asText, type WireRecord } from '@/lib/wire/record';
import { WB_MIXED, wbOwnShipmentNumber } from '../parcel/parcelStatus';
import { isWbTrue, parseWbNumber } from '../wbFormat';
import type { WbSummaryHeader } from '../wbRecords';

/** Stands for every status which means that the partner never got the parcel. */
export const WB_NOT_SENT_FILTER = '__trimo_not_sent__';

export interface WbStatusTile {
  filterValue: string;
  label: string;
  rowCount: number;
  totalClaimRub: number;
  totalInboundRub: number;
}

function isNotSent(status: string): boolean {
  const text = status.toLowerCase();
  return (
    !text ||
    text === 'без статуса (trimo)' ||
    text.startsWith('не передава') ||
    text.includes('получена информация') ||
    text.replace(/\s/g, '') === 'полученаинформация'
  );
}

function tileLabel(status: string): string {
  return status.toLowerCase().includes('консолидац') ? 'не доставлено' : status;
}

/** The statuses at the partner, the dearest first. Two tiles may read alike and still filter by different statuses. */
export function wbStatusTiles({ inboundByTrimoStatus }: WbSummaryHeader): WbStatusTile[] {
  const tiles = new Map<string, WbStatusTile>();
  for (const { status, rowCount, ...sums } of inboundByTrimoStatus) {
    const notSent = isNotSent(status);
    const filterValue = notSent ? WB_NOT_SENT_FILTER : status;
    const label = notSent ? 'не передавалось' : tileLabel(status);
    const tile = tiles.get(filterValue) ?? { filterValue, label, rowCount: 0, totalClaimRub: 0, totalInboundRub: 0 };
    tiles.set(filterValue, {
      ...tile,
      rowCount: tile.rowCount + rowCount,
      totalClaimRub: tile.totalClaimRub + (parseWbNumber(sums.totalClaimRub) ?? 0),
      totalInboundRub: tile.totalInboundRub + (parseWbNumber(sums.totalInboundRub) ?? 0),
    });
  }
  return [...tiles.values()].sort((one, other) => other.totalInboundRub - one.totalInboundRub);
}

/** "" for a parcel that travels in no known shipment. */
export function wbShipmentGroupKey(row: WireRecord): string {
  return wbOwnShipmentNumber(row) || normalizeMarketplaceCargoNumber(asText(row.trimoPerevozka));
}

const AMOUNTS = ['claimPriceRub', 'inboundPriceRub'];
/** Each row has its own: where they differ, none of them is that of the shipment. */
const OWN_FIELDS = ['shk', 'boxId', 'inboundBoxShk', 'inventoryNumber', 'claimRowNumber', 'inboundRowNumber'];

function mergeRows(rows: readonly WireRecord[]): WireRecord {
  const [first = {}, ...others] = rows;
  if (others.length === 0) return first;
  const merged: WireRecord = {
    ...first,
    isReturned: rows.some((row) => isWbTrue(row.isReturned)),
    hasInbound: rows.some((row) => isWbTrue(row.hasInbound)),
  };
  for (const field of AMOUNTS) merged[field] = rows.reduce((sum, row) => sum + (parseWbNumber(row[field]) ?? 0), 0);
  for (const field of OWN_FIELDS) {
    const values = new Set(rows.map((row) => asText(row[field])).filter(Boolean));
    if (values.size > 1 && asText(first[field])) merged[field] = WB_MIXED;
  }
  return merged;
}

/** The rows of the page, one for each shipment. */
export function mergeWbRowsByShipment(rows: readonly WireRecord[]): WireRecord[] {
  const groups = new Map<string, WireRecord[]>();
  for (const [place, row] of rows.entries()) {
    const key = wbShipmentGroupKey(row) || `#${place}`;
    groups.set(key, [...(groups.get(key) ?? []), row]);
  }
  return [...groups.values()].map(mergeRows);
}
