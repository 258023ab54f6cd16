/*
 * Fills one month of the timesheet with sample records that depend on `now`. Cells are drawn
 * employee by employee and day by day, then one shift gets a rate of its own. Only after that are
 * payouts reckoned, because the `earned` callback receives these same records and must find cells
 * and override in place. Payment marks come last and cover days that no payout was reckoned over.
 */
import { isoDate } from '@/lib/dates/calendar';
import { toHundredths } from '@/lib/format/rounding';
import { shiftDay } from '../calendar';
import { createRandom, type Random } from '../random';
import { ODD_EMPLOYEES } from './people';
import { type DatedEmployee, dayKey, payoutTax, type StoredPayout, type TimesheetRecords } from './records';

/** Older programs wrote presence and hours in their own ways. */
const PRESENT = ['Я', 'Я', 'Я', 'Я', 'С', 'TRUE'] as const;
const HOURS = ['8.0', '8.0', '8', '7.5', '7:30', '7,5', '9.0', '4.0'] as const;
const ABSENT = ['Б', 'ОТ', 'ОГ', 'ПР'] as const;

interface MonthRules {
  now: Date;
  employees: readonly DatedEmployee[];
  earned: (employee: DatedEmployee, day: string, records: TimesheetRecords) => number;
  nextPayoutId: () => number;
}

/** A month ("YYYY-MM") as it stands: filled up to today, older months paid, the last one in part. */
export function buildTimesheet(month: string, rules: MonthRules): TimesheetRecords {
  const { now, employees } = rules;
  const [year = 0, number = 0] = month.split('-').map(Number);
  const records: TimesheetRecords = { entries: {}, paymentMarks: {}, shiftRateOverrides: {}, payouts: [] };
  // `getMonth` counts from zero, hence the + 1. In March 2026 the month "2025-12" gives 12 + 2 + 1
  // - 12 = 3; a month still to come gives a negative number.
  const monthsAgo = (now.getFullYear() - year) * 12 + now.getMonth() + 1 - number;
  // Nobody kept a timesheet before the last year began.
  if (monthsAgo < 0 || year < now.getFullYear() - 1) return records;

  const random = createRandom(year * 12 + number);
  // Day 0 of the following month is the last day of this one: for "2026-02" it is `new Date(2026,
  // 2, 0)`, so 28.
  const length = new Date(year, number, 0).getDate();
  // The days are local midnights, so today is already in, whatever the hour.
  const days = Array.from({ length }, (_, place) => new Date(year, number - 1, place + 1)).filter((day) => day <= now);
  for (const employee of employees) {
    for (const day of days) {
      const value = cellOf(employee, day, random);
      if (value) records.entries[dayKey(employee.id, isoDate(day))] = value;
    }
  }
  // The cell is overwritten whatever was drawn for it, so that the override stands on a day with a
  // presence mark.
  const extraShift = employees.find(({ accrual_type, id }) => accrual_type === 'shift' && id > ODD_EMPLOYEES.newRate);
  const firstDay = days[0] && isoDate(days[0]);
  if (extraShift && firstDay) {
    records.entries[dayKey(extraShift.id, firstDay)] = 'Я';
    records.shiftRateOverrides[dayKey(extraShift.id, firstDay)] = 4500;
  }

  const texts = days.map(isoDate);
  // Nothing is paid for the current month, the days up to the 15th for the last one, all days for
  // older ones. Comparing text works because the day has two digits.
  const paidDays = monthsAgo === 0 ? [] : monthsAgo === 1 ? texts.filter((day) => day.slice(8) <= '15') : texts;
  for (const employee of employees) {
    const payout = paidDays.length > 0 && payoutOf(employee, paidDays, records, rules);
    if (payout) records.payouts.push(payout);
  }
  if (monthsAgo <= 1) {
    // At most five days: the 1st to the 5th in the current month, the 16th to the 20th in the last
    // one.
    const unpaid = texts.filter((day) => !paidDays.includes(day)).slice(0, 5);
    for (const { id } of employees.slice(0, 4)) {
      for (const day of unpaid) records.paymentMarks[dayKey(id, day)] = true;
    }
  }
  return records;
}

/**
 * Empty text means that no cell is written. How many draws a day takes depends on the branch, so a
 * draw added or moved here changes the cells that follow.
 */
function cellOf({ id, accrual_type, active }: DatedEmployee, day: Date, random: Random): string {
  if (!active) return day.getDate() === 1 ? 'УВ' : '';
  const weekday = day.getDay();
  // Shifts go two on, two off, staggered by id: for id 1 the 1st and 2nd give 2 and 3 (free), the
  // 3rd and 4th give 0 and 1 (at work).
  const isFree =
    accrual_type === 'shift' ? (day.getDate() + id) % 4 > 1 : weekday === 0 || weekday === 6 || random.chance(0.02);
  if (isFree) return random.chance(0.5) ? 'В' : '';
  if (random.chance(0.03)) return random.pick(ABSENT);
  const isMarked =
    accrual_type !== 'hour' ||
    id === ODD_EMPLOYEES.onlyMarks ||
    (id === ODD_EMPLOYEES.marksAndHours && random.chance(0.3));
  return isMarked ? random.pick(PRESENT) : random.pick(HOURS);
}

function payoutOf(
  employee: DatedEmployee,
  days: readonly string[],
  records: TimesheetRecords,
  { earned, nextPayoutId }: MonthRules,
): StoredPayout | null {
  // Days without earnings are left out, and as `days` ascends, the first and last that remain
  // bound the period. With none left there is no payout, and no id is used up.
  const paidDates = days.filter((day) => earned(employee, day, records) > 0);
  const [periodFrom, periodTo] = [paidDates[0], paidDates.at(-1)];
  if (!periodFrom || !periodTo) return null;
  const sum = paidDates.reduce((total, day) => total + earned(employee, day, records), 0);
  const amount = toHundredths(employee.id === ODD_EMPLOYEES.paidTooMuch ? sum * 1.2 : sum);
  const cooperationType = employee.id === ODD_EMPLOYEES.formerTrader ? 'ip' : employee.cooperation_type;
  // A time without a zone is read as local, while a bare date would be read as UTC and could land
  // on the day before.
  const payoutDate = isoDate(shiftDay(new Date(`${periodTo}T12:00`), 5));
  return {
    id: nextPayoutId(),
    employeeId: employee.id,
    payoutDate,
    periodFrom,
    periodTo,
    amount,
    taxAmount: payoutTax(amount, cooperationType),
    cooperationType,
    paidDates,
    createdAt: `${payoutDate}T10:00:00.000Z`,
  };
}
