import { Button } from '@mantine/core';
import { type CSSProperties, type ReactNode, useMemo, useRef, useState } from 'react';
import { flushSync } from 'react-dom';
import { useIsMobile } from '@/lib/browser/media';
import { sortBy } from '@/lib/lists/sorting';
import { scrollBoxOf } from '../layers/layers';
import { AllNew, Rushing } from '../lists/settled';
import { useVirtualRows } from '../lists/useVirtualRows';
import { useStaggeredEntrance } from '../motion';
import { useScrollBox } from '../useScrollBox';
import { type Column, type ColumnSort, columnsInView, leastWidth, openerIndex, trackList } from './columns';
import { OpenedRow } from './OpenedRow';
import { TableHead, type TableHeadOptions, TotalsRow } from './TableHead';
import { TableRow } from './TableRow';
import { CELL, GRID, ROW, ROWS, TABLE } from './tableRoles';
import styles from './tables.module.css';
import { useGridStop } from './useGridStop';
import { useRowPress } from './useRowPress';

/** Rows that open in place. */
export interface Opening<Row> {
  /** The open rows, by `keyOf`. */
  openKeys: ReadonlySet<string>;
  toggle: (key: string) => void;
  /** What stands below an open row. */
  content: (row: Row) => ReactNode;
  /** Tooltip of a closed row. */
  hint?: string;
  /** Tooltip of an open one. */
  closeHint?: string;
  /** Only a press on the name opens: the other cells are for something else. */
  byName?: boolean;
}

export interface DataTableProps<Row> extends TableHeadOptions {
  /** Its name for screen readers. */
  label: string;
  columns: readonly Column<Row>[];
  rows: readonly Row[];
  /** Made once, like the columns. */
  keyOf: (row: Row) => string;
  /**
   * Scrolls by itself, up to this height; head and first column stay in place. On phones, where a finger would be caught in
   * it, the first rows are part of the page and the others follow on request, unless the columns are wider than the page or
   * the table fills a dialog ("100%").
   */
  box?: string;
  /** In pixels. The rows are single lines, all exactly so high, as in a spreadsheet; up to 200 are all drawn. */
  rowHeight?: number;
  /** In pixels, of rows that are higher than a line. */
  leastRowHeight?: number;
  /**
   * The cells are worked in: the Tab key stops at one of them, the one used last. The screen moves the focus on from there,
   * by the arrow keys; each cell carries its column's key as `data-column`.
   */
  grid?: boolean;
  /** Stands below the head while there are no rows. */
  emptyText?: string;
  /** Up to a phone's width: a card of labelled values for each row, or a table of the columns that are not `wide` only. */
  narrow?: 'cards' | 'columns';
  /** Cards on a wide screen, too: the screen has no room for its columns. */
  cards?: boolean;
  /** Where the line of the columns' totals is pinned. */
  totals?: 'above' | 'below';
  onPress?: (row: Row) => void;
  /** Tooltip of rows that can be pressed. */
  pressHint?: string;
  opening?: Opening<Row>;
  /** Which rows can be pressed or opened; all of them when left out. */
  canPress?: (row: Row) => boolean;
  /** The first rows come in one after another. */
  motionEnabled?: boolean;
}

/** Of a table with a fixed row height, so many rows are drawn at once. */
const DRAWN_WHOLE = 200;
/** In rem, of a table on a phone. */
const PHONE_WIDTH = 22.5;
/** Whatever stands below the table is to be reached there. */
const FIRST_ON_PHONE = 10;
const MORE_ON_PHONE = 100;

/** A table of any length: only the rows near the window are drawn. */
export function DataTable<Row>(props: DataTableProps<Row>) {
  const { label, rows, keyOf, sort, rowHeight, narrow = 'cards', totals, emptyText } = props;
  const { opening, canPress, motionEnabled = false, grid = false, leastRowHeight } = props;
  const isMobile = useIsMobile();
  const asCards = props.cards || (isMobile && narrow === 'cards');
  const columns = useMemo(
    () => props.columns.filter(({ only }) => !only || only === (isMobile ? 'narrow' : 'wide')),
    [props.columns, isMobile],
  );
  const isPartOfPage = isMobile && props.box !== '100%' && (asCards || leastWidth(columns) <= PHONE_WIDTH);
  const box = isPartOfPage ? undefined : props.box;
  const scrollBox = useScrollBox<HTMLDivElement>(label, grid ? 'grid' : undefined);
  const all = useSortedRows(rows, columns, sort);
  const [most, setMost] = useState(FIRST_ON_PHONE);
  const hasMore = props.box !== undefined && isPartOfPage && all.length > most;
  const sorted = useMemo(() => (hasMore ? all.slice(0, most) : all), [all, hasMore, most]);
  const {
    rows: drawn,
    scroller,
    spaceAfter,
    listRef,
    rowRef,
    allNew,
    rushing,
    scrollToRow,
  } = useVirtualRows<Row, HTMLTableSectionElement>({
    // Each cell has a field or two.
    onlyShown: grid,
    items: sorted,
    keyOf,
    usualHeight: rowHeight ?? leastRowHeight ?? (isMobile ? 44 : 40),
    overscan: rowHeight === undefined ? 3 : sorted.length <= DRAWN_WHOLE ? DRAWN_WHOLE : 8,
  });
  // Read by rows that are drawn for the first time.
  const inPassing = useRef<readonly Column<Row>[] | null>(null);
  inPassing.current = rushing && box && scroller && !grid ? columnsInView(columns, scroller) : null;
  const entrance = useStaggeredEntrance(motionEnabled);
  const { press, toggle, entering, onEntered } = useRowPress(props);
  const { stopOf, tableProps } = useGridStop({ rows: sorted, keyOf, columns, drawn, scrollToRow });

  const openKeys = opening?.openKeys;
  const closeHint = opening?.closeHint ?? 'Свернуть детали';
  const openAt = useMemo(
    () => (openKeys?.size ? sorted.flatMap((row, index) => (openKeys.has(keyOf(row)) ? [index] : [])) : []),
    [sorted, openKeys, keyOf],
  );
  const headRows = totals === 'above' ? 2 : 1;
  const rowCount = headRows + sorted.length + openAt.length + Number(totals === 'below');
  const rowPixels = rowHeight ?? leastRowHeight;
  const layout = {
    '--columns': trackList(columns, box !== undefined),
    // With the room at both ends of a row. A table inside of a box is none of its columns.
    '--least-width': box ? `${leastWidth(columns) + 0.5}rem` : '0',
    '--first-column': box ? `${leastWidth(columns.slice(0, 1))}rem` : '0px',
  } as CSSProperties;
  return (
    <div
      {...(box && scrollBox)}
      className={`q-card ${styles.frame}`}
      data-single-lines={rowHeight && true}
      style={{ maxHeight: box, ...(rowPixels && { '--q-row': `${rowPixels}px` }) }}
    >
      <table
        {...(grid ? { ...GRID, ...tableProps } : TABLE)}
        ref={listRef}
        className={`${styles.table} ${entrance}`}
        data-cards={asCards}
        style={layout}
        aria-label={label}
        aria-rowcount={rowCount}
      >
        {/* Above cards nothing else says that these words sort. */}
        <TableHead {...props} columns={columns} sortMarks={asCards ? 'all' : props.sortMarks}>
          {totals === 'above' && <TotalsRow columns={columns} rows={rows} rowIndex={1} />}
        </TableHead>
        <AllNew value={allNew}>
          <Rushing value={rushing}>
            {drawn.map(({ item, index, key, spaceBefore }) => {
              const isPressable = canPress?.(item) !== false;
              const isOpen = isPressable ? openKeys?.has(keyOf(item)) : undefined;
              const rowIndex = 1 + headRows + index + openAt.filter((open) => open < index).length;
              return (
                <tbody
                  key={key}
                  {...ROWS}
                  ref={rowRef}
                  data-index={index}
                  style={{ marginTop: spaceBefore || undefined }}
                >
                  <TableRow
                    row={item}
                    index={index}
                    rowIndex={rowIndex}
                    columns={columns}
                    isOpen={isOpen}
                    hint={isOpen ? closeHint : (opening?.hint ?? props.pressHint)}
                    onPress={isPressable ? press : undefined}
                    byName={opening?.byName}
                    gridStop={grid ? stopOf(item) : undefined}
                    inPassing={inPassing}
                  />
                  {isOpen && (
                    <OpenedRow
                      name={columns[openerIndex(columns)]?.cell(item, index, true)}
                      rowIndex={rowIndex + 1}
                      entering={entering === keyOf(item)}
                      onEntered={onEntered}
                      onClose={(pressed) => toggle(item, pressed)}
                      closeHint={closeHint}
                    >
                      {opening?.content(item)}
                    </OpenedRow>
                  )}
                </tbody>
              );
            })}
          </Rushing>
        </AllNew>
        {spaceAfter > 0 && <tbody aria-hidden="true" style={{ height: spaceAfter }} />}
        {emptyText && sorted.length === 0 && (
          <tbody {...ROWS}>
            <tr {...ROW}>
              <td {...CELL} className={styles.empty}>
                {emptyText}
              </td>
            </tr>
          </tbody>
        )}
        {totals === 'below' && (
          <tfoot {...ROWS}>
            <TotalsRow columns={columns} rows={rows} rowIndex={rowCount} />
          </tfoot>
        )}
      </table>
      {hasMore && (
        <Button
          variant="subtle"
          fullWidth
          onClick={({ currentTarget }) => keepPlace(currentTarget, () => setMost(most + MORE_ON_PHONE))}
        >
          Показать ещё (показано {most} из {all.length})
        </Button>
      )}
    </div>
  );
}

/** Browsers would keep what stands below the new rows where it is, and take their reader past them. */
function keepPlace(pressed: HTMLElement, addRows: () => void): void {
  const page = scrollBoxOf(pressed);
  const top = page?.scrollTop;
  flushSync(addRows);
  page?.scrollTo({ top });
}

function useSortedRows<Row>(rows: readonly Row[], columns: readonly Column<Row>[], sort?: ColumnSort): readonly Row[] {
  const by = columns.find(({ key }) => key === sort?.column)?.sortBy;
  const order = sort?.order;
  return useMemo(() => (typeof by === 'function' ? sortBy(rows, by, order) : rows), [rows, by, order]);
}
