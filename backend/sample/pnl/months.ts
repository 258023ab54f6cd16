import { yearMonthKey } from '@/lib/dates/periods';

/** Months with an oddity each, by how many months ago they were. */
export const ODD_MONTHS = {
  /** The mainline cost so much that hardly anything was earned. */
  dear: 3,
  /** An older program saved its sales without their weights. */
  withoutWeight: 4,
  withoutRequests: 5,
  withoutAnything: 7,
  /** Asked for alone, its figures per kilogram are refused. */
  unchecked: 9,
} as const;

/** "YYYY-MM" of the month that was so many months before. */
export function monthBefore(month: string, months: number): string {
  const [year = 0, number = 0] = month.split('-').map(Number);
  return monthText(new Date(year, number - 1 - months));
}

export function monthText(day: Date): string {
  return yearMonthKey(day.getFullYear(), day.getMonth() + 1);
}

export function monthsBetween(from: string, to: string): string[] {
  const months = [];
  for (let month = from; month <= to && months.length < 120; month = monthBefore(month, -1)) months.push(month);
  return months;
}

/** 0 for the current one, below 0 for those to come. */
export function monthsAgo(month: string, now: Date): number {
  const [year = 0, number = 0] = month.split('-').map(Number);
  return (now.getFullYear() - year) * 12 + now.getMonth() + 1 - number;
}

/** How much of a month has passed, from 0 to 1. The books begin with the last year. */
export function passedShare(month: string, now: Date): number {
  const ago = monthsAgo(month, now);
  if (ago < 0 || month < `${now.getFullYear() - 1}-01`) return 0;
  return ago > 0 ? 1 : now.getDate() / new Date(now.getFullYear(), now.getMonth() + 1, 0).getDate();
}

/** A day of the month, today at the latest. */
export function dayIn(month: string, day: number, now: Date): string {
  const last = monthsAgo(month, now) === 0 ? now.getDate() : 28;
  return `${month}-${String(Math.min(day, last)).padStart(2, '0')}`;
}
