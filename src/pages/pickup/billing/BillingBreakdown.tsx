/*
 * Lists the transports of a pickup with the amount and tariff date of each, and the calculated
 * total above the caption of the invoice amount.
 */
import { getDateInfo } from '@/lib/dates/format';
import { formatRub } from '@/lib/format/money';
import styles from './billing.module.css';
import { useBillingDesk } from './billingDesk';
import { type BillingJournalRow, billingBreakdown } from './billingRows';

/** How the price of a pickup with several transports comes about. */
export function BillingBreakdown({ row }: { row: BillingJournalRow }) {
  // The shares come from the desk's context, so this has to be rendered inside BillingDeskContext.
  // The hook runs before the early return and thus at each render.
  const breakdown = billingBreakdown(row, useBillingDesk().sharesOf(row));
  // No breakdown, no group: the caption «Сумма счёта» goes with it, and the cell shows the amount
  // alone.
  if (!breakdown) return null;
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset is for fields
    <div role="group" className={styles.breakdown} aria-label={`Расчёт перевозок ${row.jobNumber}`}>
      <ul>
        {breakdown.lines.map(({ number, amount, asOfDate, tariffEffectiveFrom }) => (
          <li key={number}>
            <span>№ {number}</span>
            <span>{amount === null ? 'Не рассчитано' : formatRub(amount, true)}</span>
            {asOfDate && (
              <small>
                Тариф на {getDateInfo(asOfDate).text}
                {tariffEffectiveFrom && ` (с ${getDateInfo(tariffEffectiveFrom).text})`}
              </small>
            )}
          </li>
        ))}
      </ul>
      {breakdown.total !== null && <p>Итого по расчёту: {formatRub(breakdown.total, true)}</p>}
      <small>Сумма счёта</small>
    </div>
  );
}
