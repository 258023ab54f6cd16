import { useDeferredValue, useMemo } from 'react';
import { useWindowEvent } from '@/lib/browser/events';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRoles } from '@/lib/cargo/roles';
import { SERVICE_REFRESH_EVENT, usePullRefreshListener } from '@/lib/filters/events';
import { useCargoListByRoles, usePreviousPeriodCargo } from '@/lib/lists/cargoLists';
import type { RowList } from '@/lib/lists/useCachedList';
import { useListContext } from '@/lib/shell/listContext';
import { useCustomerAnalytics } from './analytics/useCustomerAnalytics';
import { useCargoFlow } from './cargoSets/useCargoFlow';
import { useDashboardCargoSets } from './cargoSets/useDashboardCargoSets';
import { useDashboardCharts } from './charts/useDashboardCharts';
import type { DashboardPageProps } from './DashboardPage';
import { useDashboardFilters } from './filters/useDashboardFilters';
import { useLogisticsLoads } from './loads/logisticsLoads';
import { useDashboardInvoices } from './monitors/useDashboardInvoices';
import { usePaymentPlanAndAging } from './receivables/invoiceAging';
import { useSlaStats } from './sla/slaStats';

/**
 * Whose figures the page has: `former` are those of the period before, shown dimmed until the new ones come; while
 * `counting` the tiles and the strip have theirs, and the cards below a moment later; `failed` has none.
 */
export type FiguresState = 'loading' | 'former' | 'counting' | 'ready' | 'failed';

/** All that the sections of the page read. */
export type DashboardPageState = ReturnType<typeof useDashboardPage>;

export function useDashboardPage({
  auth,
  showSums = true,
  useServiceRequest = false,
  roleCustomer = true,
  roleSender = true,
  roleReceiver = true,
  ...actions
}: DashboardPageProps) {
  const context = useListContext();
  const activeInn = auth.inn || context.activeInn;
  const { activeCustomerName } = context;
  const filters = useDashboardFilters({ showSums, useServiceRequest });
  const { apiDateRange, comparePeriodRange, chartType, setChartType } = filters;

  const source = { auth, ...apiDateRange, useServiceRequest, inn: useServiceRequest ? undefined : auth.inn };
  const inRoles = { ...source, roleCustomer, roleSender, roleReceiver };
  const cargo = useCargoListByRoles({ ...inRoles, keepRows: true });
  const { items, error, mutate: mutatePerevozki } = cargo;
  const delivered = useCargoListByRoles({ ...inRoles, dateField: 'vr' });
  const previous = usePreviousPeriodCargo({
    ...source,
    dateFromPrev: comparePeriodRange?.dateFrom ?? '',
    dateToPrev: comparePeriodRange?.dateTo ?? '',
    enabled: useServiceRequest && comparePeriodRange !== null,
  });

  // Senders and receivers see no prices: their roubles would be a line of zeros.
  const seesPrices = useMemo(() => items.length === 0 || items.some((row) => cargoRoles(row).has('Customer')), [items]);
  if (chartType === 'money' && !seesPrices) setChartType('paidWeight');

  const sets = useDashboardCargoSets({
    useServiceRequest,
    activeInn,
    activeCustomerName,
    apiDateRange,
    billStatusFilterSet: filters.billStatusFilterSet,
    typeFilterSet: filters.typeFilterSet,
    routeFilterSet: filters.routeFilterSet,
    items,
    deliveryFactLookupItems: delivered.items,
    prevPeriodItems: previous.items,
  });
  const charts = useDashboardCharts({
    dashboardTotalItems: sets.dashboardTotalItems,
    dashboardTotalPrevPeriodItems: sets.dashboardTotalPrevPeriodItems,
    chartType: filters.chartType,
    stripTab: filters.stripTab,
    showSums,
  });

  const listState = stateOfList(cargo);
  const list = JSON.stringify([auth.login, source.inn, useServiceRequest, apiDateRange, listState]);
  const now = useMemo(
    () => ({ ...sets, items, chartData: charts.chartData, list, deliveredLoading: delivered.loading }),
    [sets, items, charts.chartData, list, delivered.loading],
  );
  // The tiles and the strip are drawn first; the cards below them count the same rows a moment later.
  const later = useDeferredValue(now);
  const figures: FiguresState = listState === 'ready' && later.list !== list ? 'counting' : listState;

  const showsAging = useServiceRequest && showSums;
  const invoices = useDashboardInvoices({
    auth,
    useServiceRequest,
    activeInn,
    activeCustomerName,
    apiDateRange,
    // Their megabytes would hold up the cards.
    invoicesFetchEnabled: figures === 'ready' || figures === 'failed',
    showsAging,
  });
  useRefreshEvents(useServiceRequest, () =>
    // Without the old answers, the page shows that it is loading.
    Promise.all([mutatePerevozki({ forget: true }), invoices.mutateCalendarInvoices({ forget: true })]),
  );

  const flow = useCargoFlow({
    items: invoices.unpaidPlanMonitorCargo,
    narrow: later.narrow,
    delivered: later.slaMonitorFilteredItems,
    selection: filters.cargoFlowTableSelection,
    select: filters.setCargoFlowTableSelection,
  });
  const sla = useSlaStats({ slaMonitorFilteredItems: later.slaMonitorFilteredItems });
  const loads = useLogisticsLoads({
    enabled: useServiceRequest,
    dashboardTotalItems: later.dashboardTotalItems,
    selectedCombinedLogisticsKey: filters.selectedCombinedLogisticsKey,
  });
  const aging = usePaymentPlanAndAging({
    ...invoices,
    apiDateRange,
    enabled: showsAging && !invoices.agingLoading && invoices.agingError === null,
  });
  const analytics = useCustomerAnalytics({
    useServiceRequest,
    dashboardTotalItems: later.dashboardTotalItems,
    dashboardTotalPrevPeriodItems: later.dashboardTotalPrevPeriodItems,
    deliveryFactItems: later.deliveryFactItems,
    chartData: later.chartData,
    apiDateRange,
    heatmapMonth: filters.heatmapMonth,
    maChartType: filters.maChartType,
    weekdayDistributionMode: filters.weekdayDistributionMode,
    selectedFunnelStatusKey: filters.selectedFunnelStatusKey,
  });

  return {
    ...actions,
    auth,
    showSums,
    useServiceRequest,
    ...filters,
    items,
    /** Why the last load failed. Rows of the period that were there before stay. */
    error,
    figures,
    mutatePerevozki,
    deliveredLoading: later.deliveredLoading,
    deliveredError: delivered.error,
    reloadDelivered: delivered.mutate,
    prevPeriodLoading: previous.loading,
    prevPeriodError: previous.error,
    reloadPrevPeriod: previous.mutate,
    ...invoices,
    ...sets,
    ...flow,
    ...sla,
    ...loads,
    ...aging,
    ...charts,
    ...analytics,
  };
}

function stateOfList({ loading, stale, error, items }: RowList<Perevozka>): Exclude<FiguresState, 'counting'> {
  if (loading) return stale ? 'former' : 'loading';
  if (error !== null && (stale || items.length === 0)) return 'failed';
  return stale ? 'former' : 'ready';
}

/** Somebody pulled the page down, or a block of a staff screen asked for fresh data. */
function useRefreshEvents(useServiceRequest: boolean, refresh: () => Promise<unknown>): void {
  usePullRefreshListener(refresh);
  useWindowEvent(SERVICE_REFRESH_EVENT, () => {
    // The lists show their own errors.
    if (useServiceRequest) void refresh().catch(() => {});
  });
}
