import { lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { firstCargoNumberOfInvoice } from '@/lib/documents/documentNumbers';
import { DOCUMENT_NUMBER_KEYS } from '@/lib/documents/documentSearch';
import { sortBy } from '@/lib/lists/sorting';
import { readDayMs } from '@/lib/wire/instants';
import { firstText, type WireRecord } from '@/lib/wire/record';
import type { ColumnSort, SortedByScreen } from '@/ui/tables/columns';
import type { DocumentCargo } from './documentTabs';

/**
 * What the tables show of an invoice or a UPD besides its number and date; "" for what is not known. A column that has the
 * name of a value sorts by it, any other by its own `sortBy`; in tables without groups, whose rows come by date, none does.
 */
export type DocumentView = {
  /** How far it is paid, as lists word it. */
  status: string;
  /** Of its first shipment. */
  deliveryStatus: string;
  route: string;
  sum: number;
  paid?: number;
  balance?: number;
};

export type DocumentColumn = SortedByScreen<WireRecord, 'number' | 'date' | keyof DocumentView>;

export const documentNumber = (row: WireRecord): string => firstText(row, DOCUMENT_NUMBER_KEYS);
export const documentDate = (row: WireRecord): string => firstText(row, ['DateDoc', 'Date', 'date', 'Дата']);
/** To sort by; papers without a date are the oldest. */
export const documentDay = (row: WireRecord): number => readDayMs(documentDate(row)) ?? 0;

export function transportOfDocument(
  row: WireRecord,
  cargo: DocumentCargo,
): Pick<DocumentView, 'deliveryStatus' | 'route'> {
  const number = firstCargoNumberOfInvoice(row);
  return {
    deliveryStatus: lookupByCargoNumber(cargo.cargoStateByNumber, number) ?? '',
    route: lookupByCargoNumber(cargo.cargoRouteByNumber, number) ?? '',
  };
}

/** Sorts by a column of the tables. One that brings its own function leaves the rows as they are: the table sorts by that. */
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
  const valueIn = (view: Partial<Record<string, string | number>>) => view[column ?? ''] ?? 0;
  return sortBy(rows, (row) => valueIn(viewOf(row)), order);
}
