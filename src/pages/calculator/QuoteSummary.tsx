/*
 * Shows the price breakdown with the state of its calculation, and below it the buttons the caller
 * passes in. Everything comes from the calculator; QuoteLines lays out one finished quote and
 * computes no sums. During a recalculation the last quote stays visible, marked as stale, so the
 * figures do not vanish with every entry.
 */
import { IconAlertTriangle } from '@tabler/icons-react';
import type { ReactNode } from 'react';
import { formatPrice } from '@/lib/calculator/price';
import type { CalcQuote } from '@/lib/calculator/records';
import { formatVatIncludedLine } from '@/lib/calculator/vat';
import { TariffBasisFootnote } from '@/ui/calculator/TariffBasisFootnote';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import styles from './QuoteSummary.module.css';
import type { Calculator } from './useCalculator';

interface QuoteSummaryProps {
  calculator: Calculator;
  /** What can be done with the price. */
  children?: ReactNode;
}

export function QuoteSummary({ calculator, children }: QuoteSummaryProps) {
  // These can hold at the same time. A quote takes precedence over quoteError, so the alert with
  // its retry appears just when there is no price to show. The missing entry is shown either way,
  // and without a quote it also promises that the price will follow by itself.
  const { quote, quoting, quoteError, retryQuote, missing } = calculator;
  return (
    <section className={styles.summary} aria-label="Ваш расчёт">
      <div className={styles.scroll} data-stale={quoting}>
        <div className={styles.head}>
          <h2>Ваш расчёт</h2>
          <span role="status">{quoting && 'Пересчёт…'}</span>
        </div>
        {quote && <QuoteLines quote={quote} />}
        {!quote && quoteError && <InlineErrorAlert message={quoteError} onRetry={retryQuote} busy={quoting} />}
        {missing && (
          <p className={styles.hint}>
            {missing}
            {!quote && ' — расчёт обновится автоматически'}
          </p>
        )}
      </div>
      <div className={styles.actions}>{children}</div>
    </section>
  );
}

function QuoteLines({ quote }: { quote: CalcQuote }) {
  // The total is the quote's own figure and not the sum of the lines. A line marked informational
  // shows a dash in place of its amount, and a delivery time of 0 days is left out.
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
