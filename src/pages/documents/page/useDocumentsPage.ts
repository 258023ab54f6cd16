/*
 * Puts together the state of the documents page for whatever draws it. The mode, company and
 * search text are settled first from props, list context and account; the open tab, the period and
 * the filters follow, and together they decide what is loaded. The loaded rows are then joined
 * with their cargo, and the result feeds the catalogs, the sendings page and the toolbar. Later
 * hooks take what earlier ones return, so the order of the calls matters. The filters are one
 * shared object, so a choice made in the toolbar reaches the loading and the lists alike.
 */
import { useDeferredValue, useLayoutEffect, useMemo } from 'react';
import type { AuthRecord, Permissions } from '@/lib/accounts/types';
import { usePrefersReducedMotion } from '@/lib/browser/media';
import { widenToCargoRange } from '@/lib/dates/periods';
import { SEARCHED_SECTIONS } from '@/lib/documents/documentSections';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { useTableMode } from '@/lib/lists/tableMode';
import { useListContext } from '@/lib/shell/listContext';
import type { AppNavigation } from '@/lib/shell/useAppNavigation';
import { useListPlace } from '@/ui/lists/listPlace';
import type { DocumentTabProps } from '../documentTabs';
import { useDocFavorites } from '../useDocFavorites';
import { useDocumentCatalogs } from './useDocumentCatalogs';
import { useDocumentSections } from './useDocumentSections';
import { useDocumentsCargoJoin } from './useDocumentsCargoJoin';
import { useDocumentsData } from './useDocumentsData';
import { useDocumentsFilters } from './useDocumentsFilters';
import { useDocumentsSendingsPage } from './useDocumentsSendingsPage';
import { useDocumentsToolbarProps } from './useDocumentsToolbarProps';

export interface DocumentsPageProps {
  auth: AuthRecord;
  /** In place of what the list context says, like the two below. */
  useServiceRequest?: boolean;
  activeInn?: string;
  searchText?: string;
  onOpenCargo: AppNavigation['openCargoInPlace'];
  onOpenAisWithMmsi: (mmsi: string) => void;
  /** Told whether the search text narrows the chosen tab. */
  onSearchable?: (isSearchable: boolean) => void;
  /** Only registered users have them. */
  permissions?: Permissions;
  showSums?: boolean;
  hasAnalytics?: boolean;
  isSuperAdmin?: boolean;
}

/** Everything that the page draws: the tab, its lists, and what is chosen on it. */
export function useDocumentsPage(props: DocumentsPageProps) {
  const { auth, permissions, showSums = true, hasAnalytics = false, isSuperAdmin = false, onOpenCargo } = props;
  const context = useListContext();
  const { showCustomerColumn, activeCustomerName } = context;
  // `??` lets an explicit `false` from the props win over a context that says `true`; with `||` it
  // would be lost.
  const effectiveServiceMode = props.useServiceRequest ?? context.useServiceRequest;
  // `||` on purpose: an empty string counts as not given and falls through to the next source.
  // With '' in the props and '7701 ' in the context the result is '7701'. Trimming comes last, so
  // a text of blanks stops the search and gives ''.
  const effectiveActiveInn = (props.activeInn || context.activeInn || auth.inn || '').trim();
  // The letter typed is drawn first, the list follows.
  const effectiveSearchText = useDeferredValue(props.searchText ?? context.searchText);
  const docsMotionEnabled = !usePrefersReducedMotion();

  const sections = useDocumentSections({ permissions, effectiveServiceMode });
  const { docSection } = sections;
  const isSearchable = SEARCHED_SECTIONS.includes(docSection);
  const { onSearchable } = props;
  // The cleanup reports `true` when the page goes away or before the effect runs again, so the
  // parent isn't left with the `false` of a tab without search. The callback is a dependency: a
  // parent that passes a new function on each render makes the effect run each time.
  useLayoutEffect(() => {
    onSearchable?.(isSearchable);
    return () => onSearchable?.(true);
  }, [onSearchable, isSearchable]);
  const tableMode = useTableMode('quarn.docs.tableMode', { showCustomerColumn, effectiveServiceMode });
  const { tableModeEffective, tableModeFlatDirect, tableModeGroupedByCustomer } = tableMode;

  const period = useDateFilter();
  const filters = useDocumentsFilters(effectiveServiceMode);
  const { apiDateRange } = useDateFilterRanges(period);
  // Memoized so that the hooks below get the same range until the period changes.
  const perevozkiDateRange = useMemo(() => widenToCargoRange(apiDateRange), [apiDateRange]);
  const ranges = { apiDateRange, perevozkiDateRange };
  // Vehicles are wanted once one is chosen or their menu is open, so the filters have to exist
  // before the data.
  const data = useDocumentsData({
    ...ranges,
    auth,
    activeInn: effectiveActiveInn,
    activeCustomerName,
    useServiceRequest: effectiveServiceMode,
    docSection,
    transportFilter: filters.transportFilter,
    vehiclesWanted: filters.transportFilter !== '' || filters.menu('vehicle').open,
  });
  // The vehicle is passed on only where the data says that the tab uses cargo; elsewhere the join
  // gets '', which stands for no choice.
  const cargo = useDocumentsCargoJoin({
    ...ranges,
    auth,
    effectiveActiveInn,
    effectiveServiceMode,
    transportFilter: data.usesCargo ? filters.transportFilter : '',
    cargoList: data.cargo,
    sendingsItems: data.sendings.items,
    listed: data.listed,
    docSection,
  });

  const shared = {
    auth,
    effectiveActiveInn,
    effectiveServiceMode,
    effectiveSearchText,
    activeCustomerName,
    cargo,
    filters,
    period,
    apiDateRange,
    tableModeEffective,
    docsMotionEnabled,
    showSums,
  };
  const catalogs = useDocumentCatalogs({
    ...shared,
    ...sections,
    items: data.invoices.items,
    actsItems: data.acts.items,
    ordersItems: data.orders.items,
    onOrdersMutate: data.orders.mutate,
    tableModeGroupedByCustomer,
  });
  // Called on every tab, as hooks must be; `active` tells it whether its tab is the open one. The
  // toolbar reads its vehicle options on the other tabs too.
  const sendingsPage = useDocumentsSendingsPage({
    ...shared,
    active: docSection === 'Отправки',
    data,
    permissions,
    showCustomerColumn,
    hasAnalytics,
    isSuperAdmin,
    onOpenCargo,
    onOpenAisWithMmsi: props.onOpenAisWithMmsi,
  });
  // `shared` has to come after `data`: both have a `cargo`, and the toolbar needs the joined one,
  // not the list as it was loaded.
  const toolbarProps = useDocumentsToolbarProps({
    ...data,
    ...shared,
    docSection,
    catalogs,
    sendingsPage,
    tableModeFlatDirect,
    tableModeGroupedByCustomer,
    onNewOrder: () => sections.setDocumentsOrderFormOpenPersist(true),
  });

  // What decides which rows are listed and in what order. `filters.chosen` can stand here as one
  // entry because it stays the same object until a filter changes.
  const place = useListPlace([
    docSection,
    effectiveSearchText,
    apiDateRange,
    filters.chosen,
    filters.sortOrder,
    catalogs.edoCatalog.edoCounterpartyFilter,
    catalogs.ordersCatalog.ordersSort,
    sendingsPage.sendingsSort,
    sections.documentsOrderFormOpen,
  ]);
  const tabProps: DocumentTabProps = {
    ...shared,
    tableModeFlatDirect,
    tableSort: filters.tableSort,
    place,
    onOpenCargo,
  };
  return {
    ...sections,
    tableMode,
    toolbarProps,
    tabProps,
    place,
    data,
    catalogs,
    sendingsPage,
    filters,
    favorites: useDocFavorites(),
    effectiveActiveInn,
    effectiveSearchText,
    activeCustomerName,
  };
}

export type DocumentsPageState = ReturnType<typeof useDocumentsPage>;
