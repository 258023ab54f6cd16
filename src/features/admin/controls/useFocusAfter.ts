import { useEffect, useRef } from 'react';

/**
 * Gives the ref of a list from which the keyboard goes on when what was pressed is gone by the end of its action, or can no
 * longer be pressed. `loading`: the list loads anew because of it.
 */
export function useFocusAfter<List extends HTMLElement>(busy: boolean, loading: boolean) {
  const list = useRef<List>(null);
  const isOwed = useRef(false);
  useEffect(() => {
    if (busy) isOwed.current = true;
    if (busy || loading || !isOwed.current) return;
    isOwed.current = false;
    if (document.activeElement === document.body) list.current?.focus({ preventScroll: true });
  }, [busy, loading]);
  return list;
}
