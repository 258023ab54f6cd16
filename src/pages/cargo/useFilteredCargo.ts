import { useDeferredValue, useMemo } from 'react';
import { filterCargoRows, sortCargoByDay } from '@/lib/cargo/list/filterCargoRows';
import { cargoTotals } from '@/lib/cargo/list/totals';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFilterSetsForView } from '@/lib/filters/sharedListFilters';
import type { SearchTexts } from './sendingsSearchText';
import type { CargoFilters } from './useCargoFilters';

interface FilteredCargoOptions extends Pick<CargoFilters, 'sets' | 'own'> {
  rows: readonly Perevozka[];
  searchText: string;
  searchTextByNumber: SearchTexts;
  /** What travels on the chosen vehicle. */
  linked: ReadonlySet<string> | null;
  useServiceRequest: boolean;
  showSums: boolean;
  /** The rows are those of the chosen period. */
  current: boolean;
}

/** The shipments to show, the latest received first, and their totals; null while these would be of another period. */
export function useFilteredCargo(options: FilteredCargoOptions) {
  const { rows, searchText, searchTextByNumber, sets, own, linked, useServiceRequest, showSums, current } = options;
  // Sorted once for each answer, not for each letter typed: the filters keep the order.
  const sorted = useMemo(() => sortCargoByDay(rows, 'DatePrih', 'desc'), [rows]);
  const filtered = useMemo(
    () =>
      filterCargoRows({
        ...cargoFilterSetsForView({ showSums, ...sets }),
        items: sorted,
        searchText,
        cargoSearchTextByNumber: searchTextByNumber,
        senderFilter: own.sender,
        receiverFilter: own.receiver,
        transportFilter: own.vehicle,
        transportLinkedCargoNumbers: linked,
        lastMileFilter: own.lastMile,
        pickupLogisticsFilter: own.pickup,
        useServiceRequest,
      }),
    [sorted, searchText, searchTextByNumber, sets, own, linked, useServiceRequest, showSums],
  );
  // Added up after the rows are on the screen.
  const shown = useDeferredValue(filtered);
  const areShownCurrent = useDeferredValue(current);
  const totals = useMemo(() => cargoTotals(shown), [shown]);
  return { filtered, totals: current && areShownCurrent ? totals : null };
}
