/*
 * Chooses between an error with a retry, a spinner, nothing and the daily chart, from the state of
 * the page. The chart and its toolbar share `chartType`, so pressing a metric changes heading,
 * line and pressed button together.
 */
import { showPeriod } from '@/lib/filters/dateFilter';
import { Card } from '@/ui/Card';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { Spinner } from '@/ui/Spinner';
import { CHART_METRICS } from '../charts/chartMetrics';
import { MetricToolbar } from '../charts/MetricToolbar';
import text from '../dashboardText.module.css';
import type { DashboardPageState } from '../useDashboardPage';
import styles from './DashboardDynamicsSection.module.css';
import { DateValueChart } from './DateValueChart';

/** What the list of shipments is doing; once it is there, how the chosen metric moved from day to day. */
export function DashboardDynamicsSection({ page }: { page: DashboardPageState }) {
  const { figures, error, chartType } = page;
  // Checked ahead of the spinner, which takes every state but "ready" and would otherwise hide the
  // failure.
  if (figures === 'failed' && error) {
    return <InlineErrorAlert message={error} onRetry={() => void page.mutatePerevozki()} />;
  }
  if (figures !== 'ready') return <Spinner height="small" />;
  // Without the right to show sums the whole section goes, the metrics in kilograms and pieces
  // included.
  if (!page.showSums) return null;
  return (
    <div className={styles.chart}>
      <Card
        title={CHART_METRICS[chartType].title}
        aside={<MetricToolbar label="Показатель по дням" metric={chartType} onChange={page.setChartType} />}
      >
        <p className={text.desc}>Динамика показателя по дням за выбранный период.</p>
        <DateValueChart
          days={page.chartData}
          metric={chartType}
          onQuickDateFilter={(preset) => showPeriod(page.period, preset)}
        />
      </Card>
    </div>
  );
}
