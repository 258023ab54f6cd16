/*
 * Offers the choice of exchange status, and for invoices the filters by payment, delivery and
 * route. The components hold no state: selections are read from the DocumentsFilters object and
 * written back through its setters. Favourites are a separate flag there, yet appear as one more
 * option of the payment list.
 */
import { BILL_STATUS_KEYS } from '@/lib/filters/sharedListFilters';
import { ChoiceFilter } from '@/ui/filters/ChoiceFilter';
import { BILL_STATUS_OPTIONS, CargoStatusFilter, RouteFilter } from '@/ui/filters/SharedFilters';
import type { DocumentsFilters } from '../page/useDocumentsFilters';

interface InvoiceFiltersProps {
  filters: DocumentsFilters;
}

interface EdoStatusFilterProps extends InvoiceFiltersProps {
  uniqueEdoStatuses: readonly string[];
}

/**
 * The status text serves as both value and label, so the chosen set holds the very texts that are
 * shown.
 */
export function EdoStatusFilter({ filters, uniqueEdoStatuses }: EdoStatusFilterProps) {
  return (
    <ChoiceFilter
      {...filters.menu('edoStatus')}
      label="Статус ЭДО"
      options={uniqueEdoStatuses.map((label) => ({ value: label, label }))}
      selected={filters.edoStatusFilterSet}
      onChange={filters.setEdoStatusFilterSet}
    />
  );
}

/**
 * Must differ from each key in BILL_STATUS_KEYS, or the two kinds of choice could not be told
 * apart in one set.
 */
const FAVORITES = 'favorites' as const;
const INVOICE_OPTIONS = [...BILL_STATUS_OPTIONS, { value: FAVORITES, label: 'Избранные' } as const];

/** What only invoices are filtered by: payment with the favourites, delivery, route. */
export function InvoiceFilters({ filters }: InvoiceFiltersProps) {
  const { billStatusFilterSet, invoiceFavoritesOnly } = filters;
  return (
    <>
      <ChoiceFilter
        {...filters.menu('billStatus')}
        label="Статус счёта"
        options={INVOICE_OPTIONS}
        selected={new Set([...billStatusFilterSet, ...(invoiceFavoritesOnly ? [FAVORITES] : [])])}
        onChange={(chosen) => {
          // The one set from the list is split in two again. Choosing just "Избранные" stores an
          // empty set of statuses and the flag true; clearing the list empties the set and drops
          // the flag.
          filters.setBillStatusFilterSet(new Set(BILL_STATUS_KEYS.filter((key) => chosen.has(key))));
          filters.setInvoiceFavoritesOnly(chosen.has(FAVORITES));
        }}
      />
      <CargoStatusFilter
        {...filters.menu('cargoStatus')}
        label="Статус перевозки"
        selected={filters.deliveryStatusFilterSet}
        onChange={filters.setDeliveryStatusFilterSet}
      />
      <RouteFilter {...filters.menu('route')} selected={filters.routeFilterSet} onChange={filters.setRouteFilterSet} />
    </>
  );
}
