/*
 * Checks which first and last day each choice of period gives, with the clock held at 10 March
 * 2025. Each case lays a few fields over a state in which nothing is chosen, so it shows just what
 * those fields change.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { DateFilterState } from '@/lib/dates/dateFilterState';
import { monthRange, resolveDocumentsDateRange } from './documentsPeriod';

beforeEach(() => {
  // At 01:30 local time the UTC date is still 9 March in zones two or more hours ahead, so days
  // taken from UTC would show up there. Only `Date` is faked; timers run on.
  vi.useFakeTimers({ now: new Date('2025-03-10T01:30:00'), toFake: ['Date'] });
  // Vitest runs the returned function after each test.
  return () => vi.useRealTimers();
});

const NOTHING_CHOSEN: DateFilterState = {
  dateFilter: 'все',
  customDateFrom: '2024-12-31',
  customDateTo: '2024-12-01',
  selectedMonthForFilter: null,
  selectedQuarterForFilter: null,
  selectedYearForFilter: null,
  selectedWeekForFilter: null,
};

// Without a chosen week, the range is seven days counting today, 4 to 10 March. Month 13 is
// ignored, and the month up to today applies.
test.each<[Partial<DateFilterState>, string, string]>([
  [{ dateFilter: 'все' }, '2000-01-01', '2025-03-10'],
  [{ dateFilter: 'вчера' }, '2025-03-09', '2025-03-09'],
  [{ dateFilter: 'неделя' }, '2025-03-04', '2025-03-10'],
  [{ dateFilter: 'неделя', selectedWeekForFilter: '2025-02-24' }, '2025-02-24', '2025-03-02'],
  [{ dateFilter: 'месяц' }, '2025-02-10', '2025-03-10'],
  [{ dateFilter: 'месяц', selectedMonthForFilter: { year: 2024, month: 2 } }, '2024-02-01', '2024-02-29'],
  [{ dateFilter: 'месяц', selectedMonthForFilter: { year: 2024, month: 13 } }, '2025-02-10', '2025-03-10'],
  [{ dateFilter: 'квартал', selectedQuarterForFilter: { year: 2024, quarter: 4 } }, '2024-10-01', '2024-12-31'],
  [{ dateFilter: 'год', selectedYearForFilter: 2023 }, '2023-01-01', '2023-12-31'],
  [{ dateFilter: 'год' }, '2024-03-10', '2025-03-10'],
  // The order of the custom dates is the person's own business, a date that is none is not.
  [{ dateFilter: 'период' }, '2024-12-31', '2024-12-01'],
  [{ dateFilter: 'период', customDateTo: '' }, '2025-02-10', '2025-03-10'],
])('the period %j asks for %s to %s', (state, dateFrom, dateTo) => {
  expect(resolveDocumentsDateRange({ ...NOTHING_CHOSEN, ...state })).toEqual({ dateFrom, dateTo });
});

test('a month that the calendar lacks is none', () => {
  // Months count from 1, so 0 is outside the calendar.
  expect([monthRange(2025, 0), monthRange(Number.NaN, 1)]).toEqual([null, null]);
});
