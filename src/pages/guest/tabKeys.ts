import type { KeyboardEvent } from 'react';

const STEPS: Record<string, number> = { ArrowRight: 1, ArrowDown: 1, ArrowLeft: -1, ArrowUp: -1 };

/** The arrow keys of a row of tabs: they move to the neighbour and choose it. */
export function chooseTabByKey(event: KeyboardEvent<HTMLElement>): void {
  const step = STEPS[event.key];
  // With a key held down the arrows are the browser's: Alt and left is its way back.
  if (!step || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
  const tabs = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="tab"]')];
  const current = tabs.findIndex((tab) => tab.matches(':focus'));
  const next = tabs[(current + step + tabs.length) % tabs.length];
  if (current < 0 || !next) return;
  event.preventDefault();
  next.focus();
  next.click();
}
