/*
 * Shows a trend icon and the signed change, and leaves the colouring to the `data-verdict`
 * attribute.
 */
import { IconMinus, IconTrendingDown, IconTrendingUp } from '@tabler/icons-react';
import type { Dynamics } from '@/lib/filters/periodRanges';
import styles from './StripDynamicsBadge.module.css';

interface StripDynamicsBadgeProps {
  dynamics: Dynamics;
  /** Writes the difference in the figure's unit. */
  formatDelta: (delta: number) => string;
  lowerIsBetter?: boolean;
}

/** "+12% (+1 240 кг)": how a figure changed against the period before. */
export function StripDynamicsBadge({ dynamics, formatDelta, lowerIsBetter = false }: StripDynamicsBadgeProps) {
  const { percent, delta } = dynamics;
  const Icon = percent > 0 ? IconTrendingUp : percent < 0 ? IconTrendingDown : IconMinus;
  // `>` binds tighter than `===`: a rise is bad when lower is better, a fall when it is not. So 12
  // with `lowerIsBetter` is "bad", and -5 with it is "good".
  const verdict = percent === 0 ? 'level' : percent > 0 === lowerIsBetter ? 'bad' : 'good';
  return (
    <span className={styles.badge} data-verdict={verdict}>
      <Icon size={16} stroke={2} aria-hidden="true" />
      {percent > 0 ? '+' : ''}
      {`${percent}% (${formatDelta(delta)})`.replaceAll('-', '−')}
    </span>
  );
}
