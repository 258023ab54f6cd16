import { readPlainNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { buildWbQuery } from '../wbClient';
import type { WbTab } from '../wbRecords';
import type { WbFilters } from '../wbTabs';

export interface WbReturnedGroup {
  documentNumber: string | null;
  batchId: number | null;
}

export function normalizeWbReturnedGroup({ documentNumber, batchId }: WireRecord): WbReturnedGroup {
  const batch = readPlainNumber(batchId);
  return { documentNumber: asText(documentNumber) || null, batchId: batch === null ? null : Math.trunc(batch) };
}

export function wbReturnedGroupKey({ documentNumber, batchId }: WbReturnedGroup): string {
  return JSON.stringify([documentNumber ?? '', batchId]);
}

/** What a row of the tab is known by; null for one that cannot be opened. */
export function wbRowKey(tab: WbTab, row: WireRecord): string | null {
  // Asked for without a number, the back end would give the lines of all inventories.
  if (tab === 'inbound') return asText(row.inventoryNumber) || null;
  if (tab === 'returned') return wbReturnedGroupKey(normalizeWbReturnedGroup(row));
  const revision = readPlainNumber(row.revisionId);
  return revision !== null && revision > 0 ? String(revision) : null;
}

/** Somebody looks for an inventory, or for a box in one. */
export function hasInventorySearch({ q, boxId, inventoryNumber }: WbFilters): boolean {
  return [q, boxId, inventoryNumber].some((text) => text.trim() !== '');
}

const LINES_AT_ONCE = 15_000;

/** What asks for the lines of a row, narrowed by the filters above the table. */
export function wbLinesQuery(tab: WbTab, row: WireRecord, filters: WbFilters): Record<string, string> {
  const { dateFrom, dateTo, boxId, q } = filters;
  if (tab === 'inbound') {
    const inventoryNumber = asText(row.inventoryNumber);
    return buildWbQuery({ inventoryNumber, dateFrom, dateTo, boxId, q, limit: LINES_AT_ONCE, page: 1 });
  }
  const narrowing = buildWbQuery({ dateFrom, dateTo, boxId, q });
  if (tab === 'claims') return { view: 'detail', revisionId: asText(row.revisionId), ...narrowing, history: 'true' };
  const { documentNumber, batchId } = normalizeWbReturnedGroup(row);
  // Both are always sent: without them the back end would mean every group.
  return { view: 'detail', gDoc: documentNumber ?? '', gBatch: String(batchId ?? ''), ...narrowing };
}

const SEARCHED = `boxNumber boxShk shk sticker barcode article brand description nomenclature inventoryNumber
  receiverFullName phone kit size tnvEd isReturned priceRubAfterReturn`.split(/\s+/);

const LEAST_DIGITS = 4;

/** Whether an inventory's line holds the text, in lower case: as it stands, without blanks, or by its digits alone. */
export function wbRowMatchesSearch(line: WireRecord, search: string): boolean {
  if (!search) return true;
  const text = SEARCHED.map((key) => asText(line[key]))
    .join(' ')
    .toLowerCase();
  if (text.includes(search)) return true;
  const compact = search.replace(/\s/g, '');
  if (compact.length >= 2 && text.replace(/\s/g, '').includes(compact)) return true;
  const digits = search.replace(/\D/g, '');
  return digits.length >= LEAST_DIGITS && text.replace(/\D/g, '').includes(digits);
}

export function compactInventoryNumber(value: unknown): string {
  return asText(value).replace(/\s/g, '');
}
