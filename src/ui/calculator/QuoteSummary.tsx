import { IconAlertTriangle } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { formatPrice } from '@/lib/calculator/price';
import type { CalcQuote } from '@/lib/calculator/records';
import { formatVatIncludedLine } from '@/lib/calculator/vat';
import { InlineErrorAlert } from '../InlineErrorAlert';
import styles from './QuoteSummary.module.css';
import { TariffBasisFootnote } from './TariffBasisFootnote';

interface QuoteSummaryProps {
  /** The last price stays, dimmed, while the next one loads. */
  quote: CalcQuote | null;
  loading: boolean;
  /** Why there is no price. */
  error?: string | null;
  onRetry?: () => void;
  /** What is still missing for a price, or for the order. */
  hint?: string;
  /** What else is to be read; scrolls with the price. */
  note?: ReactNode;
  /** What can be done with the price, and all that has to be entered for it. */
  children?: ReactNode;
}

/** The price with all that it is made of. */
export function QuoteSummary({ quote, loading, error, onRetry, hint, note, children }: QuoteSummaryProps) {
  return (
    <section className={`q-card ${styles.summary}`} aria-label="Ваш расчёт">
      <div className={styles.scroll} data-stale={loading}>
        <div className={styles.head}>
          <h2>Ваш расчёт</h2>
          <span role="status">{loading && 'Пересчёт…'}</span>
        </div>
        {quote && <QuoteLines quote={quote} />}
        {!quote && error && <InlineErrorAlert message={error} onRetry={onRetry} busy={loading} />}
        {hint && <p className={styles.hint}>{hint}</p>}
        {note}
      </div>
      <div className={styles.actions}>{children}</div>
    </section>
  );
}

function QuoteLines({ quote }: { quote: CalcQuote }) {
  const { warnings, lines, totalRub, tariffBasisFootnote, deliveryDays } = quote;
  return (
    <>
      {warnings.map((warning) => (
        <p key={warning} className={styles.warning} role="alert">
          <IconAlertTriangle size={16} stroke={2} aria-hidden="true" />
          {warning}
        </p>
      ))}
      <dl className={styles.lines}>
        {lines.map(({ key, label, amountRub, meta }) => (
          <div key={key || label}>
            <dt>{label}</dt>
            <dd>{meta.informational ? <span className={styles.none}>—</span> : formatPrice(amountRub)}</dd>
          </div>
        ))}
        <div className={styles.total}>
          <dt>Итого</dt>
          <dd>{formatPrice(totalRub)}</dd>
        </div>
      </dl>
      <div className={styles.notes}>
        <p>{formatVatIncludedLine(totalRub)}</p>
        {deliveryDays > 0 && <p>Срок доставки: ~{deliveryDays} дн.</p>}
        <TariffBasisFootnote footnote={tariffBasisFootnote} />
      </div>
    </>
  );
}
