/*
 * Renders the customers as an ABC list, most of it worked out from the cumulative share already on
 * each row. That share picks a class, and the class picks the letter and the mark colour of a list
 * item. The list is cut short, while the counts beneath it cover the full array, so the two need
 * not agree. Rows appear in the order given, since nothing is sorted here.
 */
import { type CSSProperties, memo } from 'react';
import { formatRub } from '@/lib/format/money';
import { Card } from '@/ui/Card';
import { useScrollBox } from '@/ui/useScrollBox';
import type { ParetoRow } from '../analytics/customerAnalytics';
import text from '../dashboardText.module.css';
import styles from './ParetoCard.module.css';

/**
 * Caps the list alone; with 40 customers 15 are listed and the line below still says 40.
 */
const SHOWN = 15;

const COLORS = { A: 'var(--q-party-4)', B: 'var(--q-party-2)', C: 'var(--q-state-other)' };

/**
 * Both limits are inclusive: 80 is A, 81 and 95 are B, 96 is C. A first customer who alone brings
 * 85% is therefore B, and A stays empty.
 */
const classOf = ({ cumPercent }: ParetoRow): 'A' | 'B' | 'C' => (cumPercent <= 80 ? 'A' : cumPercent <= 95 ? 'B' : 'C');

/** How few customers bring most of the money. */
export const ParetoCard = memo(function ParetoCard({ customers }: { customers: readonly ParetoRow[] }) {
  const box = useScrollBox<HTMLOListElement>('ABC-анализ клиентов', 'list');
  // Goes through all customers, not the listed ones, so the three counts add up to the total.
  const countOf = (letter: 'A' | 'B' | 'C') => customers.filter((customer) => classOf(customer) === letter).length;
  return (
    <Card title="ABC-анализ клиентов">
      <p className={text.desc}>Концентрация выручки по заказчикам (Парето)</p>
      <p className={text.meta}>
        % после суммы — кумулятивная доля: сколько от общей выручки дают все клиенты от первого до текущего. A (≤80%) —
        ключевые, B (≤95%) — средние, C — остальные.
      </p>
      <ol {...box} className={styles.customers}>
        {customers.slice(0, SHOWN).map((customer) => (
          <li key={customer.name} style={{ '--mark': COLORS[classOf(customer)] } as CSSProperties}>
            <b className={styles.letter}>{classOf(customer)}</b>
            <span className={text.name} title={customer.name}>
              {customer.name}
            </span>
            <b>{formatRub(customer.value, true)}</b>
            <span className={text.meta}>∑{customer.cumPercent}%</span>
          </li>
        ))}
      </ol>
      <p className={text.meta}>
        {`Всего клиентов: ${customers.length} · A (80%): ${countOf('A')} · B (95%): ${countOf('B')} · C: ${countOf('C')}`}
      </p>
    </Card>
  );
});
