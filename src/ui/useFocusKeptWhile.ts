import { useLayoutEffect, useRef } from 'react';

/** What is disabled loses the focus; whoever goes on by key finds it where it was. */
export function useFocusKeptWhile(busy: boolean): void {
  const focused = useRef<Element | null>(null);
  useLayoutEffect(() => {
    if (busy) {
      // Whoever leaves another field meanwhile must not be taken back to it.
      focused.current = document.activeElement?.matches(':disabled') ? document.activeElement : null;
      return;
    }
    if (focused.current instanceof HTMLElement && document.activeElement === document.body) {
      // Meanwhile somebody may have scrolled on.
      focused.current.focus({ preventScroll: true });
    }
    focused.current = null;
  }, [busy]);
}
