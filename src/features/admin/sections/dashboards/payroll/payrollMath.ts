import { isInfoReceivedStatus } from '@/lib/cargo/cargoStatus';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { toHundredths } from '@/lib/format/rounding';
import { sumOf } from '@/lib/lists/sumOf';
import { parseAmount } from '@/lib/payments/amounts';
import { normalizeTimesheetCode, type TimesheetDayCode } from '@/lib/timesheet/dayCodes';
import { firstPresent } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';
import { type AccrualType, MONTH_WORKING_DAYS, stillOwed } from '../../../staff/accrualRules';
import { primaryDepartment } from '../../../staff/employee';
import { type CompanyTimesheet, employeeDayKey, type TimesheetEmployee } from './companyTimesheet';

const SHIFT_HOURS = 8;

export interface Money {
  /** Earned by the timesheet, in roubles. */
  totalCost: number;
  totalPaid: number;
  /** Still to be paid; never below 0. */
  totalOutstanding: number;
}

export interface EmployeePayroll extends Money {
  employeeId: number;
  fullName: string;
  department: string;
  totalHours: number;
  totalShifts: number;
}

/** The company's payroll of a month. */
export interface PayrollSummary extends Money {
  employees: readonly EmployeePayroll[];
}

export interface DepartmentPayroll extends Money {
  department: string;
  totalHours: number;
  totalShifts: number;
  employeeCount: number;
  /** Of the company's payroll, in percent. */
  share: number;
  /** Roubles for a kilogram of the company's paid weight; null while that is not known. */
  costPerKg: number | null;
}

/** What was earned on each day. */
export interface DailyAccrualIndex {
  employees: readonly DailyAccrualEmployee[];
  /** Roubles by `employeeDayKey`; days without any are left out. */
  byEmployeeDay: ReadonlyMap<string, number>;
}

export interface DailyAccrualEmployee {
  employeeId: number;
  /** The login of those without a name. */
  fullName: string;
  department: string;
  accrualType: AccrualType;
  accrualRate: number;
}

/** The day's code, "" for a day off and for anything that is none. Only "Я" earns money. */
export function normalizeShiftMark(cell: string): TimesheetDayCode | '' {
  const code = normalizeTimesheetCode(cell);
  if (code) return code === 'В' ? '' : code;
  return /^(on|yes)$|смен|shift/i.test(cell.trim()) ? 'Я' : '';
}

/** Reads "7:30", "7,5" and "8ч". */
export function parseTimesheetHours(cell: string): number {
  const text = cell.replace(/\s+/g, '');
  const [, hours, minutes] = /^(\d{1,2}):([0-5]\d)$/.exec(text) ?? [];
  if (minutes) return Number(hours) + Number(minutes) / 60;
  return Number(text.replace(',', '.').replace(/[^\d.]/g, '')) || 0;
}

const readCell = rememberTexts((cell) => ({ mark: normalizeShiftMark(cell), hours: parseTimesheetHours(cell) }));

type Pay = Pick<TimesheetEmployee, 'accrualType' | 'accrualRate'>;

/** What a day of presence brings to those who are not paid by the hour. */
function dayRate({ accrualType, accrualRate }: Pay, shiftRate: number | null): number {
  return accrualType === 'month' ? accrualRate / MONTH_WORKING_DAYS : (shiftRate ?? accrualRate);
}

/** Roubles earned on one day. Somebody paid by the hour whose cell has a code in place of hours gets the rate for the day. */
export function dayAccrual(employee: Pay, cell: string, shiftRate: number | null = null): number {
  const { mark, hours } = readCell(cell);
  if (employee.accrualType === 'hour' && !(mark && hours === 0)) return hours * employee.accrualRate;
  return mark === 'Я' ? dayRate(employee, shiftRate) : 0;
}

/** Unlike `dayAccrual` this decides by the whole month: where one cell has hours, codes earn nothing. */
function monthAccrual(employee: TimesheetEmployee): { hours: number; shifts: number; cost: number } {
  const { accrualType, accrualRate, cells } = employee;
  const days = cells.map(({ text, shiftRate }) => ({ ...readCell(text), shiftRate }));
  const onlyMarks = days.some(({ mark }) => mark) && !days.some(({ hours }) => hours > 0);
  if (accrualType === 'hour' && !onlyMarks) {
    const hours = sumOf(days, (day) => day.hours);
    return { hours, shifts: 0, cost: hours * accrualRate };
  }
  const present = days.filter(({ mark }) => mark === 'Я');
  const cost = sumOf(present, ({ shiftRate }) => dayRate(employee, shiftRate));
  return { hours: present.length * SHIFT_HOURS, shifts: present.length, cost };
}

export function summarizeCompanyTimesheet({ employees }: CompanyTimesheet): PayrollSummary {
  const earned = employees.map((employee) => ({ employee, ...monthAccrual(employee) }));
  return {
    totalCost: toHundredths(sumOf(earned, ({ cost }) => cost)),
    totalPaid: toHundredths(sumOf(employees, ({ paid }) => paid)),
    // What one was paid too much doesn't lessen another's.
    totalOutstanding: toHundredths(sumOf(earned, ({ cost, employee }) => stillOwed(cost, employee.paid))),
    employees: earned.map(({ employee, hours, shifts, cost }) => ({
      employeeId: employee.employeeId,
      fullName: employee.fullName,
      department: employee.department,
      totalHours: toHundredths(hours),
      totalShifts: shifts,
      totalCost: toHundredths(cost),
      totalPaid: toHundredths(employee.paid),
      totalOutstanding: stillOwed(cost, employee.paid),
    })),
  };
}

/** Largest payroll first. */
export function groupPayrollByDepartment(
  { employees, totalCost }: PayrollSummary,
  paidWeight: number | null,
): DepartmentPayroll[] {
  const members = new Map<string, EmployeePayroll[]>();
  for (const employee of employees) {
    const department = primaryDepartment(employee);
    const known = members.get(department);
    if (known) known.push(employee);
    else members.set(department, [employee]);
  }
  return [...members]
    .map(([department, staff]) => {
      const cost = sumOf(staff, (one) => one.totalCost);
      return {
        department,
        totalCost: cost,
        totalPaid: sumOf(staff, (one) => one.totalPaid),
        totalOutstanding: sumOf(staff, (one) => one.totalOutstanding),
        totalHours: sumOf(staff, (one) => one.totalHours),
        totalShifts: sumOf(staff, (one) => one.totalShifts),
        employeeCount: staff.length,
        share: totalCost > 0 ? (cost / totalCost) * 100 : 0,
        costPerKg: costPerKg(cost, paidWeight),
      };
    })
    .sort((one, other) => other.totalCost - one.totalCost);
}

/** 0 where nothing was carried, null where nobody knows. */
export function costPerKg(cost: number, paidWeight: number | null): number | null {
  if (paidWeight === null) return null;
  return paidWeight > 0 ? cost / paidWeight : 0;
}

/** Without the shipments that are only announced. */
export function sumPaidWeightAndSales(shipments: readonly Perevozka[]): { paidWeight: number; sales: number } {
  const carried = shipments.filter(({ State }) => !isInfoReceivedStatus(State));
  return {
    paidWeight: toHundredths(sumOf(carried, (row) => parseAmount(firstPresent(row, ['PW', 'pw'])))),
    sales: toHundredths(sumOf(carried, (row) => parseAmount(firstPresent(row, ['Sum', 'sum'])))),
  };
}

export function buildDailyAccrualIndex({ employees }: CompanyTimesheet): DailyAccrualIndex {
  const byEmployeeDay = new Map<string, number>();
  for (const employee of employees) {
    for (const { date, text, shiftRate } of employee.cells) {
      const amount = dayAccrual(employee, text, shiftRate);
      if (amount > 0) byEmployeeDay.set(employeeDayKey(employee.employeeId, date), amount);
    }
  }
  return {
    employees: employees.map(({ employeeId, fullName, login, department, accrualType, accrualRate }) => ({
      employeeId,
      fullName: fullName || login,
      department,
      accrualType,
      accrualRate,
    })),
    byEmployeeDay,
  };
}
