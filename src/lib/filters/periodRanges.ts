import { useMemo } from 'react';
import { type DateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { type DateRange, getPreviousPeriodRange } from '@/lib/dates/periods';

export interface DateFilterRanges {
  /** The period to ask the back end for. */
  apiDateRange: DateRange;
  /** The period to compare it with. */
  prevRange: DateRange | null;
}

/** Both ranges stay the same objects until a field of the period changes. */
export function useDateFilterRanges(period: DateFilterState): DateFilterRanges {
  const { dateFilter, customDateFrom, customDateTo, selectedMonthForFilter } = period;
  const { selectedQuarterForFilter, selectedYearForFilter, selectedWeekForFilter } = period;
  return useMemo(() => {
    const apiDateRange = resolveDateFilterToRange(dateFilter, {
      customDateFrom,
      customDateTo,
      selectedMonthForFilter,
      selectedQuarterForFilter,
      selectedYearForFilter,
      selectedWeekForFilter,
    });
    return { apiDateRange, prevRange: getPreviousPeriodRange(dateFilter, apiDateRange.dateFrom, apiDateRange.dateTo) };
  }, [
    dateFilter,
    customDateFrom,
    customDateTo,
    selectedMonthForFilter,
    selectedQuarterForFilter,
    selectedYearForFilter,
    selectedWeekForFilter,
  ]);
}

/** How a figure changed against the period before. */
export interface Dynamics {
  /** A whole number. */
  percent: number;
  /** The difference in the figure's own unit. */
  delta: number;
}

export function computeDynamics(current: number, previous: number, enabled: boolean): Dynamics | undefined {
  if (!enabled) return undefined;
  const delta = current - previous;
  if (previous === 0) return current > 0 ? { percent: 100, delta } : undefined;
  return { percent: Math.round((delta / previous) * 100), delta };
}
