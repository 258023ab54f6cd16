import { useLayoutEffect, useRef } from 'react';

/** Keeps a box as high as it last was for as long as `held`, so that whoever has scrolled down stays where they are. */
export function useHeldHeight<Box extends HTMLElement>(held: boolean) {
  const boxRef = useRef<Box>(null);
  const height = useRef(0);
  useLayoutEffect(() => {
    const box = boxRef.current;
    if (!box) return;
    if (held) {
      box.style.minHeight = `${height.current}px`;
      return () => {
        box.style.minHeight = '';
      };
    }
    // Told after the layout: by the time the cards are gone, nobody listens any more.
    const sizes = new ResizeObserver(() => {
      height.current = box.offsetHeight;
    });
    sizes.observe(box);
    return () => sizes.disconnect();
  }, [held]);
  return boxRef;
}
