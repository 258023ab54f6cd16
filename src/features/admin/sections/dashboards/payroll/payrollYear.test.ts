/*
 * Checks the yearly payroll figures against a clock that stands in the middle of March 2026, so
 * that January and February are completed and March is not. Months are built by hand with round
 * numbers and sent through the summary, the chart and the department matrix. The last test
 * replaces fetch and looks at how the loaders take an answer that is not JSON.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { getYearsAround } from '@/lib/dates/periods';
import { completedMonths, monthsUpToNow } from '../dashboardMonths';
import { loadCarried, loadPayrollMonthSnapshot } from './payrollApi';
import {
  buildDepartmentMatrix,
  completedOf,
  type PayrollMonthSnapshot,
  payrollChartData,
  summarizePayrollYear,
} from './payrollYear';

// Months count from 0 in Date, so 2 is March.
beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 15) }));
// Both are undone after each test, or the fixed clock and the replaced fetch would leak into the
// next one.
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/** A month in which every department costs this much. */
function snapshot(month: number, costs: Record<string, number>, paidWeight: number | null = 100): PayrollMonthSnapshot {
  const totalCost = Object.values(costs).reduce((sum, cost) => sum + cost, 0);
  // Half is paid and half still owed: 1000 gives 500 and 500.
  const money = (cost: number) => ({ totalCost: cost, totalPaid: cost / 2, totalOutstanding: cost / 2 });
  // A null weight comes out as null and a weight of 0 as 0, so nothing is divided by either.
  const costPerKg = paidWeight && totalCost / paidWeight;
  return {
    month,
    monthKey: `2026-0${month}`,
    monthLabel: `М${month}`,
    ...money(totalCost),
    paidWeight,
    sales: paidWeight && paidWeight * 50,
    costPerKg,
    shipmentsError: paidWeight === null ? 'Ошибка загрузки перевозок' : null,
    byDepartment: Object.entries(costs).map(([department, cost]) => ({
      department,
      ...money(cost),
      totalHours: 0,
      totalShifts: 0,
      employeeCount: 1,
      share: 0,
      costPerKg,
    })),
  };
}

test('a year has its months up to the current one, which is not completed', () => {
  expect([monthsUpToNow(2026), completedMonths(2026)]).toEqual([
    [1, 2, 3],
    [1, 2],
  ]);
  // A past year has all twelve months in both lists, and a year to come has none.
  expect([monthsUpToNow(2025).length, completedMonths(2025).length, monthsUpToNow(2027)]).toEqual([12, 12, []]);
  expect(getYearsAround(2026)).toEqual([2027, 2026, 2025, 2024]);
  // A year outside the usual range is added to the choices, so that the selected one is among
  // them.
  expect(getYearsAround(2020)).toEqual([2027, 2026, 2025, 2024, 2020]);
  // In January the year has begun, but none of its months is completed.
  vi.setSystemTime(new Date(2026, 0, 2));
  expect([monthsUpToNow(2026), completedMonths(2026)]).toEqual([[1], []]);
});

test('the current month counts in the departments alone', () => {
  const months = [snapshot(1, { Склад: 1000 }), snapshot(2, { Склад: 2000, Офис: 500 }), snapshot(3, { Офис: 9000 })];
  const completed = completedOf(2026, months);
  // March and its 9000 are left out: 1000 + 2500 = 3500 roubles over 200 kg gives 17.5 per
  // kilogram.
  expect(summarizePayrollYear(completed)).toEqual({
    totalCost: 3500,
    totalPaid: 1750,
    totalOutstanding: 1750,
    paidWeight: 200,
    sales: 10_000,
    costPerKg: 17.5,
    completedMonthCount: 2,
  });
  expect(payrollChartData(completed).map(({ fot }) => fot)).toEqual([1000, 2500]);
  // The matrix gets all three months, so March lifts Офис to 500 + 9000 = 9500, above Склад with
  // 3000.
  const matrix = buildDepartmentMatrix(months);
  expect(
    matrix.map(({ department, yearTotalCost, months }) => [department, yearTotalCost, [...months.keys()]]),
  ).toEqual([
    ['Офис', 9500, [2, 3]],
    ['Склад', 3000, [1, 2]],
  ]);
});

test('a month without its shipments makes no kilogram dearer', () => {
  const [known, unknown] = [snapshot(1, { Склад: 1000 }), snapshot(2, { Склад: 5000 }, null)];
  // The cost has both months, but the rate takes January alone: 1000 / 100 = 10. With February's
  // pay it would be 60.
  expect(summarizePayrollYear([known, unknown])).toMatchObject({ totalCost: 6000, paidWeight: 100, costPerKg: 10 });
  expect(payrollChartData([known, unknown]).map(({ fot, sales }) => [fot, sales])).toEqual([
    [1000, 5000],
    [5000, null],
  ]);
  // Months that all lack shipments give null; no months at all give 0, since nothing is missing.
  expect(summarizePayrollYear([unknown])).toMatchObject({ paidWeight: null, sales: null, costPerKg: null });
  expect(summarizePayrollYear([])).toMatchObject({ paidWeight: 0, sales: 0, costPerKg: 0 });
});

test("a gateway's page is neither a month without pay nor one without shipments", async () => {
  // A new Response for each call, because a body can be read only once.
  const page = () => new Response('<!doctype html>', { headers: { 'Content-Type': 'text/html' } });
  vi.stubGlobal('fetch', async () => page());
  const shipmentsError = 'Ошибка загрузки перевозок';
  // Missing shipments come back as data with an error text, whereas a missing timesheet rejects
  // and fails the month.
  expect(await loadCarried('token', 2026, 2)).toEqual({ paidWeight: null, sales: null, shipmentsError });
  await expect(loadPayrollMonthSnapshot('token', 2026, 3)).rejects.toThrow('Ошибка загрузки табеля за Мар');
});
