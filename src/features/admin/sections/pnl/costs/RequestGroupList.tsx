/*
 * Lists the single requests behind one row of the saved costs, with their sum and number below. It
 * loads and changes nothing.
 */
import { getDateInfo } from '@/lib/dates/format';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { formatRubPnl } from '../pnlFormat';
import { type ExpenseEntryRow, rowKeyOf } from './costRows';
import styles from './costs.module.css';

const COLUMNS: readonly Column<ExpenseEntryRow>[] = [
  {
    key: 'number',
    title: '№ / дата',
    width: 11,
    // A missing number becomes a dash, and the date comes with its dot only if there is one: "№—"
    // has neither.
    cell: ({ docNumber, docDate }) => `№${docNumber || '—'}${docDate && ` • ${getDateInfo(docDate).text}`}`,
  },
  { key: 'vehicle', title: 'ТС', width: 8, cell: ({ vehicleText }) => vehicleText || '—' },
  { key: 'comment', title: 'Комментарий', width: 16, cell: ({ comment }) => comment || '—' },
  { key: 'amount', title: 'Сумма', width: 7, figures: true, cell: ({ amount }) => formatRubPnl(amount) },
  { key: 'status', title: 'Статус', width: 6, cell: ({ requestStatus }) => requestStatus || '—' },
];

/** The requests that one row of the saved costs stands for. */
export function RequestGroupList({ requests }: { requests: readonly ExpenseEntryRow[] }) {
  // Adds the amounts as they are and formats the result once, so rounding in the rows does not
  // enter the sum. Without requests it is 0.
  const sum = requests.reduce((total, { amount }) => total + amount, 0);
  return (
    <>
      <DataTable label="Заявки" columns={COLUMNS} rows={requests} keyOf={rowKeyOf} box="20rem" />
      <p className={styles.sum}>
        Итого: {formatRubPnl(sum)} ({requests.length} заявок)
      </p>
    </>
  );
}
