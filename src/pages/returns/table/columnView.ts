import { russianOrder } from '@/lib/lists/sorting';
import { itogRowFill, UL_IN_ITOG_FILL, ulDataFill } from '@/lib/returns/colours';
import { isUlSheet, STOP_MATCH_MODE_LABELS } from '@/lib/returns/columns';
import { isUlRowInItog } from '@/lib/returns/rowKeys';
import type { SheetSortKey } from '@/lib/returns/sheetSorting';
import { normalizeMatchMode } from '@/lib/returns/stopWords';
import { isSummaryRow } from '@/lib/returns/summaryRows';
import { FLAG_KEYS, itogRowFlags } from '@/lib/returns/textFlags';
import type { ReturnsRow, ReturnsSheet, SheetColumn } from '@/lib/returns/types';
import { readPlainNumber } from '@/lib/wire/numbers';

// What a sheet shows, and how its columns filter and sort; also for the tables of the customs papers.

/** The chosen values of the filtered columns; a column without an entry shows all. */
export type ColumnFilters = ReadonlyMap<string, ReadonlySet<string>>;

const EMPTY_VALUE = '(Пусто)';
const REPEATED_FILL = '#FCE4E4';
/** They say by themselves what the colours of the others say. */
const FLAG_COLUMNS: ReadonlySet<string> = new Set(FLAG_KEYS);

const isMatchMode = (sheetId: string, key: string): boolean => sheetId === 'stop' && key === 'matchMode';

export function cellDisplayText(value: unknown): string {
  if (value === undefined || value === null) return '';
  return typeof value === 'boolean' ? String(value).toUpperCase() : String(value);
}

/** The text under which the filter lists a cell. */
export function filterValueText(row: ReturnsRow, column: Pick<SheetColumn, 'key'>, sheetId: string): string {
  if (isMatchMode(sheetId, column.key)) return STOP_MATCH_MODE_LABELS[normalizeMatchMode(row.matchMode)];
  return cellDisplayText(row[column.key]).trim() || EMPTY_VALUE;
}

/** The text shown in a cell. */
export function sheetCellText(sheet: Pick<ReturnsSheet, 'id'>, row: ReturnsRow, { key }: SheetColumn): string {
  if (isMatchMode(sheet.id, key)) return STOP_MATCH_MODE_LABELS[normalizeMatchMode(row.matchMode)];
  if (isUlSheet(sheet) && key === 'inItog') return isUlRowInItog(row) ? '✓' : '';
  return cellDisplayText(row[key]);
}

const compareValues = russianOrder({ numericRuns: true, lettersOnly: true });

/** Every filter value of a column once, in the order of the list. */
export function columnFilterValues(
  rows: readonly ReturnsRow[],
  column: Pick<SheetColumn, 'key'>,
  sheetId: string,
): string[] {
  const values = new Set<string>();
  for (const row of rows) if (!isSummaryRow(row)) values.add(filterValueText(row, column, sheetId));
  return [...values].sort(compareValues);
}

/** The rows whose value is chosen in every filtered column; never the line of totals. */
export function applyColumnFilters(
  rows: readonly ReturnsRow[],
  columns: readonly Pick<SheetColumn, 'key'>[],
  filters: ColumnFilters,
  sheetId: string,
): ReturnsRow[] {
  const active = columns.flatMap((column) => {
    const chosen = filters.get(column.key);
    return chosen ? [{ column, chosen }] : [];
  });
  return rows.filter(
    (row) =>
      !isSummaryRow(row) && active.every(({ column, chosen }) => chosen.has(filterValueText(row, column, sheetId))),
  );
}

/** The sort after a press on a column's head. */
export function nextSortState(sort: SheetSortKey | null, key: string): SheetSortKey {
  return { key, dir: sort?.key === key && sort.dir === 'asc' ? 'desc' : 'asc' };
}

/** The cell's background, or none. */
export function sheetCellFill(
  sheet: Pick<ReturnsSheet, 'id'>,
  row: ReturnsRow,
  { key }: Pick<SheetColumn, 'key'>,
): string | undefined {
  if (isSummaryRow(row)) return undefined;
  if (row.markColor) return row.markColor;
  if (sheet.id === 'itog' || sheet.id === 'fix') {
    if (FLAG_COLUMNS.has(key)) return undefined;
    const flags = itogRowFlags(row);
    return (key === 'ulData' && ulDataFill(flags)) || itogRowFill(flags) || undefined;
  }
  if (sheet.id === 'kgd') {
    return key === 'dupCount' && (readPlainNumber(row.dupCount) ?? 0) > 1 ? REPEATED_FILL : undefined;
  }
  return isUlSheet(sheet) && isUlRowInItog(row) ? UL_IN_ITOG_FILL : undefined;
}
