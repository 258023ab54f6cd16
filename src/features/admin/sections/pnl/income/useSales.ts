import { useMemo, useState } from 'react';
import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { currentMonth } from '@/lib/dates/periods';
import { PNL_DATA } from '../../../pnl/pnlClient';
import { fetchSales, type SalesMonth, saveSalesToPnl } from './salesApi';
import { groupSales } from './salesGroups';

/** How the last save ended. */
interface SaveOutcome extends SalesMonth {
  error: string | null;
}

/** A month's sales, and their way into profit and loss. */
export function useSales(adminToken: string) {
  const [chosen, setChosen] = useState<SalesMonth>(currentMonth);
  const { month, year } = chosen;
  const { data, error, loading, reload } = useLatestLoad(
    () => fetchSales(adminToken, { month, year }),
    // A renewed session is no reason to load anew.
    [month, year],
  );
  // After a failure nobody knows whether the former rows still hold.
  const groups = useMemo(() => (data && error === null ? groupSales(data) : []), [data, error]);
  const [outcome, setOutcome] = useState<SaveOutcome | null>(null);
  const saving = useAction((failure) => setOutcome({ ...chosen, error: failure }));

  return {
    month,
    year,
    groups,
    error,
    loading,
    choose(next: SalesMonth) {
      setOutcome(null);
      setChosen(next);
    },
    reload() {
      setOutcome(null);
      reload();
    },
    saving: saving.busyKey !== null,
    outcome: outcome && {
      error: outcome.error,
      /** Named when another month has been chosen since. */
      month:
        outcome.month === month && outcome.year === year ? '' : `${MONTH_NAMES[outcome.month - 1]} ${outcome.year}: `,
    },
    async save() {
      setOutcome(null);
      const isSaved = await saving.run('save', () => saveSalesToPnl(adminToken, chosen, groups), 'Ошибка');
      void reloadViews(PNL_DATA);
      if (isSaved) setOutcome({ ...chosen, error: null });
    },
  };
}
