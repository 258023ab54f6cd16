/*
 * Builds the columns of the timesheet: the name, one for each day, the total, and one for each day
 * code with its count. The sums come ready in the `TimesheetRow`, so the cells here only round and
 * format them. A day's state leaves as attributes of its table cell, while its content and
 * `changeDay` are handed to `TimesheetDayCell`.
 */
import { ruNumber } from '@/lib/format/numbers';
import { toHundredths } from '@/lib/format/rounding';
import { TIMESHEET_DAY_CODES } from '@/lib/timesheet/dayCodes';
import type { Column } from '@/ui/tables/columns';
import { TimesheetDayCell } from './TimesheetDayCell';
import styles from './timesheet.module.css';
import { employeeName, type TimesheetRow } from './timesheetGroups';
import { BLANK_DAY, type DayChange, type MonthDay } from './timesheetMonth';

interface ColumnOptions {
  days: readonly MonthDay[];
  isNarrow: boolean;
  /**
   * Takes several changes at once, all for the same employee and date.
   */
  changeDay: (employeeId: number, date: string, changes: readonly DayChange[]) => void;
}

/** In rem: on a phone the names leave most of the window to the days. */
const NAME_WIDTH = { wide: 15, narrow: 9 } as const;
const TOTAL_WIDTH = 8.75;
/**
 * The days of a long month alone take 31 × 3.25 = 100.75 rem.
 */
const DAY_WIDTH = 3.25;

export function timesheetColumns({ days, isNarrow, changeDay }: ColumnOptions): Column<TimesheetRow>[] {
  return [
    {
      key: 'name',
      title: 'Сотрудник',
      width: isNarrow ? NAME_WIDTH.narrow : NAME_WIDTH.wide,
      grow: 0,
      cell: ({ employee }) => (
        <>
          {employeeName(employee)} <small>{employee.position || '—'}</small>
        </>
      ),
      cellProps: ({ isOpen }) => ({ className: styles.name, 'aria-expanded': isOpen }),
    },
    ...days.map(
      ({ iso, day, weekdayShort, isWeekend }): Column<TimesheetRow> => ({
        key: iso,
        title: `${day} ${weekdayShort}`,
        width: DAY_WIDTH,
        grow: 0,
        head: (
          <span className={styles.dayHead} data-weekend={isWeekend}>
            {`${day}\n${weekdayShort}`}
          </span>
        ),
        cell: (row) => <TimesheetDayCell row={row} date={iso} isNarrow={isNarrow} changeDay={changeDay} />,
        cellProps: (row) => dayCellProps(row, iso, isWeekend),
      }),
    ),
    {
      key: 'total',
      title: 'Итого',
      width: TOTAL_WIDTH,
      cellProps: () => ({ className: styles.total }),
      // An overpayment leaves the rest at 0, not below: 9200 earned and 10 000 paid is no debt of
      // the employee.
      cell: ({ stats }) => (
        <>
          <span>{totalPrimaryText(stats, isNarrow)}</span>
          <b>{toHundredths(stats.totalMoney)} ₽</b>
          <span>Остаток: {ruNumber(stats.employeeOutstanding, 2)} ₽</span>
        </>
      ),
    },
    ...TIMESHEET_DAY_CODES.map(
      ({ code, label }): Column<TimesheetRow> => ({
        key: code,
        title: code,
        hint: label,
        width: DAY_WIDTH,
        grow: 0,
        cellProps: () => ({ className: styles.count }),
        // A code that doesn't occur has no entry in the map. Days with plain hours aren't counted
        // either, though their cells may show "Я".
        cell: ({ stats }) => stats.legendCounts.get(code) ?? 0,
      }),
    ),
  ];
}

function dayCellProps({ employee, month, refusedDates, isOpen }: TimesheetRow, date: string, isWeekend: boolean) {
  const { marked } = month.days.get(date) ?? BLANK_DAY;
  const isPaid = month.paidDates.has(date);
  const isRefused = refusedDates?.has(date) === true;
  // React would write `false` into a data attribute as "false"; `undefined` leaves the attribute
  // out, so a selector that asks only for its presence doesn't match.
  return {
    className: styles.day,
    title: dayHint({ isOpen, isPaid, isRefused, marked }),
    'data-employee': String(employee.id),
    'data-weekend': isWeekend || undefined,
    'data-marked': marked || undefined,
    'data-paid': isPaid || undefined,
    'data-refused': isRefused || undefined,
    // While the payouts are open, a day is something to be chosen.
    'aria-selected': isOpen && !isPaid ? marked : undefined,
  };
}

/**
 * The order decides: paid comes before open, and open before refused. A refused day in an open
 * line thus gets the hint about the payout, while its `data-refused` stays.
 */
function dayHint({ isOpen, isPaid, isRefused, marked }: Record<'isOpen' | 'isPaid' | 'isRefused' | 'marked', boolean>) {
  if (isPaid) return 'Этот день уже оплачен, повторная оплата запрещена';
  if (isOpen) return marked ? 'Нажмите, чтобы снять день с выплаты' : 'Нажмите, чтобы добавить день к выплате';
  return isRefused ? 'Не сохранено' : undefined;
}

/**
 * For those paid by days worked, `totalHours` is just shifts × 8, so the shifts themselves are
 * shown.
 */
function totalPrimaryText({ isMarkAccrual, totalShifts, totalHours }: TimesheetRow['stats'], isNarrow: boolean) {
  if (isMarkAccrual) return `${totalShifts} ${isNarrow ? 'смены' : 'смен'}`;
  return `${ruNumber(totalHours, 1)} ${isNarrow ? 'часы' : 'ч'}`;
}
