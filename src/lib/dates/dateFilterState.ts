import { readStored, readStoredJson, writeStored } from '@/lib/browser/storage';
import { isRecord } from '@/lib/wire/record';
import {
  type DateRange,
  getDateRange,
  getMonthRange,
  getQuarterRange,
  getSixMonthsAgoDate,
  getTodayDate,
  getWeekRange,
  getYearRange,
} from './periods';

export const DATE_FILTER_STORAGE_KEY = 'quarn.dateFilterState';
const LEGACY_DATE_FILTER_STORAGE_KEY = 'quarn.dashboard.dateFilterState';

export const DATE_FILTER_KEYS = ['все', 'сегодня', 'вчера', 'неделя', 'месяц', 'квартал', 'год', 'период'] as const;
export type DateFilterKey = (typeof DATE_FILTER_KEYS)[number];

/** The chosen period. Of the four selections only the one that belongs to `dateFilter` counts; the others are kept. */
export interface DateFilterState {
  dateFilter: DateFilterKey;
  customDateFrom: string;
  customDateTo: string;
  /** `month` from 1 to 12. */
  selectedMonthForFilter: { year: number; month: number } | null;
  selectedQuarterForFilter: { year: number; quarter: number } | null;
  selectedYearForFilter: number | null;
  /** ISO date of a Monday. */
  selectedWeekForFilter: string | null;
}

/** The custom dates of a first visit, taken once when the page loads. */
export const DEFAULT_DATE_FROM = getSixMonthsAgoDate();
export const DEFAULT_DATE_TO = getTodayDate();

const ISO_DATE_PATTERN = /^\d{4}-\d{2}-\d{2}$/;

/** Before the first shipment and the first document of the company. */
export const FIRST_DAY = '2000-01-01';

/** The days that a preset stands for, with its selection when it has one. */
export function resolveDateFilterToRange(preset: DateFilterKey, state: Omit<DateFilterState, 'dateFilter'>): DateRange {
  const { selectedMonthForFilter: month, selectedQuarterForFilter: quarter } = state;
  const { selectedYearForFilter: year, selectedWeekForFilter: week } = state;
  if (preset === 'все') return { dateFrom: FIRST_DAY, dateTo: getTodayDate() };
  if (preset === 'период') return { dateFrom: state.customDateFrom, dateTo: state.customDateTo };
  if (preset === 'месяц' && month) return getMonthRange(month.year, month.month);
  if (preset === 'квартал' && quarter) return getQuarterRange(quarter.year, quarter.quarter);
  if (preset === 'год' && year) return getYearRange(year);
  if (preset === 'неделя' && week) return getWeekRange(week);
  return getDateRange(preset);
}

const isNumber = (value: unknown): value is number => Number.isFinite(value);
const isIsoDate = (value: unknown): value is string => typeof value === 'string' && ISO_DATE_PATTERN.test(value);

/** A valid state from whatever was stored. "Все" becomes the last seven days on purpose: it is asked for again when it is wanted. */
export function normalizeDateFilterState(value: unknown): DateFilterState {
  const stored = isRecord(value) ? value : {};
  const known = DATE_FILTER_KEYS.find((key) => key === stored.dateFilter) ?? 'неделя';
  const dateFilter = known === 'все' ? 'неделя' : known;
  const month = isRecord(stored.selectedMonthForFilter) ? stored.selectedMonthForFilter : {};
  const quarter = isRecord(stored.selectedQuarterForFilter) ? stored.selectedQuarterForFilter : {};
  const year = stored.selectedYearForFilter;
  const week = stored.selectedWeekForFilter;
  return {
    dateFilter,
    customDateFrom: isIsoDate(stored.customDateFrom) ? stored.customDateFrom : DEFAULT_DATE_FROM,
    customDateTo: isIsoDate(stored.customDateTo) ? stored.customDateTo : DEFAULT_DATE_TO,
    selectedMonthForFilter:
      isNumber(month.year) && isNumber(month.month) && month.month >= 1 && month.month <= 12
        ? { year: month.year, month: month.month }
        : null,
    selectedQuarterForFilter:
      isNumber(quarter.year) && isNumber(quarter.quarter) && [1, 2, 3, 4].includes(quarter.quarter)
        ? { year: quarter.year, quarter: quarter.quarter }
        : null,
    selectedYearForFilter: isNumber(year) ? year : null,
    selectedWeekForFilter: isIsoDate(week) ? week : null,
  };
}

export function loadDateFilterState(storageKey = DATE_FILTER_STORAGE_KEY): DateFilterState {
  if (storageKey === DATE_FILTER_STORAGE_KEY && readStored(storageKey) === null) {
    const legacy = readStoredJson(LEGACY_DATE_FILTER_STORAGE_KEY);
    const state = normalizeDateFilterState(legacy);
    if (isRecord(legacy) && legacy.dateFilter) saveDateFilterState(state);
    return state;
  }
  return normalizeDateFilterState(readStoredJson(storageKey));
}

/** Stores the seven fields alone, in a fixed order, so that an unchanged state is an unchanged text. */
export function saveDateFilterState(state: DateFilterState, storageKey = DATE_FILTER_STORAGE_KEY): void {
  const { dateFilter, customDateFrom, customDateTo, selectedMonthForFilter } = state;
  const { selectedQuarterForFilter, selectedYearForFilter, selectedWeekForFilter } = state;
  const stored: DateFilterState = {
    dateFilter,
    customDateFrom,
    customDateTo,
    selectedMonthForFilter,
    selectedQuarterForFilter,
    selectedYearForFilter,
    selectedWeekForFilter,
  };
  writeStored(storageKey, JSON.stringify(stored));
}

/** What "reset all filters" leaves: today. */
export function getResetDateFilterState(): DateFilterState {
  const today = getTodayDate();
  return normalizeDateFilterState({ dateFilter: 'сегодня', customDateFrom: today, customDateTo: today });
}
