import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import type { TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import type { BadgeTone } from '@/ui/AppBadge';
import { type AccrualType, parseAccrualType, stillOwed } from '../../staff/accrualRules';
import type { Employee } from '../../staff/employee';
import { shiftCostForRate } from '../../staff/staffRules';
import type { EmployeeMonth, MonthDay, TimesheetDay } from './timesheetMonth';

const HOURS_OF_A_SHIFT = 8;

/** How an hourly employee's day is shown: hours mean that somebody was there, nothing that it was a day off. */
export function cellStatusOrDefault({ code, hours }: TimesheetDay): TimesheetDayCode {
  return code || (hours > 0 ? 'Я' : 'В');
}

/** What a month comes to for one employee; money is in roubles. */
export interface EmployeeTimesheetStats {
  accrualType: AccrualType;
  /** Paid by the days worked, not by hours. */
  isMarkAccrual: boolean;
  totalShifts: number;
  totalHours: number;
  totalMoney: number;
  /** Of the days marked for the next payout. */
  totalMoneyToPay: number;
  markedDaysCount: number;
  /** "YYYY-MM-DD" */
  markedDates: readonly string[];
  /** Days by stored code. Hours are no code, though they are shown as one. */
  legendCounts: ReadonlyMap<TimesheetDayCode, number>;
  employeePaidTotal: number;
  employeeOutstanding: number;
}

export function computeEmployeeTimesheetStats(
  employee: Pick<Employee, 'accrual_type' | 'accrual_rate'>,
  month: EmployeeMonth,
  days: readonly MonthDay[],
): EmployeeTimesheetStats {
  const accrualType = parseAccrualType(employee.accrual_type);
  const isMarkAccrual = accrualType !== 'hour';
  const legendCounts = new Map<TimesheetDayCode, number>();
  const sums = { shifts: 0, hours: 0, money: 0, toPay: 0 };
  const markedDates: string[] = [];
  for (const { iso } of days) {
    const day = month.days.get(iso);
    if (!day) continue;
    if (day.code) legendCounts.set(day.code, (legendCounts.get(day.code) ?? 0) + 1);
    const money = dayMoney(employee, accrualType, day);
    sums.shifts += Number(day.code === 'Я');
    sums.hours += day.hours;
    sums.money += money;
    // The mark may outlive the payout.
    const isToPay = day.marked && !month.paidDates.has(iso);
    sums.toPay += isToPay ? money : 0;
    if (isToPay) markedDates.push(iso);
  }
  const paid = month.payouts.reduce((sum, { amount }) => sum + amount, 0);
  return {
    accrualType,
    isMarkAccrual,
    totalShifts: sums.shifts,
    totalHours: isMarkAccrual ? sums.shifts * HOURS_OF_A_SHIFT : sums.hours,
    totalMoney: sums.money,
    totalMoneyToPay: sums.toPay,
    markedDaysCount: markedDates.length,
    markedDates,
    legendCounts,
    employeePaidTotal: paid,
    employeeOutstanding: stillOwed(sums.money, paid),
  };
}

function dayMoney({ accrual_rate }: Pick<Employee, 'accrual_rate'>, type: AccrualType, day: TimesheetDay): number {
  if (type === 'hour') return day.hours * accrual_rate;
  return day.code === 'Я' ? shiftMoney(accrual_rate, type, day) : 0;
}

/** What one worked day costs. */
export function shiftMoney(rate: number, type: AccrualType, { shiftCost }: TimesheetDay): number {
  return type === 'shift' && shiftCost !== null ? shiftCost : shiftCostForRate(rate, type);
}

/** Of a department, or of the company. */
export interface TimesheetTotals {
  totalShifts: number;
  totalHours: number;
  totalMoney: number;
  totalPaid: number;
  totalOutstanding: number;
}

export function computeDepartmentTotals(employees: readonly EmployeeTimesheetStats[]): TimesheetTotals {
  return totalsOf(
    employees.map((stats) => ({
      ...stats,
      totalShifts: stats.isMarkAccrual ? stats.totalShifts : 0,
      totalPaid: stats.employeePaidTotal,
      totalOutstanding: stats.employeeOutstanding,
    })),
  );
}

export function computeCompanyTotals(departments: readonly TimesheetTotals[]): TimesheetTotals {
  return totalsOf(departments);
}

/** What is owed adds up as well: one employee's overpayment doesn't pay another. */
function totalsOf(parts: readonly TimesheetTotals[]): TimesheetTotals {
  const sum = (key: keyof TimesheetTotals) => toHundredths(sumOf(parts, (part) => part[key]));
  return {
    totalShifts: sum('totalShifts'),
    totalHours: sum('totalHours'),
    totalMoney: sum('totalMoney'),
    totalPaid: sum('totalPaid'),
    totalOutstanding: sum('totalOutstanding'),
  };
}

export interface MonthPaymentStatus {
  code: 'paid' | 'unpaid' | 'partial';
  label: string;
  tone: Extract<BadgeTone, 'success' | 'danger' | 'warning'>;
}

/** Whether everybody has got what they earned. */
export function monthPaymentStatus({
  totalPaid,
  totalOutstanding,
}: Pick<TimesheetTotals, 'totalPaid' | 'totalOutstanding'>): MonthPaymentStatus {
  if (totalOutstanding === 0) return { code: 'paid', label: 'Все выплачено', tone: 'success' };
  return totalPaid > 0
    ? { code: 'partial', label: 'Выплачено частично', tone: 'warning' }
    : { code: 'unpaid', label: 'Не выплачено', tone: 'danger' };
}
