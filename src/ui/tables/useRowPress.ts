import { useCallback, useLayoutEffect, useRef, useState } from 'react';
import type { DataTableProps } from './DataTable';
import { useHeldRow } from './useHeldRow';

/** What a press on a row does: it opens in place, or does what the screen says. */
export function useRowPress<Row>({ onPress, opening, keyOf, motionEnabled }: DataTableProps<Row>) {
  const hold = useHeldRow(opening?.openKeys);
  // Scrolled away and back, an open row must not come in anew.
  const [entering, setEntering] = useState<string | null>(null);
  const toggle = (row: Row, pressed: HTMLElement) => {
    hold(pressed);
    setEntering(motionEnabled ? keyOf(row) : null);
    opening?.toggle(keyOf(row));
  };
  const action = opening ? toggle : onPress;

  // The rows always get the same function, or all of them would be drawn anew with their screen.
  const latest = useRef(action);
  useLayoutEffect(() => {
    latest.current = action;
  });
  const press = useCallback((row: Row, pressed: HTMLElement) => latest.current?.(row, pressed), []);
  return { press: action && press, toggle, entering, onEntered: () => setEntering(null) };
}
