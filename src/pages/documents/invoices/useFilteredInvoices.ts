/*
 * Narrows the loaded invoices to those of one tab in two remembered steps: they are sorted by
 * date, then filtered by the tab's inputs, the customer, the search text and the counterparty.
 * What the chosen filters do not read is replaced by null or undefined before the second step, so
 * its changes cost nothing.
 */
import { useMemo } from 'react';
import {
  type EdoCounterpartyMode,
  filterInvoices,
  invoiceFilterInputsForTab,
  invoiceFiltersReadCargo,
} from '@/lib/documents/documentFilters';
import { invoiceSearchText } from '@/lib/documents/documentSearch';
import type { WireRecord } from '@/lib/wire/record';
import type { InvoiceCatalogInputs } from '../documentTabs';
import { useReadySearchTexts } from '../useReadySearchTexts';

interface FilteredInvoicesOptions extends InvoiceCatalogInputs {
  tab: 'Счета' | 'ЭДО';
  isInvoiceFavorite?: (number: string) => boolean;
  edoCounterpartyFilter?: EdoCounterpartyMode;
  edoPartnerInns?: ReadonlySet<string>;
}

/**
 * One shared array: a tab that is not active starts from the same empty list at each render, which
 * keeps the memos below valid.
 */
const NO_ROWS: WireRecord[] = [];

/** The invoices that one of the two tabs shows, in the order of their dates. */
export function useFilteredInvoices(options: FilteredInvoicesOptions) {
  const { tab, active, items, cargo, sortOrder, invoiceFilterInputs, customerFilter, effectiveSearchText } = options;
  const { effectiveActiveInn, effectiveServiceMode, edoCounterpartyFilter = 'all', edoPartnerInns } = options;

  const inputs = useMemo(() => invoiceFilterInputsForTab(tab, invoiceFilterInputs), [tab, invoiceFilterInputs]);
  const hangsOnCargo = invoiceFiltersReadCargo(inputs);
  // What no filter reads must not filter the whole list again when it changes.
  const knownCargo = hangsOnCargo ? cargo : null;
  // The function is a new one after each change of a favourite. With the favourites filter off,
  // undefined keeps such a change from filtering again.
  const isInvoiceFavorite = inputs.invoiceFavoritesOnly ? options.isInvoiceFavorite : undefined;
  // For "all" the set is dropped, so partners that arrive later do not filter the list again.
  const partners = edoCounterpartyFilter === 'all' ? undefined : edoPartnerInns;

  // Sorted once for each answer, not for each letter typed: the filters keep the order.
  const sorted = useMemo(
    () => (active ? filterInvoices({ items, useServiceRequest: true, sortBy: 'date', sortOrder }) : NO_ROWS),
    [active, items, sortOrder],
  );
  useReadySearchTexts(sorted, invoiceSearchText);
  const filtered = useMemo(
    () =>
      filterInvoices({
        ...inputs,
        ...knownCargo,
        items: sorted,
        activeInn: effectiveActiveInn,
        useServiceRequest: effectiveServiceMode,
        customerFilter,
        searchText: effectiveSearchText,
        edoCounterpartyFilter,
        edoPartnerInns: partners,
        isInvoiceFavorite,
      }),
    [
      sorted,
      inputs,
      knownCargo,
      effectiveActiveInn,
      effectiveServiceMode,
      customerFilter,
      effectiveSearchText,
      edoCounterpartyFilter,
      partners,
      isInvoiceFavorite,
    ],
  );
  return { filtered, hangsOnCargo };
}
