/*
 * Puts the shipment lists of the dashboard through one shared filter, so that its cards count by
 * the same rules. The filter `narrow` is built once per choice of filters and company, then
 * applied to the received, the delivered and, in service mode, the earlier rows. The delivered
 * rows are cut down once more for `slaMonitorFilteredItems`. `narrow` itself is returned too, for
 * lists that are filtered elsewhere.
 */
import { useMemo } from 'react';
import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { filterCargoRows } from '@/lib/cargo/list/filterCargoRows';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { isDateInRange } from '@/lib/dates/format';
import type { DateRange } from '@/lib/dates/periods';
import { filterByActiveCompany } from '@/lib/documents/activeCompany';
import { invoiceFilterSetsForView, type ListFilterSets } from '@/lib/filters/sharedListFilters';
import { asText } from '@/lib/wire/record';

interface CargoSetsOptions extends Omit<ListFilterSets, 'statusFilterSet'> {
  useServiceRequest: boolean;
  activeInn: string;
  activeCustomerName: string;
  apiDateRange: DateRange;
  /** The shipments received in the period. */
  items: readonly Perevozka[];
  /** Those delivered in it. */
  deliveryFactLookupItems: readonly Perevozka[];
  /** Those of the period to compare with; service mode only. */
  prevPeriodItems: readonly Perevozka[];
}

/**
 * One array for good: outside service mode the earlier rows keep their identity when the filters
 * change, so memos that depend on them are not run again for nothing.
 */
const NO_ROWS: readonly Perevozka[] = [];

/** The rows that the cards count, after the filters of the page and, for customers, of one company. */
export function useDashboardCargoSets(options: CargoSetsOptions) {
  const { useServiceRequest, activeInn, activeCustomerName, apiDateRange } = options;
  const { billStatusFilterSet, typeFilterSet, routeFilterSet } = options;
  const { items, deliveryFactLookupItems, prevPeriodItems } = options;

  // Every list below depends on the identity of this function. Built anew on each render, it would
  // make all of them filter again.
  const narrow = useMemo(() => {
    const sets = invoiceFilterSetsForView({ useServiceRequest, billStatusFilterSet, typeFilterSet, routeFilterSet });
    return (rows: readonly Perevozka[]): readonly Perevozka[] => {
      const kept = filterCargoRows({ items: rows, ...sets });
      // Service mode sees the rows of all companies; otherwise the active company is applied on
      // top of the page filters.
      return useServiceRequest ? kept : filterByActiveCompany(kept, { activeInn, activeCustomerName });
    };
  }, [useServiceRequest, billStatusFilterSet, typeFilterSet, routeFilterSet, activeInn, activeCustomerName]);

  const dashboardTotalItems = useMemo(() => narrow(items), [narrow, items]);
  const deliveryFactItems = useMemo(() => narrow(deliveryFactLookupItems), [narrow, deliveryFactLookupItems]);
  // Taken apart so that the memo below depends on the two ends, not on the object: a new range
  // with the same dates filters nothing again.
  const { dateFrom, dateTo } = apiDateRange;
  // Both conditions must hold: with a range of 1 to 31 March, a delivered row whose `DateVr` is 2
  // April drops out here but stays in `deliveryFactItems`.
  const slaMonitorFilteredItems = useMemo(
    () =>
      deliveryFactItems.filter(
        (row) => cargoStatusKey(row.State) === 'delivered' && isDateInRange(asText(row.DateVr), dateFrom, dateTo),
      ),
    [deliveryFactItems, dateFrom, dateTo],
  );
  const dashboardTotalPrevPeriodItems = useMemo(
    () => (useServiceRequest ? narrow(prevPeriodItems) : NO_ROWS),
    [useServiceRequest, narrow, prevPeriodItems],
  );
  return useMemo(
    () => ({ narrow, dashboardTotalItems, deliveryFactItems, slaMonitorFilteredItems, dashboardTotalPrevPeriodItems }),
    [narrow, dashboardTotalItems, deliveryFactItems, slaMonitorFilteredItems, dashboardTotalPrevPeriodItems],
  );
}
