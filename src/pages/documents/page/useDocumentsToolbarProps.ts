/*
 * Turns the page's state into props for the parts of the toolbar: dates, catalog filters, totals
 * and action buttons. Most values are only regrouped. Three things are worked out from the open
 * tab: the options of the filter menus, the order that the date button shows and turns, and
 * whether totals stand above the list and are ready to be shown.
 */
import { useDeferredValue } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import type { DateRange } from '@/lib/dates/periods';
import type { DocumentSectionKey } from '@/lib/documents/documentSections';
import type { DateFilter } from '@/lib/filters/dateFilter';
import type { RowList } from '@/lib/lists/useCachedList';
import type { WireRecord } from '@/lib/wire/record';
import type { ColumnSort } from '@/ui/tables/columns';
import type { DocumentCargo } from '../documentTabs';
import type { SendingsPage } from '../sendings/useSendingsPage';
import type { ListedSummary } from '../useListedSummary';
import type { useDocumentCatalogs } from './useDocumentCatalogs';
import { useDocumentsFilterOptions } from './useDocumentsFilterOptions';
import type { DocumentsFilters } from './useDocumentsFilters';

export interface DocumentsToolbarInputs {
  docSection: DocumentSectionKey;
  effectiveServiceMode: boolean;
  period: DateFilter;
  apiDateRange: DateRange;
  filters: DocumentsFilters;
  invoices: RowList<WireRecord>;
  acts: RowList<WireRecord>;
  cargo: DocumentCargo;
  /** As the list of vehicles needs them: loading while they are not asked for. */
  sendings: Pick<RowList<WireRecord>, 'loading' | 'error'>;
  catalogs: ReturnType<typeof useDocumentCatalogs>;
  sendingsPage: SendingsPage;
  auth: AuthRecord | null;
  effectiveActiveInn: string;
  activeCustomerName: string;
  showSums: boolean;
  tableModeFlatDirect: boolean;
  tableModeGroupedByCustomer: boolean;
  docsMotionEnabled: boolean;
  onNewOrder: () => void;
}

export type DocumentsToolbarProps = ReturnType<typeof useDocumentsToolbarProps>;

/** All that the toolbar shows, by its parts. */
export function useDocumentsToolbarProps(inputs: DocumentsToolbarInputs) {
  const { docSection, effectiveServiceMode, filters, catalogs, sendingsPage, sendings, invoices, acts } = inputs;
  const { ordersCatalog, sverkiCatalog, dogovorsCatalog, claimsCatalog } = catalogs;
  // Options are gathered only while their menu is open; a closed menu gets an empty list, which
  // doesn't mean that there is nothing to choose.
  const { uniqueCustomers, uniqueEdoStatuses } = useDocumentsFilterOptions({
    docSection,
    items: invoices.items,
    actsItems: acts.items,
    dogovorsList: dogovorsCatalog.dogovorsList,
    sverkiList: sverkiCatalog.sverkiList,
    customersOpen: filters.menu('customer').open,
    statusesOpen: filters.menu('edoStatus').open,
  });
  const summary = useSummaryOfTab(inputs);

  // The orders tab takes its customers from its own catalog, since the list gathered above comes
  // from invoices alone.
  return {
    docSection,
    effectiveServiceMode,
    dateFilterProps: {
      period: inputs.period,
      apiDateRange: inputs.apiDateRange,
      ...dateOrderOfTab(inputs),
    },
    isGroupedByCustomer: inputs.tableModeGroupedByCustomer,
    catalogToolbars: {
      filters,
      catalogs,
      uniqueCustomers: docSection === 'Заявки' ? ordersCatalog.uniqueOrderCustomers : uniqueCustomers,
      uniqueEdoStatuses,
      transportOptionsCurrentSection: sendingsPage.transportOptionsCurrentSection,
      vehiclesLoading: sendings.loading,
      vehiclesError: sendings.error,
    },
    summaryProps: {
      ...summary,
      showSums: inputs.showSums,
      tableModeFlatDirect: inputs.tableModeFlatDirect,
      docsMotionEnabled: inputs.docsMotionEnabled,
    },
    actionBars: {
      auth: inputs.auth,
      effectiveActiveInn: inputs.effectiveActiveInn,
      activeCustomerName: inputs.activeCustomerName,
      onNewOrder: inputs.onNewOrder,
      // Wrapped so that the click event of a button doesn't arrive as an argument.
      onOpenClaimsCreate: () => claimsCatalog.openClaimsCreateModal(),
      onOpenSverkiOrder: sverkiCatalog.openSverkiOrderModal,
    },
  };
}

/** Orders and sendings are sorted by their columns, also as cards: there it turns the one of the dates. */
function dateOrderOfTab({ docSection, filters, catalogs, sendingsPage }: DocumentsToolbarInputs) {
  // Tabs missing here have no column order of their own and use the one of the filters.
  const sorts: Partial<Record<DocumentSectionKey, ColumnSort>> = {
    Заявки: catalogs.ordersCatalog.ordersSort,
    Отправки: sendingsPage.sendingsSort,
  };
  const sort = sorts[docSection];
  if (!sort) return { sortOrder: filters.sortOrder, onToggleSort: filters.toggleSortOrder };
  // While another column leads, the button shows 'desc', whatever that column's order is: sorted
  // by customer 'asc' it still reads 'desc'. Pressing it goes to the date column.
  return { sortOrder: sort.column === 'date' ? sort.order : 'desc', onToggleSort: () => sort.press('date') };
}

interface ListedPapers {
  list: RowList<WireRecord>;
  rows: readonly WireRecord[];
  /**
   * Null while there are no totals to show; the place for them is kept all the same.
   */
  summary: ListedSummary | null;
  hangsOnCargo: boolean;
}

/**
 * Brings the two tabs with totals to one shape, so that the rules below are written once. Null
 * stands for a tab without totals.
 */
function listedPapers({ docSection, catalogs, invoices, acts }: DocumentsToolbarInputs): ListedPapers | null {
  const { invoicesCatalog, actsCatalog } = catalogs;
  if (docSection === 'Счета') {
    const { filteredInvoiceItems: rows, documentsSummary: summary, hangsOnCargo } = invoicesCatalog;
    return { list: invoices, rows, summary, hangsOnCargo };
  }
  if (docSection === 'УПД') {
    const { filteredActs: rows, actsSummary: summary, hangsOnCargo } = actsCatalog;
    return { list: acts, rows, summary, hangsOnCargo };
  }
  return null;
}

/** Totals stand above papers that are listed, and nowhere else. What still hangs on an answer is left out of them. */
function useSummaryOfTab(inputs: DocumentsToolbarInputs): { hasSummary: boolean; summary: ListedSummary | null } {
  const papers = listedPapers(inputs);
  // Without papers this is `false`, and the deferred value below is still asked for: hooks have to
  // run before the early return.
  const loading = papers?.list.loading === true;
  // The totals follow the list a moment later, and until then are those of the period before.
  const areTotalsOld = useDeferredValue(loading);
  // An error alone doesn't hide the totals; it does so only when the rows are stale as well. No
  // rows left after filtering hides them too.
  if (!papers || papers.rows.length === 0 || (papers.list.error !== null && papers.list.stale)) {
    return { hasSummary: false, summary: null };
  }
  const { summary, hangsOnCargo } = papers;
  const { perevozkiLoading, perevozkiKnown } = inputs.cargo;
  // When loading ends, `loading` is already `false` while the deferred value is still `true` for
  // one more render, so the old totals don't flash up. Cargo is waited for only if the totals
  // depend on it.
  const isPending = loading || areTotalsOld || (hangsOnCargo && perevozkiLoading);
  // `hasSummary` stays `true` with a null summary: totals belong here but aren't ready, unlike the
  // case above where there are none.
  if (!summary || isPending) return { hasSummary: true, summary: null };
  const { sum, count } = summary;
  // Until the shipments are known only sum and count are given, and whatever else the summary
  // holds is held back.
  return { hasSummary: true, summary: perevozkiKnown ? summary : { sum, count } };
}
