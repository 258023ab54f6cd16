/*
 * Lists the leading customers with a bar, a sum and a number of shipments each, in the order in
 * which customerLtv has sorted them. The average and the number of customers in the text cover all
 * customers, not just those listed. Places one to three get a colour of their own.
 */
import { type CSSProperties, memo } from 'react';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import { AnimatedBarFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import type { CustomerLtv } from '../customerAnalytics';
import styles from './panels.module.css';

/** The ten customers that brought most. */
export const LtvPanel = memo(function LtvPanel({ ltv }: { ltv: CustomerLtv }) {
  // The list comes largest first, so its first sum is the full width of a bar: beside 800, a sum
  // of 200 gets 25 %. Falling back to 1 covers both an empty list and a largest sum of 0, which
  // would otherwise divide by zero.
  const largest = ltv.top10[0]?.sum || 1;
  return (
    <Card title="Lifetime Value (LTV)">
      <p className={text.desc}>
        Накопленная выручка по клиенту с момента первого заказа. Средний LTV:{' '}
        <b>{formatWhole(Math.round(ltv.avgLtv), '₽')}</b> ({ltv.totalCustomers} клиентов)
      </p>
      <ol className={styles.lines}>
        {ltv.top10.map(({ name, sum, count }, index) => (
          <li
            key={name}
            className={`${styles.line} ${styles.ltv}`}
            style={{ '--mark': index < 3 ? 'var(--q-party-2)' : 'var(--q-party-7)' } as CSSProperties}
          >
            <b className={index < 3 ? styles.check : text.meta}>#{index + 1}</b>
            <span className={text.name} title={name}>
              {name}
            </span>
            <span className={`${text.track} ${styles.bar}`}>
              <AnimatedBarFill widthPercent={Math.round((sum / largest) * 100)} delay={index * 0.04} />
            </span>
            <b className={styles.figure}>{formatWhole(sum, '₽')}</b>
            <span className={styles.figure}>{formatWhole(count, 'шт')}</span>
          </li>
        ))}
      </ol>
    </Card>
  );
});
