/*
 * Shows trends that were worked out elsewhere, as text with an arrow or as an arrow alone.
 * `PeriodTrend` writes out the change against another period, while `HalfPeriodTrend` picks a
 * wording and leaves the drawing to `TrendMark`. Both ways end in `TrendIcon`, and
 * `data-direction` hands the direction to the styles.
 */
import { IconLoader2, IconMinus, IconTrendingDown, IconTrendingUp } from '@tabler/icons-react';
import type { Trend } from './chartData';
import { type ChartMetric, formatMetricDelta } from './chartMetrics';
import styles from './Trends.module.css';

interface PeriodTrendProps {
  metric: ChartMetric;
  trend: Trend | null;
  loading: boolean;
}

/** "+12% (+1 240 кг)" against the period to compare with. */
export function PeriodTrend({ metric, trend, loading }: PeriodTrendProps) {
  if (loading) {
    return (
      <span className={styles.trend} title="Расчёт динамики" role="status" aria-label="Расчёт динамики">
        <IconLoader2 size={20} stroke={1.75} className={styles.turning} aria-hidden="true" />
      </span>
    );
  }
  if (!trend) return null;
  const { direction, percent, delta } = trend;
  // `percent` comes without a sign, so the sign is taken from `direction`: 750 against 1000 gives
  // 25 and "down", shown as −25%. A rise from 1000 to 1001 reads +0%. The hyphen of the difference
  // is swapped for the same minus sign.
  const sign = direction === 'up' ? '+' : direction === 'down' ? '−' : '';
  return (
    <span className={styles.trend} data-direction={direction}>
      <TrendIcon direction={direction} />
      {`${sign}${percent}% (${formatMetricDelta(metric, delta).replace('-', '−')})`}
    </span>
  );
}

const HALVES = {
  up: 'Тренд вверх (вторая половина периода больше первой)',
  down: 'Тренд вниз (вторая половина периода меньше первой)',
};

/** For customers: how the second half of the period stands against the first. */
export function HalfPeriodTrend({ direction, days }: { direction: Trend['direction']; days: number }) {
  // A single day has no halves to compare, so nothing is shown. With two or three days
  // `halfPeriodTrend` still answers null, and the mark for no clear trend appears.
  if (!direction && days < 2) return null;
  return <TrendMark direction={direction} name={direction ? HALVES[direction] : 'Без выраженного тренда'} />;
}

/** An arrow that says by its name what it means. */
export function TrendMark({ direction, name }: Pick<Trend, 'direction'> & { name: string }) {
  return (
    <span className={styles.trend} data-direction={direction} role="img" aria-label={name} title={name}>
      <TrendIcon direction={direction} />
    </span>
  );
}

function TrendIcon({ direction }: Pick<Trend, 'direction'>) {
  const Icon = direction === 'up' ? IconTrendingUp : direction === 'down' ? IconTrendingDown : IconMinus;
  return <Icon size={24} stroke={1.75} aria-hidden="true" />;
}
