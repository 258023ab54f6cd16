import type { MouseEvent } from 'react';

/**
 * For a card or table row that opens something wherever it is pressed. Marking some of its text, to copy it, is no press.
 * The keyboard needs a real button or link inside.
 */
export function openingProps<Pressed extends HTMLElement>(open: (pressed: Pressed) => void, title?: string) {
  return {
    title,
    onClick: (event: MouseEvent<Pressed>) => {
      event.stopPropagation();
      if (window.getSelection()?.isCollapsed !== false) open(event.currentTarget);
    },
    // What was marked before this press must not stop it.
    onMouseDown: ({ button }: MouseEvent) => {
      if (button === 0) window.getSelection()?.removeAllRanges();
    },
  };
}
