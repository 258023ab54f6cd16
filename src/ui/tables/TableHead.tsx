import { memo, type ReactNode } from 'react';
import type { Column, ColumnSort } from './columns';
import { SortHeader } from './SortHeader';
import { cellClass } from './TableRow';
import { CELL, HEAD, ROW, ROWS } from './tableRoles';
import styles from './tables.module.css';

export interface TableHeadOptions {
  /** What `useTableSort` gives; sorts by the columns that have `sortBy`. */
  sort?: ColumnSort;
  /** Tooltip of the heads that sort. */
  sortHint?: string;
  /** Stands before the column's title in the accessible name of such a head. */
  sortLabel?: string;
  /** `all`: the heads that could sort have a faint double arrow. */
  sortMarks?: 'sorted' | 'none' | 'all';
}

interface TableHeadProps<Row> extends TableHeadOptions {
  columns: readonly Column<Row>[];
  /** The line of totals above the head. */
  children?: ReactNode;
}

export function TableHead<Row>({ columns, sort, sortHint, sortLabel, sortMarks, children }: TableHeadProps<Row>) {
  return (
    <thead {...ROWS} ref={tellHeight} className={styles.head}>
      {children}
      <tr {...ROW} aria-rowindex={children ? 2 : 1} className={styles.line}>
        {columns.map((column) => {
          const className = cellClass(column);
          const { key, title, short, hint, head, sortBy } = column;
          if (sort && sortBy && head === undefined) {
            return (
              <SortHeader
                key={key}
                column={key}
                sortedBy={sort.column}
                order={sort.order}
                onSort={(pressed) => sort.press(pressed)}
                title={hint ?? sortHint}
                label={sortLabel && `${sortLabel} ${title}`}
                marks={sortMarks}
                className={className}
              >
                <Title title={title} short={short} />
              </SortHeader>
            );
          }
          return (
            <th
              key={key}
              {...HEAD}
              className={className}
              title={head === undefined ? hint : (hint ?? title)}
              aria-label={head === undefined ? undefined : title}
            >
              {head === undefined ? <Title title={title} short={short} /> : head}
            </th>
          );
        })}
      </tr>
    </thead>
  );
}

/** So much room is kept free above what gets the focus: the head stays in place, over the rows. */
function tellHeight(head: HTMLTableSectionElement | null) {
  if (!head) return;
  const observer = new ResizeObserver(() =>
    head.parentElement?.style.setProperty('--head-height', `${head.offsetHeight}px`),
  );
  observer.observe(head);
  return () => observer.disconnect();
}

function Title({ title, short }: Pick<Column<never>, 'title' | 'short'>) {
  if (!short) return title;
  return (
    <>
      <span className={styles.title}>{title}</span>
      <span className={styles.short}>{short}</span>
    </>
  );
}

interface TotalsRowProps<Row> {
  columns: readonly Column<Row>[];
  rows: readonly Row[];
  rowIndex: number;
}

function TotalsRowCells<Row>({ columns, rows, rowIndex }: TotalsRowProps<Row>) {
  return (
    <tr {...ROW} aria-rowindex={rowIndex} className={`${styles.line} ${styles.totals}`}>
      {columns.map((column) => (
        <td key={column.key} {...CELL} className={cellClass(column)} data-label={column.short ?? column.title}>
          {typeof column.total === 'function' ? column.total(rows) : column.total}
        </td>
      ))}
    </tr>
  );
}

/** The line of totals, above the head or below the rows. Scrolling adds nothing up anew. */
export const TotalsRow = memo(TotalsRowCells) as typeof TotalsRowCells;
