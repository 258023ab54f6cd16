/*
 * Shows the panel under an open employee: what the marked days come to, a button that pays them
 * out, and a table of the payouts made so far. The sums of a new payout come ready in row.stats,
 * while creating, updating and removing are left to payouts. One payout at a time can be edited:
 * its draft lives in payouts.editor, and the cells ask editorOf whether their row is the one,
 * turning into inputs and letting the tax follow what is typed. When such a change leaves focus
 * nowhere, the panel takes it.
 */
import { Button, TextInput } from '@mantine/core';
import { type KeyboardEvent, useLayoutEffect, useRef } from 'react';
import { ruNumber } from '@/lib/format/numbers';
import { readStrictAmount } from '@/lib/wire/numbers';
import { AmountInput } from '@/ui/forms/AmountInput';
import type { Column } from '@/ui/tables/columns';
import { DataTable } from '@/ui/tables/DataTable';
import { BusyButton } from '../../controls/BusyButton';
import { payoutTax, paysOwnTax, previewPayoutTax } from './payoutTax';
import styles from './timesheet.module.css';
import { employeeName, type TimesheetRow } from './timesheetGroups';
import type { EmployeePayout } from './timesheetMonth';
import type { TimesheetPayouts } from './useTimesheetData';

interface TimesheetPayoutsRowProps {
  row: TimesheetRow;
  payouts: TimesheetPayouts;
}

const money = (amount: number): string => `${ruNumber(amount, 2)} ₽`;
/**
 * The save button compares busyId with this same string, so both have to be formed alike.
 */
const keyOf = ({ id }: EmployeePayout) => String(id);

/** What an employee has been paid, and what the marked days come to. */
export function TimesheetPayoutsRow({ row, payouts }: TimesheetPayoutsRowProps) {
  const { employee, month, stats } = row;
  // A payout being created for anyone disables the button here, but only the employee concerned
  // sees the busy text.
  const { savingEmployeeId, editor } = payouts;
  // Any change that replaces buttons alters this string: with three payouts, opening the one with
  // id 12 turns "3 undefined" into "3 12".
  const panel = useFocusAfterChange(`${month.payouts.length} ${editor?.opened.id}`);
  // Kopecks are what rounding has left.
  const isMoreThanOwed = stats.totalMoneyToPay - stats.employeeOutstanding >= 1;
  return (
    <section ref={panel} tabIndex={-1} className={styles.payouts} aria-label={`Выплаты: ${employeeName(employee)}`}>
      <h3>Выплаты сотрудника</h3>
      <p className={styles.hint}>Отметьте дни в строке табеля (жёлтая подсветка), затем нажмите «+ Новая выплата».</p>
      <div className={styles.newPayout}>
        <p aria-live="polite">
          Дней к выплате: <b>{stats.markedDaysCount}</b> · Сумма: <b>{money(stats.totalMoneyToPay)}</b>
          {isMoreThanOwed && (
            <span data-tone="warning"> · Раньше выплачено лишнее, остаток: {money(stats.employeeOutstanding)}</span>
          )}
        </p>
        <BusyButton
          busy={savingEmployeeId === employee.id}
          busyText="Выплата..."
          disabled={savingEmployeeId !== null || stats.markedDaysCount === 0 || stats.totalMoneyToPay <= 0}
          onClick={() => void payouts.create(row)}
        >
          + Новая выплата
        </BusyButton>
      </div>
      {month.payouts.length === 0 ? (
        <p className={styles.hint}>Выплат пока нет.</p>
      ) : (
        <DataTable
          label={`Выплаты: ${employeeName(employee)}`}
          columns={payoutColumns(row, payouts)}
          rows={month.payouts}
          keyOf={keyOf}
        />
      )}
    </section>
  );
}

/** A payout that was made, changed or deleted takes away what was pressed: whoever goes on by key stays here. */
function useFocusAfterChange(state: string) {
  const panel = useRef<HTMLElement>(null);
  // Starts as the first state, so that merely opening the panel takes no focus.
  const known = useRef(state);
  // A layout effect runs once the DOM has changed, when a removed button has already dropped its
  // focus to the body. Focus that sits anywhere else is left alone, such as in the date field that
  // was just opened.
  useLayoutEffect(() => {
    if (known.current !== state && document.activeElement === document.body) {
      panel.current?.focus({ preventScroll: true });
    }
    // Remembered after the comparison; set earlier, it would hide the change.
    known.current = state;
  }, [state]);
  return panel;
}

/**
 * Kept outside the components so that its identity never changes. React calls a new ref callback
 * after each render, so an inline one would pull focus back to the date while the amount is being
 * typed.
 */
const focusOnOpening = (field: HTMLInputElement | null) => field?.focus();

/**
 * Built anew on each render, because the cells close over the current editor and busyId.
 */
function payoutColumns({ employee }: TimesheetRow, payouts: TimesheetPayouts): Column<EmployeePayout>[] {
  const { editor, setEditor, busyId } = payouts;
  // Matched by id and not by object, so a list that was loaded again still finds its edited row.
  // Without an editor, undefined equals no id and the result is null.
  const editorOf = ({ id }: EmployeePayout) => (editor?.opened.id === id ? editor : null);
  // A row that isn't being edited passes an empty text; the columns below count on that reading as
  // null.
  const typedAmount = (payout: EmployeePayout) => readStrictAmount(editorOf(payout)?.amount ?? '');
  // The tax follows the draft as long as its amount can be read; otherwise the payout's stored
  // figures decide.
  const taxOf = (payout: EmployeePayout) => {
    const typed = typedAmount(payout);
    return typed === null ? payoutTax(payout) : previewPayoutTax(payout.cooperationType, typed);
  };
  // Lays the typed field over the draft and keeps the other one. For a row that isn't being edited
  // it does nothing.
  const change = (payout: EmployeePayout, typed: { payoutDate?: string; amount?: string }) => {
    const edited = editorOf(payout);
    if (edited) setEditor({ ...edited, ...typed });
  };
  // Shared by the date and the amount input: Enter in either saves the draft, as the button does.
  const field = (payout: EmployeePayout) => {
    const edited = editorOf(payout);
    return {
      size: 'xs',
      onKeyDown: ({ key }: KeyboardEvent) => edited && key === 'Enter' && payouts.update(edited),
    };
  };
  return [
    {
      key: 'payoutDate',
      title: 'Дата выплаты',
      width: 9,
      // A date input takes its value only as yyyy-mm-dd, so payoutDate has to be in that form for
      // the field to show it.
      cell: (payout) =>
        editorOf(payout) ? (
          <TextInput
            type="date"
            aria-label="Дата выплаты"
            ref={focusOnOpening}
            {...field(payout)}
            value={editorOf(payout)?.payoutDate}
            onChange={(event) => change(payout, { payoutDate: event.currentTarget.value })}
          />
        ) : (
          payout.payoutDate
        ),
    },
    {
      key: 'period',
      title: 'За период',
      width: 12,
      cell: ({ periodFrom, periodTo }) => `${periodFrom} — ${periodTo}`,
    },
    {
      key: 'amount',
      title: 'Сумма',
      width: 7.5,
      figures: true,
      // The draft holds the amount as text, so a half-typed number survives until it is complete.
      cell: (payout) =>
        editorOf(payout) ? (
          <AmountInput
            aria-label="Сумма"
            {...field(payout)}
            value={editorOf(payout)?.amount ?? ''}
            onChange={(amount) => change(payout, { amount })}
          />
        ) : (
          money(payout.amount)
        ),
    },
    ...(paysOwnTax(employee.cooperation_type)
      ? [
          {
            key: 'tax',
            title: 'Налог',
            width: 6,
            figures: true,
            // Whether this column exists depends on the employee's cooperation type, but the
            // preview for a typed amount uses the type stored with the payout.
            cell: (payout: EmployeePayout) => money(taxOf(payout)),
          },
          {
            key: 'sum',
            title: 'Сумма с налогом',
            width: 7.5,
            figures: true,
            // A typed 0 counts, since only null falls back to the stored amount. For a typed 1000
            // with a tax of 60 the cell shows 1060.
            cell: (payout: EmployeePayout) => money((typedAmount(payout) ?? payout.amount) + taxOf(payout)),
          },
        ]
      : []),
    {
      key: 'actions',
      title: 'Действия',
      width: 13,
      // One payout being saved or deleted disables the buttons of every row, while the busy text
      // shows just in its own. Editing starts from a draft that keeps the payout as opened and
      // writes its amount with a comma: 1500.5 becomes "1500,5".
      cell: (payout) => {
        const edited = editorOf(payout);
        const isBusy = busyId !== null;
        return (
          <span className={styles.actions}>
            {edited ? (
              <>
                <BusyButton
                  size="xs"
                  busy={busyId === keyOf(payout)}
                  busyText="Сохранение..."
                  disabled={isBusy}
                  onClick={() => payouts.update(edited)}
                >
                  Сохранить
                </BusyButton>
                <Button size="xs" variant="default" disabled={isBusy} onClick={() => setEditor(null)}>
                  Отмена
                </Button>
              </>
            ) : (
              <>
                <Button
                  size="xs"
                  variant="default"
                  disabled={isBusy}
                  onClick={() =>
                    setEditor({
                      opened: payout,
                      employeeId: employee.id,
                      payoutDate: payout.payoutDate,
                      amount: String(payout.amount).replace('.', ','),
                    })
                  }
                >
                  Изменить
                </Button>
                <Button
                  size="xs"
                  variant="subtle"
                  color="red"
                  disabled={isBusy}
                  data-one-press
                  onClick={() => payouts.remove(employee.id, payout)}
                >
                  Удалить
                </Button>
              </>
            )}
          </span>
        );
      },
    },
  ];
}
