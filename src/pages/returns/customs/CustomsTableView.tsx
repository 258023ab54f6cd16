/*
 * Shows the rows of a customs paper with filters and sort, and above them a bar that tells which
 * of these are in force and can reset them. The outer component deals with a paper that has no
 * rows and keys the inner one by `tableId`, so the view state starts afresh with another paper.
 * The inner one copies the rows, lets `useColumnView` filter and sort them and passes the result
 * to `DataTable`.
 */
import { Button } from '@mantine/core';
import { useMemo } from 'react';
import type { ReturnsRow, SheetColumn } from '@/lib/returns/types';
import { DataTable } from '@/ui/tables/DataTable';
import { SHEET_BOX, SHEET_ROW_HEIGHT_PX } from '../table/SheetTableView';
import { dataColumn } from '../table/sheetColumns';
import { useColumnView } from '../table/useColumnView';
import styles from './customs.module.css';

interface CustomsTableViewProps {
  /** Another table starts without filters and sort, at its top. */
  tableId: string;
  label: string;
  columns: readonly SheetColumn[];
  rows: readonly object[];
  summary?: ReturnsRow;
}

/**
 * `num` has to be unique within a table. Rows without it would all get the key "undefined".
 */
const keyOf = (row: ReturnsRow): string => String(row.num);

/** The rows of a customs paper, to be looked through. */
export function CustomsTableView(props: CustomsTableViewProps) {
  // This looks at the rows before filtering. When filters leave nothing, the table still stands
  // and shows its own empty text, so the filters can be reset.
  if (props.rows.length === 0) return <p className={styles.note}>Нет данных</p>;
  return <Table key={props.tableId} {...props} />;
}

function Table({ tableId, label, columns, summary, ...props }: CustomsTableViewProps) {
  // The copies are remade when the `rows` array is another one, so callers should pass the same
  // array while the data is the same.
  const rows = useMemo(() => props.rows.map((row): ReturnsRow => ({ ...row })), [props.rows]);
  const { shown, sort, filteredCount, headerOf, clearSort, clearFilters } = useColumnView({
    sheetId: tableId,
    columns,
    rows,
  });
  const drawn = useMemo(
    () => columns.map((column) => dataColumn(column, headerOf, summary)),
    [columns, headerOf, summary],
  );
  // Stays undefined without a sort, or when the sort key is not among the columns; the bar then
  // offers no sort reset. With filters and a sort together the text speaks of the filters, as in
  // "Фильтры: 2 · показано 5 из 40", but both buttons are there.
  const sorted = columns.find(({ key }) => key === sort?.key);
  return (
    <>
      {(sorted || filteredCount > 0) && (
        <div className={styles.bar}>
          <span role="status">
            {filteredCount > 0
              ? `Фильтры: ${filteredCount} · показано ${shown.length} из ${rows.length}`
              : `Сортировка: ${sorted?.label} ${sort?.dir === 'asc' ? '↑' : '↓'}`}
          </span>
          {sorted && (
            <Button size="compact-sm" variant="subtle" onClick={clearSort}>
              Сбросить сортировку
            </Button>
          )}
          {filteredCount > 0 && (
            <Button size="compact-sm" variant="subtle" onClick={clearFilters}>
              Сбросить фильтры
            </Button>
          )}
        </div>
      )}
      <DataTable
        label={label}
        columns={drawn}
        rows={shown}
        keyOf={keyOf}
        box={SHEET_BOX}
        rowHeight={SHEET_ROW_HEIGHT_PX}
        narrow="columns"
        totals={summary && 'above'}
        emptyText="Нет строк по выбранным фильтрам"
      />
    </>
  );
}
