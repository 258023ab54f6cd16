import { toHundredths } from '@/lib/format/rounding';

/** What an employee's rate is paid for. */
export type AccrualType = 'hour' | 'shift' | 'month';

/** A monthly rate is earned in this many equal days. */
export const MONTH_WORKING_DAYS = 21;

/** Roubles. A single kopeck is what rounding has left, and no debt. */
export function stillOwed(earned: number, paid: number): number {
  const owed = toHundredths(earned - paid);
  return owed > 0.01 ? owed : 0;
}

/** Reads the accounting system's words too; without a word it is the hour. */
export function parseAccrualType(text: string): AccrualType {
  const type = text.trim().toLowerCase();
  if (/month|месяц/.test(type)) return 'month';
  return /shift|смен/.test(type) ? 'shift' : 'hour';
}
