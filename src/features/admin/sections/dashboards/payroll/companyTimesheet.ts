/*
 * Turns the server's answer about a month into typed employees, each with their own cells and
 * payout. The answer keeps these apart: entries and shift rates are keyed by employee and day,
 * payouts by employee alone. Cells are grouped first and then handed out by id; parts that are
 * missing become empty lists, null or 0.
 */
import { readNumber, readPlainNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { type AccrualType, parseAccrualType } from '../../../staff/accrualRules';

/** What the timesheet says of one employee and day. */
export interface TimesheetCell {
  /** "YYYY-MM-DD" */
  date: string;
  /**
   * Not interpreted here: it may be a mark such as "Я" or hours such as "7:30".
   */
  text: string;
  /** Roubles in place of the usual rate, for this shift only. */
  shiftRate: number | null;
}

export interface TimesheetEmployee {
  employeeId: number;
  fullName: string;
  login: string;
  department: string;
  accrualType: AccrualType;
  /** Roubles per hour, shift or month. */
  accrualRate: number;
  cells: readonly TimesheetCell[];
  /** Roubles paid out for the month. */
  paid: number;
}

/** A month of everybody's timesheet. */
export interface CompanyTimesheet {
  employees: readonly TimesheetEmployee[];
}

/** "12__2026-03-09" */
export const employeeDayKey = (employeeId: number, date: string): string => `${employeeId}__${date}`;

/**
 * Both ends are anchored, so a key like "итого__2026-03-02" doesn't match and its entry is
 * dropped.
 */
const EMPLOYEE_DAY = /^(\d+)__(\d{4}-\d{2}-\d{2})$/;

const recordOf = (value: unknown): WireRecord => (isRecord(value) ? value : {});

export function readCompanyTimesheet(answer: WireRecord): CompanyTimesheet {
  const cells = readCells(recordOf(answer.entries), recordOf(answer.shiftRateOverrides));
  const payouts = recordOf(answer.payoutsByEmployee);
  const employees = rowsOf(answer, ['employees']).flatMap((row): TimesheetEmployee[] => {
    const employeeId = readPlainNumber(row.id) ?? 0;
    // An unreadable id has become 0 by now, so this one check drops it together with negative and
    // fractional ones. The empty list makes flatMap leave the row out, and cells stored under that
    // id are never asked for.
    if (!Number.isInteger(employeeId) || employeeId <= 0) return [];
    return [
      {
        employeeId,
        fullName: asText(row.fullName),
        login: asText(row.login),
        department: asText(row.department),
        accrualType: parseAccrualType(asText(row.accrualType)),
        accrualRate: readNumber(row.accrualRate) ?? 0,
        cells: cells.get(employeeId) ?? [],
        paid: readNumber(payouts[employeeId]) ?? 0,
      },
    ];
  });
  return { employees };
}

/** By employee. */
function readCells(entries: WireRecord, shiftRates: WireRecord): Map<number, TimesheetCell[]> {
  const cells = new Map<number, TimesheetCell[]>();
  for (const [key, value] of Object.entries(entries)) {
    // Without a match the empty array leaves date undefined, which the next line skips.
    const [, id, date] = EMPLOYEE_DAY.exec(key) ?? [];
    if (!date) continue;
    // The id is text in the key but a number in the employee's row; without the conversion the
    // later lookup would find nothing.
    const own = cells.get(Number(id)) ?? [];
    // The rate is found under the very same key, so a rate for a day that has no entry is ignored.
    own.push({ date, text: asText(value), shiftRate: readNumber(shiftRates[key]) });
    cells.set(Number(id), own);
  }
  return cells;
}
