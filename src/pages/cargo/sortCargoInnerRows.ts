import { parseSortDate } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { estimatePlannedArrival, type TransitDays } from '@/lib/cargo/plannedArrival';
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
  if (!column) return rows;
  const direction = order === 'asc' ? 1 : -1;
  if (column === 'number') {
    const { compare } = new Intl.Collator('ru');
    return rows.toSorted((one, other) => direction * compare(asText(one.Number), asText(other.Number)));
  }
  return rows
    .map((row) => ({ row, value: sortValue(row, column, transitDays) }))
    .sort((one, other) => direction * (one.value - other.value))
    .map(({ row }) => row);
}

function sortValue(row: Perevozka, column: Exclude<InnerColumn, 'number'>, transitDays: TransitDays): number {
  switch (column) {
    case 'datePrih':
      return parseSortDate(row.DatePrih) ?? 0;
    case 'planDate':
      return estimatePlannedArrival(row, transitDays)?.getTime() ?? 0;
    case 'mest':
      return readNumber(row.Mest) ?? 0;
    case 'pw':
      return readNumber(row.PW) ?? 0;
    case 'sum':
      return readNumber(row.Sum) ?? 0;
  }
}
