import type { ComponentPropsWithoutRef, ReactNode } from 'react';
import type { SortOrder } from '@/lib/lists/useTableSort';

type CellProps = ComponentPropsWithoutRef<'td'> & { [data: `data-${string}`]: string | boolean | undefined };

/** One column of a table. The list of columns is made once: with new ones every row is drawn anew. */
export interface Column<Row> {
  key: string;
  title: string;
  /** Takes the place of the title where that has no room. */
  short?: string;
  /** `settled` is false while the list rushes by: what nobody reads in passing, icons above all, can be left out then. */
  cell: (row: Row, index: number, settled: boolean) => ReactNode;
  /** Of the cell itself, for example its colour and tooltip. */
  cellProps?: (row: Row) => CellProps;
  /** In rem. Rows far from the window are not drawn, so widths cannot follow what the cells hold. */
  width?: number;
  /** Its share of the room that is left; in proportion to the width if not given. 0 keeps it as it is. */
  grow?: number;
  /** Figures stand right, their head too. */
  figures?: boolean;
  /** The head sorts: by this value, or, with `true`, the screen hands over sorted rows. */
  sortBy?: true | ((row: Row) => string | number);
  /** Tooltip of the head. */
  hint?: string;
  /** The screen's own content of the head, for example a filter. The title remains its name. */
  head?: ReactNode;
  /** In the line of totals; worked out of the rows, so that the columns stay the same when a row changes. */
  total?: ReactNode | ((rows: readonly Row[]) => ReactNode);
  /** Only above, or only up to, a phone's width. */
  only?: 'wide' | 'narrow';
  /** Stands in a second line, below the cells from the second one on. */
  below?: boolean;
  /** Of rows that open in place: this cell holds the keyboard's button and names the row; else the first one does. */
  opens?: boolean;
}

/** Of a table whose rows the screen sorts by the columns of these keys; any other one that sorts brings its own function. */
export type SortedByScreen<Row, Key extends string> = Column<Row> &
  ({ key: Key; sortBy: true } | { sortBy?: (row: Row) => string | number });

/** What `useTableSort` gives. */
export interface ColumnSort {
  column: string | null;
  order: SortOrder;
  press(column: string): void;
}

const USUAL_WIDTH = 8;
/** A wider column takes the whole of a phone's card. */
const HALF_CARD = 10;

const widthOf = ({ width = USUAL_WIDTH }: Column<never>): number => width;

export const isLong = (column: Column<never>): boolean => widthOf(column) > HALF_CARD;

/** The column that names a row which opens. */
export function openerIndex(columns: readonly Column<never>[]): number {
  return Math.max(
    0,
    columns.findIndex(({ opens }) => opens),
  );
}

/** In rem. */
export function leastWidth(columns: readonly Column<never>[]): number {
  return columns.reduce((sum, column) => sum + (column.below ? 0 : widthOf(column)), 0);
}

/** While a wide table rushes by, one empty cell stands for all columns side by side that its box does not show. */
export function columnsInView<Row>(columns: readonly Column<Row>[], box: HTMLElement): Column<Row>[] {
  const pixels = box.scrollWidth / leastWidth(columns);
  const shown: Column<Row>[] = [];
  let end = 0;
  let leftOut = 0;
  for (const [place, column] of columns.entries()) {
    const start = end;
    if (!column.below) end += widthOf(column) * pixels;
    const isInView = end > box.scrollLeft && start < box.scrollLeft + box.clientWidth;
    // The outer ones may stay in sight however far the box has scrolled.
    if (isInView || column.opens || place === 0 || place === columns.length - 1) {
      if (leftOut > 0) shown.push(emptyColumn(place, leftOut));
      leftOut = 0;
      shown.push(column);
    } else {
      leftOut += 1;
    }
  }
  return shown;
}

function emptyColumn(place: number, span: number): Column<unknown> {
  const style = { gridColumn: `span ${span}` };
  return { key: `before ${place}`, title: '', cell: () => null, cellProps: () => ({ style }) };
}

/** The tracks of a row. With less room than they ask for, columns give way in the page; a box scrolls instead. */
export function trackList(columns: readonly Column<never>[], scrolls: boolean): string {
  const whole = leastWidth(columns);
  return columns
    .filter((column) => !column.below)
    .map((column) => {
      const width = widthOf(column);
      const least = scrolls ? `${width}rem` : `min(${width}rem, ${(100 * width) / whole}%)`;
      const { grow = width } = column;
      return grow === 0 ? least : `minmax(${least}, ${grow}fr)`;
    })
    .join(' ');
}
