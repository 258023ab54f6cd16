/*
 * Orders shipments by one column, reducing each row to a single value that sortBy compares. The
 * shipment number is compared as text; dates, amounts and the estimated arrival are compared as
 * numbers, with 0 where nothing can be read.
 */
import { parseSortDate } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { estimatePlannedArrival, type TransitDays } from '@/lib/cargo/plannedArrival';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { readNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';

export type InnerColumn = 'number' | 'datePrih' | 'planDate' | 'mest' | 'pw' | 'sum';

/** Sorts the shipments of a table; without a column they keep the order of the list. */
export function sortCargoInnerRows(
  rows: readonly Perevozka[],
  column: InnerColumn | null,
  order: SortOrder,
  transitDays: TransitDays,
): readonly Perevozka[] {
  // Without a column the same array goes back, not a copy.
  return column ? sortBy(rows, (row) => sortValue(row, column, transitDays), order) : rows;
}

function sortValue(row: Perevozka, column: InnerColumn, transitDays: TransitDays): string | number {
  switch (column) {
    case 'number':
      return asText(row.Number);
    case 'datePrih':
      return parseSortDate(row.DatePrih) ?? 0;
    case 'planDate':
      // A row without an estimate counts as the start of 1970, earlier than any present-day
      // arrival.
      return estimatePlannedArrival(row, transitDays)?.getTime() ?? 0;
    case 'mest':
      return readNumber(row.Mest) ?? 0;
    case 'pw':
      return readNumber(row.PW) ?? 0;
    case 'sum':
      return readNumber(row.Sum) ?? 0;
  }
}
