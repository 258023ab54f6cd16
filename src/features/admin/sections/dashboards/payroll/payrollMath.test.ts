/*
 * Checks the payroll arithmetic from the raw answer to the sums: one day's pay, a month for the
 * company and its departments, the index by day, and the weight and sales of shipments. One
 * timesheet serves both the monthly and the daily test, which shows where the two ways of counting
 * differ.
 */
import { expect, test } from 'vitest';
import type { AccrualType } from '../../../staff/accrualRules';
import { readCompanyTimesheet } from './companyTimesheet';
import {
  buildDailyAccrualIndex,
  dayAccrual,
  groupPayrollByDepartment,
  summarizeCompanyTimesheet,
  sumPaidWeightAndSales,
} from './payrollMath';

// The rate is 2100 throughout. By the month a day brings 2100 / 21 = 100; by the hour "7:30"
// brings 7.5 × 2100 = 15 750, and "1" is one hour. A shift's own rate of 0 counts as a rate and
// pays 0, whereas null falls back to 2100. A day off earns nothing even with 5000 set.
test.each<[AccrualType, cell: string, shiftRate: number | null, roubles: number]>([
  ['month', 'Я', null, 100],
  ['month', 'Б', null, 0],
  ['shift', ' с ', null, 2100],
  ['shift', 'Ночная смена', null, 2100],
  ['shift', 'Я', 0, 0],
  ['shift', 'В', 5000, 0],
  ['hour', '7:30', null, 15_750],
  ['hour', '7,5', null, 15_750],
  ['hour', '8 ч', null, 16_800],
  ['hour', '1', null, 2100],
  ['hour', 'Я', 900, 900],
  ['hour', 'ОТ', null, 0],
  ['hour', '', null, 0],
])('who is paid by the %s gets for "%s" (own rate %s) %i roubles', (accrualType, cell, shiftRate, roubles) => {
  expect(dayAccrual({ accrualType, accrualRate: 2100 }, cell, shiftRate)).toBe(roubles);
});

/**
 * The second employee has no accrual type and is read as paid by the hour. The row with id 0 and
 * the "итого" entry are to be dropped, and true counts as a day of presence.
 */
const TIMESHEET = readCompanyTimesheet({
  employees: [
    { id: 1, fullName: 'Ершов П. А.', department: ' Склад, Магистраль ', accrualType: 'смена', accrualRate: 3000 },
    { id: 2, fullName: '', login: 'night@quarn.example', department: 'Склад', accrualRate: '400' },
    { id: 3, fullName: 'Орлова С. Д.', department: null, accrualType: 'Месяц', accrualRate: 84_000 },
    { id: 0, fullName: 'Никто', accrualRate: 1000 },
  ],
  entries: {
    '1__2026-03-02': 'Я',
    '1__2026-03-03': 'Я',
    '1__2026-03-04': 'В',
    '2__2026-03-02': '8',
    '2__2026-03-03': 'Я',
    '3__2026-03-02': true,
    '0__2026-03-02': '8',
    'итого__2026-03-02': '8',
  },
  shiftRateOverrides: { '1__2026-03-03': 4500 },
  payoutsByEmployee: { 1: '12 500,50', 3: 1000 },
});

test('a month is summed up for the company and for its departments', () => {
  // The first employee gets 3000 + 4500 = 7500 for two shifts, counted as 8 hours each; the third
  // gets 84 000 / 21 = 4000.
  const summary = summarizeCompanyTimesheet(TIMESHEET);
  // Hours in one cell: the mark in the other earns nothing.
  expect(
    summary.employees.map(({ totalCost, totalHours, totalShifts }) => [totalCost, totalHours, totalShifts]),
  ).toEqual([
    [7500, 16, 2],
    [3200, 8, 0],
    [4000, 8, 1],
  ]);
  // Owed are 0 + 3200 + 3000 = 6200. The first employee was paid more than earned, and that
  // surplus is not set against the others, which would have left 1199.5.
  expect(summary).toMatchObject({ totalCost: 14_700, totalPaid: 13_500.5, totalOutstanding: 6200 });
  // Of "Склад, Магистраль" the first name counts, so two employees share a department: 7500 + 3200
  // = 10 700, and 10 700 / 200 = 53.5.
  expect(groupPayrollByDepartment(summary, 200)).toMatchObject([
    { department: 'Склад', employeeCount: 2, totalCost: 10_700, totalOutstanding: 3200, costPerKg: 53.5 },
    { department: 'Без подразделения', employeeCount: 1, totalCost: 4000, totalOutstanding: 3000, costPerKg: 20 },
  ]);
  // A known weight of 0 gives 0, not null and not a division by zero.
  expect(groupPayrollByDepartment(summary, 0)[0]?.costPerKg).toBe(0);
});

test('the index holds what each day has earned, and calls the nameless by their login', () => {
  // Here each day is judged by itself, so the second employee's "Я" brings 400, though the month's
  // sum gives nothing for it. The first employee's day off earns 0 and has no key at all.
  const { employees, byEmployeeDay } = buildDailyAccrualIndex(TIMESHEET);
  expect(employees.map(({ fullName }) => fullName)).toEqual(['Ершов П. А.', 'night@quarn.example', 'Орлова С. Д.']);
  expect(Object.fromEntries(byEmployeeDay)).toEqual({
    '1__2026-03-02': 3000,
    '1__2026-03-03': 4500,
    '2__2026-03-02': 3200,
    '2__2026-03-03': 400,
    '3__2026-03-02': 4000,
  });
});

test('shipments that are only announced weigh nothing and bring nothing', () => {
  const shipments = [
    { State: 'Доставлена', PW: '1 200,5', Sum: 10_000 },
    { State: 'В пути', pw: 100, sum: '500' },
    { State: 'Получена информация', PW: 900, Sum: 900 },
    { State: 'Доставлена', PW: 'нет', Sum: '' },
  ];
  // The weight is 1200.5 + 100 and the sales 10 000 + 500: both spellings of the field names are
  // read, and "нет" and the empty sum add 0.
  expect(sumPaidWeightAndSales(shipments)).toEqual({ paidWeight: 1300.5, sales: 10_500 });
});
