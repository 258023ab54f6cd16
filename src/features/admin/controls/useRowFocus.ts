import { useLayoutEffect, useRef } from 'react';
import { afterPressedButton } from './useFocusBack';

type ButtonOf = (place: Element | null | undefined) => HTMLButtonElement | null | undefined;

/**
 * Of a table's row or a list's card, for the box around its buttons. What is started there may take its own button away, or
 * the whole row: the focus then goes to the last button of this row or of the next one, so that whoever works by key stays
 * in the table. `heirOf` gives another one of the next row, where the last one does harm.
 */
export function useRowFocus(busy: boolean, heirOf: ButtonOf = lastButton) {
  const box = useRef<HTMLDivElement>(null);
  const hadFocus = useRef(false);

  useLayoutEffect(() => {
    if (busy) hadFocus.current = box.current?.contains(document.activeElement) === true;
    else if (hadFocus.current) afterPressedButton(() => lastButton(box.current)?.focus());
  }, [busy]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: the heir counts when the row goes
  useLayoutEffect(() => {
    const row = box.current?.closest('tbody, li');
    return () => {
      const isLost = hadFocus.current && document.activeElement === document.body;
      if (!isLost && !row?.contains(document.activeElement)) return;
      const heir = heirOf(row?.nextElementSibling) ?? heirOf(row?.previousElementSibling);
      // The row may as well have been scrolled away.
      heir?.focus({ preventScroll: true });
    };
  }, []);
  return box;
}

function lastButton(place: Element | null | undefined): HTMLButtonElement | undefined {
  return [...(place?.querySelectorAll('button') ?? [])].at(-1);
}
