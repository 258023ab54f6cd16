import type { KeyboardEvent } from 'react';
import { scrollBoxOf } from '@/ui/layers/layers';

const PAGES = new Map([
  ['PageUp', -1],
  ['PageDown', 1],
]);
const CHOOSES = /^(Arrow.+|Home|End|\S)$/u;

/**
 * `onKeyDown` of a list whose choice is saved at once. While it is closed browsers choose by key, also for somebody who only
 * wants to scroll on after a choice. Here these keys open the list, or scroll what it stands in.
 */
export function keepChoiceWhileClosed(event: KeyboardEvent<HTMLSelectElement>): void {
  const { key, currentTarget: select } = event;
  const pages = PAGES.get(key);
  const isForList = pages !== undefined || CHOOSES.test(key);
  if (!isForList || event.ctrlKey || event.metaKey || event.altKey || isOpen(select)) return;
  event.preventDefault();
  if (pages === undefined) {
    select.showPicker?.();
  } else {
    let box = scrollBoxOf(select);
    while (box && box.scrollHeight <= box.clientHeight) box = scrollBoxOf(box.parentElement);
    box?.scrollBy({ top: pages * box.clientHeight * 0.9 });
  }
}

function isOpen(select: HTMLSelectElement): boolean {
  return CSS.supports('selector(:open)') && select.matches(':open');
}
