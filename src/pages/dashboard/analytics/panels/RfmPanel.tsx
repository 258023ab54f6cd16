/*
 * Lists customer segments as buttons with a bar, a head count and a share, and unfolds the chosen
 * one to show its customers. Which segment is open is kept by the caller: a click only reports the
 * new name, and the list changes when the prop comes back. Segments and their customers are shown
 * in the order given. A legend closes the card.
 */
import { type CSSProperties, memo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { useScrollBox } from '@/ui/useScrollBox';
import { AnimatedBarFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import { Legend } from '../../TypeLegend';
import type { RfmSegment } from '../rfm';
import styles from './panels.module.css';

interface RfmPanelProps {
  segments: readonly RfmSegment[];
  /**
   * Name of the open segment, or null when all are folded. Segments are matched by name, so names
   * must be unique.
   */
  expandedRfmSegment: string | null;
  /**
   * Receives null when the open segment is clicked again.
   */
  setExpandedRfmSegment: (name: string | null) => void;
  /**
   * Controls the money figures only: the average per segment and the sum per customer. Head counts
   * and shares stay visible either way.
   */
  showSums: boolean;
}

/** Customers by how lately, how often and how much they ship; a segment opens to its customers. */
export const RfmPanel = memo(function RfmPanel(props: RfmPanelProps) {
  const { segments, expandedRfmSegment: open, setExpandedRfmSegment: setOpen, showSums } = props;
  // Of the one open segment.
  const box = useScrollBox<HTMLDivElement>(`Заказчики: ${open}`);
  // Adding up the segments gives the number of customers only as long as nobody belongs to two of
  // them, which rfmSegments ensures by putting each customer under the first fitting rule.
  const total = segments.reduce((sum, { customers }) => sum + customers.length, 0);
  return (
    <Card title="RFM-сегментация">
      <p className={text.desc}>
        Recency (давность) × Frequency (частота) × Monetary (сумма). Всего клиентов: {total}. Нажмите на сегмент —
        список заказчиков.
      </p>
      <ul className={styles.lines}>
        {segments.map(({ name, color, avgSum, customers }, index) => {
          // With no segments the callback doesn't run, so a total of 0 is not divided by. A small
          // segment can round to nothing: 1 of 300 gives 0% and no minimum width, while a share of
          // 1% keeps a bar at least 4 pixels wide.
          const share = Math.round((customers.length / total) * 100);
          return (
            <li key={name} style={{ '--mark': color } as CSSProperties}>
              <button
                type="button"
                className={`${styles.line} ${styles.segment}`}
                data-sums={showSums}
                aria-expanded={name === open}
                onClick={() => setOpen(name === open ? null : name)}
              >
                <b>{name}</b>
                <span className={text.track}>
                  <AnimatedBarFill widthPercent={share} delay={index * 0.04} style={{ minWidth: share > 0 ? 4 : 0 }} />
                </span>
                <span className={styles.figure}>{formatWhole(customers.length)}</span>
                <span className={styles.figure}>{share}%</span>
                {showSums && <span className={styles.figure}>Ø {formatWhole(Math.round(avgSum), '₽')}</span>}
              </button>
              {name === open && (
                <div {...box} className={styles.members}>
                  <h3 className={text.subhead}>Заказчики ({customers.length})</h3>
                  <ul>
                    {customers.map((customer) => (
                      <li key={customer.name} className={`${styles.line} ${styles.member}`}>
                        <span className={text.name} title={customer.name}>
                          {customer.name}
                        </span>
                        {showSums && <b>{formatWhole(Math.round(customer.monetary), '₽')}</b>}
                      </li>
                    ))}
                  </ul>
                </div>
              )}
            </li>
          );
        })}
      </ul>
      <Legend entries={segments} />
    </Card>
  );
});
