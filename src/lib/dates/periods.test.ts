/*
 * Pins down the calendar arithmetic of the presets, the comparison periods, the week list and the
 * payment days, then how a stored period is read back. The results hang on the clock and the time
 * zone, so hooks fix the zone and fake `Date`, and a test that needs a certain day sets it with
 * `at` before it calls the code. Ranges are compared as one text, "from..to", which lets the
 * tables hold a whole expectation in a cell.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  DATE_FILTER_STORAGE_KEY,
  type DateFilterState,
  loadDateFilterState,
  normalizeDateFilterState,
  resolveDateFilterToRange,
  saveDateFilterState,
} from './dateFilterState';
import {
  getDateRange,
  getFirstPaymentWeekdayOnOrAfter,
  getFirstWorkingDayOnOrAfter,
  getPayTillDateColor,
  getPreviousPeriodRange,
  getTodayDate,
  getWeeksList,
  isIsoDateRange,
  widenToCargoRange,
} from './periods';

/**
 * The moments carry their own "+03:00", so they name the same instant whatever the zone; the zone
 * decides which local day the code reads from it.
 */
const at = (moment: string) => vi.setSystemTime(new Date(moment));
const range = ({ dateFrom, dateTo }: { dateFrom: string; dateTo: string }) => `${dateFrom}..${dateTo}`;

beforeEach(() => {
  // The code reads local days through `getDate` and the like. At 01:00 in Moscow on 31 March it is
  // still 22:00 on the 30th in UTC, so without a fixed zone the expected days would depend on the
  // machine.
  vi.stubEnv('TZ', 'Europe/Moscow');
  // Timers stay real; `Date` alone stands still.
  vi.useFakeTimers({ toFake: ['Date'] });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllEnvs();
  // Takes away the `window` that the storage test puts in place, so that no later test finds it.
  vi.unstubAllGlobals();
});

test('presets follow the local calendar, also in the first hours of a day', () => {
  at('2026-03-31T01:00:00+03:00');
  expect(getTodayDate()).toBe('2026-03-31');
  const ranges = ['сегодня', 'вчера', 'неделя', 'месяц', 'квартал', 'год', 'все'].map((key) =>
    range(getDateRange(key)),
  );
  // Six months before 31 March would be 31 September, which runs on to 1 October; 365 days before
  // it is 31 March 2025, as no 29 February lies between.
  expect(ranges).toEqual([
    '2026-03-31..2026-03-31',
    '2026-03-30..2026-03-30',
    '2026-03-25..2026-03-31',
    // 31 February runs on into March.
    '2026-03-03..2026-03-31',
    '2026-01-01..2026-03-31',
    '2025-03-31..2026-03-31',
    '2025-10-01..2026-03-31',
  ]);
});

// 31 February becomes 3 March in 2025 but 2 March in the leap year 2024. One broken end discards
// both: the last month, 10 February to 10 March, is widened instead.
test.each([
  ['2025-03-31', '2025-04-30', '2025-03-03..2025-05-30'],
  ['2024-03-31', '2024-12-31', '2024-03-02..2025-01-31'],
  ['сломано', '2025-04-30', '2025-01-10..2025-04-10'],
])('cargo of %s to %s is looked for in %s', (dateFrom, dateTo, expected) => {
  at('2025-03-10T01:30:00+03:00');
  expect(range(widenToCargoRange({ dateFrom, dateTo }))).toBe(expected);
});

// "2025-13-01" has the right shape and fails only because no such day exists, so the pattern alone
// would not do.
test('only whole dates make a range', () => {
  const isRange = (dateTo: string) => isIsoDateRange({ dateFrom: '2025-01-01', dateTo });
  expect(['2025-01-31', '2025-1-31', '31.01.2025', '2025-13-01', ''].filter(isRange)).toEqual(['2025-01-31']);
});

// Except for "период", the result comes from the first day alone: it ends the day before, and its
// length is that of the preset. "период" moves both ends back a year, and 29 February 2023 runs on
// to 1 March.
test.each([
  ['вчера', '2026-03-01', '2026-03-01', '2026-02-28..2026-02-28'],
  ['неделя', '2026-12-14', '2026-12-20', '2026-12-07..2026-12-13'],
  ['месяц', '2026-03-01', '2026-03-31', '2026-02-01..2026-02-28'],
  // The last month, and the last 365 days.
  ['месяц', '2026-12-03', '2027-01-03', '2026-11-03..2026-12-02'],
  ['квартал', '2026-01-01', '2026-03-31', '2025-10-01..2025-12-31'],
  ['год', '2026-01-01', '2026-12-31', '2025-01-01..2025-12-31'],
  ['год', '2026-01-03', '2027-01-03', '2025-01-03..2026-01-02'],
  ['период', '2024-02-29', '2024-03-31', '2023-03-01..2023-03-31'],
  ['все', '2026-01-01', '2026-12-31', null],
  ['месяц', 'нет', 'нет', null],
])('before %s from %s to %s comes %s', (preset, from, to, expected) => {
  const previous = getPreviousPeriodRange(preset, from, to);
  // Keeps null as it is, so that a missing period can stand in the table beside the texts.
  expect(previous && range(previous)).toBe(expected);
});

test('weeks run from Monday and carry the year of their Sunday', () => {
  at('2026-01-05T12:00:00+03:00');
  expect(getWeeksList(2)).toEqual([
    { monday: '2026-01-05', label: '5 янв – 11 янв 2026' },
    { monday: '2025-12-29', label: '29 дек – 4 янв 2026' },
  ]);
});

test('payment days', () => {
  // 19 December 2026 is a Saturday: Tuesday is 3 days off and Thursday 5, and the shorter wait
  // wins.
  expect(getFirstPaymentWeekdayOnOrAfter('2026-12-19', [2, 4])).toBe('2026-12-22');
  // 6 and 7 are no payment weekdays, so nothing is left to wait for and the text comes back in its
  // own form.
  expect(getFirstPaymentWeekdayOnOrAfter('19.12.2026', [6, 7])).toBe('19.12.2026');
  expect(['2026-12-18', '2026-12-20', 'нет'].map(getFirstWorkingDayOnOrAfter)).toEqual([
    '2026-12-18',
    '2026-12-21',
    'нет',
  ]);
  at('2026-12-18T01:00:00+03:00');
  const colours = ['2026-12-17', '2026-12-18', '2026-12-19'].map((date) => getPayTillDateColor(date, false));
  expect(colours).toEqual(['#ef4444', '#eab308', undefined]);
});

test.each<[Partial<DateFilterState>, string]>([
  [{ dateFilter: 'все' }, '2000-01-01..2025-03-10'],
  [{ dateFilter: 'неделя' }, '2025-03-04..2025-03-10'],
  [{ dateFilter: 'неделя', selectedWeekForFilter: '2025-02-24' }, '2025-02-24..2025-03-02'],
  [{ dateFilter: 'месяц' }, '2025-02-10..2025-03-10'],
  [{ dateFilter: 'месяц', selectedMonthForFilter: { year: 2024, month: 2 } }, '2024-02-01..2024-02-29'],
  [{ dateFilter: 'месяц', selectedMonthForFilter: { year: 2024, month: 13 } }, '2025-02-10..2025-03-10'],
  [{ dateFilter: 'квартал', selectedQuarterForFilter: { year: 2024, quarter: 4 } }, '2024-10-01..2024-12-31'],
  [{ dateFilter: 'год', selectedYearForFilter: 2023 }, '2023-01-01..2023-12-31'],
  [{ dateFilter: 'год' }, '2024-03-10..2025-03-10'],
])('the period %j means %s', (chosen, expected) => {
  at('2025-03-10T01:30:00+03:00');
  // Normalizing turns "все" into "неделя", as the stored period below shows, so the choice is laid
  // over the result again; for other presets the spread of `false` adds nothing.
  const state = { ...normalizeDateFilterState(chosen), ...(chosen.dateFilter === 'все' && chosen) };
  expect(range(resolveDateFilterToRange(state.dateFilter, state))).toBe(expected);
});

describe('the stored period', () => {
  // Runs after the outer hook, which has already faked `Date`.
  beforeEach(() => at('2026-12-16T12:00:00+03:00'));

  test.each([
    ['nothing', null, { dateFilter: 'неделя', selectedWeekForFilter: null }],
    ['"все"', { dateFilter: 'все' }, { dateFilter: 'неделя' }],
    [
      'an unknown preset beside valid dates',
      { dateFilter: 'декада', customDateFrom: '2026-01-01', customDateTo: '1 мая' },
      { dateFilter: 'неделя', customDateFrom: '2026-01-01', customDateTo: getTodayDate() },
    ],
    [
      'a picked week',
      { dateFilter: 'неделя', selectedWeekForFilter: '2026-12-14' },
      { selectedWeekForFilter: '2026-12-14' },
    ],
    // The last month, quarter or 365 days, as before the reload.
    ['a month that was not picked', { dateFilter: 'месяц' }, { selectedMonthForFilter: null }],
    [
      'a quarter that does not exist',
      { dateFilter: 'квартал', selectedQuarterForFilter: { year: 2025, quarter: 5 } },
      { selectedQuarterForFilter: null },
    ],
    ['a year as text', { dateFilter: 'год', selectedYearForFilter: '2024' }, { selectedYearForFilter: null }],
  ])('%s', (_name, stored, expected) => {
    // Compares just the fields that the row names.
    expect(normalizeDateFilterState(stored)).toMatchObject(expected);
  });

  test('comes from the old key once, and from broken storage as the default', () => {
    const store = new Map([['quarn.dashboard.dateFilterState', '{"dateFilter":"год","selectedYearForFilter":2025}']]);
    const localStorage = {
      getItem: (key: string) => store.get(key) ?? null,
      setItem: (key: string, text: string) => store.set(key, text),
    };
    vi.stubGlobal('window', { localStorage });
    const state = loadDateFilterState();
    expect(state).toMatchObject({ dateFilter: 'год', selectedYearForFilter: 2025 });
    // The first load has also written what it found under the new key.
    expect(JSON.parse(store.get(DATE_FILTER_STORAGE_KEY) ?? '')).toEqual(state);

    saveDateFilterState({ ...state, dateFilter: 'вчера' });
    // The old key still holds "год", so this shows that the new key goes first.
    expect(loadDateFilterState().dateFilter).toBe('вчера');
    expect(loadDateFilterState('other').dateFilter).toBe('неделя');
    // JSON cut off in the middle gives the default instead of an exception.
    store.set(DATE_FILTER_STORAGE_KEY, '{"dateFilter":');
    expect(loadDateFilterState().dateFilter).toBe('неделя');
  });
});
