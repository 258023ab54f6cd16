/*
 * Draws a card with the moving-average line of one chosen metric. The toolbar sends the choice to
 * the page state, and the page hands back both the metric and its values, so the card computes
 * nothing itself.
 */
import { Card } from '@/ui/Card';
import { CHART_METRICS } from '../charts/chartMetrics';
import { MetricToolbar } from '../charts/MetricToolbar';
import text from '../dashboardText.module.css';
import type { DashboardPageState } from '../useDashboardPage';
import { AreaLine } from './AreaLine';
import styles from './DashboardDynamicsSection.module.css';

/** For staff: where a metric of their choice is heading, without the swings from day to day. */
export function MovingAverageSection({ page }: { page: DashboardPageState }) {
  const { maChartType, movingAverage7 } = page;
  // Two points or fewer give no card at all, toolbar included; three are the least that is drawn.
  // Figures in any state but 'ready' hide it too.
  if (page.figures !== 'ready' || !movingAverage7 || movingAverage7.length < 3) return null;
  return (
    <div className={styles.chart}>
      <Card
        title="Скользящая средняя (7 дн.)"
        aside={
          <MetricToolbar
            label="Показатель средней"
            metric={maChartType}
            onChange={page.setMaChartType}
            withoutMoney={!page.showSums}
          />
        }
      >
        <p className={text.desc}>Тренд без дневных колебаний — {CHART_METRICS[maChartType].inText}</p>
        <AreaLine values={movingAverage7} color="var(--q-chart-average)" />
      </Card>
    </div>
  );
}
