import { useCallback } from 'react';
import { whenContentGrows } from './layers/layers';
import './scrollBox.css';

/**
 * For a box with its own scrolling: what lets everybody into it. It fades at the edges behind which more lies, and is a stop
 * of the keyboard while there is more; the cells of a grid have one of their own. `label` is its name for screen readers,
 * `kind` says what the element itself is, if it isn't just a box.
 */
export function useScrollBox<Box extends HTMLElement>(label: string, kind?: 'list' | 'grid') {
  const ref = useCallback(
    (box: Box | null) => {
      if (!box) return;
      const look = () => showEdges(box, kind !== 'grid');
      const stop = whenContentGrows(box, () => {
        measure(box);
        look();
      });
      box.addEventListener('scroll', look, { passive: true });
      return () => {
        stop();
        box.removeEventListener('scroll', look);
        delete box.dataset.beyond;
        box.removeAttribute('tabindex');
      };
    },
    [kind],
  );
  return { ref, role: kind === 'list' ? undefined : 'group', 'aria-label': label, 'data-scroll-box': true };
}

/** Written past React: a box that rushes by must not draw its content anew. */
function showEdges(box: HTMLElement, isStop: boolean): void {
  const { scrollLeft, scrollTop, clientWidth, clientHeight } = box;
  const right = box.scrollWidth - clientWidth - scrollLeft;
  const below = box.scrollHeight - clientHeight - scrollTop;
  // Zoomed pages have fractions of pixels.
  const edges = Object.entries({ start: scrollLeft, end: right, top: scrollTop, bottom: below })
    .filter(([, hidden]) => hidden > 1)
    .map(([edge]) => edge)
    .join(' ');
  if (box.dataset.beyond === edges) return;
  box.dataset.beyond = edges;
  if (edges && isStop) box.tabIndex = 0;
  else if (box !== document.activeElement) box.removeAttribute('tabindex');
}

/** For the styles. A bar to scroll by doesn't fade, the frame does. */
function measure(box: HTMLElement): void {
  const { style, clientWidth, clientHeight } = box;
  style.setProperty('--shown-height', `${clientHeight}px`);
  style.setProperty('--bar-right', `${box.offsetWidth - 2 * box.clientLeft - clientWidth}px`);
  style.setProperty('--bar-bottom', `${box.offsetHeight - 2 * box.clientTop - clientHeight}px`);
}
