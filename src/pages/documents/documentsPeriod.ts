import { useMemo } from 'react';
import { isoDate, parseDateOnly } from '@/lib/dates/calendar';
import { type DateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { type DateRange, getDateRange, getMonthRange, getTodayDate } from '@/lib/dates/periods';
import { useToday } from '@/lib/dates/useToday';

/** Before the first document of the company. */
const FIRST_DAY = '2000-01-01';
const ISO_DATE = /^\d{4}-\d{2}-\d{2}$/;

export function isIsoDateRange({ dateFrom, dateTo }: DateRange): boolean {
  return [dateFrom, dateTo].every((date) => ISO_DATE.test(date) && parseDateOnly(date) !== null);
}

/** The days of a month, 1 for January; null for one that the calendar lacks. */
export function monthRange(year: number, month: number): DateRange | null {
  return Number.isFinite(year) && month >= 1 && month <= 12 ? getMonthRange(year, month) : null;
}

/** The days that every request for documents names. Custom dates in the wrong order stay as they are. */
export function resolveDocumentsDateRange({ dateFilter, ...choice }: DateFilterState): DateRange {
  if (dateFilter === 'все') return { dateFrom: FIRST_DAY, dateTo: getTodayDate() };
  const month = dateFilter === 'месяц' ? choice.selectedMonthForFilter : null;
  const range = month ? monthRange(month.year, month.month) : resolveDateFilterToRange(dateFilter, choice);
  return range && isIsoDateRange(range) ? range : getDateRange('месяц');
}

/**
 * A calendar month more on each side: a shipment may be older or younger than its papers. A day that the other month
 * lacks runs over into the next one.
 */
export function widenToCargoRange(range: DateRange): DateRange {
  const { dateFrom, dateTo } = isIsoDateRange(range) ? range : getDateRange('месяц');
  return { dateFrom: movedByMonths(dateFrom, -1), dateTo: movedByMonths(dateTo, 1) };
}

function movedByMonths(date: string, months: number): string {
  const day = parseDateOnly(date);
  return day ? isoDate(new Date(day.getFullYear(), day.getMonth() + months, day.getDate())) : date;
}

/** Both ranges stay the same objects until their days change. Periods that hang on today move on with it. */
export function useDocumentsDateRanges(period: DateFilterState) {
  useToday();
  const { dateFrom, dateTo } = resolveDocumentsDateRange(period);
  return useMemo(() => {
    const apiDateRange: DateRange = { dateFrom, dateTo };
    return { apiDateRange, perevozkiDateRange: widenToCargoRange(apiDateRange) };
  }, [dateFrom, dateTo]);
}
