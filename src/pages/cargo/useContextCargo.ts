import { useEffect, useEffectEvent, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { cargoNumberKey, formatCargoNumber } from '@/lib/cargo/cargoNumber';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { getYearRange, getYearsList } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { fetchCargoListForAccounts } from '@/lib/lists/cargoLists';
import type { CargoSource } from './useCargoPerevozki';

interface ContextCargoOptions {
  /** A number handed in by a link or another section; null for none. */
  number: string | null;
  source: CargoSource;
  /** The shipments of the period. */
  items: readonly Perevozka[];
  loading: boolean;
  /** Some shipment's card is open. */
  isCardOpen: boolean;
  onFound: (row: Perevozka) => void;
  /** The number is dealt with, found or not. */
  onDone: () => void;
}

/**
 * Opens the shipment that was handed in. One that is not in the period is looked for beside the list: the period belongs to
 * all sections and stays, whatever becomes of the search.
 */
export function useContextCargo(options: ContextCargoOptions) {
  const { number, source, items, loading, isCardOpen, onFound, onDone } = options;
  const [error, setError] = useState<string | null>(null);
  const [round, setRound] = useState(0);

  useAsyncEffect(
    async (isCurrent) => {
      setError(null);
      if (!number || loading) return;
      try {
        const row = findCargo(items, number) ?? (await findInYears(number, source));
        if (!isCurrent()) return;
        if (row) onFound(row);
        onDone();
      } catch (failure) {
        if (isCurrent()) setError(`Перевозка ${formatCargoNumber(number)} не открыта. ${failureText(failure)}`);
      }
    },
    [number, loading, round],
  );

  const giveUp = useEffectEvent(() => {
    if (number && isCardOpen) onDone();
  });
  // Who opens another card meanwhile must not find it replaced.
  // biome-ignore lint/correctness/useExhaustiveDependencies: a number that is handed in later counts
  useEffect(giveUp, [isCardOpen]);

  return {
    isLooking: number !== null && !loading && error === null,
    error,
    reload: () => setRound((count) => count + 1),
  };
}

function findCargo(rows: readonly Perevozka[], number: string): Perevozka | undefined {
  const key = cargoNumberKey(number);
  return rows.find((row) => cargoNumberKey(row.Number) === key);
}

/** In the current year, then in the one before. */
async function findInYears(number: string, source: CargoSource): Promise<Perevozka | undefined> {
  for (const year of getYearsList(2)) {
    const row = findCargo(await fetchCargoListForAccounts({ ...source, ...getYearRange(year) }), number);
    if (row) return row;
  }
}
