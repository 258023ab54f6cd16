import { lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { sortBy } from '@/lib/lists/sorting';
import { readDayMs } from '@/lib/wire/instants';
import { firstText, type WireRecord } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import type { DocumentCargo } from './documentTabs';

/** What the tables show of an invoice or a UPD besides its number and date; "" for what is not known. */
export interface DocumentView {
  /** How far it is paid, as lists word it. */
  status: string;
  /** Of its first shipment. */
  state: string;
  route: string;
  sum: number;
  paid?: number;
  balance?: number;
}

export const documentNumber = (row: WireRecord): string => firstText(row, DOCUMENT_NUMBER_KEYS);
export const documentDate = (row: WireRecord): string => firstText(row, ['DateDoc', 'Date', 'date', 'Дата']);
/** To sort by; papers without a date are the oldest. */
export const documentDay = (row: WireRecord): number => readDayMs(documentDate(row)) ?? 0;

export function transportOfDocument(row: WireRecord, cargo: DocumentCargo): Pick<DocumentView, 'state' | 'route'> {
  const number = firstCargoNumberOfInvoice(row);
  return {
    state: lookupByCargoNumber(cargo.cargoStateByNumber, number) ?? '',
    route: lookupByCargoNumber(cargo.cargoRouteByNumber, number) ?? '',
  };
}

const SORTED_BY: Record<string, (view: DocumentView) => string | number> = {
  status: ({ status }) => status,
  deliveryStatus: ({ state }) => state,
  route: ({ route }) => route,
  sum: ({ sum }) => sum,
  paid: ({ paid = 0 }) => paid,
  balance: ({ balance = 0 }) => balance,
};

/** Sorts by a column of the tables; an unknown one leaves the rows as they are. */
export function sortDocuments(
  rows: readonly WireRecord[],
  { column, order }: Pick<ColumnSort, 'column' | 'order'>,
  viewOf: (row: WireRecord) => DocumentView,
): readonly WireRecord[] {
  if (column === 'number') {
    // "9" comes before "10".
    return sortBy(rows, (row) => documentNumber(row).replace(/^0000-/, ''), order, { numericRuns: true });
  }
  if (column === 'date') return sortBy(rows, documentDay, order);
  const key = column === null ? undefined : SORTED_BY[column];
  return key ? sortBy(rows, (row) => key(viewOf(row)), order) : rows;
}
