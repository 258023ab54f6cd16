/*
 * Shows a card with one table row per customer: shipments in all, paid, unpaid, and the paid share
 * as an animated bar with its percentage. The column list is a module constant, so the memoized
 * panel hands DataTable the same array on each render. Rows and sort state come in as props and
 * pass straight through; the panel itself calculates nothing but colours and delays.
 */
import { type CSSProperties, memo } from 'react';
import { Card } from '@/ui/Card';
import type { Column, ColumnSort } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { AnimatedBarFill } from '../../AnimatedFills';
import text from '../../dashboardText.module.css';
import type { PaymentDiscipline } from '../customerAnalytics';
import styles from './panels.module.css';

interface PaymentDisciplinePanelProps {
  customers: readonly PaymentDiscipline[];
  sort: ColumnSort;
}

/**
 * The customer name identifies a row, so names have to be unique within the list.
 */
const keyOf = ({ name }: PaymentDiscipline) => name;

/**
 * Both bounds are inclusive: 80 takes the first colour, 79 and 50 the second, 49 the third.
 */
const rateColor = (rate: number): string =>
  rate >= 80 ? 'var(--q-party-4)' : rate >= 50 ? 'var(--q-party-2)' : 'var(--q-party-8)';
/**
 * Uses the same thresholds as rateColor. Change them together, or the bar and the figure beside it
 * will disagree.
 */
const rateTextColor = (rate: number): string =>
  rate >= 80 ? 'var(--q-success-text)' : rate >= 50 ? 'var(--q-warning-text)' : 'var(--q-danger-text)';

const COLUMNS: Column<PaymentDiscipline>[] = [
  { key: 'name', title: 'Клиент', width: 11, sortBy: ({ name }) => name, cell: ({ name }) => name },
  { key: 'count', title: 'Всего', width: 4, figures: true, sortBy: ({ count }) => count, cell: ({ count }) => count },
  {
    key: 'paid',
    title: 'Оплачено',
    width: 5,
    figures: true,
    sortBy: ({ paid }) => paid,
    cell: ({ paid }) => <b style={{ color: 'var(--q-success-text)' }}>{paid}</b>,
  },
  {
    key: 'unpaid',
    title: 'Не оплач.',
    width: 5,
    figures: true,
    sortBy: ({ unpaid }) => unpaid,
    cell: ({ unpaid }) => <b style={{ color: 'var(--q-danger-text)' }}>{unpaid}</b>,
  },
  {
    key: 'paidRate',
    title: '% оплаты',
    width: 7,
    figures: true,
    sortBy: ({ paidRate }) => paidRate,
    // The rate serves as a bar width and is printed with a percent sign, so it has to be a
    // percentage, not a fraction. The delay grows with the index and is capped: index 10 waits
    // 0.12, and from index 30 on it stays at 0.35, so long lists don't keep their last bars
    // waiting.
    cell: ({ paidRate }, index) => (
      <span className={styles.rate} style={{ '--mark': rateColor(paidRate) } as CSSProperties}>
        <span className={text.track}>
          <AnimatedBarFill widthPercent={paidRate} delay={Math.min(index * 0.012, 0.35)} />
        </span>
        <b style={{ color: rateTextColor(paidRate) }}>{paidRate}%</b>
      </span>
    ),
  },
];

/** Who pays for what they ship. */
export const PaymentDisciplinePanel = memo(function PaymentDisciplinePanel(props: PaymentDisciplinePanelProps) {
  return (
    <Card title="Платёжная дисциплина">
      <p className={text.desc}>
        Доля оплаченных перевозок по каждому клиенту. Чем ниже процент оплаты — тем хуже дисциплина.
      </p>
      <DataTable
        label="Платёжная дисциплина"
        columns={COLUMNS}
        rows={props.customers}
        keyOf={keyOf}
        sort={props.sort}
        sortHint="Сортировка"
        box="20rem"
      />
    </Card>
  );
});
