/*
 * Draws one metric day by day, or offers other periods when there are no days. Points stand at
 * equal distances whatever the gap between their dates, as days without receipts are not in the
 * list.
 */
import type { DateFilterKey } from '@/lib/dates/dateFilterState';
import { PeriodShortcuts } from '@/ui/filters/PeriodShortcuts';
import type { ChartDayTotals } from '../charts/chartData';
import { CHART_METRICS, type ChartMetric } from '../charts/chartMetrics';
import { AreaLine } from './AreaLine';
import styles from './DateValueChart.module.css';

interface DateValueChartProps {
  days: readonly ChartDayTotals[];
  metric: ChartMetric;
  onQuickDateFilter: (preset: DateFilterKey) => void;
}

/** The metric of each day on which anything was received. */
export function DateValueChart({ days, metric, onQuickDateFilter }: DateValueChartProps) {
  if (days.length === 0) {
    return (
      <div className={styles.empty}>
        <p>Нет данных для отображения</p>
        <PeriodShortcuts onChoose={onQuickDateFilter} />
      </div>
    );
  }
  // Whole units for volume too: a day with 0.4 cubic metres lies on the lower edge.
  const values = days.map((day) => Math.round(day.totals[metric]));
  return <AreaLine values={values} color={CHART_METRICS[metric].color} headroom={0.1} />;
}
