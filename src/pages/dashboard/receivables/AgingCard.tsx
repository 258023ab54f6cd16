/*
 * Shows unpaid invoices as a row of age buttons, a bar of their shares and, below, the table of
 * the opened age. Which age is open lives with the caller: a press reports a label, or null to
 * close, and the new value returns as a prop. Labels identify the buckets, so they have to differ.
 */
import { type CSSProperties, memo } from 'react';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';
import { Card } from '@/ui/Card';
import type { ColumnSort } from '@/ui/tables/columns';
import { AnimatedBarFill } from '../AnimatedFills';
import text from '../dashboardText.module.css';
import { AgingBucketTable } from './AgingBucketTable';
import styles from './AgingCard.module.css';
import type { InvoiceAging } from './invoiceAging';

interface AgingCardProps {
  invoiceAging: InvoiceAging;
  expandedAgingBucket: string | null;
  /**
   * The card is memoized, so a new function or sort object on each render of the caller would
   * redraw it every time.
   */
  setExpandedAgingBucket: (label: string | null) => void;
  sort: ColumnSort;
}

/** Unpaid invoices by age; an age opens to its invoices. */
export const AgingCard = memo(function AgingCard(props: AgingCardProps) {
  const { invoiceAging, expandedAgingBucket: open, setExpandedAgingBucket: setOpen, sort } = props;
  const { buckets, total } = invoiceAging;
  // An open age can lose its last invoice on a reload; the table then goes away though the label
  // is still set.
  const bucket = buckets.find(({ label, items }) => label === open && items.length > 0);
  // Each share is as wide as its part of the total, 250 of 1000 giving 25%, and the bar inside
  // fills it whole. Delays grow by 0.06 from one share to the next.
  return (
    <Card title="Старение дебиторки">
      <p className={text.desc}>Неоплаченные счета по давности выставления</p>
      <div className={styles.buckets}>
        {buckets.map(({ label, color, items, sum }) => (
          <button
            key={label}
            type="button"
            className={styles.bucket}
            style={{ '--mark': color } as CSSProperties}
            disabled={items.length === 0}
            aria-expanded={label === open}
            onClick={() => setOpen(label === open ? null : label)}
          >
            <span className={text.meta}>{label}</span>
            <b>{formatWhole(items.length)}</b>
            <span>{formatRub(sum, true)}</span>
          </button>
        ))}
      </div>
      <div className={styles.shares}>
        {buckets.map(({ label, color, sum }, index) => (
          <span key={label} style={{ '--mark': color, width: `${(sum / total) * 100}%` } as CSSProperties}>
            <AnimatedBarFill widthPercent={100} delay={index * 0.06} title={`${label}: ${formatRub(sum, true)}`} />
          </span>
        ))}
      </div>
      {bucket && <AgingBucketTable bucket={bucket} sort={sort} />}
    </Card>
  );
});
