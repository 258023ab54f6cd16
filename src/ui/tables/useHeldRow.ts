import { useLayoutEffect, useRef } from 'react';
import { scrollBoxOf } from '../layers/layers';

/**
 * Opening a row may close another one, whose thousands of lines may have stood above. The row that was pressed stays under
 * the finger all the same. Gives the function to call with the pressed element, right before `openKeys` changes.
 */
export function useHeldRow(openKeys: ReadonlySet<string> | undefined) {
  const held = useRef<{ row: HTMLElement; top: number } | null>(null);
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when other rows are open
  useLayoutEffect(() => {
    const putBack = () => {
      const scroller = scrollBoxOf(held.current?.row);
      if (held.current && scroller)
        scroller.scrollTop += held.current.row.getBoundingClientRect().top - held.current.top;
    };
    putBack();
    // The heights of the rows settle with the next frame.
    const frame = requestAnimationFrame(() => {
      putBack();
      held.current = null;
    });
    return () => cancelAnimationFrame(frame);
  }, [openKeys]);
  return (pressed: HTMLElement) => {
    const row = pressed.closest('tbody');
    // Below the column heads, which cover a row that was pressed at the upper edge.
    const lowest = row?.closest('table')?.tHead?.getBoundingClientRect().bottom ?? 0;
    held.current = row && { row, top: Math.max(pressed.getBoundingClientRect().top, lowest) };
  };
}
