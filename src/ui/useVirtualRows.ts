import {
  defaultRangeExtractor,
  observeElementOffset,
  observeElementRect,
  type Range,
  useVirtualizer,
} from '@tanstack/react-virtual';
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { scrollBoxOf, topOfBox } from './layers';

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
 * the rows, each row needs `rowRef` and its `data-index`.
 */
export function useVirtualRows<Item, Row extends Element>(options: VirtualRowsOptions<Item>) {
  const { items, keyOf, gap = 0, overscan = 4, onlyShown = false } = options;
  const { usualHeight, learnHeight } = useUsualHeight(options.usualHeight);
  const [{ list, scroller, scrollMargin }, setPlace] = useState(NOWHERE);
  const { shownPart, lookWhere } = useShownPart(onlyShown ? scroller : null);
  const listRef = useCallback(
    (element: HTMLElement | null) => {
      const place = placeOf(element);
      setPlace(place);
      if (onlyShown) lookWhere(place.scroller);
    },
    [lookWhere, onlyShown],
  );

  // The same functions until the list changes: with new ones all heights are added up anew.
  const getItemKey = useCallback(
    (index: number) => {
      const item = items[index];
      return (item && keyOf(item)) || index;
    },
    [items, keyOf],
  );
  const estimateSize = useCallback(() => usualHeight, [usualHeight]);

  // While a list rushes by, the rows beyond the edges are drawn for nothing. They follow when it comes to rest.
  const seen = useRef<{ drawn?: Range; next?: Range }>({});
  useLayoutEffect(() => {
    seen.current.drawn = seen.current.next;
  });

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
          // What stands above the list may have grown or shrunk.
          const place = placeOf(list);
          if (place.scrollMargin !== instance.options.scrollMargin) setPlace(place);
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
      seen.current.next = range;
      const shown = overscan < range.count && isFarFrom(seen.current.drawn, range) ? { ...range, overscan: 0 } : range;
      const near = defaultRangeExtractor(shown).filter((index) => {
        const { start = 0, end = 0 } = virtualizer.measurementsCache[index] ?? {};
        const offset = virtualizer.scrollOffset ?? 0;
        return end - offset > shownPart.from && start - offset < shownPart.to;
      });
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
  const allNew = useAllNew(rows);
  const allRows = scroller ? scrollMargin + virtualizer.getTotalSize() : items.length * (usualHeight + gap);
  // Rows that the window does not show take their place all the same.
  const spaceAfter = rows.length > 0 || onlyShown ? allRows - Math.max(drawnTo, scrollMargin) : 0;
  return {
    rows,
    spaceAfter,
    listRef,
    rowRef: virtualizer.measureElement,
    allNew,
    scrollToRow: virtualizer.scrollToIndex,
  };
}

/** The part of a scrolling box that lies in or near the window, in pixels from the top of the box. */
interface ShownPart {
  from: number;
  to: number;
}

const WHOLE: ShownPart = { from: Number.NEGATIVE_INFINITY, to: Number.POSITIVE_INFINITY };
const NOTHING: ShownPart = { from: Number.POSITIVE_INFINITY, to: Number.NEGATIVE_INFINITY };
/** In pixels: rows that come so close are drawn. */
const NEAR = 150;
/** How often a box tells that it has moved, while it comes in or goes. */
const STEPS = Array.from({ length: 17 }, (_, step) => step / 16);

/**
 * Boxes with a scrolling of their own may stand one below the other: of those that the window does not show, or shows in
 * part, the other rows are not drawn either. What fills the page itself is always shown.
 */
function useShownPart(scroller: HTMLElement | null) {
  const [shownPart, setShownPart] = useState(WHOLE);
  useEffect(() => {
    const around = scrollerAround(scroller);
    if (!scroller || !around) return;
    const observer = new IntersectionObserver(
      (entries) => {
        const entry = entries.at(-1);
        // Of a menu that floats over its surroundings the observer knows nothing.
        const isKnown = entry?.rootBounds && entry.boundingClientRect.width > 0;
        setShownPart(isKnown ? partOf(entry.boundingClientRect, entry.rootBounds) : WHOLE);
      },
      {
        root: around === document.documentElement ? document : around,
        rootMargin: `${NEAR}px`,
        threshold: STEPS,
      },
    );
    observer.observe(scroller);
    return () => observer.disconnect();
  }, [scroller]);
  /** The observer tells for the first time when the first rows have been drawn. */
  const lookWhere = useCallback((box: HTMLElement | null) => {
    const around = scrollerAround(box);
    if (!box || !around) return;
    const top = topOfBox(around);
    setShownPart(partOf(box.getBoundingClientRect(), { top: top - NEAR, bottom: top + around.clientHeight + NEAR }));
  }, []);
  return { shownPart, lookWhere };
}

function partOf(box: Pick<DOMRect, 'top' | 'bottom'>, window: Pick<DOMRect, 'top' | 'bottom'>): ShownPart {
  if (box.bottom <= window.top || box.top >= window.bottom) return NOTHING;
  // A box beyond both edges moves without the observer's notice.
  if (box.top < window.top && box.bottom > window.bottom) return WHOLE;
  return { from: window.top - box.top, to: window.bottom - box.top };
}

function scrollerAround(box: HTMLElement | null): HTMLElement | null {
  return box?.hasAttribute('data-scroll-box') ? scrollBoxOf(box.parentElement) : null;
}

function isFarFrom(drawn: Range | undefined, { startIndex, endIndex }: Range): boolean {
  return drawn !== undefined && (startIndex > drawn.endIndex || endIndex < drawn.startIndex);
}

/** For `useSettled`: whether none of the rows was drawn the last time. Not a state: what is drawn already has no use for it. */
function useAllNew(rows: readonly { key: string }[]) {
  const allNew = useRef(true);
  const drawn = useRef(new Set<string>());
  allNew.current = !rows.some(({ key }) => drawn.current.has(key));
  useLayoutEffect(() => {
    drawn.current = new Set(rows.map(({ key }) => key));
  });
  return allNew;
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
