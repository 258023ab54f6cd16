/*
 * Turns the filtered shipments into what the charts draw, each step memoised on its own inputs.
 * Day totals hold all metrics at once, so a change of metric does not group the rows again. The
 * strip rows come before the lines, which take their parties, order and colours from them.
 */
import { useMemo } from 'react';
import type { Perevozka } from '@/lib/cargo/perevozka';
import {
  dayTotals,
  halfPeriodTrend,
  metricTotal,
  periodToPeriod,
  type StripTab,
  stripDiagram,
  stripLines,
} from './chartData';
import type { ChartMetric } from './chartMetrics';

interface DashboardChartsOptions {
  dashboardTotalItems: readonly Perevozka[];
  /** Those of the period to compare with; empty outside service mode. */
  dashboardTotalPrevPeriodItems: readonly Perevozka[];
  chartType: ChartMetric;
  stripTab: StripTab;
  showSums: boolean;
}

/** Totals of the chosen metric: of the period, by day, and by type or party. */
export function useDashboardCharts(options: DashboardChartsOptions) {
  const { dashboardTotalItems: rows, dashboardTotalPrevPeriodItems: previousRows } = options;
  const { chartType, stripTab, showSums } = options;
  const chartData = useMemo(() => dayTotals(rows), [rows]);
  const stripTotal = useMemo(() => metricTotal(rows, chartType), [rows, chartType]);
  const previousTotal = useMemo(() => metricTotal(previousRows, chartType), [previousRows, chartType]);
  const stripRows = useMemo(
    () => stripDiagram(rows, previousRows, stripTab, chartType),
    [rows, previousRows, stripTab, chartType],
  );
  // `stripLines` adds up roubles whatever the metric, so there are no lines when sums are hidden,
  // nor for the types of transport.
  const stripLineChartData = useMemo(
    () => (showSums && stripTab !== 'type' ? stripLines(rows, stripTab, stripRows) : null),
    [showSums, stripTab, rows, stripRows],
  );
  // Without the check for earlier rows, any positive total would be reported as a rise of 100%,
  // since `periodToPeriod` answers so to a zero before it.
  return {
    chartData,
    stripTotal,
    stripRows,
    stripLineChartData,
    periodToPeriodTrend: previousRows.length > 0 ? periodToPeriod(stripTotal, previousTotal) : null,
    stripTrend: useMemo(() => halfPeriodTrend(chartData, chartType), [chartData, chartType]),
  };
}
