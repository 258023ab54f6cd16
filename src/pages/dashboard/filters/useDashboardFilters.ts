import { useCallback, useEffect, useMemo, useState } from 'react';
import { writeStored } from '@/lib/browser/storage';
import { parseDateOnly } from '@/lib/dates/calendar';
import { type CalendarMonth, type DateRange, monthOf } from '@/lib/dates/periods';
import { useDateFilter } from '@/lib/filters/dateFilter';
import { useFilterResetListener } from '@/lib/filters/events';
import { useDateFilterRanges } from '@/lib/filters/periodRanges';
import { useSharedFilters } from '@/lib/filters/useSharedFilters';
import { useTableSort } from '@/lib/lists/useTableSort';
import type { MarginColumn } from '../analytics/panels/MarginPanel';
import type { CargoFlowSelection } from '../cargoSets/cargoFlow';
import type { StripTab } from '../charts/chartData';
import type { ChartMetric } from '../charts/chartMetrics';
import { type DebtColumn, firstDebtOrder } from '../monitors/debt/debtRows';
import { settersOf } from './settersOf';

/** What the cards of the page have open and chosen. It outlives a change of the period, which hides the cards for a moment. */
interface WidgetState {
  openDialog: 'period' | 'comparePeriod' | null;
  chartType: ChartMetric;
  /** The metric of the moving average. */
  maChartType: ChartMetric;
  stripTab: StripTab;
  stripShowAsPercent: boolean;
  weekdayDistributionMode: 'received' | 'issued';
  selectedCombinedLogisticsKey: string | null;
  expandedCombinedLogisticsCustomer: string | null;
  cargoFlowTableSelection: CargoFlowSelection | null;
  selectedFunnelStatusKey: string | null;
  expandedFunnelCustomer: string | null;
  expandedAgingBucket: string | null;
  openDebtKey: string | null;
  expandedRfmSegment: string | null;
  repeatCustomersListMode: 'all' | 'repeat' | 'new' | null;
}

const AT_START: WidgetState = {
  openDialog: null,
  chartType: 'money',
  maChartType: 'paidWeight',
  stripTab: 'type',
  stripShowAsPercent: true,
  weekdayDistributionMode: 'received',
  selectedCombinedLogisticsKey: null,
  expandedCombinedLogisticsCustomer: null,
  cargoFlowTableSelection: null,
  selectedFunnelStatusKey: null,
  expandedFunnelCustomer: null,
  expandedAgingBucket: null,
  openDebtKey: null,
  expandedRfmSegment: null,
  repeatCustomersListMode: null,
};

interface DashboardFilterOptions {
  showSums: boolean;
  useServiceRequest: boolean;
}

/** Everything that the dashboard remembers besides its data: period, filters, compare period and the cards' own choices. */
export function useDashboardFilters({ showSums, useServiceRequest }: DashboardFilterOptions) {
  const period = useDateFilter();
  const { apiDateRange, prevRange } = useDateFilterRanges(period);
  const { sets, changeSets } = useSharedFilters();
  const compare = useComparePeriod(period, prevRange);
  const calendar = useCalendarMonth(period.dateFilter === 'все' ? apiDateRange.dateTo : apiDateRange.dateFrom);

  const agingSort = useTableSort<string>({ column: 'sum', order: 'desc' }, agingOrder);
  const debtSort = useTableSort<DebtColumn>(null, firstDebtOrder);
  const marginSort = useTableSort<MarginColumn>({ column: 'sum', order: 'desc' }, () => 'desc');
  const paymentDisciplineSort = useTableSort<string>({ column: 'paidRate', order: 'asc' }, disciplineOrder);

  const [widgets, setWidgets] = useState(AT_START);
  const change = useCallback((part: Partial<WidgetState>) => setWidgets((old) => ({ ...old, ...part })), []);
  // The same functions for as long as the page lives: a press in one card must not draw the others anew.
  const setters = useMemo(
    () => ({
      ...settersOf(AT_START, change),
      setSelectedCombinedLogisticsKey: (key: string | null) =>
        change({ selectedCombinedLogisticsKey: key, expandedCombinedLogisticsCustomer: null }),
      selectFunnelStatus: (key: string | null) =>
        change({ selectedFunnelStatusKey: key, expandedFunnelCustomer: null }),
    }),
    [change],
  );
  // Who may not see money is left with weights and shares; outside service mode there is one customer.
  if (!showSums && widgets.chartType === 'money') change({ chartType: 'paidWeight' });
  if (!showSums && widgets.maChartType === 'money') change({ maChartType: 'paidWeight' });
  if (!showSums && !widgets.stripShowAsPercent) change({ stripShowAsPercent: true });
  if (!useServiceRequest && widgets.stripTab === 'customer') change({ stripTab: 'type' });

  useEffect(() => {
    // Earlier versions filtered by role here; a choice left over from them must not come back.
    if (useServiceRequest) writeStored('quarn.dashboard.roleFilter', 'all');
  }, [useServiceRequest]);

  return {
    period,
    apiDateRange,
    ...sets,
    changeSets,
    ...compare,
    ...calendar,
    agingSort,
    debtSort,
    marginSort,
    paymentDisciplineSort,
    ...widgets,
    ...setters,
  };
}

/** Figures start with the largest, names with the first. */
const largestFirst =
  (...figures: string[]) =>
  (column: string) =>
    figures.includes(column) ? 'desc' : 'asc';
const agingOrder = largestFirst('sum', 'days');
const disciplineOrder = largestFirst('count', 'paid', 'unpaid', 'paidRate');

/** The period to compare with: the one before, or one picked by hand, which falls with any change of the date. */
function useComparePeriod(period: ReturnType<typeof useDateFilter>, prevRange: DateRange | null) {
  const [picked, setPicked] = useState<{ range: DateRange; date: string } | null>(null);
  const date = JSON.stringify([
    period.dateFilter,
    period.customDateFrom,
    period.customDateTo,
    period.selectedMonthForFilter,
    period.selectedQuarterForFilter,
    period.selectedYearForFilter,
    period.selectedWeekForFilter,
  ]);
  if (picked && picked.date !== date) setPicked(null);
  useFilterResetListener(() => setPicked(null));
  const comparePeriodOverride = picked?.date === date ? picked.range : null;
  return {
    prevRange,
    comparePeriodOverride,
    comparePeriodRange: comparePeriodOverride ?? prevRange,
    setComparePeriodOverride: (range: DateRange | null) => setPicked(range && { range, date }),
  };
}

/** The month of the load calendar: that of the period's start, until another one is turned to. */
function useCalendarMonth(dateFrom: string) {
  const [shown, setShown] = useState(() => ({
    dateFrom,
    heatmapMonth: monthOf(parseDateOnly(dateFrom) ?? new Date()),
  }));
  if (shown.dateFrom !== dateFrom) {
    const start = parseDateOnly(dateFrom);
    setShown({ dateFrom, heatmapMonth: start ? monthOf(start) : shown.heatmapMonth });
  }
  const setHeatmapMonth = useCallback(
    (heatmapMonth: CalendarMonth) => setShown({ dateFrom, heatmapMonth }),
    [dateFrom],
  );
  return { heatmapMonth: shown.heatmapMonth, setHeatmapMonth };
}
