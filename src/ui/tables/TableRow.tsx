import { IconChevronRight } from '@tabler/icons-react';
import { memo, type ReactNode, type RefObject, useId, useState } from 'react';
import { openingProps } from '../lists/openingProps';
import { useSettled } from '../lists/settled';
import { type Column, isLong, openerIndex } from './columns';
import { CELL, GRID_CELL, GRID_NAME, ROW } from './tableRoles';
import styles from './tables.module.css';

interface TableRowProps<Row> {
  row: Row;
  index: number;
  /** Its place in the table for screen readers, the head included. */
  rowIndex: number;
  columns: readonly Column<Row>[];
  /** Given for rows that open in place. */
  isOpen?: boolean;
  hint?: string;
  /** The same function at every drawing. */
  onPress?: (row: Row, pressed: HTMLElement) => void;
  /** Only the first cell is pressed. */
  byName?: boolean;
  /** Of a grid: the column at whose cell the Tab key stops, null in all rows but one. */
  gridStop?: string | null;
  /** The columns to draw while the table rushes by, if not all. */
  inPassing: RefObject<readonly Column<Row>[] | null>;
}

function TableRowCells<Row>({ row, index, rowIndex, isOpen, hint, onPress, ...rest }: TableRowProps<Row>) {
  const { byName, gridStop } = rest;
  const settled = useSettled();
  const [atFirst] = useState(rest.inPassing.current);
  const columns = (!settled && atFirst) || rest.columns;
  const openerAt = isOpen === undefined ? -1 : openerIndex(columns);
  const pressing = onPress && openingProps((pressed) => onPress(row, pressed), hint);
  return (
    <tr
      {...ROW}
      aria-rowindex={rowIndex}
      className={styles.line}
      data-open={isOpen}
      data-pressable={onPress && !byName ? true : undefined}
      {...(!byName && pressing)}
    >
      {columns.map((column, place) => {
        const content = column.cell(row, index, settled);
        return (
          <td
            key={column.key}
            {...(gridStop === undefined ? CELL : gridCell(column, place, gridStop))}
            className={cellClass(column)}
            data-label={column.short ?? column.title}
            data-long={isLong(column) || undefined}
            {...(byName && place === openerAt && pressing)}
            {...column.cellProps?.(row)}
          >
            {place === openerAt ? (
              <OpenerCell isOpen={isOpen === true} tabIndex={gridStop === undefined ? undefined : -1}>
                {content}
              </OpenerCell>
            ) : (
              content
            )}
          </td>
        );
      })}
    </tr>
  );
}

function gridCell({ key }: Column<never>, place: number, stop: string | null) {
  return { ...(place === 0 ? GRID_NAME : GRID_CELL), 'data-column': key, tabIndex: key === stop ? 0 : -1 };
}

/** The button is for the keyboard; its click is the row's. It stands beside the content, which may hold a link of its own. */
function OpenerCell({ isOpen, tabIndex, children }: { isOpen: boolean; tabIndex?: number; children: ReactNode }) {
  const nameId = useId();
  return (
    <div className={styles.opener}>
      <button type="button" tabIndex={tabIndex} aria-expanded={isOpen} aria-labelledby={nameId}>
        <IconChevronRight size={16} stroke={2} aria-hidden="true" />
      </button>
      <div id={nameId}>{children}</div>
    </div>
  );
}

export function cellClass({ figures, below }: Column<never>): string | undefined {
  return below ? styles.below : figures ? styles.figures : undefined;
}

/** One row of a table, drawn anew only when the row or the columns are others. */
// What `memo` gives no longer knows of the type of the row.
export const TableRow = memo(TableRowCells) as typeof TableRowCells;
