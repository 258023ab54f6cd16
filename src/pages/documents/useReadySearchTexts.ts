import { useEffect } from 'react';
import { workInSlices } from '@/lib/async/workInSlices';
import { orderSearchText } from '@/lib/documents/documentSearch';
import type { WireRecord } from '@/lib/wire/record';

/** Makes the texts to search in before somebody types: those of 20,000 orders take longer than a letter may. */
export function useReadySearchTexts(rows: readonly WireRecord[]): void {
  useEffect(() => workInSlices(readTexts(rows)), [rows]);
}

function* readTexts(rows: readonly WireRecord[]) {
  for (const row of rows) yield orderSearchText(row);
}
