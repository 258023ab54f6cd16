/*
 * Builds two editable columns, days and weekdays, and hands them with the joined rows to the table
 * of found customers. A change in a cell goes to `saveOne` for that row's `inn`, with just the one
 * property that was changed. The cells hold no state of their own: they draw what their row
 * carries.
 */
import { NativeSelect } from '@mantine/core';
import { useMemo } from 'react';
import type { Column } from '@/ui/tables/columns';
import { keepChoiceWhileClosed } from '../../controls/closedSelect';
import { customerLabel, FoundCustomers } from '../../customerSettings/CustomerTable';
import styles from '../../customerSettings/customerSettings.module.css';
import { RowControls } from '../../customerSettings/RowControls';
import { WeekdayChecks } from '../../customerSettings/WeekdayChecks';
import { withWeekday } from '../../customerSettings/weekdays';
import { PAYMENT_WEEKDAYS } from './PaymentCalendarToolbar';
import { daysOptions } from './paymentTerms';
import type { PaymentCalendar } from './usePaymentCalendar';

type CustomerRow = PaymentCalendar['customerListSorted'][number];

/** The customers that were found; what is chosen in a row is saved at once. */
export function PaymentCalendarCustomerTable({ choice, terms, sort, customerListSorted }: PaymentCalendar) {
  const { saveOne } = terms;
  // Depends on `saveOne` alone, because all else that a cell needs, `saving` and `isKnown`
  // included, comes in with its row.
  const columns = useMemo<readonly Column<CustomerRow>[]>(
    () => [
      {
        key: 'days_to_pay',
        title: 'Срок (дней)',
        width: 8,
        grow: 0,
        figures: true,
        sortBy: true,
        hint: 'Сортировка по сроку (календарных дней)',
        cell: (row) => {
          // Before the terms are known a select would show no term for a customer who may have
          // one.
          if (!row.isKnown) return '…';
          const days = row.days_to_pay ?? 0;
          // `daysOptions` adds a term such as 10 to the usual choices, so the select has an option
          // for its value; 0 is drawn as a dash.
          return (
            <RowControls saving={row.saving}>
              <NativeSelect
                size="xs"
                className={styles.daysChoice}
                aria-label={`Срок оплаты в календарных днях для ${customerLabel(row)}`}
                value={String(days)}
                onKeyDown={keepChoiceWhileClosed}
                data={daysOptions(days).map((value) => ({ value: String(value), label: value ? String(value) : '—' }))}
                onChange={(event) => saveOne(row.inn, { days_to_pay: Number(event.currentTarget.value) })}
              />
            </RowControls>
          );
        },
      },
      {
        key: 'payment_weekdays',
        title: 'Платежные дни',
        width: 17,
        grow: 0,
        // Weekdays are saved as a whole list, so one tick needs the others too: they are taken
        // from what `saveOne` passes as `present`, or from an empty list where there is none.
        cell: (row) =>
          row.isKnown && (
            <RowControls saving={row.saving} silent>
              <WeekdayChecks
                label={`Платежные дни: ${customerLabel(row)}`}
                weekdays={PAYMENT_WEEKDAYS}
                days={row.payment_weekdays}
                onToggle={(day, isOn) =>
                  saveOne(row.inn, (present) => ({
                    payment_weekdays: withWeekday(present?.payment_weekdays ?? [], day, isOn),
                  }))
                }
              />
            </RowControls>
          ),
      },
    ],
    [saveOne],
  );
  return <FoundCustomers choice={choice} rows={customerListSorted} columns={columns} sort={sort} />;
}
