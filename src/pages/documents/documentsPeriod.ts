import { useMemo } from 'react';
import { type DateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { type DateRange, getDateRange, getMonthRange, isIsoDateRange, widenToCargoRange } from '@/lib/dates/periods';
import { useToday } from '@/lib/dates/useToday';

/** The days of a month, 1 for January; null for one that the calendar lacks. */
export function monthRange(year: number, month: number): DateRange | null {
  return Number.isFinite(year) && month >= 1 && month <= 12 ? getMonthRange(year, month) : null;
}

/** The days that every request for documents names. Custom dates in the wrong order stay as they are. */
export function resolveDocumentsDateRange({ dateFilter, ...choice }: DateFilterState): DateRange {
  const month = dateFilter === 'месяц' ? choice.selectedMonthForFilter : null;
  const range = month ? monthRange(month.year, month.month) : resolveDateFilterToRange(dateFilter, choice);
  return range && isIsoDateRange(range) ? range : getDateRange('месяц');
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
