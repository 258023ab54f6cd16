function isSecondHalf({ detail }: MouseEvent): boolean {
  // The browser counts: a press by key or script is 0, one at another time or place begins anew with 1.
  return detail > 1;
}

/**
 * People double-click, and by the second half other things may stand under the pointer: rows move up, dialogs go, a button
 * gives way to another. What sends a form, and what is marked with `data-one-press` or stands in such a part, never hears
 * of the second half, whatever its first half was for. The mark belongs on all that changes, deletes or sends something.
 */
export function dropSecondHalves(): void {
  const drop = (event: MouseEvent) => {
    if (!isSecondHalf(event) || !(event.target instanceof Element)) return;
    if (!event.target.closest('[type="submit"], [data-one-press]')) return;
    event.preventDefault();
    event.stopImmediatePropagation();
  };
  document.addEventListener('click', drop, true);
}
