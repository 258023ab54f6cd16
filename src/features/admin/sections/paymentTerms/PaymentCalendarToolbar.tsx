/*
 * Draws two lines of settings for many customers: days to pay, typed or picked with a button, and
 * payment weekdays. Each line has its own apply button and sends its own value alone. The values
 * live in `usePaymentCalendar`, so the field and the quick buttons write the same `daysInput`.
 */
import { Button, TextInput } from '@mantine/core';
import { useId } from 'react';
import { BusyButton } from '../../controls/BusyButton';
import { SelectAllButton } from '../../customerSettings/CustomerSearch';
import styles from '../../customerSettings/customerSettings.module.css';
import { WeekdayChecks } from '../../customerSettings/WeekdayChecks';
import { WEEKDAYS } from '../../customerSettings/weekdays';
import { DAYS_TO_PAY_OPTIONS, typedDays } from './paymentTerms';
import type { PaymentCalendar } from './usePaymentCalendar';

/**
 * The first five entries, also used for the checks in the customer rows; `fetchPaymentCalendar`
 * likewise keeps only days 1 to 5.
 */
export const PAYMENT_WEEKDAYS = WEEKDAYS.slice(0, 5);

/** What is set for all ticked customers at once. */
export function PaymentCalendarToolbar(calendar: PaymentCalendar) {
  const { choice, terms, daysInput, setDaysInput, bulkWeekdays, applyBulkDays, applyBulkWeekdays } = calendar;
  // Counts the ticks of both tables, since they share one selection; at zero both apply buttons
  // are disabled.
  const { size } = choice.selectedInns;
  // Ties the visible label to the field, so that a click on it moves the focus there. The
  // accessible name still comes from `aria-label`, which takes precedence.
  const daysId = useId();
  // A quick button counts as pressed when the text is exactly its number: "14" marks 14, "014"
  // marks none. There is no button for 0, but an emptied field is saved as 0. Weekdays cannot be
  // applied while none is ticked.
  return (
    <>
      <div className={styles.line}>
        <label htmlFor={daysId} className={styles.caption}>
          Срок оплаты (календарных дней с момента выставления счёта):
        </label>
        <TextInput
          id={daysId}
          className={styles.days}
          inputMode="numeric"
          autoComplete="off"
          aria-label="Срок в календарных днях (не день недели)"
          value={daysInput}
          onChange={(event) => setDaysInput(typedDays(event.currentTarget.value))}
        />
        <span className={styles.quick}>
          {DAYS_TO_PAY_OPTIONS.filter((days) => days > 0).map((days) => (
            <Button
              key={days}
              variant="default"
              size="xs"
              aria-pressed={daysInput === String(days)}
              onClick={() => setDaysInput(String(days))}
            >
              {days}
            </Button>
          ))}
        </span>
        <BusyButton busy={terms.saving} disabled={size === 0} onClick={applyBulkDays}>
          Применить к выбранным ({size})
        </BusyButton>
        <SelectAllButton inns={choice.customerList.map(({ inn }) => inn)} choice={choice} />
      </div>
      <div className={styles.line}>
        <span className={styles.caption}>Платежные дни недели (при наступлении срока — первый из этих дней):</span>
        <WeekdayChecks
          label="Платежные дни недели"
          weekdays={PAYMENT_WEEKDAYS}
          days={bulkWeekdays}
          onToggle={calendar.toggleBulkWeekday}
        />
        <Button
          variant="default"
          disabled={terms.saving || size === 0 || bulkWeekdays.length === 0}
          data-one-press
          onClick={applyBulkWeekdays}
        >
          Применить к выбранным
        </Button>
      </div>
    </>
  );
}
