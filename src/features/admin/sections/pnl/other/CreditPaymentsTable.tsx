/*
 * Lists credit and lease payments with their total, and covers loading, failure and an empty list.
 * It gets two sets: payments, which also has those just added, fills the table, while data, the
 * loaded ones alone, makes the total. A payment added a moment ago can therefore stand in the
 * table without counting in the total until a load brings it.
 */
import { IconTruck } from '@tabler/icons-react';
import { useMemo } from 'react';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { AppBadge } from '@/ui/AppBadge';
import { Card } from '@/ui/Card';
import { DateWithWeekday } from '@/ui/DateWithWeekday';
import { ListStateView } from '@/ui/lists/ListStateView';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { FewLines } from '../FewLines';
import { formatRubPnl } from '../pnlFormat';
import type { PnlView } from '../usePnlView';
import { CREDIT_TYPE_LABELS, type CreditPayment, creditsTotal } from './credits';
import styles from './other.module.css';

/**
 * Kept outside the component, so the table gets the same array at each render.
 */
const COLUMNS: readonly Column<CreditPayment>[] = [
  { key: 'date', title: 'Дата', width: 6.75, grow: 0, cell: ({ date }) => <DateWithWeekday value={date} /> },
  {
    key: 'type',
    title: 'Тип',
    width: 5.75,
    grow: 0,
    // Only LEASING gets the truck; whatever else comes is shown as a credit.
    cell: ({ type }) =>
      type === 'LEASING' ? (
        <AppBadge tone="warning">
          <IconTruck size={14} stroke={2} aria-hidden="true" /> {CREDIT_TYPE_LABELS.LEASING}
        </AppBadge>
      ) : (
        <AppBadge tone="info">{CREDIT_TYPE_LABELS.CREDIT}</AppBadge>
      ),
  },
  { key: 'counterparty', title: 'Контрагент', width: 7, cell: ({ counterparty }) => counterparty },
  {
    key: 'purpose',
    title: 'Назначение',
    width: 7.25,
    // An empty purpose shows as a dash.
    cell: ({ purpose }) => <FewLines>{purpose || '—'}</FewLines>,
  },
  { key: 'amount', title: 'Сумма', width: 7.75, grow: 0, figures: true, cell: ({ amount }) => formatRubPnl(amount) },
];

interface CreditPaymentsTableProps extends PnlView<CreditPayment[]> {
  /** The loaded ones, and those added since. */
  payments: readonly CreditPayment[];
}

export function CreditPaymentsTable({ payments, data, error, loading, reload }: CreditPaymentsTableProps) {
  // The keys are computed again only when the list changes.
  const keyOf = useMemo(() => uniqueKeys(payments, ({ id }) => id), [payments]);
  // What could not be loaded comes to nothing that anybody knows, and what was added may be of another month.
  const total = data && !error ? formatRubPnl(creditsTotal(data)) : '—';
  // After a failed load with no payments to show, only the error and its retry appear, since "Нет
  // платежей" would claim something unknown. If there are payments, the table stays below the
  // error. "Загрузка..." appears only before the first data; a later load that finds the table
  // empty keeps the usual text.
  return (
    <Card title="Платежи" aside={<span className={styles.total}>Итого: {total}</span>}>
      {error && <ListStateView loading={false} error={error} emptyText="" onRetry={reload} />}
      {(!error || payments.length > 0) && (
        <DataTable
          label="Платежи"
          columns={COLUMNS}
          rows={payments}
          keyOf={keyOf}
          box="31rem"
          emptyText={loading && !data ? 'Загрузка...' : 'Нет платежей'}
        />
      )}
    </Card>
  );
}
