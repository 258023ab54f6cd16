/*
 * Turns the column descriptions of a sheet into columns of the table component, and adds two more
 * for selecting and deleting rows. `dataColumn` gives the common base with filter header, width
 * and total; `sheetColumns` spreads that base and replaces its cells, because there the text and
 * fill depend on the sheet as well as on the row. No state is kept here: filters and sorting come
 * through `headerOf`, the selection as a set, and changes go back through callbacks that identify
 * rows by `_rowId`. A row without that id gets no controls.
 */
import { STOP_MATCH_MODE_LABELS } from '@/lib/returns/columns';
import { normalizeMatchMode, type StopMatchMode } from '@/lib/returns/stopWords';
import type { ReturnsRow, ReturnsSheet, SheetColumn } from '@/lib/returns/types';
import type { Column } from '@/ui/tables/columns';
import { ColumnFilterHeader } from './ColumnFilterHeader';
import { cellDisplayText, sheetCellFill, sheetCellText } from './columnView';
import { MixedCheckBox } from './MixedCheckBox';
import styles from './SheetTableView.module.css';
import type { useColumnView } from './useColumnView';

type HeaderOf = ReturnType<typeof useColumnView>['headerOf'];

/** In rem, by the column's key, for all sheets and customs papers. */
const WIDTHS: Record<string, number> = {
  num: 6,
  ul: 6,
  line: 6,
  rowNum: 6,
  rowNumMirror: 6,
  id: 9,
  parcel: 11,
  cargoPlace: 10,
  cargoMirror: 10,
  airport: 8,
  ulData: 18,
  name: 18,
  word: 18,
  translate: 18,
  control: 15,
  mark: 15,
  tdNumber: 14,
  matchMode: 14,
  weight: 7,
  volume: 7.5,
  qty: 6,
  cost: 9.5,
};
/**
 * In rem as well, for keys that WIDTHS does not list, such as `chars`.
 */
const USUAL_WIDTH = 8;
/** In a sheet, with room for the words of its summary row. */
const SHEET_WEIGHT_WIDTH = 11;
const FIGURES: ReadonlySet<string> = new Set(['qty', 'weight', 'volume', 'cost', 'ulPlaces', 'chars', 'dupCount']);

/** A column with its filter and sort in the head, for every table of the workbook. */
export function dataColumn(
  column: SheetColumn,
  headerOf: HeaderOf,
  summary: ReturnsRow | undefined,
): Column<ReturnsRow> {
  // An empty label falls back to the key, hence `||` and not `??`. Without a summary row `total`
  // is undefined.
  return {
    key: column.key,
    title: column.label || column.key,
    width: WIDTHS[column.key] ?? USUAL_WIDTH,
    figures: FIGURES.has(column.key),
    head: <ColumnFilterHeader {...headerOf(column)} />,
    total: summary && cellDisplayText(summary[column.key]),
    cell: (row) => cellDisplayText(row[column.key]),
    cellProps: (row) => ({ title: cellDisplayText(row[column.key]) }),
  };
}

export interface SheetColumnsOptions {
  sheet: ReturnsSheet;
  headerOf: HeaderOf;
  summary: ReturnsRow | undefined;
  onStopMatchModeChange?: (rowId: string, mode: StopMatchMode) => void;
}

export function sheetColumns({ sheet, headerOf, summary, onStopMatchModeChange }: SheetColumnsOptions) {
  return sheet.columns.map((column): Column<ReturnsRow> => {
    const textOf = (row: ReturnsRow) => sheetCellText(sheet, row, column);
    // The select needs a handler, the sheet `stop` and the column `matchMode`; if one of them is
    // missing, the mode is shown as plain text.
    const hasChoice = onStopMatchModeChange && sheet.id === 'stop' && column.key === 'matchMode';
    // The order of the spreads matters: `weight` gets 7 from `dataColumn` and then 11 from the
    // line after it. For other keys that line spreads `false`, which adds nothing.
    return {
      ...dataColumn(column, headerOf, summary),
      ...(column.key === 'weight' && { width: SHEET_WEIGHT_WIDTH }),
      cell: (row) =>
        hasChoice && row._rowId ? (
          <MatchModeChoice row={row} onChange={(mode) => onStopMatchModeChange(row._rowId ?? '', mode)} />
        ) : (
          textOf(row)
        ),
      // Replaces the `cellProps` of the base as a whole, so the title is set again, now from the
      // sheet's own text. Without a fill the cell gets neither the style nor `data-filled`.
      cellProps: (row) => {
        const text = textOf(row);
        const fill = sheetCellFill(sheet, row, column);
        return {
          title: text,
          ...(fill && { 'data-filled': true, style: { background: fill } }),
          ...(text === '✓' && { 'data-check': true }),
        };
      },
    };
  });
}

/**
 * The mode is normalized both ways: the row's value before the select shows it, and the option's
 * string before `onChange` gets it as a `StopMatchMode`.
 */
function MatchModeChoice({ row, onChange }: { row: ReturnsRow; onChange: (mode: StopMatchMode) => void }) {
  return (
    <select
      className={styles.choice}
      aria-label={`Совпадение: ${cellDisplayText(row.word)}`}
      value={normalizeMatchMode(row.matchMode)}
      onChange={(event) => onChange(normalizeMatchMode(event.currentTarget.value))}
    >
      {Object.entries(STOP_MATCH_MODE_LABELS).map(([mode, label]) => (
        <option key={mode} value={mode}>
          {label}
        </option>
      ))}
    </select>
  );
}

export interface SelectColumnOptions {
  selected: ReadonlySet<string>;
  /** Ids of the rows that the filters let through. */
  selectable: readonly string[];
  /**
   * `isIn` tells whether the ids join the selection or leave it; the head passes all selectable
   * ids, a row just its own.
   */
  onSelect: (ids: readonly string[], isIn: boolean) => void;
}

/**
 * The head compares sizes, not ids, so `selected` has to stay within `selectable`. With 3
 * selectable rows and 2 selected, `checked` is false and `mixed` true; with none selectable the
 * box is disabled and unchecked.
 */
export function selectColumn({ selected, selectable, onSelect }: SelectColumnOptions): Column<ReturnsRow> {
  return {
    key: 'select',
    title: 'Выбрать все строки на экране',
    width: 2.5,
    grow: 0,
    head: (
      <MixedCheckBox
        aria-label="Выбрать все"
        disabled={selectable.length === 0}
        checked={selectable.length > 0 && selected.size === selectable.length}
        mixed={selected.size > 0}
        onChange={(all) => onSelect(selectable, all)}
      />
    ),
    cell: ({ _rowId: id }) =>
      id ? (
        <input
          type="checkbox"
          aria-label="Выбрать строку"
          checked={selected.has(id)}
          onChange={(event) => onSelect([id], event.currentTarget.checked)}
        />
      ) : null,
    cellProps: ({ _rowId: id }) => ({ 'data-selected': id !== undefined && selected.has(id) }),
  };
}

/**
 * A press deletes the one row it belongs to; `selected` serves only to mark the cells.
 */
export function deleteColumn(
  selected: ReadonlySet<string>,
  onDelete: (rowId: string, index: number) => void,
): Column<ReturnsRow> {
  return {
    key: 'delete',
    title: 'Удаление строк',
    width: 2.5,
    grow: 0,
    head: '',
    cell: ({ _rowId: id }, index) =>
      id ? (
        <button
          type="button"
          className={styles.delete}
          title="Удалить строку"
          aria-label="Удалить строку"
          data-delete={index}
          data-one-press
          onClick={() => onDelete(id, index)}
        >
          ×
        </button>
      ) : null,
    cellProps: ({ _rowId: id }) => ({ 'data-selected': id !== undefined && selected.has(id) }),
  };
}
