import type { MouseEvent } from 'react';
import { clickableProps } from '@/ui/clickable';

/** For a card or row that opens its shipment wherever it is pressed. Marking some of its text, to copy it, is no press. */
export function openingProps(open: () => void, title?: string) {
  return {
    ...clickableProps(() => {
      if (window.getSelection()?.isCollapsed !== false) open();
    }, title),
    // What was marked before this press must not stop it.
    onMouseDown: ({ button }: MouseEvent) => {
      if (button === 0) window.getSelection()?.removeAllRanges();
    },
  };
}
