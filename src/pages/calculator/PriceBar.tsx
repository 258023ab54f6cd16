import type { ReactNode } from 'react';
import { formatPrice } from '@/lib/calculator/price';
import styles from './PriceBar.module.css';
import type { Calculator } from './useCalculator';

interface PriceBarProps {
  calculator: Calculator;
  onShowDetails: () => void;
  /** What came of a press; the bar grows upwards for it, and the buttons stay where they are. */
  outcome: ReactNode;
  /** The one that orders comes last, under the thumb. */
  children: ReactNode;
}

/** Keeps the price and the main buttons in reach while a phone scrolls through the form. */
export function PriceBar({ calculator, onShowDetails, outcome, children }: PriceBarProps) {
  const { quote, quoting, quoteError, missing } = calculator;
  return (
    <div className={styles.bar}>
      <div className={styles.outcome}>{outcome}</div>
      <button type="button" className={styles.price} data-stale={quoting} onClick={onShowDetails}>
        {quote ? (
          <>
            <b>{formatPrice(quote.totalRub)}</b>
            <small>{missing || (quote.deliveryDays > 0 ? `~${quote.deliveryDays} дн., подробнее` : 'Подробнее')}</small>
          </>
        ) : (
          <small>{missing || (quoting ? 'Пересчёт…' : quoteError && 'Ошибка расчёта, подробнее')}</small>
        )}
      </button>
      {children}
    </div>
  );
}
