import { useEffect } from 'react';
import { workInSlices } from '@/lib/async/workInSlices';
import { orderSearchText } from '@/lib/documents/documentSearch';
import type { WireRecord } from '@/lib/wire/record';

/** Makes the texts to search in before somebody types: those of 20,000 papers take longer than a letter may. */
export function useReadySearchTexts(rows: readonly WireRecord[], textOf = orderSearchText): void {
  useEffect(() => workInSlices(readTexts(rows, textOf)), [rows, textOf]);
}

function* readTexts(rows: readonly WireRecord[], textOf: typeof orderSearchText) {
  for (const row of rows) yield textOf(row);
}
