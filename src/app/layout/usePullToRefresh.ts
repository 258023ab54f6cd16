import { useEffect, useEffectEvent, useRef, useState } from 'react';

export const PULL_REFRESH_THRESHOLD_PX = 72;
const PULL_REFRESH_MAX_PX = 120;
const PULL_REFRESH_DAMPING = 0.45;
const SCROLL_TOLERANCE_PX = 1;
const SCROLL_LOCK_PX = 8;

/** Also a table or card inside, which the finger may only mean to scroll back. */
function isAtTop(scroller: HTMLElement, touched: EventTarget | null): boolean {
  let part = touched instanceof Element ? touched : scroller;
  while (part !== scroller && part.parentElement && part.scrollTop <= SCROLL_TOLERANCE_PX) part = part.parentElement;
  return part.scrollTop <= SCROLL_TOLERANCE_PX;
}

/** Turns a pull at the top of the scrolling element into a refresh. */
export function usePullToRefresh(scroller: HTMLElement | null, refresh: () => unknown, enabled: boolean) {
  const [pullDistance, setPullDistance] = useState(0);
  const [refreshing, setRefreshing] = useState(false);
  const busy = useRef(false);
  const runRefresh = useEffectEvent(async () => {
    busy.current = true;
    setRefreshing(true);
    setPullDistance(PULL_REFRESH_THRESHOLD_PX);
    try {
      await refresh();
    } catch {
      // The lists report their own failures.
    }
    busy.current = false;
    setRefreshing(false);
    setPullDistance(0);
  });

  useEffect(() => {
    if (!enabled || !scroller) return;
    let startY: number | null = null;
    let distance = 0;
    const show = (pixels: number) => {
      distance = pixels;
      setPullDistance(pixels);
    };
    const start = (event: TouchEvent) => {
      if (busy.current || !isAtTop(scroller, event.target)) return;
      startY = event.touches[0]?.clientY ?? null;
    };
    const move = (event: TouchEvent) => {
      if (startY === null || busy.current) return;
      if (scroller.scrollTop > SCROLL_TOLERANCE_PX) {
        startY = null;
        show(0);
        return;
      }
      const travel = (event.touches[0]?.clientY ?? startY) - startY;
      show(travel <= 0 ? 0 : Math.min(travel * PULL_REFRESH_DAMPING, PULL_REFRESH_MAX_PX));
      // A page that already scrolls can no longer be held.
      if (distance > SCROLL_LOCK_PX && event.cancelable) event.preventDefault();
    };
    const end = () => {
      if (startY === null) return;
      startY = null;
      const reached = distance >= PULL_REFRESH_THRESHOLD_PX && !busy.current;
      distance = 0;
      if (reached) void runRefresh();
      else setPullDistance(0);
    };
    scroller.addEventListener('touchstart', start, { passive: true });
    // Not passive: a pull must be able to keep the page from scrolling.
    scroller.addEventListener('touchmove', move, { passive: false });
    scroller.addEventListener('touchend', end);
    scroller.addEventListener('touchcancel', end);
    return () => {
      scroller.removeEventListener('touchstart', start);
      scroller.removeEventListener('touchmove', move);
      scroller.removeEventListener('touchend', end);
      scroller.removeEventListener('touchcancel', end);
    };
  }, [enabled, scroller]);

  return { pullDistance, refreshing };
}
