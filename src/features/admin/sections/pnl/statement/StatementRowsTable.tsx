/*
 * Draws the counterparties of a statement as a table, with their totals in the head of the card.
 * It holds no state of its own: a press hands the row or its name to the parent, which changes the
 * rows and passes them down again.
 */
import { Button } from '@mantine/core';
import { useMemo } from 'react';
import { sumOf } from '@/lib/lists/sumOf';
import { uniqueKeys } from '@/lib/lists/uniqueKeys';
import { AppBadge } from '@/ui/AppBadge';
import { Card } from '@/ui/Card';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { useRowFocus } from '../../../controls/useRowFocus';
import { formatNumber0, formatRubPnl } from '../pnlFormat';
import type { StatementCounterpartyRow } from './statement';
import styles from './statement.module.css';

interface StatementRowsTableProps {
  rows: readonly StatementCounterpartyRow[];
  /**
   * Gets the row with the mark it has now; turning it over is left to the receiver.
   */
  onToggle: (row: StatementCounterpartyRow) => void;
  onCreate: (row: StatementCounterpartyRow) => void;
  /**
   * Takes a name and not a row, so lines that share a counterparty cannot be told apart here.
   */
  onDrop: (counterparty: string) => void;
}

export function StatementRowsTable({ rows, onToggle, onCreate, onDrop }: StatementRowsTableProps) {
  // A counterparty may stand on several lines, so its name alone would not do as a key. The keys
  // are worked out anew when the rows change.
  const keyOf = useMemo(() => uniqueKeys(rows, ({ counterparty }) => counterparty), [rows]);
  const columns: readonly Column<StatementCounterpartyRow>[] = [
    { key: 'counterparty', title: 'Контрагент', width: 14, cell: ({ counterparty }) => counterparty },
    {
      key: 'totalAmount',
      title: 'Сумма',
      width: 8,
      grow: 0,
      figures: true,
      cell: ({ totalAmount }) => formatRubPnl(totalAmount),
    },
    { key: 'count', title: 'Операций', width: 6, grow: 0, figures: true, cell: ({ count }) => count },
    {
      key: 'accounted',
      title: 'Статус',
      width: 8,
      grow: 0,
      // The label names the counterparty because the badge reads the same on many lines, and a
      // screen reader would otherwise not say whose mark it is.
      cell: (row) => (
        <button
          type="button"
          className={styles.mark}
          aria-pressed={row.accounted}
          aria-label={`${row.counterparty}: ${row.accounted ? 'Учтено' : 'Не учтено'}`}
          data-one-press
          onClick={() => onToggle(row)}
        >
          <AppBadge tone={row.accounted ? 'success' : 'warning'}>{row.accounted ? 'Учтено' : 'Не учтено'}</AppBadge>
        </button>
      ),
    },
    {
      key: 'actions',
      title: 'Действия',
      width: 19,
      grow: 0,
      cell: (row) => <Actions onCreate={() => onCreate(row)} onDrop={() => onDrop(row.counterparty)} />,
    },
  ];
  // The totals come from the rows passed in, so a dropped line leaves them too.
  return (
    <Card
      title="Расходы по контрагентам"
      aside={
        <span className={styles.total}>
          Итого: {formatRubPnl(sumOf(rows, ({ totalAmount }) => totalAmount))} ·{' '}
          {formatNumber0(sumOf(rows, ({ count }) => count))} опер.
        </span>
      }
    >
      <DataTable label="Расходы по контрагентам" columns={columns} rows={rows} keyOf={keyOf} />
    </Card>
  );
}

/**
 * A component of its own because useRowFocus is a hook: it has to run once for each row's buttons,
 * and not inside the `cell` callback of a column.
 */
function Actions({ onCreate, onDrop }: { onCreate: () => void; onDrop: () => void }) {
  return (
    <div ref={useRowFocus(false)} className={styles.actions}>
      <Button variant="default" size="xs" onClick={onCreate}>
        Создать в справочнике
      </Button>
      <Button variant="subtle" color="red" size="xs" data-one-press onClick={onDrop}>
        Удалить
      </Button>
    </div>
  );
}
