import { createContext, type ReactNode, useCallback, useContext, useEffect, useMemo, useState } from 'react';
import { useWindowEvent } from '@/lib/browser/events';
import { readStored } from '@/lib/browser/storage';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import {
  DATE_FILTER_STORAGE_KEY,
  type DateFilterState,
  FIRST_DAY,
  loadDateFilterState,
  saveDateFilterState,
} from '@/lib/dates/dateFilterState';
import { dayAndMonth } from '@/lib/dates/format';
import { type DateRange, getWeekRange } from '@/lib/dates/periods';
import { upperFirst } from '@/lib/format/names';
import { DATE_FILTER_SYNC_EVENT } from './events';

export interface DateFilterSetters {
  setDateFilter: (value: DateFilterState['dateFilter']) => void;
  setCustomDateFrom: (value: string) => void;
  setCustomDateTo: (value: string) => void;
  setSelectedMonthForFilter: (value: DateFilterState['selectedMonthForFilter']) => void;
  setSelectedQuarterForFilter: (value: DateFilterState['selectedQuarterForFilter']) => void;
  setSelectedYearForFilter: (value: DateFilterState['selectedYearForFilter']) => void;
  setSelectedWeekForFilter: (value: DateFilterState['selectedWeekForFilter']) => void;
}

/** A period with the means to change it. */
export type DateFilter = DateFilterState & DateFilterSetters;

/** For short cuts, which mean the last month and not a certain one that was chosen before. */
export function showPeriod(period: DateFilterSetters, preset: DateFilterState['dateFilter']): void {
  if (preset === 'месяц') period.setSelectedMonthForFilter(null);
  period.setDateFilter(preset);
}

export interface StoredDateFilter extends DateFilterState, DateFilterSetters {
  storageKey: string;
  reloadFromStorage: () => void;
}

/** A period kept under the key: `active` writes what is chosen here, `follows` takes over what others have written. */
function usePeriod(storageKey: string, { active, follows }: { active: boolean; follows: boolean }): StoredDateFilter {
  const [{ state, chosenHere }, setPeriod] = useState(() => ({
    state: loadDateFilterState(storageKey),
    chosenHere: false,
  }));

  useEffect(() => {
    // Reading turns "все" into a week. Written back, that would change it in the tab it comes from.
    if (active && chosenHere) saveDateFilterState(state, storageKey);
  }, [active, chosenHere, state, storageKey]);

  const reloadFromStorage = useCallback(() => {
    const text = readStored(storageKey);
    const stored = loadDateFilterState(storageKey);
    setPeriod((old) => {
      const own = JSON.stringify(old.state);
      // What this tab has stored is what it shows: read anew, "все" would turn into a week under a refresh. An equal state
      // stays the same object, so that nothing below draws again.
      return text === own || JSON.stringify(stored) === own ? old : { state: stored, chosenHere: false };
    });
  }, [storageKey]);

  useWindowEvent(DATE_FILTER_SYNC_EVENT, () => {
    if (follows) reloadFromStorage();
  });
  useWindowEvent('storage', (event) => {
    if (follows && event instanceof StorageEvent && event.key === storageKey) reloadFromStorage();
  });

  const setters = useMemo((): DateFilterSetters => {
    const set =
      <Field extends keyof DateFilterState>(field: Field) =>
      (value: DateFilterState[Field]) =>
        setPeriod((old) =>
          old.state[field] === value ? old : { state: { ...old.state, [field]: value }, chosenHere: true },
        );
    return {
      setDateFilter: set('dateFilter'),
      setCustomDateFrom: set('customDateFrom'),
      setCustomDateTo: set('customDateTo'),
      setSelectedMonthForFilter: set('selectedMonthForFilter'),
      setSelectedQuarterForFilter: set('selectedQuarterForFilter'),
      setSelectedYearForFilter: set('selectedYearForFilter'),
      setSelectedWeekForFilter: set('selectedWeekForFilter'),
    };
  }, []);

  return useMemo(
    () => ({ storageKey, ...state, ...setters, reloadFromStorage }),
    [storageKey, state, setters, reloadFromStorage],
  );
}

/** A period that follows its stored copy: other tabs and the reset button change it too. */
export function useDateFilterState(storageKey: string): StoredDateFilter {
  return usePeriod(storageKey, { active: true, follows: true });
}

const DateFilterContext = createContext<StoredDateFilter | null>(null);

interface DateFilterProviderProps {
  storageKey?: string;
  children: ReactNode;
}

/** One shared period for every screen below it. */
export function DateFilterProvider({ storageKey = DATE_FILTER_STORAGE_KEY, children }: DateFilterProviderProps) {
  return <DateFilterContext value={useDateFilterState(storageKey)}>{children}</DateFilterContext>;
}

export function useDateFilterContext(): StoredDateFilter | null {
  return useContext(DateFilterContext);
}

/** The shared period, or the screen's own one when it asks for another key or has no provider above it. */
export function useDateFilter({ storageKey = DATE_FILTER_STORAGE_KEY }: { storageKey?: string } = {}): DateFilter {
  const shared = useDateFilterContext();
  const usesShared = shared?.storageKey === storageKey;
  const own = usePeriod(storageKey, { active: !usesShared, follows: false });
  return usesShared ? shared : own;
}

type LabelledPeriod = Omit<DateFilterState, 'customDateFrom' | 'customDateTo'> & { apiDateRange: DateRange };

/** The chosen period as its button shows it: "Март 2026", "14.12 – 20.12". */
export function formatDateFilterLabel(period: LabelledPeriod): string {
  const { dateFilter, selectedMonthForFilter: month, selectedQuarterForFilter: quarter } = period;
  if (dateFilter === 'месяц' && month) return `${MONTH_NAMES[month.month - 1]} ${month.year}`;
  if (dateFilter === 'квартал' && quarter) return `${quarter.quarter} кв. ${quarter.year}`;
  if (dateFilter === 'год' && period.selectedYearForFilter) return String(period.selectedYearForFilter);
  if (dateFilter === 'неделя') {
    const week = period.selectedWeekForFilter ? getWeekRange(period.selectedWeekForFilter) : period.apiDateRange;
    return `${dayAndMonth(week.dateFrom)} – ${dayAndMonth(week.dateTo)}`;
  }
  if (dateFilter === 'все' && period.apiDateRange.dateFrom !== FIRST_DAY) return 'Полгода';
  return upperFirst(dateFilter);
}
