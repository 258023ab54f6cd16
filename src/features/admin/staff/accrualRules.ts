/** What an employee's rate is paid for. */
export type AccrualType = 'hour' | 'shift' | 'month';

/** A monthly rate is earned in this many equal days. */
export const MONTH_WORKING_DAYS = 21;

/** Reads the accounting system's words too; without a word it is the hour. */
export function parseAccrualType(text: string): AccrualType {
  const type = text.trim().toLowerCase();
  if (/month|месяц/.test(type)) return 'month';
  return /shift|смен/.test(type) ? 'shift' : 'hour';
}
