import { parseDateOnly } from '@/lib/dates/calendar';
import { asText } from './record';
import { rememberTexts } from './remember';

const ISO_DATE = /^(\d{4}-\d{2}-\d{2})(?:[T ](\d{2}:\d{2}.*))?$/;
const CLOCK_TIME = /\s(\d{1,2}):(\d{2})(?::(\d{2}))?/;
/** The accounting system writes its empty dates as the first of January of 1, 1900 or 1901. */
export const FIRST_DAY_MS = new Date(1902, 0, 1).getTime();

const readDay = rememberTexts((text) => parseDateOnly(text)?.getTime() ?? null);

/** Local midnight of the day in a text. Times of day would fill the memory with the same day over and over. */
function dayOf(text: string): number | null {
  const timeMark = text.indexOf('T');
  return readDay(timeMark < 0 ? text : text.slice(0, timeMark));
}

/**
 * Reads a moment in milliseconds: a bare ISO date is midnight in UTC, an ISO date-time without a zone is local time,
 * and "dd.mm.yyyy", with or without a time, is local too. Null when it is none of these.
 */
export function readInstantMs(value: unknown): number | null {
  if (typeof value === 'number') return Number.isFinite(value) ? value : null;
  if (typeof value !== 'string') return null;
  const text = value.trim();
  const day = dayOf(text);
  // Most dates of the accounting system are midnights: no need to take 20,000 of them apart.
  if (day === null || text.endsWith('T00:00:00')) return day;
  const [iso, date, time] = ISO_DATE.exec(text) ?? [];
  if (iso) {
    const ms = Date.parse(time ? `${date}T${time}` : iso);
    if (!Number.isNaN(ms)) return ms;
  }
  const [, hours, minutes, seconds] = CLOCK_TIME.exec(text) ?? [];
  return new Date(day).setHours(Number(hours ?? 0), Number(minutes ?? 0), Number(seconds ?? 0));
}

/** The calendar day in milliseconds, at local midnight; null for no date and for an empty one. */
export function readDayMs(value: unknown): number | null {
  const day = dayOf(asText(value));
  return day !== null && day >= FIRST_DAY_MS ? day : null;
}
