import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import { completedMonths } from '../dashboardMonths';
import { costPerKg, type DepartmentPayroll, type Money } from './payrollMath';

/** The company's shipments of a month or a year, in kilograms and roubles; null where they could not be loaded. */
interface Shipments {
  paidWeight: number | null;
  sales: number | null;
}

export interface Carried extends Shipments {
  /** Why nothing is known. */
  shipmentsError: string | null;
}

export interface PayrollMonthSnapshot extends Money, Carried {
  month: number;
  /** "YYYY-MM" */
  monthKey: string;
  monthLabel: string;
  costPerKg: number | null;
  byDepartment: readonly DepartmentPayroll[];
}

export interface PayrollYearSummary extends Money, Shipments {
  costPerKg: number | null;
  completedMonthCount: number;
}

export interface PayrollChartPoint {
  name: string;
  month: number;
  fot: number;
  /** Null where the shipments are missing, as in the two below: 0 would look like a month without sales. */
  sales: number | null;
  costPerKg: number | null;
  paidWeight: number | null;
}

export interface DepartmentYearRow {
  department: string;
  yearTotalCost: number;
  yearTotalPaid: number;
  yearTotalOutstanding: number;
  /** By month; without a line where the department had nobody. */
  months: ReadonlyMap<number, DepartmentPayroll>;
}

/** The current month would spoil what is compared and added up. */
export function completedOf(year: number, snapshots: readonly PayrollMonthSnapshot[]): PayrollMonthSnapshot[] {
  const completed = new Set(completedMonths(year));
  return snapshots.filter(({ month }) => completed.has(month));
}

export function summarizePayrollYear(completed: readonly PayrollMonthSnapshot[]): PayrollYearSummary {
  const known = completed.filter(({ shipmentsError }) => shipmentsError === null);
  const isUnknown = known.length < completed.length && known.length === 0;
  const paidWeight = isUnknown ? null : sumOf(known, (month) => month.paidWeight ?? 0);
  return {
    totalCost: sumOf(completed, (month) => month.totalCost),
    totalPaid: sumOf(completed, (month) => month.totalPaid),
    totalOutstanding: sumOf(completed, (month) => month.totalOutstanding),
    paidWeight,
    sales: isUnknown ? null : sumOf(known, (month) => month.sales ?? 0),
    // The payroll of a month whose weight is missing would make each kilogram look dearer.
    costPerKg: costPerKg(
      sumOf(known, (month) => month.totalCost),
      paidWeight,
    ),
    completedMonthCount: completed.length,
  };
}

export function payrollChartData(completed: readonly PayrollMonthSnapshot[]): PayrollChartPoint[] {
  return completed.map(({ monthLabel, month, totalCost, sales, costPerKg, paidWeight }) => ({
    name: monthLabel,
    month,
    fot: Math.round(totalCost),
    sales: sales && Math.round(sales),
    costPerKg: costPerKg && toHundredths(costPerKg),
    paidWeight: paidWeight && Math.round(paidWeight),
  }));
}

/** Largest payroll first; the current month counts here. */
export function buildDepartmentMatrix(snapshots: readonly PayrollMonthSnapshot[]): DepartmentYearRow[] {
  const departments = new Map<string, Map<number, DepartmentPayroll>>();
  for (const { month, byDepartment } of snapshots) {
    for (const line of byDepartment) {
      const months = departments.get(line.department) ?? new Map<number, DepartmentPayroll>();
      departments.set(line.department, months.set(month, line));
    }
  }
  return [...departments]
    .map(([department, months]) => {
      const lines = [...months.values()];
      return {
        department,
        months,
        yearTotalCost: sumOf(lines, (line) => line.totalCost),
        yearTotalPaid: sumOf(lines, (line) => line.totalPaid),
        yearTotalOutstanding: sumOf(lines, (line) => line.totalOutstanding),
      };
    })
    .sort((one, other) => other.yearTotalCost - one.yearTotalCost);
}
