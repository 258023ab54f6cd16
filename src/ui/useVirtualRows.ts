import { defaultRangeExtractor, observeElementOffset, useVirtualizer } from '@tanstack/react-virtual';
import { useLayoutEffect, useState } from 'react';

interface VirtualRowsOptions {
  count: number;
  /** A row's usual height in pixels; the true one is measured when the row is drawn. */
  estimateSize: (index: number) => number;
  /** Must stay with its row when the list changes: the measured height is kept under it. */
  getItemKey: (index: number) => string;
  gap?: number;
  /** Rows drawn beyond each edge of the window. */
  overscan?: number;
}

export interface VirtualRow {
  index: number;
  key: string;
  /** Height of the rows left out before this one. */
  spaceBefore: number;
}

/**
 * Of a long list in the scrolling part of the shell, the rows near the window. They stand in the normal flow, and the
 * list fills the place of the others: `spaceBefore` a row and `spaceAfter` the last one. `listRef` is for the parent of
 * the rows, each row needs `rowRef` and its `data-index`.
 */
export function useVirtualRows<Row extends Element>({ gap = 0, overscan = 4, ...options }: VirtualRowsOptions) {
  const [list, listRef] = useState<HTMLElement | null>(null);
  const scroller = list?.closest('main') ?? null;

  // The list begins below the page's head and whatever else shares the scrolling part.
  const [scrollMargin, setScrollMargin] = useState(0);
  const readMargin = () => {
    if (!list || !scroller) return;
    const head = list instanceof HTMLTableElement ? list.tHead : null;
    const start = head ? head.getBoundingClientRect().bottom : list.getBoundingClientRect().top;
    setScrollMargin(Math.round(start - scroller.getBoundingClientRect().top + scroller.scrollTop));
  };
  useLayoutEffect(readMargin);

  const virtualizer = useVirtualizer<HTMLElement, Row>({
    ...options,
    gap,
    overscan,
    scrollMargin,
    getScrollElement: () => scroller,
    initialOffset: () => scroller?.scrollTop ?? 0,
    observeElementOffset: (instance, report) =>
      observeElementOffset(instance, (offset, isScrolling) => {
        readMargin();
        report(offset, isScrolling);
      }),
    // Whole pixels would add up to a visible shift when rows leave the flow.
    measureElement: (row, entry) => entry?.borderBoxSize[0]?.blockSize ?? row.getBoundingClientRect().height,
    rangeExtractor: (range) => {
      const near = defaultRangeExtractor(range);
      const focused = focusedIndex(list);
      if (focused === null || focused >= range.count || near.includes(focused)) return near;
      return [...near, focused].sort((one, other) => one - other);
    },
  });

  let drawnTo = scrollMargin - gap;
  const rows = virtualizer.getVirtualItems().map(({ index, key, start, end }): VirtualRow => {
    const spaceBefore = start - gap - drawnTo;
    drawnTo = end;
    return { index, key: String(key), spaceBefore };
  });
  const spaceAfter = rows.length > 0 ? scrollMargin + virtualizer.getTotalSize() - drawnTo : 0;
  return { rows, spaceAfter, listRef, rowRef: virtualizer.measureElement };
}

/** A row that holds the focus stays however far it scrolls away: without a focus the keys would scroll nothing. */
function focusedIndex(list: HTMLElement | null): number | null {
  const index = list?.querySelector(':scope > [data-index]:focus-within')?.getAttribute('data-index');
  return index ? Number(index) : null;
}
