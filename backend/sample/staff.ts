/*
 * Keeps the sample's employees, rates and monthly timesheets, and works out what somebody earned
 * on a day. An employee is first resolved to the department and rate of a given day by asOf, and
 * earned then applies that rate to the timesheet cell. Months are built when first asked for and
 * kept.
 */
import { isoDate } from '@/lib/dates/calendar';
import { once } from './once';
import { buildPeople } from './staff/people';
import {
  type DatedEmployee,
  dayKey,
  type StaffStore,
  type StoredEmployee,
  type StoredRate,
  type TimesheetRecords,
} from './staff/records';
import { buildTimesheet } from './staff/timesheet';
import { createStore } from './store';

/**
 * Days a monthly rate is spread over: 94,500 gives 4,500 for each day present.
 */
const MONTH_DAYS = 21;
const PRESENT = new Set(['Я', 'С', 'C', '1', 'TRUE']);

export function createStaffStore(now: Date, count: number): StaffStore {
  const people = once(() => buildPeople(now, count));
  const employees = createStore(() => people().employees);
  const rates = createStore(() => people().rates);
  const months = new Map<string, TimesheetRecords>();
  let lastPayoutId = 0;
  const nextPayoutId = () => ++lastPayoutId;

  // A month must be built once only, as building it again could take new payout ids from the
  // shared counter.
  const month = (key: string): TimesheetRecords => {
    const known = months.get(key);
    if (known) return known;
    const lastDay = lastDayOf(key);
    const made = buildTimesheet(key, {
      now,
      // Whoever is added, changed or deleted later changes nothing about what has been.
      employees: people().employees.map((employee) => asOf(employee, people().rates, lastDay)),
      earned,
      nextPayoutId,
    });
    months.set(key, made);
    return made;
  };

  return {
    employees,
    rates,
    asOf: (employee, day) => asOf(employee, rates.oldestFirst(), day),
    paidIn(month) {
      const [known, lastDay] = [rates.oldestFirst(), lastDayOf(month)];
      return employees.oldestFirst().map((employee) => asOf(employee, known, lastDay));
    },
    month,
    earnedOn: (employee, day) => earned(employee, day, month(day.slice(0, 7))),
    nextPayoutId,
  };
}

function asOf(
  { former_departments, department, ...employee }: StoredEmployee,
  rates: readonly StoredRate[],
  day: string,
): DatedEmployee {
  // filter makes a new array, so sorting it leaves the caller's rates in their order. ISO days
  // sort correctly as text.
  const own = rates
    .filter(({ employee_id }) => employee_id === employee.id)
    .sort((one, other) => one.effective_from.localeCompare(other.effective_from));
  // Takes the latest rate that has begun by the day. A day before the first rate uses that first
  // one, and nobody's rate at all means 0 an hour.
  const { accrual_type = 'hour', accrual_rate = 0 } =
    own.findLast(({ effective_from }) => effective_from <= day) ?? own[0] ?? {};
  // The until day itself already belongs to the next department.
  const former = former_departments.find(({ until }) => day < until);
  return { ...employee, department: former?.department ?? department, accrual_type, accrual_rate };
}

function earned(employee: DatedEmployee, day: string, records: TimesheetRecords): number {
  const { accrual_type, accrual_rate } = employee;
  const key = dayKey(employee.id, day);
  const cell = records.entries[key] ?? '';
  if (accrual_type === 'hour') return hoursOf(cell) * accrual_rate;
  if (!PRESENT.has(cell.toUpperCase())) return 0;
  return accrual_type === 'month' ? accrual_rate / MONTH_DAYS : (records.shiftRateOverrides[key] ?? accrual_rate);
}

function lastDayOf(month: string): string {
  const [year = 0, number = 0] = month.split('-').map(Number);
  // Day 0 is the last of the month before, and months count from 0 here: 2024-02 becomes (2024, 2,
  // 0), which is 29 February.
  return isoDate(new Date(year, number, 0));
}

function hoursOf(cell: string): number {
  const [hours, minutes] = cell.split(':');
  // Both 7:30 and 7,5 give 7.5; an empty cell or a letter mark gives 0.
  return minutes ? Number(hours) + Number(minutes) / 60 : Number(cell.replace(',', '.')) || 0;
}
