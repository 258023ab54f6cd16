/*
 * Gathers the rows to be filtered and the facts about them that come from other sources: sendings,
 * vehicles, work schedules and goods. The requests depend on one another. Sendings wait for the
 * shipments, the vehicle lookup uses both, and the shipments it finds lacking are then loaded by
 * number. In service mode those are joined to the loaded rows; otherwise the rows are narrowed to
 * the active company. The searches work on the result of that step.
 */
import { useDeferredValue, useMemo } from 'react';
import { unionRowsByNumber } from '@/lib/cargo/list/mergeRows';
import { parseCargoSearch } from '@/lib/cargo/list/search';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { useWorkSchedules } from '@/lib/cargo/workSchedules';
import { filterByActiveCompany } from '@/lib/documents/activeCompany';
import { useCargoListForAccounts } from '@/lib/lists/cargoLists';
import { useSendingsList } from '@/lib/lists/documentLists';
import { useVehicleCargo } from '@/lib/lists/useVehicleCargo';
import { listVehiclesInPeriod } from '@/lib/sendings/sendingModel';
import { useListContext } from '@/lib/shell/listContext';
import { findInTexts, sendingsSearchTextByNumber } from './sendingsSearchText';
import type { CargoSource } from './useCargoPerevozki';
import { useNomenclatureSearch } from './useNomenclatureSearch';
import { useReadySearch } from './useReadySearch';

interface CargoRowSetOptions extends CargoSource {
  /** The loaded shipments. */
  items: Perevozka[];
  /** They are still on their way. */
  loading: boolean;
  /** The chosen vehicle, "" for none. */
  vehicle: string;
  /**
   * Serves both the search for goods and the texts of the sendings; when empty, no texts are
   * gathered.
   */
  searchText: string;
}

/**
 * One shared array, so that outside service mode the vehicle list keeps its identity between
 * renders.
 */
const NO_VEHICLES: string[] = [];

/** The shipments that the screen filters, with what is known of them besides their rows. */
export function useCargoRowSet({ items, loading, vehicle, searchText, ...source }: CargoRowSetOptions) {
  const { auths, apiDateRange, useServiceRequest } = source;
  const { dateFrom, dateTo } = apiDateRange;
  const { activeInn, activeCustomerName } = useListContext();
  // The first selected account serves for the sendings, the vehicle lookup, the schedules and the
  // goods; null when none is selected.
  const auth = auths[0] ?? null;

  // After the shipments: two answers of many megabytes at a time hold each other up.
  const sendings = useSendingsList({ auth, dateFrom, dateTo, useServiceRequest, enabled: !loading });
  const vehicles = useMemo(
    () => (useServiceRequest ? listVehiclesInPeriod(sendings.items, dateFrom, dateTo, sendings.loading) : NO_VEHICLES),
    [useServiceRequest, sendings.items, sendings.loading, dateFrom, dateTo],
  );

  const vehicleCargo = useVehicleCargo({
    auth,
    vehicle,
    range: apiDateRange,
    sendings: sendings.items,
    rows: items,
    serviceMode: useServiceRequest,
  });
  // The missing keys feed the request below, which stays off while there are none.
  const { linked, missingKeys } = vehicleCargo;
  const extra = useCargoListForAccounts({
    ...source,
    dateFrom,
    dateTo,
    includeCargoNumbers: missingKeys,
    enabled: missingKeys.length > 0,
  });

  const extraRows = extra.items;
  // Memoized because the searches below take the rows as input, and a new array at each render
  // would look like new data.
  const rows = useMemo(
    () =>
      useServiceRequest
        ? unionRowsByNumber(items, extraRows)
        : filterByActiveCompany(items, { activeInn, activeCustomerName }),
    [useServiceRequest, items, extraRows, activeInn, activeCustomerName],
  );

  // With the deferred items a freshly loaded list can be drawn first; the schedules follow in a
  // less urgent render.
  const workScheduleByInn = useWorkSchedules(auth, useDeferredValue(items), useServiceRequest);
  const nomenclature = useNomenclatureSearch({
    items: rows,
    searchText,
    auth,
    useServiceRequest,
    // Cargo numbers are no goods.
    enabled: !('numbers' in parseCargoSearch(searchText, rows)),
  });
  useReadySearch(rows, sendings.items);
  const { searchByNumber } = nomenclature;
  // Without a search text the list of sources is empty, which spares building the index over the
  // sendings.
  const searchTextByNumber = useMemo(
    () => findInTexts(searchText, searchText ? [sendingsSearchTextByNumber(sendings.items), searchByNumber] : []),
    [searchText, sendings.items, searchByNumber],
  );

  const { loading: searching, pending: searchPending, missing: missingGoods } = nomenclature;
  // What the chosen vehicle carries is looked up, and loaded where the period lacks it.
  const ofVehicle = {
    loading: vehicleCargo.loading || extra.loading,
    error: extra.error && `Загружены не все перевозки этого транспортного средства. ${extra.error}`,
    reload: extra.mutate,
  };
  return {
    rows,
    vehicles,
    linked,
    ofVehicle,
    workScheduleByInn,
    searchTextByNumber,
    searching,
    searchPending,
    missingGoods,
  };
}
