/*
 * Checks the timesheet's sums, payment status, grouping and reuse of lines. Tests of an employee's
 * sums write a month as the back end sends it with `monthOf`, and `statsOf` reads it and computes
 * the stats for March 2026. The expected numbers rest on the defaults in `employee`, such as 400
 * an hour, so changing those changes the results.
 */
import { expect, test } from 'vitest';
import type { Employee } from '../../staff/employee';
import { previewPayoutTax } from './payoutTax';
import { createSheetMaker, groupEmployeesByDepartment } from './timesheetGroups';
import {
  cellStatusOrDefault,
  computeCompanyTotals,
  computeDepartmentTotals,
  computeEmployeeTimesheetStats,
  monthPaymentStatus,
} from './timesheetMath';
import { BLANK_DAY, BLANK_MONTH, buildMonthDays, readTimesheetMonth, withEdits } from './timesheetMonth';

const MONTH = '2026-03';
const DAYS = buildMonthDays(MONTH);

/**
 * The id 7 has to match the default of `monthOf` and the lookup in `statsOf`.
 */
const employee = (changes: Partial<Employee> = {}): Employee => ({
  id: 7,
  login: 'ershov',
  full_name: 'Ершов Павел',
  department: 'Склад Москва',
  position: 'Кладовщик',
  cooperation_type: 'staff',
  accrual_type: 'hour',
  accrual_rate: 400,
  employee_role: 'employee',
  active: true,
  ...changes,
});

interface Sheet {
  /**
   * The first cell is day 1; `marked` and `costs` count days from 1 as well.
   */
  cells: readonly string[];
  marked?: readonly number[];
  costs?: Record<number, number>;
  /**
   * The amount of a single payout, which covers day 1 alone. Left out, there is no payout; 0 still
   * makes one.
   */
  paid?: number;
}

/** The first days of the month, as they come from the back end. */
function monthOf({ cells, marked = [], costs = {}, paid }: Sheet, id = 7) {
  const key = (day: number) => `${id}__${MONTH}-${String(day).padStart(2, '0')}`;
  return {
    entries: Object.fromEntries(cells.map((value, place) => [key(place + 1), value])),
    paymentMarks: Object.fromEntries(marked.map((day) => [key(day), true])),
    shiftRateOverrides: Object.fromEntries(Object.entries(costs).map(([day, cost]) => [key(Number(day)), cost])),
    payoutsByEmployee: paid === undefined ? null : { [id]: [{ id: 1, amount: paid, paidDates: ['2026-03-01'] }] },
  };
}

function statsOf(changes: Partial<Employee>, sheet: Sheet) {
  const own = readTimesheetMonth(monthOf(sheet)).get(7) ?? BLANK_MONTH;
  return computeEmployeeTimesheetStats(employee(changes), own, DAYS);
}

test('an hourly employee is paid for hours in every spelling, and nothing for being there', () => {
  const stats = statsOf({}, { cells: ['8', '7:30', '7,5', 'Я', 'В', 'TRUE'], marked: [2, 4], paid: 10_000 });
  // 8 + 7.5 + 7.5 = 23 hours at 400 make 9200. Of the marked days, the second brings 7.5 × 400 =
  // 3000 and the fourth, a bare "Я", nothing, yet both are counted.
  expect(stats).toMatchObject({ totalHours: 23, totalMoney: 9200, totalMoneyToPay: 3000, markedDaysCount: 2 });
  expect([...stats.legendCounts]).toEqual([
    ['Я', 2],
    ['В', 1],
  ]);
  // 10 000 was paid for 9200; the 800 too much must not turn into a negative debt.
  expect(stats.employeeOutstanding).toBe(0);
  const shown = (value: string) => {
    const month = withEdits(new Map(), [{ employeeId: 7, date: '2026-03-01', change: { kind: 'value', value } }]);
    return cellStatusOrDefault(month.get(7)?.days.get('2026-03-01') ?? BLANK_DAY);
  };
  expect(['7:30', '', '0', 'от', 'c'].map(shown)).toEqual(['Я', 'В', 'В', 'ОТ', 'Я']);
});

test('a shift costs the rate, or what was set for this one; a month has 21 equal days', () => {
  const cells = ['Я', 'С', '1', 'Б'];
  const shift = statsOf({ accrual_type: 'смена', accrual_rate: 500 }, { cells, costs: { 2: 800 }, marked: [2, 4] });
  // The first three spellings each count as a worked day: 500 + 800 + 500 = 1800, and 3 × 8 = 24
  // hours. The marked "Б" adds no money to the 800 but counts as a marked day.
  expect(shift).toMatchObject({ totalShifts: 3, totalHours: 24, totalMoney: 1800, totalMoneyToPay: 800 });
  expect(shift.markedDaysCount).toBe(2);
  const free = statsOf({ accrual_type: 'shift', accrual_rate: 500 }, { cells, costs: { 1: 0 } });
  // A cost of 0 is a cost, and must not fall back to the rate: 0 + 500 + 500.
  expect(free.totalMoney).toBe(1000);
  const month = { accrual_type: 'month', accrual_rate: 21_000 };
  // 21 000 / 21 = 1000 a day, and the 22nd day is paid on top. The cost of 9 is ignored, as it
  // holds only for pay by shift.
  expect(statsOf(month, { cells: Array(22).fill('Я'), costs: { 1: 9 } }).totalMoney).toBeCloseTo(22_000);
});

test('a day that has been paid is not paid again, though it still has its mark', () => {
  const stats = statsOf({}, { cells: ['8', '5'], marked: [1, 2], paid: 3200 });
  // Day 1, 8 × 400 = 3200, is covered by the payout; only day 2, 5 × 400 = 2000, is left to pay.
  expect(stats).toMatchObject({ totalMoney: 5200, totalMoneyToPay: 2000, markedDaysCount: 1 });
});

/**
 * One worked day, so what is earned is exactly `rate`.
 */
const paidShift = (rate: number, paid: number) =>
  statsOf({ accrual_type: 'shift', accrual_rate: rate }, { cells: ['Я'], paid });

test('what one was paid too much pays nobody else', () => {
  const [overpaid, owed, hourly] = [paidShift(1000, 1500), paidShift(500, 0), statsOf({}, { cells: ['Я'] })];
  const department = computeDepartmentTotals([overpaid, owed, hourly]);
  // Earned and paid are both 1500 here, yet 500 is still owed to the second employee. The hourly
  // one's "Я" adds neither a shift nor hours.
  expect(department).toMatchObject({ totalShifts: 2, totalHours: 16, totalMoney: 1500, totalOutstanding: 500 });
  const company = computeCompanyTotals([department, computeDepartmentTotals([overpaid])]);
  // Paid exceeds earned by 500 in total, and the debt of 500 stays all the same.
  expect(company).toMatchObject({ totalMoney: 2500, totalPaid: 3000, totalOutstanding: 500 });
  expect(monthPaymentStatus(company).label).toBe('Выплачено частично');
});

// A rest of 0.01 counts as paid, 0.02 does not. The last case guards against binary fractions:
// 1234.57 - 1234.56 doesn't come out as exactly 0.01.
test.each([
  [0, 0, 'paid'],
  [100, 0, 'unpaid'],
  [100, 99.99, 'paid'],
  [100, 99.98, 'partial'],
  [1234.57, 1234.56, 'paid'],
] as const)('of %d earned, %d paid: %s', (earned, paid, code) => {
  // Three people, because a cent left for each would add up to 0.03 if it were dropped only from
  // the total.
  const people = Array.from({ length: 3 }, () => paidShift(earned, paid));
  expect(monthPaymentStatus(computeDepartmentTotals(people)).code).toBe(code);
});

test('the tax is six per cent of amount and tax, for those who pay their own', () => {
  // 940 / 0.94 = 1000, so the tax is 60, which is 6 % of 1000 and not of 940.
  expect([previewPayoutTax('ip', 940), previewPayoutTax('staff', 940)]).toEqual([60, 0]);
});

// A leap year, a long month, and two texts that name no month and give an empty list instead of an
// error.
test.each([
  ['2024-02', 29],
  ['2026-12', 31],
  ['2024-13', 0],
  ['', 0],
])('"%s" has %d days', (month, count) => {
  expect(buildMonthDays(month)).toHaveLength(count);
});

const STAFF = [
  employee({ id: 1, full_name: 'Яшин', position: '' }),
  employee({ id: 2, full_name: 'Белов', position: 'Кладовщик' }),
  employee({ id: 3, full_name: '', login: 'alfa', position: 'Кладовщик' }),
  employee({ id: 4, full_name: 'Громов', position: 'Грузчик' }),
  employee({ id: 5, full_name: 'Орлова', department: ' , Администрация, Склад Москва' }),
  employee({ id: 6, full_name: 'Панин', department: '' }),
];

test('employees stand in their first department, by position and name', () => {
  const found = (search: string) =>
    groupEmployeesByDepartment(STAFF, search).map(({ department, employees }) => [
      department,
      ...employees.map(({ id }) => id),
    ]);
  // A blank first department is skipped, and none at all gets a group of its own. In the last
  // group "Грузчик" precedes "Кладовщик", Cyrillic "Белов" precedes the login "alfa", and whoever
  // has no position ends the list.
  expect(found('')).toEqual([
    ['Администрация', 5],
    ['Без подразделения', 6],
    ['Склад Москва', 4, 2, 3, 1],
  ]);
  // Case and outer spaces don't matter. Employee 5 isn't found, since only the first department is
  // searched.
  expect(found(' СКЛАД москва клад')).toEqual([['Склад Москва', 2, 3]]);
});

test('a change leaves the lines of everybody else, and other departments, as they are', () => {
  const groups = groupEmployeesByDepartment(STAFF, '');
  // Both calls must go to the same maker, as it holds the earlier lines and sheets.
  const makeSheets = createSheetMaker(DAYS);
  const state = { records: readTimesheetMonth({}), refused: new Map(), openEmployeeId: null };
  const before = makeSheets(groups, state);
  const change = { kind: 'value', value: '8' } as const;
  const records = withEdits(state.records, [{ employeeId: 4, date: '2026-03-02', change }]);
  const after = makeSheets(groups, { ...state, records });
  // Employee 4 is the first line of the third department, so only that sheet and that line may be
  // new.
  expect(after.map((sheet, place) => sheet === before[place])).toEqual([true, true, false]);
  expect(after[2]?.rows.map((row, place) => row === before[2]?.rows[place])).toEqual([false, true, true, true]);
  // 8 hours × 400, the only hours in the department: the new sheet has new totals too.
  expect(after[2]?.totals.totalMoney).toBe(3200);
});
