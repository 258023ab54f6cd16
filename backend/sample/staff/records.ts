import { toHundredths } from '@/lib/format/rounding';
import type { Store } from '../store';

export interface StoredEmployee {
  id: number;
  login: string;
  email: string;
  full_name: string;
  /** Of a head several, joined with ", ". */
  department: string;
  /** The earliest first. `until` is the first day elsewhere, "YYYY-MM-DD". */
  former_departments: readonly { department: string; until: string }[];
  position: string;
  cooperation_type: 'self_employed' | 'ip' | 'staff';
  employee_role: 'employee' | 'department_head';
  active: boolean;
}

/** What an employee gets from a day on. */
export interface StoredRate {
  id: number;
  employee_id: number;
  /** "YYYY-MM-DD" */
  effective_from: string;
  /** What the rate is paid for. */
  accrual_type: 'hour' | 'shift' | 'month';
  accrual_rate: number;
  created_at: string;
}

/** An employee as he was on one day. */
export type DatedEmployee = Omit<StoredEmployee, 'former_departments'> &
  Pick<StoredRate, 'accrual_type' | 'accrual_rate'>;

export interface StoredPayout {
  id: number;
  employeeId: number;
  payoutDate: string;
  periodFrom: string;
  periodTo: string;
  amount: number;
  taxAmount: number;
  cooperationType: StoredEmployee['cooperation_type'];
  paidDates: readonly string[];
  createdAt: string;
}

/** One month of the timesheet. The maps are keyed by employee and day: "12__2026-03-09". */
export interface TimesheetRecords {
  entries: Record<string, string>;
  paymentMarks: Record<string, boolean>;
  /** Roubles that replace the rate of this one shift. */
  shiftRateOverrides: Record<string, number>;
  payouts: StoredPayout[];
}

/** The carrier's own people, their hours and their pay. */
export interface StaffStore {
  readonly employees: Store<StoredEmployee>;
  readonly rates: Store<StoredRate>;
  /** With the department and the pay of that day ("YYYY-MM-DD"). */
  asOf: (employee: StoredEmployee, day: string) => DatedEmployee;
  /** Everybody, the oldest first, as the month ("YYYY-MM") is paid: by what holds at its end. */
  paidIn: (month: string) => DatedEmployee[];
  /** "YYYY-MM"; to be changed in place. */
  month: (month: string) => TimesheetRecords;
  /** What somebody of `paidIn` has earned on a day of that month, in roubles. */
  earnedOn: (employee: DatedEmployee, day: string) => number;
  nextPayoutId: () => number;
}

export const dayKey = (employeeId: number, day: string): string => `${employeeId}__${day}`;

/** What a sole trader or a self-employed person pays on top. */
export function payoutTax(amount: number, cooperation: StoredEmployee['cooperation_type']): number {
  return cooperation === 'staff' ? 0 : toHundredths(amount / 0.94 - amount);
}
