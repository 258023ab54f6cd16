import { isoDate } from '@/lib/dates/calendar';
import { once } from './once';
import { buildPeople } from './staff/people';
import { dayKey, type StaffStore, type StoredEmployee, type TimesheetRecords } from './staff/records';
import { buildTimesheet } from './staff/timesheet';
import { createStore } from './store';

const MONTH_DAYS = 21;
const PRESENT = new Set(['Я', 'С', 'C', '1', 'TRUE']);

export function createStaffStore(now: Date, count: number): StaffStore {
  const people = once(() => buildPeople(now, count));
  const employees = createStore(() => people().employees);
  const rates = createStore(() => people().rates);
  // A year's payroll asks for the same few thousands of times.
  const rateOfDay = new Map<string, number>();
  const forgetRates = () => rateOfDay.clear();
  const months = new Map<string, TimesheetRecords>();
  let lastPayoutId = 0;
  const nextPayoutId = () => ++lastPayoutId;

  const rateOn = (employeeId: number, day: string): number => {
    const key = dayKey(employeeId, day);
    const known = rateOfDay.get(key) ?? findRate(employeeId, day);
    rateOfDay.set(key, known);
    return known;
  };
  const findRate = (employeeId: number, day: string): number => {
    const own = rates
      .newestFirst()
      .filter((rate) => rate.employee_id === employeeId)
      .sort((one, other) => other.effective_from.localeCompare(one.effective_from));
    return (own.find((rate) => rate.effective_from <= day) ?? own.at(-1))?.accrual_rate ?? 0;
  };
  const earned = (employee: StoredEmployee, day: string, records: TimesheetRecords, rate: number): number => {
    const key = dayKey(employee.id, day);
    const cell = records.entries[key] ?? '';
    if (employee.accrual_type === 'hour') return hoursOf(cell) * rate;
    if (!PRESENT.has(cell.toUpperCase())) return 0;
    return employee.accrual_type === 'month' ? rate / MONTH_DAYS : (records.shiftRateOverrides[key] ?? rate);
  };
  const month = (key: string): TimesheetRecords => {
    const known = months.get(key);
    if (known) return known;
    const lastDay = lastDayOf(key);
    const made = buildTimesheet(key, {
      now,
      employees: employees.oldestFirst(),
      earned: (employee, day, records) => earned(employee, day, records, rateOn(employee.id, lastDay)),
      nextPayoutId,
    });
    months.set(key, made);
    return made;
  };

  return {
    employees,
    rates: {
      ...rates,
      save(rate) {
        forgetRates();
        return rates.save(rate);
      },
      remove(id) {
        forgetRates();
        rates.remove(id);
      },
    },
    rateOn,
    month,
    earnedOn: (employee, day) =>
      earned(employee, day, month(day.slice(0, 7)), rateOn(employee.id, lastDayOf(day.slice(0, 7)))),
    nextPayoutId,
  };
}

/** A month is paid at the rate that holds at its end. */
export function lastDayOf(month: string): string {
  const [year = 0, number = 0] = month.split('-').map(Number);
  return isoDate(new Date(year, number, 0));
}

function hoursOf(cell: string): number {
  const [hours, minutes] = cell.split(':');
  return minutes ? Number(hours) + Number(minutes) / 60 : Number(cell.replace(',', '.')) || 0;
}
