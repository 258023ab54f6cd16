import { useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { parseDateOnly } from '@/lib/dates/calendar';
import type { DateRange } from '@/lib/dates/periods';
import type { ChartDayTotals } from '../charts/chartData';
import type { ChartMetric } from '../charts/chartMetrics';
import type { CalendarMonth } from '../filters/useDashboardFilters';
import {
  avgCheckTrend,
  clientSeasonality,
  customerLtv,
  customerMargin,
  deliveryPreferences,
  funnelCustomers,
  loadHeatmap,
  movingAverage7,
  paretoByCustomer,
  paymentDiscipline,
  repeatCustomers,
  rowsByCustomer,
  statusFunnel,
  weekdayDistribution,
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
  weekdayDistributionMode: 'received' | 'issued';
  selectedFunnelStatusKey: string | null;
}

/** Figures over all customers, for staff: null or empty outside service mode, each worked out when its rows change. */
export function useCustomerAnalytics(options: CustomerAnalyticsOptions) {
  const { useServiceRequest: on, dashboardTotalItems: rows, dashboardTotalPrevPeriodItems: previousRows } = options;
  const { deliveryFactItems, chartData, apiDateRange, heatmapMonth, maChartType } = options;
  const { weekdayDistributionMode: mode, selectedFunnelStatusKey: status } = options;
  const weekdayRows = mode === 'received' ? rows : deliveryFactItems;
  return {
    statusFunnel: useMemo(() => (on ? statusFunnel(rows) : []), [on, rows]),
    funnelCustomers: useMemo(() => (on && status ? funnelCustomers(rows, status) : []), [on, rows, status]),
    paretoByCustomer: useMemo(() => (on ? paretoByCustomer(rows) : []), [on, rows]),
    loadHeatmap: useMemo(() => (on ? loadHeatmap(rows, heatmapMonth) : null), [on, rows, heatmapMonth]),
    heatmapRange: useMemo(() => monthsOf(apiDateRange), [apiDateRange]),
    movingAverage7: useMemo(() => (on ? movingAverage7(chartData, maChartType) : null), [on, chartData, maChartType]),
    repeatCustomers: useMemo(() => (on ? repeatCustomers(rows, previousRows) : null), [on, rows, previousRows]),
    weekdayDistribution: useMemo(
      () => (on ? weekdayDistribution(weekdayRows, mode, apiDateRange) : []),
      [on, weekdayRows, mode, apiDateRange],
    ),
    ...useCustomerFigures(on, rows),
  };
}

/** What needs the rows of each customer together. */
function useCustomerFigures(on: boolean, rows: readonly Perevozka[]) {
  return useMemo(() => {
    const customers = rowsByCustomer(on ? rows : []);
    return {
      customerLtv: customerLtv(customers),
      rfmSegments: rfmSegments(customers),
      paymentDiscipline: paymentDiscipline(customers),
      customerMargin: customerMargin(customers),
      clientSeasonality: clientSeasonality(customers),
      avgCheckTrend: avgCheckTrend(on ? rows : []),
      deliveryPreferences: deliveryPreferences(customers),
    };
  }, [on, rows]);
}

/** The first and the last month that the period touches. */
function monthsOf({ dateFrom, dateTo }: DateRange): { first: CalendarMonth; last: CalendarMonth } | null {
  const [from, to] = [parseDateOnly(dateFrom), parseDateOnly(dateTo)];
  if (!from || !to) return null;
  const monthOf = (day: Date) => ({ year: day.getFullYear(), month: day.getMonth() + 1 });
  return { first: monthOf(from), last: monthOf(to) };
}
