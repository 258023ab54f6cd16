import type { MouseEvent } from 'react';

/**
 * Makes an element inside a pressable row do something of its own. For table rows and cells, which cannot be buttons:
 * they hold a real one for the keyboard.
 */
export function clickableProps(action: () => void, title?: string) {
  return {
    title,
    style: { cursor: 'pointer' },
    onClick: (event: MouseEvent) => {
      event.stopPropagation();
      action();
    },
  };
}
