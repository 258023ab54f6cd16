/*
 * Draws one column per month for the average weight and, when sums may be shown, prints the
 * average cost beneath it as a figure. showSums also decides the description and the legend, so
 * that neither mentions a cost that isn't there. The component is memoised and redraws only when
 * its props change.
 */
import { type CSSProperties, memo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { AnimatedColumnFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import { Legend } from '../../TypeLegend';
import type { MonthAverage } from '../customerAnalytics';
import styles from './panels.module.css';

/**
 * The colour serves both the columns and the legend, so the two can't drift apart.
 */
const WEIGHT = { name: 'Средний вес (кг)', color: 'var(--q-party-7)' };
const CHECK = { name: 'Средний чек (₽)', color: 'var(--q-party-2)' };

interface AverageCheckPanelProps {
  months: readonly MonthAverage[];
  showSums: boolean;
}

/** What the average shipment weighs and costs, month by month. */
export const AverageCheckPanel = memo(function AverageCheckPanel({ months, showSums }: AverageCheckPanelProps) {
  // Starting from 1 avoids dividing by zero when no month has weight. The heaviest month fills 90
  // pixels: with averages of 150 and 300 kg the columns are 45 and 90 high. Labels drop the
  // century, so "2026-03" reads "26-03".
  const heaviest = Math.max(1, ...months.map(({ avgPw }) => avgPw));
  return (
    <Card title="Средний чек и вес">
      <p className={text.desc}>
        {showSums
          ? 'Динамика среднего чека (₽) и среднего платного веса (кг) по месяцам. Показывает тренд стоимости и объёма заказов.'
          : 'Динамика среднего платного веса (кг) по месяцам. Показывает тренд объёма заказов.'}
      </p>
      <ol className={styles.columns}>
        {months.map(({ month, avgPw, avgSum }, index) => (
          <li key={month}>
            <span className={styles.column} style={{ '--mark': WEIGHT.color } as CSSProperties}>
              {formatWhole(avgPw)}
              <AnimatedColumnFill heightPx={(avgPw / heaviest) * 90} delay={index * 0.05} />
            </span>
            <span className={text.meta}>{month.slice(2)}</span>
            {showSums && <b className={styles.check}>{formatWhole(avgSum, '₽')}</b>}
          </li>
        ))}
      </ol>
      <Legend entries={showSums ? [WEIGHT, CHECK] : [WEIGHT]} />
    </Card>
  );
});
