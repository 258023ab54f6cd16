/*
 * Narrows the sendings to those that a filter lets through and sorts them by a table column.
 * filterSendingsBase leaves text, route and first order to the shared filterOrders and adds kind
 * and period itself. sortSendings maps each column to the value it is compared by and takes hours
 * and totals from functions of the caller, so it needs no shipments of its own.
 */
import { dateSortKey } from '@/lib/documents/documentDate';
import { filterOrders } from '@/lib/documents/documentFilters';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { type ColumnKey, sortByColumn } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { type SendingTotals, sendingInRange, sendingVehicle } from '@/lib/sendings/sendingModel';
import { transportKindByVehicle } from '@/lib/transit/transitTime';
import type { WireRecord } from '@/lib/wire/record';
import { sendingComment, sendingDate, sendingKind, sendingNumber, sendingRoute } from './sendingRows';
import type { SendingGetters } from './sendingRules';

export interface SendingsBaseFilter {
  sendingsItems: readonly WireRecord[];
  /**
   * An empty set lets every kind through.
   */
  typeFilterSet: ListFilterSets['typeFilterSet'];
  routeFilterSet: ListFilterSets['routeFilterSet'];
  effectiveSearchText: string;
  sortBy: string;
  sortOrder: SortOrder;
  dateFrom: string;
  dateTo: string;
}

/** The sendings of the period, of all companies; the vehicles that the filter offers are theirs. */
export function filterSendingsBase(filter: SendingsBaseFilter): WireRecord[] {
  const { typeFilterSet, dateFrom, dateTo } = filter;
  // The second filter keeps the order that filterOrders has set.
  return filterOrders({
    items: filter.sendingsItems,
    useServiceRequest: true,
    routeFilterSet: filter.routeFilterSet,
    searchText: filter.effectiveSearchText,
    sortBy: filter.sortBy,
    sortOrder: filter.sortOrder,
  }).filter((sending) => {
    const kind = sendingKind(sending);
    // A sending of unknown kind shows only while no type is chosen.
    const isOfType = typeFilterSet.size === 0 || (kind !== '' && typeFilterSet.has(kind));
    return isOfType && sendingInRange(sending, dateFrom, dateTo);
  });
}

/**
 * The record of sort keys in sortSendings is typed by this union, so a new column does not compile
 * until it has a key there.
 */
export type SendingColumn =
  | 'date'
  | 'number'
  | 'route'
  | 'type'
  | 'transitHours'
  | 'vehicle'
  | 'comment'
  | 'paidWeight'
  | 'cost'
  | 'declaredCost';

interface SortInputs {
  /**
   * Any string may come in; one that is no sortable column leaves the rows in their order.
   */
  column: string;
  order: SortOrder;
  getSendingTransitHours: SendingGetters['getSendingTransitHours'];
  totalsOf: (sending: WireRecord) => SendingTotals;
}

export function sortSendings(sendings: readonly WireRecord[], inputs: SortInputs): WireRecord[] {
  const { column, order, getSendingTransitHours, totalsOf } = inputs;
  // The type key passes an empty record, so only the vehicle decides, whereas sendingKind also
  // weighs the sending's own fields. Hours that are null become -1 and so stand below a trip of 0
  // hours.
  const keys: Record<SendingColumn, ColumnKey<WireRecord>> = {
    date: [(sending) => dateSortKey(sendingDate(sending))],
    number: [sendingNumber, { numericRuns: true }],
    route: [sendingRoute],
    // A truck stays among the trucks also when it goes by ferry.
    type: [(sending) => (transportKindByVehicle({}, sendingVehicle(sending)) === 'auto' ? 'авто' : 'паром')],
    transitHours: [(sending) => getSendingTransitHours(sending) ?? -1],
    vehicle: [sendingVehicle],
    comment: [sendingComment],
    paidWeight: [(sending) => totalsOf(sending).paidWeight],
    cost: [(sending) => totalsOf(sending).cost],
    declaredCost: [(sending) => totalsOf(sending).declaredCost],
  };
  return sortByColumn(sendings, keys, column, order);
}
