import { useMemo, useState } from 'react';
import { NO_INVOICE_FILTERS, type OwnInvoiceFilters } from '@/lib/documents/documentFilters';
import { useFilterResetListener } from '@/lib/filters/events';
import type { ListFilterSets } from '@/lib/filters/sharedListFilters';
import { useSharedFilters } from '@/lib/filters/useSharedFilters';
import { type SortOrder, useTableSort } from '@/lib/lists/useTableSort';
import { useOneOpen } from '@/ui/filters/ChoiceFilter';

/** What only this page filters by, for as long as it is open; empty values let every document pass. */
interface OwnFilters extends OwnInvoiceFilters {
  /** Service mode only, as are the acts' customer and the vehicle. One choice for invoices, EDO and orders. */
  customerFilter: string;
  actCustomerFilter: string;
}

const NO_FILTERS: OwnFilters = { ...NO_INVOICE_FILTERS, customerFilter: '', actCustomerFilter: '' };

export type DocumentsFilters = ReturnType<typeof useDocumentsFilters>;

/**
 * One state of filters and orders for all tabs; each tab applies its own part of it. A filter of the invoices has its value
 * and its rule in `documentFilters.ts`, its setter here and its menu in `InvoiceFilters`; whatever lies between hands it on.
 */
export function useDocumentsFilters(effectiveServiceMode: boolean) {
  const { sets, changeSets } = useSharedFilters();
  const [own, setOwn] = useState(NO_FILTERS);
  const [sortOrder, setSortOrder] = useState<SortOrder>('desc');
  const tableSort = useTableSort<string>({ column: 'customer', order: 'asc' });
  const innerTableSort = useTableSort<string>({ column: 'date', order: 'desc' }, (column) =>
    column === 'date' ? 'desc' : 'asc',
  );
  const { menu, closeAll } = useOneOpen<string>();

  useFilterResetListener(() => {
    setOwn(NO_FILTERS);
    setSortOrder('desc');
    closeAll();
  });

  // While drawing: not even one list may be asked for or drawn under a filter that nobody sees.
  if (!effectiveServiceMode && (own.customerFilter || own.actCustomerFilter || own.transportFilter)) {
    setOwn({ ...own, customerFilter: '', actCustomerFilter: '', transportFilter: '' });
  }

  const setters = useMemo(() => {
    const set =
      <Field extends keyof OwnFilters>(field: Field) =>
      (value: OwnFilters[Field]) =>
        setOwn((old) => ({ ...old, [field]: value }));
    return {
      setCustomerFilter: set('customerFilter'),
      setActCustomerFilter: set('actCustomerFilter'),
      setTransportFilter: set('transportFilter'),
      setEdoStatusFilterSet: set('edoStatusFilterSet'),
      setInvoiceFavoritesOnly: set('invoiceFavoritesOnly'),
      setDeliveryStatusFilterSet: (statusFilterSet: ListFilterSets['statusFilterSet']) =>
        changeSets({ statusFilterSet }),
      setBillStatusFilterSet: (billStatusFilterSet: ListFilterSets['billStatusFilterSet']) =>
        changeSets({ billStatusFilterSet }),
      setTypeFilterSet: (typeFilterSet: ListFilterSets['typeFilterSet']) => changeSets({ typeFilterSet }),
      setRouteFilterSet: (routeFilterSet: ListFilterSets['routeFilterSet']) => changeSets({ routeFilterSet }),
      toggleSortOrder: () => setSortOrder((old) => (old === 'desc' ? 'asc' : 'desc')),
    };
  }, [changeSets]);

  const chosen = useMemo(() => {
    const { statusFilterSet: deliveryStatusFilterSet, ...others } = sets;
    return { ...own, ...others, deliveryStatusFilterSet };
  }, [own, sets]);

  return {
    ...chosen,
    ...setters,
    /** All filters in one; the same object until one of them changes. */
    chosen,
    /** Cards and plain lists; the only order that they know. */
    sortBy: 'date',
    sortOrder,
    /** Of the customers in grouped tables. */
    tableSort,
    /** Inside an open customer. */
    innerTableSort,
    /** Which list of the toolbar is open. Here, because the list of vehicles makes the page load the sendings. */
    menu,
  };
}
