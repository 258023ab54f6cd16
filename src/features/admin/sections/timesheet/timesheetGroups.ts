/*
 * Sorts employees into departments and puts together what each line and department of the
 * timesheet shows. The groups come first, may be narrowed to one department, and then go with the
 * month's records into the function that `createSheetMaker` returns. Its caches go by object
 * identity: employees, groups and months have to stay the same objects for anything to be reused.
 */
import { russianOrder } from '@/lib/lists/sorting';
import { type Employee, primaryDepartment } from '../../staff/employee';
import {
  computeDepartmentTotals,
  computeEmployeeTimesheetStats,
  type EmployeeTimesheetStats,
  type TimesheetTotals,
} from './timesheetMath';
import { BLANK_MONTH, type EmployeeMonth, type MonthDay, type TimesheetMonth } from './timesheetMonth';

export const ALL_DEPARTMENTS = 'all';

export const employeeName = ({ full_name, login }: Employee): string => full_name || login;

export interface EmployeeGroup {
  department: string;
  employees: readonly Employee[];
}

/** Those whom the search finds, by department, position and name. */
export function groupEmployeesByDepartment(employees: readonly Employee[], search: string): EmployeeGroup[] {
  const query = search.trim().toLowerCase();
  const groups = new Map<string, Employee[]>();
  for (const employee of employees) {
    const { full_name, login, position } = employee;
    const department = primaryDepartment(employee);
    // The fields are searched as one text, so a query may run from one into the next: "склад
    // москва клад" finds "Склад Москва Кладовщик". An empty query finds everybody.
    if (![full_name, login, department, position].join(' ').toLowerCase().includes(query)) continue;
    groups.set(department, [...(groups.get(department) ?? []), employee]);
  }
  const compare = russianOrder();
  // Whoever has no position comes last: `Number(!'')` is 1, and 1 - 0 puts them behind. When both
  // or neither have one, the difference is 0 and the next comparison decides.
  const byPlace = (one: Employee, other: Employee) =>
    Number(!one.position) - Number(!other.position) ||
    compare(one.position, other.position) ||
    compare(employeeName(one), employeeName(other));
  // `sort` works in place, but on arrays made above, so the caller's list keeps its order.
  return [...groups]
    .map(([department, own]) => ({ department, employees: own.sort(byPlace) }))
    .sort((one, other) => compare(one.department, other.department));
}

export function filterByDepartment<Group extends { department: string }>(groups: readonly Group[], department: string) {
  // The group objects are passed on as they are; copies would miss the cache of sheets.
  return department === ALL_DEPARTMENTS ? groups : groups.filter((group) => group.department === department);
}

/** An employee's line of the timesheet. */
export interface TimesheetRow {
  employee: Employee;
  month: EmployeeMonth;
  stats: EmployeeTimesheetStats;
  /** The dates whose newest value is not stored; none as a rule. */
  refusedDates: ReadonlySet<string> | undefined;
  /** The payouts are open, and a tap on a day marks it to be paid. */
  isOpen: boolean;
}

/**
 * The totals cover just these rows: employees whom a search left out of the group don't count.
 */
export interface DepartmentSheet {
  department: string;
  rows: readonly TimesheetRow[];
  totals: TimesheetTotals;
}

interface SheetState {
  records: TimesheetMonth;
  refused: ReadonlyMap<number, ReadonlySet<string>>;
  openEmployeeId: number | null;
}

/**
 * Puts together what is shown of each department. Lines and departments that a change does not touch stay the same
 * objects: they are neither worked out nor drawn anew.
 */
export function createSheetMaker(days: readonly MonthDay[]) {
  // The days are fixed for one maker and not compared below, so another month needs a new maker.
  const lines = new WeakMap<Employee, TimesheetRow>();
  const sheets = new WeakMap<EmployeeGroup, DepartmentSheet>();

  const lineOf = (employee: Employee, { records, refused, openEmployeeId }: SheetState): TimesheetRow => {
    const known = lines.get(employee);
    const month = records.get(employee.id) ?? BLANK_MONTH;
    const refusedDates = refused.get(employee.id);
    const isOpen = employee.id === openEmployeeId;
    // Compared by identity: a month or set of dates changed in place would go unnoticed.
    // `BLANK_MONTH` is one shared object, so employees without records are recognised too.
    if (known?.month === month && known.refusedDates === refusedDates && known.isOpen === isOpen) return known;
    // Opening the payouts or a refused save makes a new line, but the sums depend on the month
    // alone and are taken over.
    const stats = known?.month === month ? known.stats : computeEmployeeTimesheetStats(employee, month, days);
    const line = { employee, month, stats, refusedDates, isOpen };
    lines.set(employee, line);
    return line;
  };

  return (groups: readonly EmployeeGroup[], state: SheetState): DepartmentSheet[] =>
    groups.map((group) => {
      const rows = group.employees.map((employee) => lineOf(employee, state));
      const known = sheets.get(group);
      // The same group has the same employees, so both lists are equally long and comparing place
      // by place is enough.
      if (known && rows.every((row, place) => row === known.rows[place])) return known;
      const totals = computeDepartmentTotals(rows.map(({ stats }) => stats));
      const sheet = { department: group.department, rows, totals };
      sheets.set(group, sheet);
      return sheet;
    });
}
