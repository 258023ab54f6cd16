/*
 * Gathers the customer figures of the dashboard in one hook, each memoized on its own inputs.
 * Totals per customer are built once and feed the Pareto, repeat-customer and comparison figures,
 * while the funnel reads the shipments directly and the daily figures start from the chart data.
 * Outside service mode the totals are built from no rows, so what depends on them still runs, but
 * over an empty list.
 */
import { useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { parseDateOnly } from '@/lib/dates/calendar';
import { type CalendarMonth, type DateRange, monthOf } from '@/lib/dates/periods';
import { type ChartDayTotals, dayTotals } from '../charts/chartData';
import type { ChartMetric } from '../charts/chartMetrics';
import {
  avgCheckTrend,
  type CustomerTotals,
  clientSeasonality,
  customerLtv,
  customerMargin,
  customerTotals,
  deliveryDay,
  deliveryPreferences,
  funnelCustomers,
  loadHeatmap,
  movingAverage7,
  paretoByCustomer,
  paymentDiscipline,
  repeatCustomers,
  statusFunnel,
  weekdayDistribution,
  withName,
} from './customerAnalytics';
import { rfmSegments } from './rfm';

interface CustomerAnalyticsOptions {
  useServiceRequest: boolean;
  dashboardTotalItems: readonly Perevozka[];
  dashboardTotalPrevPeriodItems: readonly Perevozka[];
  /** Delivered in the period. */
  deliveryFactItems: readonly Perevozka[];
  chartData: readonly ChartDayTotals[];
  apiDateRange: DateRange;
  heatmapMonth: CalendarMonth;
  maChartType: ChartMetric;
  /**
   * Picks the days behind the weekday figure: the chart's own, or days counted anew from the
   * deliveries.
   */
  weekdayDistributionMode: 'received' | 'issued';
  /**
   * While it is null the funnel's customer list stays empty.
   */
  selectedFunnelStatusKey: string | null;
}

const NO_ROWS: readonly Perevozka[] = [];

/** Figures over all customers, for staff: null or empty outside service mode, each worked out when its rows change. */
export function useCustomerAnalytics(options: CustomerAnalyticsOptions) {
  const { useServiceRequest: on, dashboardTotalItems: rows, dashboardTotalPrevPeriodItems: previousRows } = options;
  const { deliveryFactItems, chartData, apiDateRange, heatmapMonth, maChartType } = options;
  const { weekdayDistributionMode: mode, selectedFunnelStatusKey: status } = options;
  // Worked out ahead of the result because weekdayDistribution takes it as input. Deliveries are
  // grouped by deliveryDay only in issued mode; otherwise the chart's array passes through
  // unchanged and keeps its identity, so nothing is recalculated.
  const weekdayDays = useMemo(
    () => (on && mode === 'issued' ? dayTotals(deliveryFactItems, deliveryDay) : chartData),
    [on, mode, deliveryFactItems, chartData],
  );
  // The identity of this array drives the memos of everything derived from it; building it outside
  // a memo would rerun them on each render.
  const customers = useMemo(() => customerTotals(on ? rows : NO_ROWS), [on, rows]);
  // The hooks are called while the object is being built, so their order is the order of the
  // properties. None may be put behind a condition; the check for service mode belongs inside the
  // callbacks. The heatmap range follows from the period alone, whatever the mode.
  return {
    statusFunnel: useMemo(() => (on ? statusFunnel(rows) : []), [on, rows]),
    funnelCustomers: useMemo(() => (on && status ? funnelCustomers(rows, status) : []), [on, rows, status]),
    paretoByCustomer: useMemo(() => paretoByCustomer(customers), [customers]),
    loadHeatmap: useMemo(() => (on ? loadHeatmap(chartData, heatmapMonth) : null), [on, chartData, heatmapMonth]),
    heatmapRange: useMemo(() => monthsOf(apiDateRange), [apiDateRange]),
    movingAverage7: useMemo(() => (on ? movingAverage7(chartData, maChartType) : null), [on, chartData, maChartType]),
    repeatCustomers: useMemo(() => repeatCustomers(customers, previousRows), [customers, previousRows]),
    weekdayDistribution: useMemo(
      () => (on ? weekdayDistribution(weekdayDays, apiDateRange) : []),
      [on, weekdayDays, apiDateRange],
    ),
    avgCheckTrend: useMemo(() => (on ? avgCheckTrend(chartData) : []), [on, chartData]),
    ...useCustomerFigures(customers),
  };
}

/** What compares the customers with one another. */
function useCustomerFigures(all: readonly CustomerTotals[]) {
  // One memo is enough for the six figures, as they share a single input. They work on the list
  // that withName returns, unlike the Pareto and repeat figures, which get the full one.
  return useMemo(() => {
    const customers = withName(all);
    return {
      customerLtv: customerLtv(customers),
      rfmSegments: rfmSegments(customers),
      paymentDiscipline: paymentDiscipline(customers),
      customerMargin: customerMargin(customers),
      clientSeasonality: clientSeasonality(customers),
      deliveryPreferences: deliveryPreferences(customers),
    };
  }, [all]);
}

/** The first and the last month that the period touches. */
function monthsOf({ dateFrom, dateTo }: DateRange): { first: CalendarMonth; last: CalendarMonth } | null {
  const [from, to] = [parseDateOnly(dateFrom), parseDateOnly(dateTo)];
  // Both ends are needed: if either date can't be read there is no range at all. A period from 15
  // January to 2 March gives January and March.
  if (!from || !to) return null;
  return { first: monthOf(from), last: monthOf(to) };
}
