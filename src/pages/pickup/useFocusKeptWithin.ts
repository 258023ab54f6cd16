import { type FocusEvent, useLayoutEffect, useRef } from 'react';

/**
 * For a part whose pressed button may be gone when its work is done: whoever goes on by key finds the focus at the first
 * `next` that is left in the part.
 */
export function useFocusKeptWithin<Part extends HTMLElement>(next = 'button') {
  const ref = useRef<Part>(null);
  const focused = useRef<Element | null>(null);
  useLayoutEffect(() => {
    if (!focused.current || focused.current.isConnected) return;
    focused.current = null;
    if (document.activeElement !== document.body) return;
    ref.current?.querySelector<HTMLElement>(next)?.focus({ preventScroll: true });
  });
  // A button that is taken away tells nobody that it has lost the focus. One that is off while its work lasts has not been
  // left by anybody.
  return {
    ref,
    onFocus: (event: FocusEvent) => {
      focused.current = event.target;
    },
    onBlur: ({ target }: FocusEvent) => {
      if (!target.matches(':disabled')) focused.current = null;
    },
  };
}
