/**
 * A button or form that is disabled while it works loses the focus, and whoever goes on by key would begin at the top of the
 * page. It gets the focus back as soon as it can be used again.
 */
export function keepFocusOfDisabled(): void {
  let lost: HTMLElement | null = null;
  const look = () => {
    const focused = document.activeElement;
    if (focused instanceof HTMLElement && focused.matches(':disabled')) {
      lost = focused;
    } else if (lost && !lost.matches(':disabled')) {
      // Meanwhile somebody may have gone to another field, or scrolled on.
      if (focused === document.body) lost.focus({ preventScroll: true });
      lost = null;
    }
  };
  new MutationObserver(look).observe(document, { attributeFilter: ['disabled'], subtree: true });
}
