/*
 * Lists the customers whose terms are loaded, for reading and ticking but not for editing in
 * place. Its ticks are the selection that the toolbar applies changes to, so a customer ticked
 * here is ticked among the found customers too.
 */
import type { Column } from '@/ui/tables/columns';
import { SelectAllButton } from '../../customerSettings/CustomerSearch';
import { CustomerTable } from '../../customerSettings/CustomerTable';
import styles from '../../customerSettings/customerSettings.module.css';
import { weekdaysText } from '../../customerSettings/weekdays';
import type { PaymentCalendar } from './usePaymentCalendar';

/**
 * No cell needs a callback or state, so the columns can stay outside the component and keep their
 * identity between renders.
 */
const COLUMNS: readonly Column<PaymentCalendar['itemsSorted'][number]>[] = [
  {
    key: 'days_to_pay',
    title: 'Срок (дней)',
    width: 8,
    grow: 0,
    figures: true,
    sortBy: true,
    hint: 'Сортировка по сроку (календарных дней)',
    cell: ({ days_to_pay }) => days_to_pay,
  },
  {
    key: 'payment_weekdays',
    title: 'Платежные дни',
    width: 17,
    grow: 0,
    cell: ({ payment_weekdays }) => weekdaysText(payment_weekdays),
  },
];

/** All customers that have terms. */
export function PaymentCalendarTermsTable({ choice, sort, itemsSorted }: PaymentCalendar) {
  // Without rows the heading and the hint go as well.
  if (itemsSorted.length === 0) return null;
  // Selecting all here takes the customers of this table, which may include some that the search
  // does not list.
  return (
    <section className={styles.settings}>
      <h3>Заданные условия оплаты</h3>
      <div className={styles.line}>
        <span className={styles.caption}>
          Выберите строки и нажмите «Применить к выбранным», чтобы изменить срок для нескольких заказчиков.
        </span>
        <SelectAllButton inns={itemsSorted.map(({ inn }) => inn)} choice={choice} />
      </div>
      <CustomerTable
        label="Заданные условия оплаты"
        rows={itemsSorted}
        columns={COLUMNS}
        onToggle={choice.toggleInnSelection}
        sort={sort}
        box="40vh"
      />
    </section>
  );
}
