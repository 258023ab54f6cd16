import { MONTH_NAMES } from '@/lib/dates/calendar';

// Months are numbered from 1. What is current is decided by the device's calendar.

/** The years on offer, newest first: those around today, and the chosen one. */
export function dashboardYears(chosen: number): number[] {
  const year = new Date().getFullYear();
  return [...new Set([year + 1, year, year - 1, year - 2, chosen])].sort((one, other) => other - one);
}

export function currentMonth(): { year: number; month: number } {
  const now = new Date();
  return { year: now.getFullYear(), month: now.getMonth() + 1 };
}

export function isCurrentMonth(year: number, month: number): boolean {
  const now = new Date();
  return now.getFullYear() === year && now.getMonth() + 1 === month;
}

/** The months of a year that have begun. */
export function monthsUpToNow(year: number): number[] {
  const now = new Date();
  const ahead = year - now.getFullYear();
  const count = ahead < 0 ? 12 : ahead > 0 ? 0 : now.getMonth() + 1;
  return Array.from({ length: count }, (_, place) => place + 1);
}

export function completedMonths(year: number): number[] {
  return monthsUpToNow(year).filter((month) => !isCurrentMonth(year, month));
}

/** "Январь" */
export const monthName = (month: number): string => MONTH_NAMES[month - 1] ?? '';

/** "Янв"; "Май" and not "мая", as it stands after a day. */
export const monthLabel = (month: number): string => monthName(month).slice(0, 3);
