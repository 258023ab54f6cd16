/*
 * Lists the saved schedules, read-only, one row per customer with days and hours as text. The
 * items come from the same source that the editable table merges into its rows, so a saved edit
 * shows up here too.
 */
import type { CustomerWorkSchedule } from '@/lib/cargo/deliveryTime';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { Hint } from '../../controls/Hint';
import styles from '../../customerSettings/customerSettings.module.css';
import { weekdaysText } from '../../customerSettings/weekdays';

/**
 * Kept outside the component, so the table gets the same columns on each render. A customer
 * without a name gets a dash; hours read like "11:15–20:00".
 */
const COLUMNS: readonly Column<CustomerWorkSchedule>[] = [
  { key: 'inn', title: 'ИНН', width: 9, grow: 0, cell: ({ inn }) => inn },
  { key: 'customer_name', title: 'Наименование', width: 16, cell: ({ customer_name }) => customer_name || '—' },
  { key: 'days_of_week', title: 'Рабочие дни', width: 14, cell: ({ days_of_week }) => weekdaysText(days_of_week) },
  { key: 'hours', title: 'Часы', width: 8, cell: ({ work_start, work_end }) => `${work_start}–${work_end}` },
];

const keyOf = ({ inn }: CustomerWorkSchedule) => inn;

/** All customers that have told their hours. */
export function WorkScheduleTable({ items }: { items: readonly CustomerWorkSchedule[] }) {
  // Without schedules the heading and the hint go as well, not just the rows.
  if (items.length === 0) return null;
  return (
    <section className={styles.settings}>
      <h3>Заданные графики работы</h3>
      <Hint>Список заказчиков с настроенным графиком.</Hint>
      <DataTable label="Заданные графики работы" columns={COLUMNS} rows={items} keyOf={keyOf} box="40vh" />
    </section>
  );
}
