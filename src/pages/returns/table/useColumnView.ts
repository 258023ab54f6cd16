import { useCallback, useMemo, useState } from 'react';
import { type SheetSortKey, sortSheetRows } from '@/lib/returns/sheetSorting';
import type { ReturnsRow, SheetColumn } from '@/lib/returns/types';
import { applyColumnFilters, type ColumnFilters, columnFilterValues, nextSortState } from './columnView';

const NO_FILTERS: ColumnFilters = new Map();

interface ColumnViewOptions {
  sheetId: string;
  columns: readonly SheetColumn[];
  rows: readonly ReturnsRow[];
  /** The order while the user has chosen none; else that of the rows. */
  usualSort?: readonly SheetSortKey[];
}

/** Which rows of a table are shown, and in which order. A component per table keeps it: another table starts anew. */
export function useColumnView({ sheetId, columns, rows, usualSort }: ColumnViewOptions) {
  const [filters, setFilters] = useState(NO_FILTERS);
  const [sort, setSort] = useState<SheetSortKey | null>(null);

  const shown = useMemo(() => {
    const passing = applyColumnFilters(rows, columns, filters, sheetId);
    const order = sort ? [sort] : usualSort;
    return order ? sortSheetRows(passing, order) : passing;
  }, [rows, columns, filters, sheetId, sort, usualSort]);

  // Only for the columns that somebody filters: all of them would cost more than the rows.
  const valuesOf = useMemo(() => {
    const known = new Map<string, readonly string[]>();
    return (column: SheetColumn): readonly string[] => {
      const values = known.get(column.key) ?? columnFilterValues(rows, column, sheetId);
      known.set(column.key, values);
      return values;
    };
  }, [rows, sheetId]);

  const filtered = useMemo(() => {
    const keys = columns.filter((column) => {
      const chosen = filters.get(column.key);
      // Not by their number: chosen values may have gone with their rows.
      return chosen !== undefined && valuesOf(column).some((value) => !chosen.has(value));
    });
    return new Set(keys.map(({ key }) => key));
  }, [columns, filters, valuesOf]);

  const filterBy = useCallback((key: string, chosen: ReadonlySet<string> | null) => {
    setFilters((old) => {
      const next = new Map(old);
      if (chosen) next.set(key, chosen);
      else next.delete(key);
      return next;
    });
  }, []);
  const sortBy = useCallback((key: string) => setSort((old) => nextSortState(old, key)), []);

  /** What a column's header takes. */
  const headerOf = useCallback(
    (column: SheetColumn) => ({
      column,
      values: () => valuesOf(column),
      chosen: filters.get(column.key) ?? null,
      filtered: filtered.has(column.key),
      onChoose: (chosen: ReadonlySet<string> | null) => filterBy(column.key, chosen),
      sort: sort?.key === column.key ? sort.dir : null,
      onSort: () => sortBy(column.key),
    }),
    [valuesOf, filters, filtered, filterBy, sort, sortBy],
  );

  return {
    shown,
    sort,
    filteredCount: filtered.size,
    headerOf,
    clearSort: () => setSort(null),
    clearFilters: () => setFilters(NO_FILTERS),
  };
}
