import { useDeferredValue, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { type DocumentsSummary, summarizeInvoices } from '@/lib/documents/documentTotals';
import type { WireRecord } from '@/lib/wire/record';

/** Without what their shipments amount to while the cargo list is missing. */
export type ListedSummary = Pick<DocumentsSummary, 'sum' | 'count'> & Partial<DocumentsSummary>;

/** Totals of the listed papers, added up after these are on the screen; null until the first ones are. */
export function useListedSummary(rows: readonly WireRecord[], cargoRows: readonly Perevozka[]): ListedSummary | null {
  const listed = useDeferredValue(rows);
  const loaded = useDeferredValue(cargoRows);
  const summary = useMemo(() => {
    const { sum, count, ...ofShipments } = summarizeInvoices(listed, loaded);
    return loaded.length > 0 ? { sum, count, ...ofShipments } : { sum, count };
  }, [listed, loaded]);
  return listed.length === 0 && rows.length > 0 ? null : summary;
}
