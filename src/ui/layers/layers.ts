// What lies over what: the page, cards and dialogs over it, and the part of each that scrolls.

/** Open cards and dialogs, the newest last. */
const openLayers: HTMLElement[] = [];

/** Puts a card or dialog on top. Gives the means to take it away again. */
export function addLayer(layer: HTMLElement): () => void {
  openLayers.push(layer);
  return () => {
    openLayers.splice(openLayers.indexOf(layer), 1);
  };
}

export function countLayers(): number {
  return openLayers.length;
}

/** Only the topmost layer takes Escape and Tab: keys of the others arrive at it as well. */
export function isTopLayer(layer: HTMLElement): boolean {
  return openLayers.at(-1) === layer;
}

/** Where something new over everything has to be drawn: the platform makes all that lies outside its topmost dialog dead. */
export function topDialog(): HTMLElement {
  return openLayers.findLast((layer) => layer instanceof HTMLDialogElement) ?? document.body;
}

/** The card or dialog around an element, else the page. A menu opens inside it, or a screen reader would not find it. */
export function layerAround(element: Element | null | undefined): HTMLElement {
  return element?.closest<HTMLElement>('dialog, [aria-modal="true"]') ?? document.body;
}

/**
 * The nearest part around an element that scrolls: a card, dialog or table marked with `data-scroll-box`, the shell's main
 * area, else the page itself.
 */
export function scrollBoxOf(element: Element | null | undefined): HTMLElement | null {
  if (!element) return null;
  const box = element.closest<HTMLElement>('[data-scroll-box], main');
  // Not every main area scrolls by itself.
  return box && getComputedStyle(box).overflowY !== 'visible' ? box : document.documentElement;
}

/** Where a scrolling part begins in the window. The page itself moves with what it scrolls. */
export function topOfBox(box: HTMLElement): number {
  return box === document.documentElement ? 0 : box.getBoundingClientRect().top;
}

/** Tells when something in a scrolling part has grown or shrunk: what stands below it has moved. Gives the means to stop. */
export function whenContentGrows(box: HTMLElement, tell: () => void): () => void {
  const observer = new ResizeObserver(tell);
  for (const part of [box, ...box.children]) observer.observe(part);
  return () => observer.disconnect();
}

/** The second half of a double press lands on or beside what its first half has opened. It is meant for nothing there. */
const DOUBLE_PRESS_MS = 500;

export function isDoublePress({ timeStamp }: { timeStamp: number }, openedAt: number): boolean {
  return timeStamp - openedAt < DOUBLE_PRESS_MS;
}

/** A press beside a card with an open menu closes the menu alone. Ask when the pointer goes down: the menu is quick to go. */
export function hasOpenMenu(layer: HTMLElement): boolean {
  return layer.querySelector('[data-menu], [data-mantine-escape-popover]') !== null;
}

/** True while the key belongs to an open menu or list of the kit, which Escape closes first. */
export function isMenuKey({ target }: { target: EventTarget | null }): boolean {
  return (
    target instanceof Element &&
    target.closest('[data-mantine-stop-propagation], [data-mantine-escape-popover]') !== null
  );
}
