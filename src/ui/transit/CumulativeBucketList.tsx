/*
 * Draws cumulative buckets as a list in the order given, each with its day limit, a bar, the
 * percentage and the count.
 */
import type { CSSProperties } from 'react';
import type { CumulativeTransitBucket } from '@/lib/transit/transitStats';
import styles from './CumulativeBucketList.module.css';

interface CumulativeBucketListProps {
  buckets: readonly CumulativeTransitBucket[];
  color: string;
}

/** "≤4 д" with its share as a bar, day by day. */
export function CumulativeBucketList({ buckets, color }: CumulativeBucketListProps) {
  // Without buckets a dash stands in place of an empty list.
  if (buckets.length === 0) return '—';
  // The cast lets a custom property into the style.
  return (
    <ul className={styles.buckets} style={{ '--mark': color } as CSSProperties}>
      {buckets.map(({ day, percent, count }) => (
        <li key={day}>
          <span>{`≤${day}\u00a0д`}</span>
          <span className={styles.track}>
            <span style={{ width: `${percent}%` }} />
          </span>
          <b>{percent}%</b>
          <span>{`${count}\u00a0шт`}</span>
        </li>
      ))}
    </ul>
  );
}
