/*
 * Loads the subdivisions, keeps which one is chosen and hands both to the screen for entering and
 * listing costs. As long as there is no subdivision, a card with the loading, error or empty state
 * takes its place.
 */
import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { ListStateView } from '@/ui/lists/ListStateView';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { fetchSubdivisions } from '../../../pnl/pnlClient';
import { ManualExpenseEntry } from './ManualExpenseEntry';

interface ExpensesBySubdivisionProps {
  adminToken: string;
}

/** Costs entered by hand, for one subdivision at a time, and all that a month cost. */
export function ExpensesBySubdivision({ adminToken }: ExpensesBySubdivisionProps) {
  const { data, error, loading, reload } = useLatestLoad(() => fetchSubdivisions(adminToken), [adminToken], []);
  const [chosenId, setChosenId] = useState<string | null>(null);
  const subdivisions = data ?? [];
  // The first subdivision counts until one is chosen, and again if the chosen id is not in a
  // reloaded list. An empty list gives undefined, which leads to the card below.
  const subdivision = subdivisions.find(({ id }) => id === chosenId) ?? subdivisions[0];
  if (!subdivision) {
    return (
      <ConsoleCard title="Расходы">
        <ListStateView
          loading={loading}
          loadingText="Загрузка..."
          error={error}
          emptyText="Нет подразделений. Добавьте в справочник подразделений."
          onRetry={reload}
        />
      </ConsoleCard>
    );
  }
  return (
    <ManualExpenseEntry
      adminToken={adminToken}
      subdivisions={subdivisions}
      subdivision={subdivision}
      onChooseSubdivision={setChosenId}
    />
  );
}
