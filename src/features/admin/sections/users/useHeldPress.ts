import { useLayoutEffect, useState } from 'react';
import { scrollBoxOf } from '@/ui/layers/layers';

/**
 * For a part that comes and goes above a list because of a press in it: what was pressed stays under the pointer, and the
 * next press hits the row it is meant for.
 */
export function useHeldPress(): void {
  const [release] = useState(holdPressed);
  useLayoutEffect(() => {
    release();
    return () => void requestAnimationFrame(holdPressed());
  }, [release]);
}

/** Remembers where the pressed element is; what it gives scrolls it back there. */
function holdPressed(): () => void {
  const pressed = document.activeElement;
  const scroller = scrollBoxOf(pressed);
  const before = pressed?.getBoundingClientRect().top ?? 0;
  return () => {
    if (pressed?.isConnected && scroller) scroller.scrollTop += pressed.getBoundingClientRect().top - before;
  };
}
