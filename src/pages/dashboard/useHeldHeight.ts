import { useLayoutEffect, useRef } from 'react';

/** How high each box last was, until the browser closes the page: a section that opens again has the same ahead of it. */
const heights = new Map<string, number>();

/** Keeps a box as high as it last was for as long as `held`, so that whoever has scrolled down stays where they are. */
export function useHeldHeight<Box extends HTMLElement>(name: string, held: boolean) {
  const boxRef = useRef<Box>(null);
  useLayoutEffect(() => {
    const box = boxRef.current;
    if (!box) return;
    if (held) {
      box.style.minHeight = `${heights.get(name) ?? 0}px`;
      return () => {
        box.style.minHeight = '';
      };
    }
    // Told after the layout: by the time the cards are gone, nobody listens any more.
    const sizes = new ResizeObserver(() => {
      heights.set(name, box.offsetHeight);
    });
    sizes.observe(box);
    return () => sizes.disconnect();
  }, [name, held]);
  return boxRef;
}
