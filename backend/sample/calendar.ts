import { DAY_MS, isoDate, twoDigits } from '@/lib/dates/calendar';

/** As the accounting system writes an instant: local time without a zone. */
export function timeText(date: Date): string {
  return `${isoDate(date)}T${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}:${twoDigits(date.getSeconds())}`;
}

/** A plain date of the accounting system is a date-time at midnight. */
export function midnightText(date: Date): string {
  return `${isoDate(date)}T00:00:00`;
}

/** "DD.MM.YYYY" */
export function russianDay(date: Date): string {
  return `${twoDigits(date.getDate())}.${twoDigits(date.getMonth() + 1)}.${date.getFullYear()}`;
}

/** The calendar day `days` later (earlier when negative), at the given local time. */
export function shiftDay(date: Date, days: number, hours = 0, minutes = 0): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days, hours, minutes);
}

/** Counts calendar days, whatever the time zone. */
export function dayNumber(date: Date): number {
  return Date.UTC(date.getFullYear(), date.getMonth(), date.getDate()) / DAY_MS;
}
