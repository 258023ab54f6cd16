import { useEffect } from 'react';
import { cargoRowSearchText } from '@/lib/cargo/list/search';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { WireRecord } from '@/lib/wire/record';
import { sendingSearchText } from './sendingsSearchText';

const SLICE_MS = 4;

/** Makes the texts to search in while nobody waits, so that the first letter typed finds them ready. */
export function useReadySearch(rows: readonly Perevozka[], sendings: readonly WireRecord[]): void {
  useEffect(() => workInSlices(rows, cargoRowSearchText), [rows]);
  useEffect(() => workInSlices(sendings, sendingSearchText), [sendings]);
}

/** A little at a time, with room for a frame in between; gives the means to stop. */
function workInSlices<Item>(items: readonly Item[], work: (item: Item) => void): () => void {
  let next = 0;
  const workOn = () => {
    const end = performance.now() + SLICE_MS;
    while (next < items.length && performance.now() < end) {
      const item = items[next];
      if (item !== undefined) work(item);
      next += 1;
    }
    if (next < items.length) timer = window.setTimeout(workOn, SLICE_MS);
  };
  let timer = window.setTimeout(workOn, 100);
  return () => window.clearTimeout(timer);
}
