import { readInstantMs } from '@/lib/wire/instants';
import { asText } from '@/lib/wire/record';
import { FIXED_HOLIDAYS, isoDate, parseDateOnly, twoDigits } from './calendar';

const WEEKDAY_SHORT = ['вс', 'пн', 'вт', 'ср', 'чт', 'пт', 'сб'];

type DateText = string | null | undefined;

export interface DateInfo {
  /** "21.12.2026", or the text itself when it is no date. */
  text: string;
  dayShort: string;
  isWeekend: boolean;
  isHoliday: boolean;
}

export function getDateInfo(text: DateText): DateInfo {
  const day = parseDateOnly(text);
  if (!day) return { text: text?.trim() ? text : '-', dayShort: '', isWeekend: false, isHoliday: false };
  const [year, month, dayOfMonth] = isoDate(day).split('-');
  return {
    text: `${dayOfMonth}.${month}.${year}`,
    dayShort: WEEKDAY_SHORT[day.getDay()] ?? '',
    isWeekend: day.getDay() === 0 || day.getDay() === 6,
    isHoliday: FIXED_HOLIDAYS.has(`${month}-${dayOfMonth}`),
  };
}

/** "пн, 21.12.2026"; "—" for nothing; a text that is no date as it came. */
export function formatDisplayDate(text: DateText): string {
  if (!text?.trim()) return '—';
  const info = getDateInfo(text);
  return info.dayShort ? `${info.dayShort}, ${info.text}` : text.trim();
}

/** "21.12" of an ISO date. */
export const dayAndMonth = (date: string): string => date.split('-').slice(1).reverse().join('.');

export function formatDisplayDateFromDate(moment: Date | null | undefined): string {
  return moment && !Number.isNaN(moment.getTime()) ? formatDisplayDate(isoDate(moment)) : '—';
}

/** Like `formatDisplayDate`, with a hyphen for nothing. */
export function formatDate(text: DateText): string {
  return text?.trim() ? formatDisplayDate(text) : '-';
}

/** The moment a value names; null without a time of day: midnight in UTC would show as an invented "03:00". */
function momentOf(value: string | number | null | undefined): Date | null {
  if (typeof value === 'string' && !/\d:\d{2}/.test(value)) return null;
  const ms = readInstantMs(value);
  return ms === null ? null : new Date(ms);
}

/** The local day of a moment, as an ISO date; a date without a time of day as it came. */
export function localDay(text: string): string {
  const moment = momentOf(text);
  return moment ? isoDate(moment) : text;
}

const clockTime = (moment: Date, plus: boolean): string =>
  `${plus ? '+' : ''}${twoDigits(moment.getHours())}:${twoDigits(moment.getMinutes())}`;

/** "пн, 21.12.2026, 14:05"; with `plus` "+14:05". Day and time are both the local ones of the moment. */
export function formatDateTime(text: DateText, plus = false): string {
  if (!text?.trim()) return '-';
  const moment = momentOf(text);
  if (moment) return `${formatDisplayDateFromDate(moment)}, ${clockTime(moment, plus)}`;
  return parseDateOnly(text) ? formatDisplayDate(text) : text;
}

/** "18.03.2026, 09:05", for tables and logs; without the time when the value has none; "—" when it is no date. */
export function formatShortDateTime(value: unknown, { seconds = false } = {}): string {
  const date = typeof value === 'number' ? value : dateOrNone(value);
  const moment = momentOf(date);
  const day = getDateInfo(moment ? isoDate(moment) : String(date));
  if (!moment) return day.dayShort ? day.text : '—';
  return `${day.text}, ${clockTime(moment, false)}${seconds ? `:${twoDigits(moment.getSeconds())}` : ''}`;
}

/** The date as it was written; "" for the accounting system's empty dates, which lie in 1901 or before. */
export function dateOrNone(value: unknown): string {
  const text = asText(value);
  const day = parseDateOnly(text);
  return day && day.getFullYear() <= 1901 ? '' : text;
}

export function formatTimelineDate(text: DateText): string {
  return formatDisplayDate(text);
}

export function formatTimelineTime(value: string | number | null | undefined, plus = false): string {
  const moment = momentOf(value);
  return moment ? clockTime(moment, plus) : '—';
}

/** Whether an ISO date or date-time lies within the two days, both included. */
export function isDateInRange(date: DateText, dateFrom: string, dateTo: string): boolean {
  const day = date?.split('T', 1)[0];
  return !!day && day >= dateFrom && day <= dateTo;
}
