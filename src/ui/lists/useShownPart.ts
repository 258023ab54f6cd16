import { useLayoutEffect, useState } from 'react';
import { flushSync } from 'react-dom';
import { scrollBoxOf, topOfBox, whenContentGrows } from '../layers/layers';

/** In pixels: rows that come so close to the window are drawn. */
const NEAR = 160;
/** In pixels. The part follows the scrolling in steps: with each one the table is drawn anew. */
const STEP = 64;
/** In pixels: so far beyond an edge of the box its rows still come and go in steps. */
const BEYOND = 256;

/** A part of a box, in pixels from its top. */
interface ShownPart {
  from: number;
  to: number;
}

/** Of a box with a scrolling of its own, the part that lies in or near the window; nothing until that is known. */
export function useShownPart(box: HTMLElement | null): ShownPart {
  const [from, setFrom] = useState(Number.POSITIVE_INFINITY);
  const [to, setTo] = useState(Number.NEGATIVE_INFINITY);
  useLayoutEffect(() => {
    const around = scrollBoxOf(box?.parentElement);
    if (!box || !around) return;
    const look = () => {
      const { top, height } = box.getBoundingClientRect();
      const hidden = topOfBox(around) - top;
      setFrom(inSteps(hidden - NEAR, height));
      setTo(inSteps(hidden + around.clientHeight + NEAR, height));
    };
    look();
    // At once: nobody is to see empty rows.
    const follow = () => flushSync(look);
    const scrolled = around === document.documentElement ? window : around;
    scrolled.addEventListener('scroll', follow, { passive: true });
    const stopGrowth = whenContentGrows(around, look);
    return () => {
      scrolled.removeEventListener('scroll', follow);
      stopGrowth();
    };
  }, [box]);
  return { from, to };
}

/** Infinite where nothing is left out: more rows wait beyond the edges of the box, for its own scrolling. */
function inSteps(place: number, height: number): number {
  if (place < -BEYOND) return Number.NEGATIVE_INFINITY;
  return place > height + BEYOND ? Number.POSITIVE_INFINITY : Math.round(place / STEP) * STEP;
}
