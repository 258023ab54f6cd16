import { type FocusEvent, useLayoutEffect, useRef, useState } from 'react';
import type { Column } from './columns';

interface GridStopOptions<Row> {
  rows: readonly Row[];
  keyOf: (row: Row) => string;
  columns: readonly Column<Row>[];
  /** Of all rows the ones that are drawn. */
  drawn: readonly { item: Row }[];
  scrollToRow: (index: number) => void;
}

/**
 * The one cell of a grid at which the Tab key stops: the one used last, at first the first one. While its row is not drawn,
 * the table takes its place in the order of the keys, and hands the focus on.
 */
export function useGridStop<Row>({ rows, keyOf, columns, drawn, scrollToRow }: GridStopOptions<Row>) {
  const [used, setUsed] = useState<{ row: string; column: string } | null>(null);
  const entered = useRef<HTMLElement | null>(null);
  const place = used ? rows.findIndex((row) => keyOf(row) === used.row) : -1;
  const row = rows[Math.max(0, place)];
  const column = (place < 0 ? undefined : used?.column) ?? columns[0]?.key;
  const isDrawn = drawn.some(({ item }) => item === row);

  useLayoutEffect(() => {
    if (!isDrawn || !entered.current) return;
    entered.current.querySelector<HTMLElement>('td[tabindex="0"]')?.focus();
    entered.current = null;
  });

  return {
    stopOf: (one: Row) => (one === row ? column : null),
    tableProps: {
      tabIndex: isDrawn || !row ? undefined : 0,
      onFocus: ({ target, currentTarget }: FocusEvent<HTMLElement>) => {
        const cell = target.closest<HTMLElement>('[data-column]');
        const index = cell?.closest<HTMLElement>('[data-index]')?.dataset.index;
        const focused = rows[Number(index)];
        if (target === currentTarget) {
          entered.current = currentTarget;
          scrollToRow(Math.max(0, place));
        } else if (cell?.dataset.column && focused) {
          setUsed({ row: keyOf(focused), column: cell.dataset.column });
        }
      },
      onBlur: () => {
        entered.current = null;
      },
    },
  };
}
