import { isoDate, MONTH_SHORT, parseDateOnly, twoDigits } from './calendar';

/** Two ISO dates, both days included. */
export interface DateRange {
  dateFrom: string;
  dateTo: string;
}

const DAYS_TO_PAY = 6;

function moved(day: Date, { days = 0, months = 0, years = 0 }): Date {
  return new Date(day.getFullYear() + years, day.getMonth() + months, day.getDate() + days);
}

function rangeOf(from: Date, to: Date): DateRange {
  return { dateFrom: isoDate(from), dateTo: isoDate(to) };
}

function mondayOf(day: Date): Date {
  return moved(day, { days: -((day.getDay() + 6) % 7) });
}

/** The ISO date so far away; a text that is no date stays as it is. */
function movedText(date: string, by: Parameters<typeof moved>[1]): string {
  const day = parseDateOnly(date);
  return day ? isoDate(moved(day, by)) : date;
}

const ISO_DATE = /^\d{4}-\d{2}-\d{2}$/;

export function isIsoDateRange({ dateFrom, dateTo }: DateRange): boolean {
  return [dateFrom, dateTo].every((date) => ISO_DATE.test(date) && parseDateOnly(date) !== null);
}

/**
 * Where the shipments of a period's papers are: a calendar month more on each side, for they may be older or younger. A day
 * that the other month lacks runs over into the next one.
 */
export function widenToCargoRange(range: DateRange): DateRange {
  const { dateFrom, dateTo } = isIsoDateRange(range) ? range : getDateRange('месяц');
  return { dateFrom: movedText(dateFrom, { months: -1 }), dateTo: movedText(dateTo, { months: 1 }) };
}

export function getTodayDate(): string {
  return dayFromToday(0);
}

/** The calendar day in Moscow, wherever this runs. Moscow keeps one time all year. */
export function moscowDay(moment: Date): string {
  return new Date(moment.getTime() + 3 * 3_600_000).toISOString().slice(0, 10);
}

export function moscowToday(): string {
  return moscowDay(new Date());
}

/** 1 is tomorrow, by the device's calendar. */
export function dayFromToday(days: number): string {
  return isoDate(moved(new Date(), { days }));
}

/** "YYYY-MM", the value of a month field. */
export function getCurrentMonthYm(): string {
  return getTodayDate().slice(0, 7);
}

export interface CalendarMonth {
  year: number;
  /** 1 to 12. */
  month: number;
}

export function monthOf(day: Date): CalendarMonth {
  return { year: day.getFullYear(), month: day.getMonth() + 1 };
}

export const currentMonth = (): CalendarMonth => monthOf(new Date());

/** "YYYY-MM"; the first month is 1. */
export function yearMonthKey(year: number, month: number): string {
  return `${year}-${twoDigits(month)}`;
}

export function getSixMonthsAgoDate(): string {
  return isoDate(moved(new Date(), { months: -6 }));
}

export function getCalendarQuarter(day = new Date()): number {
  return Math.floor(day.getMonth() / 3) + 1;
}

export function getMonthRange(year: number, month: number): DateRange {
  return rangeOf(new Date(year, month - 1, 1), new Date(year, month, 0));
}

export function getQuarterRange(year: number, quarter: number): DateRange {
  return rangeOf(new Date(year, quarter * 3 - 3, 1), new Date(year, quarter * 3, 0));
}

export function getYearRange(year: number): DateRange {
  return rangeOf(new Date(year, 0, 1), new Date(year, 12, 0));
}

export function getWeekRange(monday: string): DateRange {
  return { dateFrom: monday, dateTo: movedText(monday, { days: 6 }) };
}

export interface WeekOption {
  monday: string;
  label: string;
}

/** The current week and those before it, newest first. */
export function getWeeksList(count: number): WeekOption[] {
  const current = mondayOf(new Date());
  const shortDay = (day: Date) => `${day.getDate()} ${MONTH_SHORT[day.getMonth()]}`;
  return Array.from({ length: count }, (_, index) => {
    const monday = moved(current, { days: -7 * index });
    const sunday = moved(monday, { days: 6 });
    return { monday: isoDate(monday), label: `${shortDay(monday)} – ${shortDay(sunday)} ${sunday.getFullYear()}` };
  });
}

/** The current month and those before it, newest first. */
export function getMonthsList(count: number): CalendarMonth[] {
  const { year, month } = currentMonth();
  return Array.from({ length: count }, (_, back) => monthOf(new Date(year, month - 1 - back, 1)));
}

/** The current quarter and those before it, newest first. */
export function getQuartersList(count: number): { year: number; quarter: number }[] {
  const now = new Date();
  const quarters = now.getFullYear() * 4 + getCalendarQuarter(now) - 1;
  return Array.from({ length: count }, (_, back) => ({
    year: Math.floor((quarters - back) / 4),
    quarter: ((quarters - back) % 4) + 1,
  }));
}

/** The current year and those before it, newest first. */
export function getYearsList(count: number): number[] {
  const year = new Date().getFullYear();
  return Array.from({ length: count }, (_, index) => year - index);
}

/** This year and those beside it, newest first, and the chosen one wherever it lies. */
export function getYearsAround(chosen: number): number[] {
  const { year } = currentMonth();
  return [...new Set([year + 1, year, year - 1, year - 2, chosen])].sort((one, other) => other - one);
}

/** What a preset means while no month, quarter, year or week is picked for it. */
export function getDateRange(preset: string): DateRange {
  const today = new Date();
  switch (preset) {
    case 'все':
      return rangeOf(moved(today, { months: -6 }), today);
    case 'вчера': {
      const yesterday = moved(today, { days: -1 });
      return rangeOf(yesterday, yesterday);
    }
    case 'неделя':
      return rangeOf(moved(today, { days: -6 }), today);
    case 'месяц':
      return rangeOf(moved(today, { months: -1 }), today);
    case 'квартал':
      return getQuarterRange(today.getFullYear(), getCalendarQuarter(today));
    case 'год':
      return rangeOf(moved(today, { days: -365 }), today);
    default:
      return rangeOf(today, today);
  }
}

/** How far before its first day the period to compare with begins. */
const PERIOD_LENGTHS: Record<string, Parameters<typeof moved>[1]> = {
  сегодня: { days: -1 },
  вчера: { days: -1 },
  неделя: { days: -7 },
  месяц: { months: -1 },
  квартал: { months: -3 },
  год: { years: -1 },
};

/** The period to compare with, which ends the day before this one; null when the preset has none. */
export function getPreviousPeriodRange(preset: string, dateFrom: string, dateTo: string): DateRange | null {
  if (preset === 'период') {
    return { dateFrom: movedText(dateFrom, { years: -1 }), dateTo: movedText(dateTo, { years: -1 }) };
  }
  const length = PERIOD_LENGTHS[preset];
  const from = parseDateOnly(dateFrom);
  return length && from ? rangeOf(moved(from, length), moved(from, { days: -1 })) : null;
}

/** The last day to pay an invoice of this date. */
export function getPayTillDate(invoiceDate: string | null | undefined): string | undefined {
  const day = parseDateOnly(invoiceDate);
  return day ? isoDate(moved(day, { days: DAYS_TO_PAY })) : undefined;
}

export function getPayTillDateColor(payTill: string | null | undefined, paid: boolean): string | undefined {
  if (!payTill) return undefined;
  if (paid) return '#22c55e';
  const today = getTodayDate();
  if (payTill < today) return '#ef4444';
  return payTill === today ? '#eab308' : undefined;
}

/** Moves Saturday and Sunday to Monday; holidays count as working days. */
export function getFirstWorkingDayOnOrAfter(date: string): string {
  return getFirstPaymentWeekdayOnOrAfter(date, [1, 2, 3, 4, 5]);
}

/** The next day that is one of these weekdays, 1 for Monday to 5 for Friday. */
export function getFirstPaymentWeekdayOnOrAfter(date: string, weekdays: readonly number[]): string {
  const day = parseDateOnly(date);
  const allowed = weekdays.filter((weekday) => weekday >= 1 && weekday <= 5);
  if (!day || allowed.length === 0) return date;
  const wait = Math.min(...allowed.map((weekday) => (weekday - day.getDay() + 7) % 7));
  return isoDate(moved(day, { days: wait }));
}
