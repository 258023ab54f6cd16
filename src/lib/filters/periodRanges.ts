import { useMemo } from 'react';
import { type DateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { type DateRange, getDateRange, getPreviousPeriodRange, isIsoDateRange } from '@/lib/dates/periods';
import { useToday } from '@/lib/dates/useToday';
import { useListContext } from '@/lib/shell/listContext';

export interface DateFilterRanges {
  /** The period to ask the back end for. */
  apiDateRange: DateRange;
  /** The period to compare it with. */
  prevRange: DateRange | null;
}

/** Both ranges stay the same objects until their days change. Periods that hang on today move on with it. */
export function useDateFilterRanges(period: DateFilterState): DateFilterRanges {
  useToday();
  const { useServiceRequest } = useListContext();
  const { dateFilter } = period;
  // The lists of all companies are asked for anew each minute: for staff "все" is half a year.
  const isHalfYear = useServiceRequest && dateFilter === 'все';
  const range = isHalfYear ? getDateRange('все') : resolveDateFilterToRange(dateFilter, period);
  // A date may have been emptied. That the end comes before the start is the person's own business.
  const { dateFrom, dateTo } = isIsoDateRange(range) ? range : getDateRange('месяц');
  return useMemo(
    () => ({
      apiDateRange: { dateFrom, dateTo },
      prevRange: getPreviousPeriodRange(dateFilter, dateFrom, dateTo),
    }),
    [dateFilter, dateFrom, dateTo],
  );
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
