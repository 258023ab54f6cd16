/*
 * Draws one transport type's transit times as a bar on a scale that the caller sets, so that bars
 * given the same `scaleMaxDays` can be compared by eye. Without a minimum, maximum or average only
 * the empty track remains, and the plan mark is left out too.
 */
import type { CSSProperties } from 'react';
import { TRANSPORT_TYPE_COLORS } from '@/lib/cargo/transport';
import { formatTransitDays, type TransitTypeStats } from '@/lib/transit/transitStats';
import styles from './TransitSpreadBar.module.css';

/** From the quickest to the slowest, with a mark for the average and one for the plan. */
export function TransitSpreadBar({ stats, scaleMaxDays }: { stats: TransitTypeStats; scaleMaxDays: number }) {
  const { type, minDays, maxDays, avgDays, planDays } = stats;
  // With a scale of 40, 10 to 30 days start at 25% and span 50%. A range of 40 to 40 starts at
  // 98.5% with a width of 1.5%, so it stays visible and ends at 100%.
  const percent = (days: number) => `${(days / scaleMaxDays) * 100}%`;
  return (
    <span className={styles.track} style={{ '--mark': TRANSPORT_TYPE_COLORS[type] } as CSSProperties}>
      {minDays !== null && maxDays !== null && avgDays !== null && (
        <>
          <span
            className={styles.range}
            style={{ left: `min(98.5%, ${percent(minDays)})`, width: `max(1.5%, ${percent(maxDays - minDays)})` }}
            title={`${formatTransitDays(minDays)} – ${formatTransitDays(maxDays)}`}
          />
          <span
            className={styles.average}
            style={{ left: percent(avgDays) }}
            title={`Среднее: ${formatTransitDays(avgDays)}`}
          />
          <span
            className={styles.plan}
            style={{ left: percent(planDays) }}
            title={`План: ${formatTransitDays(planDays)}`}
          />
        </>
      )}
    </span>
  );
}
