import { useCallback, useMemo, useState } from 'react';
import type { CustomerGroup } from '@/lib/documents/documentTotals';
import { useFavoriteNumbers } from '@/lib/lists/favoriteNumbers';
import type { WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import type { ColumnSort } from '@/ui/tables/columns';
import { sortDocuments } from '../documentRows';
import type { ExpandedCustomer, InvoiceCatalogInputs } from '../documentTabs';
import { useCustomerGroups } from '../useCustomerGroups';
import { type ListedSummary, useListedSummary } from '../useListedSummary';
import { type InvoiceView, invoiceView } from './invoiceView';
import { useFilteredInvoices } from './useFilteredInvoices';

export interface InvoicesCatalogInputs extends InvoiceCatalogInputs {
  /** Of the invoices of one customer: "date", newest first, to begin with. */
  innerTableSort: ColumnSort;
}

export interface InvoicesCatalog extends ExpandedCustomer {
  /** The favourites are those of "ЭДО" and "УПД", too. `isInvoiceFavorite` is a new function after each change. */
  isInvoiceFavorite: (number: string) => boolean;
  toggleInvoiceFavorite: (number: string) => void;
  filteredInvoiceItems: readonly WireRecord[];
  /** A moment after the list; null until then. */
  documentsSummary: ListedSummary | null;
  /** In display order. */
  sortedGroupedByCustomer: readonly CustomerGroup[];
  /** By the order inside a customer. */
  sortInvoices: (rows: readonly WireRecord[]) => readonly WireRecord[];
  /** A new function whenever the shipments change. */
  viewInvoice: (invoice: WireRecord) => InvoiceView;
  /** The invoice whose card is open; "ЭДО" opens its cards here as well. */
  selectedInvoice: WireRecord | null;
  setSelectedInvoice: (invoice: WireRecord | null) => void;
  /** A chosen filter looks at the shipments: without the cargo list the rows say nothing. */
  hangsOnCargo: boolean;
}

/** What the tab "Счета" makes of the loaded invoices. Runs on every tab: the favourites and the open card are common. */
export function useInvoicesCatalog(inputs: InvoicesCatalogInputs): InvoicesCatalog {
  const { active, cargo, tableModeGroupedByCustomer, tableSort, innerTableSort } = inputs;
  const { expandedTableCustomer, setExpandedTableCustomer } = inputs;
  const [selectedInvoice, setSelectedInvoice] = useState<WireRecord | null>(null);
  const { isFavorite, toggleFavorite } = useFavoriteNumbers('quarn.invoiceFavorites');

  const { filtered, hangsOnCargo } = useFilteredInvoices({ ...inputs, tab: 'Счета', isInvoiceFavorite: isFavorite });
  const documentsSummary = useListedSummary(filtered, cargo.perevozkiItems);
  const sortedGroupedByCustomer = useCustomerGroups({
    rows: filtered,
    enabled: active && tableModeGroupedByCustomer,
    tableSort,
    expandedTableCustomer,
    setExpandedTableCustomer,
  });

  const { column, order } = innerTableSort;
  const viewInvoice = useMemo(() => rememberObjects((invoice: WireRecord) => invoiceView(invoice, cargo)), [cargo]);
  const sortInvoices = useCallback(
    (rows: readonly WireRecord[]) => sortDocuments(rows, { column, order }, viewInvoice),
    [column, order, viewInvoice],
  );

  return {
    isInvoiceFavorite: isFavorite,
    toggleInvoiceFavorite: toggleFavorite,
    filteredInvoiceItems: filtered,
    documentsSummary,
    sortedGroupedByCustomer,
    sortInvoices,
    viewInvoice,
    selectedInvoice,
    setSelectedInvoice,
    expandedTableCustomer,
    setExpandedTableCustomer,
    hangsOnCargo,
  };
}
