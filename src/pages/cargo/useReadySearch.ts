import { useEffect } from 'react';
import { END_OF_SLICE, workInSlices } from '@/lib/async/workInSlices';
import { filterCargoRows } from '@/lib/cargo/list/filterCargoRows';
import { cargoRowSearchText } from '@/lib/cargo/list/search';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { WireRecord } from '@/lib/wire/record';
import { findInTexts, sendingSearchTexts, sendingsSearchTextByNumber } from './sendingsSearchText';

/** Makes the texts to search in while nobody waits, so that the first letter typed finds them ready. */
export function useReadySearch(rows: readonly Perevozka[], sendings: readonly WireRecord[]): void {
  useEffect(() => workInSlices(searchAhead(rows, sendings)), [rows, sendings]);
}

function* searchAhead(rows: readonly Perevozka[], sendings: readonly WireRecord[]) {
  for (const row of rows) yield cargoRowSearchText(row);
  for (const sending of sendings) yield sendingSearchTexts(sending);
  // The two longest steps, each in a slice of its own: somebody may be scrolling.
  const sendingsTexts = yield* alone(() => sendingsSearchTextByNumber(sendings));
  // A search that nobody asked for: the browser translates into fast code what has run a few times.
  const cargoSearchTextByNumber = yield* alone(() => findInTexts('груз', [sendingsTexts]));
  for (let start = 0; start < rows.length; start += CHUNK) {
    yield filterCargoRows({ items: rows.slice(start, start + CHUNK), searchText: 'груз', cargoSearchTextByNumber });
  }
}

function* alone<T>(work: () => T) {
  yield END_OF_SLICE;
  const result = work();
  yield END_OF_SLICE;
  return result;
}

const CHUNK = 200;
