import { useEffect, useEffectEvent, useRef } from 'react';
import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { type DateRange, getYearRange } from '@/lib/dates/periods';
import type { DateFilter } from '@/lib/filters/dateFilter';

interface ContextCargoOptions {
  /** A number handed in by a link or another section; null for none. */
  number: string | null;
  items: readonly Perevozka[];
  loading: boolean;
  /** Why the list could not be loaded: nothing is known to be missing then. */
  error: string | null;
  period: DateFilter;
  range: DateRange;
  /** Some shipment's card is open. */
  isCardOpen: boolean;
  onFound: (row: Perevozka) => void;
  /** The number is dealt with, found or not. */
  onDone: () => void;
}

interface YearSearch {
  number: string;
  year: number;
  /**
   * The rows in which the number was missing last. Only another answer can tell more: right after the switch to a year the
   * list may not be loading yet.
   */
  missedIn: readonly Perevozka[];
  before: Pick<DateFilter, 'dateFilter' | 'selectedYearForFilter'>;
}

function isYear({ dateFrom, dateTo }: DateRange, year: number): boolean {
  const whole = getYearRange(year);
  return dateFrom === whole.dateFrom && dateTo === whole.dateTo;
}

/**
 * Opens the shipment that was handed in; one that is not in the period is looked for in the current year, then in the one
 * before. The period is then what it was, unless somebody has chosen another one meanwhile.
 */
export function useContextCargo(options: ContextCargoOptions) {
  const { number, items, loading, error, period, range, isCardOpen, onFound, onDone } = options;
  const search = useRef<YearSearch | null>(null);

  const show = ({ dateFilter, selectedYearForFilter }: YearSearch['before']) => {
    period.setSelectedYearForFilter(selectedYearForFilter);
    period.setDateFilter(dateFilter);
  };
  const look = useEffectEvent(() => {
    if (!number) {
      search.current = null;
      return;
    }
    const key = cargoNumberKey(number);
    const row = items.find((item) => cargoNumberKey(item.Number) === key);
    const running = search.current?.number === number ? search.current : null;
    const isReplaced = running !== null && !isYear(range, running.year);
    if (row) {
      onFound(row);
      if (running && !isReplaced) show(running.before);
      onDone();
      return;
    }
    if (loading || running?.missedIn === items) return;
    if (isReplaced) {
      onDone();
      return;
    }
    const currentYear = new Date().getFullYear();
    const hasCurrentYear = isYear(range, currentYear);
    if ((running || hasCurrentYear) && error !== null) return;
    const { dateFilter, selectedYearForFilter } = period;
    const before = running?.before ?? { dateFilter, selectedYearForFilter };
    if (running && !hasCurrentYear) {
      show(before);
      onDone();
      return;
    }
    const year = hasCurrentYear ? currentYear - 1 : currentYear;
    search.current = { number, year, missedIn: items, before };
    show({ dateFilter: 'год', selectedYearForFilter: year });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: the handler reads them
  useEffect(look, [number, items, loading]);

  const giveUp = useEffectEvent(() => {
    if (number && isCardOpen) onDone();
  });
  // Who opens another card meanwhile must not find it replaced.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a number that is handed in later counts
  useEffect(giveUp, [isCardOpen]);
}
