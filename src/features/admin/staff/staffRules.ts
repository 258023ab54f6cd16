import { readPlainNumber, readStrictAmount } from '@/lib/wire/numbers';
import { type AccrualType, MONTH_WORKING_DAYS, parseAccrualType } from './accrualRules';

const HOURS_OF_A_DAY = 8;

/** What one worked day costs; `type` as it is stored. */
export function shiftCostForRate(rate: number, type: string): number {
  return parseAccrualType(type) === 'month' ? rate / MONTH_WORKING_DAYS : rate;
}

/** What a full month at this rate comes to, in roubles; the rate as it was typed. */
export function estimateMonthlyAccrual(rateText: string, type: AccrualType): number {
  const rate = readStrictAmount(rateText) ?? 0;
  if (type === 'month') return rate;
  return rate * MONTH_WORKING_DAYS * (type === 'shift' ? 1 : HOURS_OF_A_DAY);
}

/** "7:30", "7,5" and "7.5" are the same; null for anything else. */
export function readHours(text: string): number | null {
  const clock = /^(\d{1,2}):([0-5]\d)$/.exec(text.trim());
  return clock ? Number(clock[1]) + Number(clock[2]) / 60 : readPlainNumber(text);
}

/** The hours of a timesheet cell, which may hold a code. */
export const parseTimesheetHoursText = (text: string): number => readHours(text) ?? 0;
