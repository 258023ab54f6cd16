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

/** Opens the shipment that was handed in; one that is not in the period is looked for in the whole current year, once. */
export function useContextCargo(options: ContextCargoOptions) {
  const { number, items, loading, error, period, range, isCardOpen, onFound, onDone } = options;
  // The rows in which the number was missing. Only another answer can tell more: right after the switch to the year
  // the list may not be loading yet.
  const missedIn = useRef<{ number: string; items: readonly Perevozka[] } | null>(null);

  const look = useEffectEvent(() => {
    if (!number) {
      missedIn.current = null;
      return;
    }
    const key = cargoNumberKey(number);
    const row = items.find((item) => cargoNumberKey(item.Number) === key);
    if (row) {
      onFound(row);
      onDone();
      return;
    }
    const missed = missedIn.current?.number === number ? missedIn.current : null;
    if (loading || missed?.items === items) return;
    const year = new Date().getFullYear();
    if (missed || (range.dateFrom === getYearRange(year).dateFrom && range.dateTo === getYearRange(year).dateTo)) {
      if (error === null) onDone();
      return;
    }
    missedIn.current = { number, items };
    period.setSelectedYearForFilter(year);
    period.setDateFilter('год');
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
