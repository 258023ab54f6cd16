import { useLayoutEffect, useRef } from 'react';

/**
 * For the control at which whoever works by key goes on after something has closed or ended, and has taken the focus
 * with it. While the control is disabled it waits.
 */
export function useFocusBack<Control extends HTMLElement>(
  isUnderWay: boolean,
  isDisabled = false,
  options?: FocusOptions,
) {
  const control = useRef<Control>(null);
  const isDue = useRef(false);
  useLayoutEffect(() => {
    if (isUnderWay) {
      isDue.current = true;
    } else if (isDue.current && !isDisabled) {
      isDue.current = false;
      afterPressedButton(() => control.current?.focus(options));
    }
  }, [isUnderWay, isDisabled, options]);
  return control;
}

/** The pressed button itself comes first, which takes the focus back as soon as it isn't disabled any more. */
export function afterPressedButton(focus: () => void): void {
  queueMicrotask(() => {
    if (document.activeElement === document.body) focus();
  });
}
