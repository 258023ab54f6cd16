import { type RefObject, useLayoutEffect } from 'react';

const TOP = '--quarn-docs-summary-sync-top';
const LEFT = '--quarn-docs-summary-sync-left';
const MAX_HEIGHT = '--quarn-docs-summary-sync-max-height';

const WIDE_SCREEN = '(min-width: 769px)';
const SMALLEST_MAX_HEIGHT = 280;

interface SummaryLayoutOptions {
  /** The summary must not reach below the main column. */
  clampBottomToMain?: boolean;
}

type ElementRef = RefObject<HTMLElement | null>;

/**
 * Keeps three properties on the page's root with which its styles hold the summary beside the main column:
 * below the application's header and that of the page, not above the anchor, and not behind what is fixed at the bottom. Wide screens only.
 */
export function useQuarnCalcSummaryLayoutSync(
  root: ElementRef,
  anchor: ElementRef,
  mainColumn: ElementRef,
  { clampBottomToMain = false }: SummaryLayoutOptions = {},
): void {
  useLayoutEffect(() => {
    const page = root.current;
    const card = anchor.current;
    const column = mainColumn.current;
    if (!page || !card || !column) return;

    const header = document.querySelector('.app-header');
    const wideScreen = window.matchMedia(WIDE_SCREEN);
    const probe = addProbe(page);
    const clear = () => {
      for (const property of [TOP, LEFT, MAX_HEIGHT]) page.style.removeProperty(property);
    };

    const update = () => {
      if (!wideScreen.matches) return clear();
      const main = column.getBoundingClientRect();
      const headerBottom = header?.getBoundingClientRect().bottom ?? 0;
      const top = Math.max(headerBottom + probe.offsetTop, card.getBoundingClientRect().top);
      let maxHeight = Math.round(window.innerHeight - (probe.offsetHeight || 72) - top);
      if (clampBottomToMain && main.bottom > top) maxHeight = Math.min(maxHeight, Math.round(main.bottom - top));
      const set = (property: string, pixels: number) => page.style.setProperty(property, `${Math.round(pixels)}px`);
      set(TOP, top);
      set(LEFT, main.right + (probe.offsetWidth || 16));
      set(MAX_HEIGHT, Math.max(SMALLEST_MAX_HEIGHT, maxHeight));
    };

    const sizes = new ResizeObserver(update);
    for (const element of [card, column, header]) if (element) sizes.observe(element);
    // Scrolling may happen in any box of the page, and its events do not bubble.
    const scrolling = { capture: true, passive: true };
    window.addEventListener('scroll', update, scrolling);
    window.addEventListener('resize', update);
    wideScreen.addEventListener('change', update);
    update();

    return () => {
      sizes.disconnect();
      window.removeEventListener('scroll', update, scrolling);
      window.removeEventListener('resize', update);
      wideScreen.removeEventListener('change', update);
      probe.remove();
      clear();
    };
  }, [root, anchor, mainColumn, clampBottomToMain]);
}

/**
 * An unseen element that turns the page's own measures into pixels: what stays free below the header as its place, the
 * gap as its width, the fixed bottom as its height.
 */
function addProbe(page: HTMLElement): HTMLElement {
  const probe = document.createElement('div');
  probe.style.cssText = `position: fixed; left: 0; visibility: hidden; pointer-events: none;
    top: max(1cm, var(--page-head, 0px) + var(--q-space-4, 1rem));
    width: var(--quarn-docs-summary-gap, 1rem);
    height: var(--quarn-summary-fixed-bottom, calc(72px + env(safe-area-inset-bottom, 0px)));`;
  page.append(probe);
  return probe;
}
