import { type RefObject, useLayoutEffect, useRef } from 'react';

/**
 * A decision takes its own button away: the focus then goes to the last one beside it, so that whoever works by key
 * stays in the row. Gives the ref of the box with the buttons.
 */
export function useFocusInRow(isBusy: boolean): RefObject<HTMLDivElement | null> {
  const box = useRef<HTMLDivElement>(null);
  const hadFocus = useRef(false);
  useLayoutEffect(() => {
    if (isBusy) hadFocus.current = box.current?.contains(document.activeElement) === true;
    else if (hadFocus.current && document.activeElement === document.body) {
      box.current?.querySelector<HTMLElement>('button:last-of-type')?.focus();
    }
  }, [isBusy]);
  return box;
}
