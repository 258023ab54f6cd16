/*
 * Draws one bucket as a labelled bar with a smaller bar for each metric. Every share is the
 * bucket's figure against the same figure in `totals`, so bars of different metrics can be
 * compared although their units differ. With `onToggle` the card is a button that opens the
 * customers, without it a plain block.
 */
import { type CSSProperties, memo } from 'react';
import { formatRub } from '@/lib/format/money';
import { formatWhole, ruNumber } from '@/lib/format/numbers';
import { AnimatedBarFill } from '../AnimatedFills';
import text from '../dashboardText.module.css';
import styles from './LoadBucketCard.module.css';
import type { LoadBucket, LoadTotals } from './logisticsLoads';

interface LoadBucketCardProps {
  bucket: LoadBucket;
  totals: LoadTotals;
  showSums: boolean;
  /** From 0: the bars grow one after another. */
  place: number;
  selected: boolean;
  /** Opens and closes the table of the bucket's customers. */
  onToggle?: () => void;
}

/**
 * One key reads both the bucket and the totals, so each metric must exist in both. The shipment
 * count is not listed because the head of the card already shows it.
 */
const METRICS: { key: keyof LoadTotals; label: string; format: (value: number) => string }[] = [
  { key: 'w', label: 'Кг', format: (value) => formatWhole(value, 'кг') },
  { key: 'vol', label: 'Объём', format: (value) => `${ruNumber(value, 2)}\u00a0м³` },
  { key: 'pw', label: 'Платный вес', format: (value) => formatWhole(value, 'кг') },
  { key: 'mest', label: 'Шт / мест', format: (value) => formatWhole(value, 'шт') },
  { key: 'sum', label: 'Рубли', format: (value) => formatRub(value, true) },
];

/**
 * A whole of zero gives 0 and not NaN, so an empty period draws empty bars. For example, 1 of 3
 * gives 33, and 1 of 300 rounds down to 0.
 */
const share = (part: number, whole: number): number => (whole > 0 ? Math.round((part / whole) * 100) : 0);

/** One way of starting or ending: its share of the shipments, and of everything that is weighed and paid. */
export const LoadBucketCard = memo(function LoadBucketCard(props: LoadBucketCardProps) {
  const { bucket, totals, showSums, place, selected, onToggle } = props;
  const percent = share(bucket.count, totals.count);
  // Made of inline elements only, because the same content may end up inside a button, where HTML
  // allows no blocks. A share of 1% still asks for a bar at least 4 pixels wide, while one rounded
  // to 0 gets none.
  const content = (
    <>
      <span className={styles.head}>
        <span className={text.dot} />
        <b>{bucket.label}</b>
        <span>{`${formatWhole(bucket.count)} перевозок · ${percent}%`}</span>
      </span>
      <span className={text.track}>
        <AnimatedBarFill widthPercent={percent} delay={place * 0.08} style={{ minWidth: percent > 0 ? 4 : 0 }} />
      </span>
      <span className={styles.metrics}>
        {METRICS.filter(({ key }) => showSums || key !== 'sum').map(({ key, label, format }, index) => {
          // The delay grows with both the card and the metric: in the card at place 2, the metric
          // at index 3 waits 0.16 + 0.105 = 0.265.
          const part = share(bucket[key], totals[key]);
          return (
            <span key={key} className={styles.metric}>
              <span className={text.meta}>{label}</span>
              <b>{format(bucket[key])}</b>
              <span className={`${text.track} ${styles.thin}`}>
                <AnimatedBarFill
                  widthPercent={part}
                  delay={place * 0.08 + index * 0.035}
                  style={{ minWidth: part > 0 ? 3 : 0 }}
                />
              </span>
              <span className={text.meta}>{part}%</span>
            </span>
          );
        })}
      </span>
    </>
  );
  const mark = { '--mark': bucket.color } as CSSProperties;
  // With nothing to open, a button would still take keyboard focus and promise an action.
  if (!onToggle) {
    return (
      <div className={styles.bucket} style={mark}>
        {content}
      </div>
    );
  }
  return (
    <button
      type="button"
      className={styles.bucket}
      style={mark}
      aria-expanded={selected}
      title={selected ? 'Свернуть таблицу' : 'Показать заказчиков и перевозки'}
      onClick={onToggle}
    >
      {content}
    </button>
  );
});
