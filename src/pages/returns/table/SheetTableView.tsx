import { useCallbackRef } from '@mantine/hooks';
import { useCallback, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { FIX_SORT_KEYS } from '@/lib/returns/sheetSorting';
import type { StopMatchMode } from '@/lib/returns/stopWords';
import { dropSummaryRows, isSummaryRow } from '@/lib/returns/summaryRows';
import type { ReturnsRow, ReturnsSheet } from '@/lib/returns/types';
import { DataTable } from '@/ui/tables/DataTable';
import { SheetTableBar } from './SheetTableBar';
import styles from './SheetTableView.module.css';
import { deleteColumn, selectColumn, sheetColumns } from './sheetColumns';
import { useColumnView } from './useColumnView';

interface SheetTableViewProps {
  sheet: ReturnsSheet;
  /** Whether rows may be deleted one by one. */
  canDelete: boolean;
  onDeleteRow?: (rowId: string) => void;
  /** For the STOP sheet only. */
  onStopMatchModeChange?: (rowId: string, mode: StopMatchMode) => void;
  /** With both of these, rows can be selected. */
  onBulkDelete?: (rowIds: string[]) => void;
  /** Null takes the marks away. */
  onBulkMarkColor?: (rowIds: string[], color: string | null) => void;
}

export const SHEET_ROW_HEIGHT_PX = 32;
/** How high a table of the workbook may become. */
export const SHEET_BOX = 'min(70dvh, 40rem)';

const keyOf = (row: ReturnsRow): string => row._rowId ?? '';

/** One sheet of the workbook as in a spreadsheet program. It changes nothing itself: the page gets the ids of the rows. */
export function SheetTableView(props: SheetTableViewProps) {
  return <SheetTable key={props.sheet.id} {...props} />;
}

function SheetTable(props: SheetTableViewProps) {
  const { sheet, canDelete, onDeleteRow, onStopMatchModeChange, onBulkDelete, onBulkMarkColor } = props;
  const view = useColumnView({
    sheetId: sheet.id,
    columns: sheet.columns,
    rows: sheet.rows,
    usualSort: sheet.id === 'fix' ? FIX_SORT_KEYS : undefined,
  });
  const { shown, headerOf } = view;
  const summary = useMemo(() => sheet.rows.find(isSummaryRow), [sheet.rows]);
  const rowCount = useMemo(() => dropSummaryRows(sheet.rows).length, [sheet.rows]);
  // Its rows are on their way: no filter hides them.
  const isWaiting = sheet.ulDeferred === true && rowCount === 0;

  const selectable = useMemo(() => shown.flatMap(({ _rowId: id }) => id || []), [shown]);
  const [selected, select] = useSelection(selectable);
  const { boxRef, keepPlace } = useDeletePlace(shown);

  const canSelect = onBulkDelete !== undefined && onBulkMarkColor !== undefined;
  const deletesRows = canDelete && onDeleteRow !== undefined;
  const choosesMatchMode = onStopMatchModeChange !== undefined;
  // The page hands over new functions whenever it is drawn, which is no reason to draw all cells.
  const deleteRow = useCallbackRef(onDeleteRow);
  const changeMatchMode = useCallbackRef(onStopMatchModeChange);
  const columns = useMemo(
    () => [
      ...(canSelect ? [selectColumn({ selected, selectable, onSelect: select })] : []),
      ...sheetColumns({
        sheet,
        headerOf,
        summary,
        onStopMatchModeChange: choosesMatchMode ? changeMatchMode : undefined,
      }),
      ...(deletesRows
        ? [
            deleteColumn(selected, (rowId, index) => {
              keepPlace(index);
              deleteRow(rowId);
            }),
          ]
        : []),
    ],
    [
      canSelect,
      selected,
      selectable,
      select,
      sheet,
      headerOf,
      summary,
      choosesMatchMode,
      changeMatchMode,
      deletesRows,
      deleteRow,
      keepPlace,
    ],
  );

  return (
    <div ref={boxRef} className={styles.sheet} data-deletes={deletesRows}>
      <SheetTableBar
        sheet={sheet}
        view={view}
        rowCount={rowCount}
        selectedCount={selected.size}
        bulk={
          canSelect
            ? {
                remove: () => {
                  onBulkDelete([...selected]);
                  select([...selected], false);
                },
                mark: (color) => onBulkMarkColor([...selected], color),
              }
            : null
        }
      />
      <DataTable
        label={`Лист «${sheet.name}»`}
        columns={columns}
        rows={shown}
        keyOf={keyOf}
        box={SHEET_BOX}
        rowHeight={SHEET_ROW_HEIGHT_PX}
        narrow="columns"
        totals={summary && 'above'}
        emptyText={summary || isWaiting ? undefined : 'Нет строк по выбранным фильтрам'}
      />
    </div>
  );
}

/** Selected rows in the order of their choice. Those that a filter hides count again when they are back. */
function useSelection(selectable: readonly string[]) {
  const [chosen, setChosen] = useState<ReadonlySet<string>>(new Set());
  const selected = useMemo(() => {
    if (chosen.size === 0) return chosen;
    const present = new Set(selectable);
    return new Set([...chosen].filter((id) => present.has(id)));
  }, [selectable, chosen]);
  const select = useCallback((ids: readonly string[], isIn: boolean) => {
    setChosen((old) => {
      const next = new Set(old);
      for (const id of ids) {
        if (isIn) next.add(id);
        else next.delete(id);
      }
      return next;
    });
  }, []);
  return [selected, select] as const;
}

/** With the deleted row its button and the focus are gone: the row that takes its place gets the focus. */
function useDeletePlace(shown: readonly ReturnsRow[]) {
  const boxRef = useRef<HTMLDivElement>(null);
  const place = useRef<number | null>(null);
  useLayoutEffect(() => {
    const index = place.current;
    place.current = null;
    if (index === null || (document.activeElement && document.activeElement !== document.body)) return;
    const next = Math.min(index, shown.length - 1);
    boxRef.current?.querySelector<HTMLElement>(`[data-delete="${next}"]`)?.focus();
  }, [shown]);
  const [keepPlace] = useState(() => (index: number) => {
    place.current = index;
  });
  return { boxRef, keepPlace };
}
