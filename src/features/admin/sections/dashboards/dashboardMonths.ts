import { MONTH_NAMES } from '@/lib/dates/calendar';
import { currentMonth } from '@/lib/dates/periods';

// Months are numbered from 1. What is current is decided by the device's calendar.

export function isCurrentMonth(year: number, month: number): boolean {
  const now = currentMonth();
  return now.year === year && now.month === month;
}

/** The months of a year that have begun. */
export function monthsUpToNow(year: number): number[] {
  const now = currentMonth();
  const count = year < now.year ? 12 : year > now.year ? 0 : now.month;
  return Array.from({ length: count }, (_, place) => place + 1);
}

export function completedMonths(year: number): number[] {
  return monthsUpToNow(year).filter((month) => !isCurrentMonth(year, month));
}

/** "Январь" */
export const monthName = (month: number): string => MONTH_NAMES[month - 1] ?? '';

/** "Янв"; "Май" and not "мая", as it stands after a day. */
export const monthLabel = (month: number): string => monthName(month).slice(0, 3);
