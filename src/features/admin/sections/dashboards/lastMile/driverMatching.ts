import { rememberObjects, rememberTexts } from '@/lib/wire/remember';
import { employeeDayKey } from '../payroll/companyTimesheet';
import type { DailyAccrualEmployee, DailyAccrualIndex } from '../payroll/payrollMath';
import { type LastMileVehicleDay, NO_TEXT } from './lastMileReport';

// Shipments name their driver as somebody wrote him, the timesheet has whole names. Pay never goes to a guessed employee.

export function normalizePersonName(text: string): string {
  return text
    .toLowerCase()
    .replaceAll('ё', 'е')
    .replace(/[\s.]+/g, ' ')
    .trim();
}

/** The surname comes first; of the other words only their first letters count. */
export function splitSurnameInitials(text: string): { surname: string; initials: string } {
  const [surname = '', ...names] = normalizePersonName(text).split(' ');
  return { surname, initials: names.map((name) => name.charAt(0)).join('') };
}

/** "Ершов П." is "Ершов Павел Андреевич", and so is "Ершов". */
export function personNamesMatch(one: string, other: string): boolean {
  const [a, b] = [splitSurnameInitials(one), splitSurnameInitials(other)];
  if (!a.surname || a.surname !== b.surname) return false;
  return a.initials.startsWith(b.initials) || b.initials.startsWith(a.initials);
}

/** The employee of exactly this name, else the only one whom it fits. */
export function findEmployeeByName<Employee extends { fullName: string }>(
  name: string,
  employees: readonly Employee[],
): Employee | null {
  const wanted = normalizePersonName(name);
  if (!wanted || wanted === NO_TEXT) return null;
  const same = employees.find(({ fullName }) => normalizePersonName(fullName) === wanted);
  if (same) return same;
  const fitting = employees.filter(({ fullName }) => personNamesMatch(name, fullName));
  return fitting.length === 1 ? (fitting[0] ?? null) : null;
}

export interface DriverDayAccrual {
  /** Roubles; 0 when nothing was earned. */
  amount: number;
  employee: DailyAccrualEmployee | null;
  matched: boolean;
}

/** The same few drivers come again on every day of a month. */
const driversOf = rememberObjects(({ employees }: DailyAccrualIndex) =>
  rememberTexts((name) => findEmployeeByName(name, employees)),
);

export function driverDayAccrual(index: DailyAccrualIndex, driverName: string, date: string): DriverDayAccrual {
  const employee = driversOf(index)(driverName);
  const amount = employee && index.byEmployeeDay.get(employeeDayKey(employee.employeeId, date));
  return { amount: amount ?? 0, employee, matched: employee !== null };
}

/** A vehicle-day beside what its driver earned on the whole of that day. */
export interface AccruedVehicleDay extends LastMileVehicleDay {
  timesheetAccrual: number;
  timesheetMatched: boolean;
  timesheetEmployeeName: string | null;
}

export function withTimesheetAccrual(row: LastMileVehicleDay, index: DailyAccrualIndex | null): AccruedVehicleDay {
  const found = index && driverDayAccrual(index, row.driver, row.date);
  return {
    ...row,
    timesheetAccrual: found?.amount ?? 0,
    timesheetMatched: found?.matched ?? false,
    timesheetEmployeeName: found?.employee?.fullName ?? null,
  };
}
