import type { ReactNode } from 'react';
import { formatPrice } from '@/lib/calculator/price';
import type { CalcQuote } from '@/lib/calculator/records';
import styles from './PriceBar.module.css';

interface PriceBarProps {
  /** The last price stays, dimmed, while the next one loads. */
  quote: CalcQuote | null;
  loading: boolean;
  /** Why there is no price. */
  error: string | null;
  /** What is still missing. */
  hint: string;
  onShowDetails: () => void;
  /** What came of a press; the bar grows upwards for it, and the buttons stay where they are. */
  outcome: ReactNode;
  /** The one that orders comes last, under the thumb. */
  children: ReactNode;
}

/** Keeps the price and the main buttons in reach while a phone scrolls through the form. */
export function PriceBar({ quote, loading, error, hint, onShowDetails, outcome, children }: PriceBarProps) {
  return (
    <div className={styles.bar}>
      <div className={styles.outcome}>{outcome}</div>
      <button type="button" className={styles.price} data-stale={loading} onClick={onShowDetails}>
        {quote ? (
          <>
            <b>{formatPrice(quote.totalRub)}</b>
            <small>{hint || (quote.deliveryDays > 0 ? `~${quote.deliveryDays} дн., подробнее` : 'Подробнее')}</small>
          </>
        ) : (
          <small>{hint || (loading ? 'Пересчёт…' : error && 'Ошибка расчёта, подробнее')}</small>
        )}
      </button>
      {children}
    </div>
  );
}
