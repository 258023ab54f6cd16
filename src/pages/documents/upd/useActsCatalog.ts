/*
 * Turns the loaded UPD into what their tab shows: filled-in sums, sorted and filtered rows,
 * customer groups, totals and the choices of the customer filter. The data pass through a chain of
 * memos, from rows to sortedActs to filteredActs, and the summary and the groups start from the
 * last of these. On an inactive tab the chain starts from an empty list, so the work is spared.
 * The hook also owns the selected UPD, the open customer and the sort of that customer's rows.
 */
import { useCallback, useMemo, useState } from 'react';
import { filterActs } from '@/lib/documents/documentFilters';
import { actSearchText, DOCUMENT_CUSTOMER_KEYS } from '@/lib/documents/documentSearch';
import type { CustomerGroup } from '@/lib/documents/documentTotals';
import { distinctSorted, sortBy } from '@/lib/lists/sorting';
import { useTableSort } from '@/lib/lists/useTableSort';
import { firstText, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import type { ColumnSort } from '@/ui/tables/columns';
import { type DocumentView, documentDay, sortDocuments } from '../documentRows';
import type { DocumentCatalogInputs } from '../documentTabs';
import { useCustomerGroups } from '../useCustomerGroups';
import { type ListedSummary, useListedSummary } from '../useListedSummary';
import { useReadySearchTexts } from '../useReadySearchTexts';
import { actView, withSum } from './actView';

export interface ActsCatalogInputs extends DocumentCatalogInputs {
  /** The UPD of the period. */
  actsItems: readonly WireRecord[];
  /** "" for all. */
  actCustomerFilter: string;
  /** Labels of `edoStatus.ts`. */
  edoStatusFilterSet: ReadonlySet<string>;
  /** "" for all. */
  transportFilter: string;
}

export interface ActsCatalog {
  filteredActs: readonly WireRecord[];
  /** A moment after the list; null until then. */
  actsSummary: ListedSummary | null;
  /** In display order. */
  sortedGroupedActsByCustomer: readonly CustomerGroup[];
  expandedTableActCustomer: string | null;
  setExpandedTableActCustomer: (customer: string | null) => void;
  /** Of the UPD of one customer. */
  innerTableActSort: ColumnSort;
  sortActs: (rows: readonly WireRecord[]) => readonly WireRecord[];
  /** A new function whenever the invoices or the shipments change. */
  viewAct: (act: WireRecord) => DocumentView;
  /** The UPD whose card is open. */
  selectedAct: WireRecord | null;
  setSelectedAct: (act: WireRecord | null) => void;
  /** Of all loaded UPD, the hidden ones too, by the codes of their characters. */
  uniqueActCustomers: string[];
  /** A chosen filter looks at the shipments: without the cargo list the rows say nothing. */
  hangsOnCargo: boolean;
  /** The same for the invoices, which hold the states of the exchange. */
  hangsOnInvoices: boolean;
}

const NO_ROWS: WireRecord[] = [];

/** What the tab "УПД" makes of the loaded UPD. */
export function useActsCatalog(inputs: ActsCatalogInputs): ActsCatalog {
  const { active, actsItems, items, cargo, sortOrder, edoStatusFilterSet, transportFilter } = inputs;
  const { effectiveActiveInn, effectiveServiceMode, actCustomerFilter, effectiveSearchText } = inputs;
  // Holds the record itself and not its number, so an open card keeps the data it was opened with
  // when the list is loaded again.
  const [selectedAct, setSelectedAct] = useState<WireRecord | null>(null);
  const [expandedTableActCustomer, setExpandedTableActCustomer] = useState<string | null>(null);
  // The rows of a customer start with the newest; the callback names "desc" for dates and "asc"
  // for other columns.
  const innerTableActSort = useTableSort({ column: 'date', order: 'desc' }, (column) =>
    column === 'date' ? 'desc' : 'asc',
  );

  // Sums are filled in first, so that filter, groups and totals read the same figure: a UPD with a
  // sum of 0 whose invoice has 500 becomes a copy with SumDoc 500. NO_ROWS is one constant array,
  // which keeps the later memos still while the tab is inactive.
  const rows = useMemo(
    () => (active ? actsItems.map((act) => withSum(act, items)) : NO_ROWS),
    [active, actsItems, items],
  );
  // Sorted before filtering, so a changed search text or filter does not sort the period again.
  const sortedActs = useMemo(() => sortBy(rows, documentDay, sortOrder), [rows, sortOrder]);
  useReadySearchTexts(sortedActs, actSearchText);
  const hangsOnCargo = transportFilter !== '';
  const { transportLinkedCargoNumbers, cargoTransportByNumber } = cargo;
  // Without a chosen vehicle both lookups are null, so that new shipments do not make the filter
  // run again for nothing.
  const linked = hangsOnCargo ? transportLinkedCargoNumbers : null;
  const vehicles = hangsOnCargo ? cargoTransportByNumber : null;
  const filteredActs = useMemo(
    () =>
      filterActs({
        sortedActs,
        activeInn: effectiveActiveInn,
        useServiceRequest: effectiveServiceMode,
        actCustomerFilter,
        searchText: effectiveSearchText,
        edoStatusFilterSet,
        transportFilter,
        transportLinkedCargoNumbers: linked,
        cargoTransportByNumber: vehicles,
        invoices: items,
      }),
    [
      sortedActs,
      effectiveActiveInn,
      effectiveServiceMode,
      actCustomerFilter,
      effectiveSearchText,
      edoStatusFilterSet,
      transportFilter,
      linked,
      vehicles,
      items,
    ],
  );
  // Counts the filtered rows, so the totals follow each filter.
  const actsSummary = useListedSummary(filteredActs, cargo.perevozkiItems);
  const sortedGroupedActsByCustomer = useCustomerGroups({
    rows: filteredActs,
    enabled: active && inputs.tableModeGroupedByCustomer,
    tableSort: inputs.tableSort,
    expandedTableCustomer: expandedTableActCustomer,
    setExpandedTableCustomer: setExpandedTableActCustomer,
  });

  // Taken apart so that sortActs depends on the two values and not on the identity of the sort
  // object.
  const { column, order } = innerTableActSort;
  // Views are remembered per record, and the memory is replaced along with the invoices or the
  // cargo, as a view depends on both. It expects the records made in rows: actView does not look
  // up a missing sum, so a raw record from actsItems would show its own.
  const viewAct = useMemo(() => rememberObjects((act: WireRecord) => actView(act, items, cargo)), [items, cargo]);
  // Shares viewAct with the cells, so rows are sorted by the same values that they show.
  const sortActs = useCallback(
    (acts: readonly WireRecord[]) => sortDocuments(acts, { column, order }, viewAct),
    [column, order, viewAct],
  );
  // Starts from rows and not from filteredActs, or choosing one customer would take the others out
  // of the list.
  const uniqueActCustomers = useMemo(
    () =>
      distinctSorted(
        rows.map((act) => firstText(act, DOCUMENT_CUSTOMER_KEYS)),
        'codes',
      ),
    [rows],
  );

  return {
    filteredActs,
    actsSummary,
    sortedGroupedActsByCustomer,
    expandedTableActCustomer,
    setExpandedTableActCustomer,
    innerTableActSort,
    sortActs,
    viewAct,
    selectedAct,
    setSelectedAct,
    uniqueActCustomers,
    hangsOnCargo,
    hangsOnInvoices: edoStatusFilterSet.size > 0,
  };
}
