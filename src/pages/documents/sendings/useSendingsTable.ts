/*
 * Turns the filtered sendings into what the table and the figures above it show. The shipments
 * become lookup maps first, and from these come the getters that the status filter, the sort and
 * the infographic share. Filtering comes before sorting, while the figures are taken from the
 * filtered rows, whose order does not matter to them. The steps are memoized on one another's
 * results, so an input that keeps its identity spares the steps that follow from it.
 */
import { useCallback, useDeferredValue, useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import { useFilterResetListener } from '@/lib/filters/events';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { useTableSort } from '@/lib/lists/useTableSort';
import { sendingTotals, sumSendings } from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { buildCargoMaps } from './cargoMaps';
import { buildSendingsInfographic, buildVehicleTotals } from './sendingFigures';
import { buildSendingMeta } from './sendingRows';
import { createSendingGetters, GETTERS_WITHOUT_CARGO } from './sendingRules';
import { type SendingColumn, sortSendings } from './sendingTable';

interface SendingsTableInputs {
  /** None while another tab is shown. */
  filteredSendings: readonly WireRecord[];
  perevozkiItems: readonly Perevozka[];
  perevozkiKnown: boolean;
  cargoStateByNumber: CargoNumberMap<string>;
  cargoSumByNumber: CargoNumberMap<number>;
  deliveryStatusFilterSet: ListFilterSets['statusFilterSet'];
  hasAnalytics: boolean;
}

/**
 * One shared empty list. A literal inside the hook would be a new array at each render and would
 * have the cargo maps built again each time.
 */
const NO_ROWS: readonly Perevozka[] = [];
const NO_SUMS: CargoNumberMap<number> = new Map();

const NEWEST_FIRST = { column: 'date', order: 'desc' } as const;
const firstOrder = (column: SendingColumn) => (column === 'date' ? 'desc' : 'asc');

/** The rows in their order, what is read from them, and the figures above them. */
export function useSendingsTable(inputs: SendingsTableInputs) {
  const { filteredSendings, perevozkiKnown, cargoStateByNumber, deliveryStatusFilterSet, hasAnalytics } = inputs;
  // Until the shipments are known, an empty map stands in for the sums, so no total is built on
  // them too early.
  const cargoSumByNumber = perevozkiKnown ? inputs.cargoSumByNumber : NO_SUMS;
  // With no sendings to show, the maps are built from the empty list and the walk over the
  // shipments is spared.
  const cargo = filteredSendings.length > 0 && perevozkiKnown ? inputs.perevozkiItems : NO_ROWS;
  const cargoMaps = useMemo(() => buildCargoMaps(cargo), [cargo]);
  const sendingsRowRuntime = useMemo(
    () => (perevozkiKnown ? createSendingGetters(cargoMaps, cargoStateByNumber) : GETTERS_WITHOUT_CARGO),
    [perevozkiKnown, cargoMaps, cargoStateByNumber],
  );
  const totalsOf = useCallback((sending: WireRecord) => sendingTotals(sending, cargoSumByNumber), [cargoSumByNumber]);

  const { getSendingStatusKey, getSendingTransitHours } = sendingsRowRuntime;
  // With no status chosen the list itself is returned, not a copy, so the memos below keep their
  // results.
  const shown = useMemo(() => {
    if (deliveryStatusFilterSet.size === 0) return filteredSendings;
    return filteredSendings.filter((sending) => {
      const status = getSendingStatusKey(sending);
      // The key "all" is no status to choose by, so a sending that has it drops out once a status
      // is chosen.
      return status !== 'all' && deliveryStatusFilterSet.has(status);
    });
  }, [filteredSendings, deliveryStatusFilterSet, getSendingStatusKey]);

  const sendingsSort = useTableSort<SendingColumn>(NEWEST_FIRST, firstOrder);
  useFilterResetListener(() => sendingsSort.change(NEWEST_FIRST));
  const { column, order } = sendingsSort;
  const sendingRowsSorted = useMemo(
    () => sortSendings(shown, { column: column ?? 'date', order, getSendingTransitHours, totalsOf }),
    [shown, column, order, getSendingTransitHours, totalsOf],
  );
  const visibleSendingMeta = useMemo(() => buildSendingMeta(sendingRowsSorted), [sendingRowsSorted]);
  // The rows come first, what they add up to a moment later.
  const added = useDeferredValue(shown);
  const sendingsInfographic = useMemo(
    () => buildSendingsInfographic(added, getSendingStatusKey),
    [added, getSendingStatusKey],
  );
  const totals = useMemo(() => {
    // Without analytics the sums run over no rows: the result keeps its keys, and the return below
    // needs no second case.
    const rows = hasAnalytics ? added : [];
    return { sendingsTableTotals: sumSendings(rows, cargoSumByNumber), ...buildVehicleTotals(rows, cargoSumByNumber) };
  }, [hasAnalytics, added, cargoSumByNumber]);

  return {
    cargoMaps,
    sendingsRowRuntime,
    totalsOf,
    sendingsSort,
    sendingRowsSorted,
    visibleSendingMeta,
    sendingsInfographic,
    ...totals,
  };
}
