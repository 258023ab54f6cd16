import { defaultRangeExtractor, observeElementOffset, useVirtualizer } from '@tanstack/react-virtual';
import { useCallback, useState } from 'react';

interface VirtualRowsOptions<Item> {
  items: readonly Item[];
  /** The measured height of a row is kept under its key. Rows without one go by their place. */
  keyOf: (item: Item) => string;
  /** In pixels; the true height is measured when the row is drawn. */
  usualHeight: number;
  gap?: number;
  /** Rows drawn beyond each edge of the window. */
  overscan?: number;
}

interface VirtualRow<Item> {
  item: Item;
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
export function useVirtualRows<Item, Row extends Element>(options: VirtualRowsOptions<Item>) {
  const { items, keyOf, usualHeight, gap = 0, overscan = 4 } = options;
  const [{ list, scroller, scrollMargin }, setPlace] = useState(NOWHERE);
  const listRef = useCallback((element: HTMLElement | null) => setPlace(placeOf(element)), []);

  // The same functions until the list changes: with new ones all heights are added up anew.
  const getItemKey = useCallback(
    (index: number) => {
      const item = items[index];
      return (item && keyOf(item)) || index;
    },
    [items, keyOf],
  );
  const estimateSize = useCallback(() => usualHeight, [usualHeight]);

  const virtualizer = useVirtualizer<HTMLElement, Row>({
    // Nothing is drawn before it is known where.
    count: scroller ? items.length : 0,
    getItemKey,
    estimateSize,
    gap,
    overscan,
    scrollMargin,
    getScrollElement: () => scroller,
    observeElementOffset: (instance, report) =>
      observeElementOffset(instance, (offset, isScrolling) => {
        // What stands above the list may have grown or shrunk.
        const place = placeOf(list);
        if (place.scrollMargin !== instance.options.scrollMargin) setPlace(place);
        report(offset, isScrolling);
      }),
    // Not rounded: that would add up to a visible shift when rows leave the flow. A new row is believed to be as high as
    // estimated until its observer tells, still before it is painted; asking it at once would cost a layout of the page.
    measureElement: (row, entry, { indexFromElement, measurementsCache }) =>
      entry?.borderBoxSize[0]?.blockSize ?? measurementsCache[indexFromElement(row)]?.size ?? usualHeight,
    rangeExtractor: (range) => {
      const near = defaultRangeExtractor(range);
      const focused = focusedIndex(list);
      if (focused === null || focused >= range.count || near.includes(focused)) return near;
      return [...near, focused].sort((one, other) => one - other);
    },
  });

  // Heights that differ from the estimate are made up for above the window, but a correction stops the smooth scroll by
  // wheel or key half-way. A fraction of a pixel is not worth that, and nobody sees a shift on the way down.
  virtualizer.shouldAdjustScrollPositionOnItemSizeChange = ({ end }, difference, { scrollDirection, scrollOffset }) =>
    Math.abs(difference) >= 1 && end <= (scrollOffset ?? 0) && scrollDirection !== 'forward';

  const rows: VirtualRow<Item>[] = [];
  let drawnTo = scrollMargin - gap;
  for (const { index, key, start, end } of virtualizer.getVirtualItems()) {
    const item = items[index];
    if (item === undefined) continue;
    rows.push({ item, index, key: String(key), spaceBefore: start - gap - drawnTo });
    drawnTo = end;
  }
  const spaceAfter = rows.length > 0 ? scrollMargin + virtualizer.getTotalSize() - drawnTo : 0;
  return { rows, spaceAfter, listRef, rowRef: virtualizer.measureElement };
}

interface Place {
  list: HTMLElement | null;
  /** The shell's part that scrolls, on wide screens too. */
  scroller: HTMLElement | null;
  /** How far below the beginning of what scrolls the first row stands. */
  scrollMargin: number;
}

const NOWHERE: Place = { list: null, scroller: null, scrollMargin: 0 };

function placeOf(list: HTMLElement | null): Place {
  const scroller = list?.closest('main');
  if (!list || !scroller) return NOWHERE;
  const head = list instanceof HTMLTableElement ? list.tHead : null;
  const start = head ? head.getBoundingClientRect().bottom : list.getBoundingClientRect().top;
  return {
    list,
    scroller,
    scrollMargin: Math.round(start - scroller.getBoundingClientRect().top + scroller.scrollTop),
  };
}

/** A row that holds the focus stays however far it scrolls away: without a focus the keys would scroll nothing. */
function focusedIndex(list: HTMLElement | null): number | null {
  const index = list?.querySelector(':scope > [data-index]:focus-within')?.getAttribute('data-index');
  return index ? Number(index) : null;
}
