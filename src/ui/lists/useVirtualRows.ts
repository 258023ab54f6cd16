import {
  defaultRangeExtractor,
  observeElementOffset,
  observeElementRect,
  type Range,
  useVirtualizer,
} from '@tanstack/react-virtual';
import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import { scrollBoxOf, topOfBox, whenContentGrows } from '../layers/layers';
import { useShownPart } from './useShownPart';

interface VirtualRowsOptions<Item> {
  items: readonly Item[];
  /** The measured height of a row is kept under its key. Rows without one go by their place. */
  keyOf: (item: Item) => string;
  /** In pixels, a first guess. True heights are measured when rows are drawn, and tell how high the others will be. */
  usualHeight: number;
  gap?: number;
  /** Rows drawn beyond each edge of the window. */
  overscan?: number;
  /** Of a scrolling box, also the rows that the window does not show are left out: for several boxes on one page. */
  onlyShown?: boolean;
}

interface VirtualRow<Item> {
  item: Item;
  index: number;
  key: string;
  /** Height of the rows left out before this one. */
  spaceBefore: number;
}

/**
 * Of a long list, the rows near the window, or near what its scrolling box shows. They stand in the normal flow, and the
 * list fills the place of the others: `spaceBefore` a row and `spaceAfter` the last one. `listRef` is for the parent of
 * the rows, a grid or `flow-root`: their margins must not move it. Each row needs `rowRef` and its `data-index`.
 */
export function useVirtualRows<Item, Row extends Element>(options: VirtualRowsOptions<Item>) {
  const { items, keyOf, gap = 0, overscan = 4, onlyShown = false } = options;
  const { usualHeight, learnHeight } = useUsualHeight(options.usualHeight);
  const [{ list, scroller, scrollMargin }, setPlace] = useState(NOWHERE);
  const findPlace = useCallback((element: HTMLElement | null) => {
    const place = placeOf(element);
    setPlace((known) => (isSamePlace(known, place) ? known : place));
  }, []);
  // What stands above the list may grow or shrink.
  useLayoutEffect(() => {
    if (scroller) return whenContentGrows(scroller, () => findPlace(list));
  }, [scroller, list, findPlace]);
  const shownPart = useShownPart(onlyShown ? scroller : null);

  // The same functions until the list changes: with new ones all heights are added up anew.
  const getItemKey = useCallback(
    (index: number) => {
      const item = items[index];
      return (item && keyOf(item)) || index;
    },
    [items, keyOf],
  );
  const estimateSize = useCallback(() => usualHeight, [usualHeight]);

  // While a list rushes by, the rows beyond the edges are drawn for nothing. They follow when it comes to rest, and not
  // yet when the rows are drawn again for their heights.
  const seen = useRef<{ drawn?: Look; next?: Look }>({});
  useLayoutEffect(() => {
    seen.current.drawn = seen.current.next;
  });

  const isInWindow = (index: number) => {
    const { start = 0, end = 0 } = virtualizer.measurementsCache[index] ?? {};
    const offset = virtualizer.scrollOffset ?? 0;
    return end - offset > shownPart.from && start - offset < shownPart.to;
  };
  const virtualizer = useVirtualizer<HTMLElement, Row>({
    // Nothing is drawn before it is known where.
    count: scroller ? items.length : 0,
    getItemKey,
    estimateSize,
    gap,
    overscan,
    scrollMargin,
    getScrollElement: () => scroller,
    observeElementRect: (instance, report) =>
      both(
        observeElementRect(instance, report),
        onPage(scroller, 'resize', (page) => report({ width: page.clientWidth, height: page.clientHeight })),
      ),
    observeElementOffset: (instance, report) =>
      both(
        observeElementOffset(instance, (offset, isScrolling) => {
          findPlace(list);
          report(offset, isScrolling);
        }),
        onPage(scroller, 'scroll', (page) => page.dispatchEvent(new Event('scroll'))),
      ),
    // Not rounded: that would add up to a visible shift when rows leave the flow. A new row is believed to be as high as
    // estimated until its observer tells, still before it is painted; asking it at once would cost a layout of the page.
    measureElement: (row, entry, { indexFromElement, measurementsCache }) => {
      const size = entry?.borderBoxSize[0];
      if (size) learnHeight(size);
      return size?.blockSize ?? measurementsCache[indexFromElement(row)]?.size ?? usualHeight;
    },
    rangeExtractor: (range): number[] => {
      const next = lookAt(range, virtualizer, seen.current.drawn);
      seen.current.next = next;
      const shown = overscan < range.count && next.inPassing ? { ...range, overscan: 0 } : range;
      const near = defaultRangeExtractor(shown).filter((index) => !onlyShown || isInWindow(index));
      const focused = focusedIndex(list);
      if (focused === null || focused >= range.count || near.includes(focused)) return near;
      next.held = focused;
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
  const held = seen.current.next?.held;
  const { allNew, rushing } = useNews(
    rows.filter(({ index }) => index !== held),
    virtualizer,
  );
  const allRows = scroller ? scrollMargin + virtualizer.getTotalSize() : items.length * (usualHeight + gap);
  // Rows that the window does not show take their place all the same.
  const spaceAfter = rows.length > 0 || onlyShown ? allRows - Math.max(drawnTo, scrollMargin) : 0;
  return {
    rows,
    scroller,
    spaceAfter,
    listRef: findPlace,
    rowRef: virtualizer.measureElement,
    allNew,
    rushing,
    scrollToRow: virtualizer.scrollToIndex,
  };
}

/** Of the virtualizer. */
interface Scrolling {
  scrollOffset: number | null;
  isScrolling: boolean;
}

interface Look {
  range: Range;
  offset: number | null;
  inPassing: boolean;
  /** The row far from the window that is drawn for the focus it holds. */
  held?: number;
}

function lookAt(range: Range, { scrollOffset: offset, isScrolling }: Scrolling, drawn: Look | undefined): Look {
  if (!drawn) return { range, offset, inPassing: false };
  const { startIndex, endIndex } = drawn.range;
  const isFar = range.startIndex > endIndex || range.endIndex < startIndex;
  return { range, offset, inPassing: isScrolling && (offset === drawn.offset ? drawn.inPassing : isFar) };
}

/** For `useSettled`. Whether all rows are new is no state: what is drawn already has no use for it. */
function useNews(rows: readonly { key: string }[], { isScrolling, scrollOffset }: Scrolling) {
  const allNew = useRef(true);
  const drawn = useRef({ keys: new Set<string>(), offset: null as number | null, rushing: false });
  const { keys, offset } = drawn.current;
  allNew.current = !rows.some(({ key }) => keys.has(key));
  // Drawn again where they stand, once their heights are known, rows say nothing about the scrolling.
  const rushing = isScrolling && (offset === scrollOffset ? drawn.current.rushing : allNew.current);
  useLayoutEffect(() => {
    drawn.current = { keys: new Set(rows.map(({ key }) => key)), offset: scrollOffset, rushing };
  });
  return { allNew, rushing };
}

const ROWS_TO_LEARN = 6;

/** The height of most rows, by the first ones measured. Asked anew only when rows change their width: a list must not move while somebody reads it. */
function useUsualHeight(guess: number) {
  const [usualHeight, setUsualHeight] = useState(guess);
  const measured = useRef({ width: 0, heights: [guess] });
  const learnHeight = ({ inlineSize, blockSize }: ResizeObserverSize) => {
    if (Math.abs(inlineSize - measured.current.width) >= 1) measured.current = { width: inlineSize, heights: [] };
    const { heights } = measured.current;
    if (heights.length >= ROWS_TO_LEARN) return;
    heights.push(blockSize);
    if (heights.length < ROWS_TO_LEARN) return;
    const usual = heights.toSorted((one, other) => one - other)[ROWS_TO_LEARN >> 1] ?? guess;
    if (Math.abs(usual - usualHeight) >= 1) setUsualHeight(usual);
  };
  return { usualHeight, learnHeight };
}

interface Place {
  list: HTMLElement | null;
  /** The part that scrolls around it. */
  scroller: HTMLElement | null;
  /** How far below the beginning of what scrolls the first row stands. */
  scrollMargin: number;
}

const NOWHERE: Place = { list: null, scroller: null, scrollMargin: 0 };

function isSamePlace(one: Place, other: Place): boolean {
  return one.list === other.list && one.scroller === other.scroller && one.scrollMargin === other.scrollMargin;
}

function placeOf(list: HTMLElement | null): Place {
  const scroller = scrollBoxOf(list);
  if (!list || !scroller) return NOWHERE;
  const head = list instanceof HTMLTableElement ? list.tHead : null;
  const start = list.getBoundingClientRect().top + (head?.offsetHeight ?? 0);
  return {
    list,
    scroller,
    scrollMargin: Math.round(start - topOfBox(scroller) + scroller.scrollTop),
  };
}

/** Where the page itself scrolls, the window hears of it, and its element does not. */
function onPage(scroller: HTMLElement | null, event: 'scroll' | 'resize', tell: (page: HTMLElement) => void) {
  if (scroller !== document.documentElement) return;
  const listener = () => tell(scroller);
  window.addEventListener(event, listener, { passive: true });
  return () => window.removeEventListener(event, listener);
}

function both(stop: (() => void) | undefined, stopOther: (() => void) | undefined) {
  return () => {
    stop?.();
    stopOther?.();
  };
}

/** A row that holds the focus stays however far it scrolls away: without a focus the keys would scroll nothing. */
function focusedIndex(list: HTMLElement | null): number | null {
  const index = list?.querySelector(':scope > [data-index]:focus-within')?.getAttribute('data-index');
  return index ? Number(index) : null;
}
