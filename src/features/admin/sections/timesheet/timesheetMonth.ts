import { isoDate } from '@/lib/dates/calendar';
import { toHundredths } from '@/lib/format/rounding';
import { normalizeTimesheetCode, type TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { type CooperationType, normalizeCooperationType } from '../../staff/employee';
import { parseTimesheetHoursText } from '../../staff/staffRules';

/** One employee's day. */
export interface TimesheetDay {
  /** As it is stored: a code, hours, or what older programs wrote for them. */
  value: string;
  code: TimesheetDayCode | '';
  hours: number;
  /** To be paid with the next payout. */
  marked: boolean;
  /** Roubles that replace the rate of this one shift. */
  shiftCost: number | null;
}

export const BLANK_DAY: TimesheetDay = { value: '', code: '', hours: 0, marked: false, shiftCost: null };

export interface EmployeePayout {
  id: string | number;
  /** Days are "YYYY-MM-DD". */
  payoutDate: string;
  periodFrom: string;
  periodTo: string;
  amount: number;
  /** On top of the amount. */
  taxAmount: number;
  /** What the employee was when it was paid. */
  cooperationType: CooperationType;
  paidDates: readonly string[];
}

/** What a month holds about one employee. A change replaces this one record and leaves the others as they are. */
export interface EmployeeMonth {
  /** By date. */
  days: ReadonlyMap<string, TimesheetDay>;
  payouts: readonly EmployeePayout[];
  /** The days of all payouts: nothing about them can be changed. */
  paidDates: ReadonlySet<string>;
}

export const BLANK_MONTH: EmployeeMonth = { days: new Map(), payouts: [], paidDates: new Set() };

/** By the employee's id. */
export type TimesheetMonth = ReadonlyMap<number, EmployeeMonth>;

/** The answer has four maps; three of them are keyed by employee and day: "12__2026-03-09". */
export function readTimesheetMonth(answer: WireRecord): TimesheetMonth {
  const days = new Map<number, Map<string, TimesheetDay>>();
  const change = (key: string, changes: Partial<TimesheetDay>) => {
    const [id = '', date = ''] = key.split('__');
    const own = days.get(Number(id)) ?? new Map<string, TimesheetDay>();
    days.set(Number(id), own.set(date, { ...(own.get(date) ?? BLANK_DAY), ...changes }));
  };
  for (const [key, value] of entriesOf(answer.entries)) change(key, readCell(asText(value)));
  for (const [key, marked] of entriesOf(answer.paymentMarks)) if (marked === true) change(key, { marked });
  for (const [key, cost] of entriesOf(answer.shiftRateOverrides)) change(key, { shiftCost: readNumber(cost) });

  const payouts = new Map(
    entriesOf(answer.payoutsByEmployee).map(([id, rows]) => [Number(id), rowsOf(rows, []).map(readPayout)]),
  );
  return new Map(
    [...new Set([...days.keys(), ...payouts.keys()])].map((id) => [
      id,
      monthOf(days.get(id) ?? BLANK_MONTH.days, payouts.get(id) ?? []),
    ]),
  );
}

function monthOf(days: EmployeeMonth['days'], payouts: readonly EmployeePayout[]): EmployeeMonth {
  return { days, payouts, paidDates: new Set(payouts.flatMap(({ paidDates }) => paidDates)) };
}

function entriesOf(map: unknown): [string, unknown][] {
  return isRecord(map) ? Object.entries(map) : [];
}

function readPayout(row: WireRecord): EmployeePayout {
  return {
    id: typeof row.id === 'number' ? row.id : asText(row.id),
    payoutDate: asText(row.payoutDate),
    periodFrom: asText(row.periodFrom),
    periodTo: asText(row.periodTo),
    amount: readNumber(row.amount) ?? 0,
    taxAmount: readNumber(row.taxAmount) ?? 0,
    cooperationType: normalizeCooperationType(asText(row.cooperationType)),
    paidDates: Array.isArray(row.paidDates) ? row.paidDates.map(asText) : [],
  };
}

function readCell(value: string): Pick<TimesheetDay, 'value' | 'code' | 'hours'> {
  return { value, code: normalizeTimesheetCode(value), hours: parseTimesheetHoursText(value) };
}

/** What changes about a day, and is saved by itself. */
export type DayChange =
  { kind: 'value'; value: string } | { kind: 'marked'; marked: boolean } | { kind: 'shiftCost'; cost: number | null };

export interface DayEdit {
  employeeId: number;
  /** "YYYY-MM-DD" */
  date: string;
  change: DayChange;
}

export function withEdits(month: TimesheetMonth, edits: readonly DayEdit[]): TimesheetMonth {
  const changed = new Map(month);
  for (const { employeeId, date, change } of edits) {
    const own = changed.get(employeeId) ?? BLANK_MONTH;
    const day = changedDay(own.days.get(date) ?? BLANK_DAY, change);
    changed.set(employeeId, { ...own, days: new Map(own.days).set(date, day) });
  }
  return changed;
}

function changedDay(day: TimesheetDay, change: DayChange): TimesheetDay {
  switch (change.kind) {
    case 'value':
      return { ...day, ...readCell(change.value) };
    case 'marked':
      return { ...day, marked: change.marked };
    case 'shiftCost':
      return { ...day, shiftCost: change.cost === null ? null : toHundredths(change.cost) };
  }
}

export interface MonthDay {
  iso: string;
  day: number;
  weekdayShort: string;
  isWeekend: boolean;
}

const WEEKDAYS = ['Вс', 'Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб'] as const;

/** The days of "YYYY-MM"; none for any other text. */
export function buildMonthDays(month: string): MonthDay[] {
  const [, year, number] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(month) ?? [];
  if (!year || !number) return [];
  const length = new Date(Number(year), Number(number), 0).getDate();
  return Array.from({ length }, (_, place) => {
    const date = new Date(Number(year), Number(number) - 1, place + 1);
    const weekday = date.getDay();
    return {
      iso: isoDate(date),
      day: place + 1,
      weekdayShort: WEEKDAYS[weekday] ?? '',
      isWeekend: weekday === 0 || weekday === 6,
    };
  });
}
