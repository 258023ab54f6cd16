/*
 * Joins the entry form and the list of saved costs and holds the two months they work on. The
 * categories are loaded here once for both, and so are the saved costs, which useSavedCosts keeps
 * for the month of the list. A save in the form goes through that same object, but with the month
 * of the form, so costs can be entered in one month while another is listed.
 */
import { useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { currentMonth, yearMonthKey } from '@/lib/dates/periods';
import { InlineErrorAlert } from '@/ui/InlineErrorAlert';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { fetchPnlExpenseCategories } from '../../../pnl/pnlClient';
import type { Subdivision } from '../../../pnl/pnlModel';
import view from '../pnl.module.css';
import { subdivisionNames } from './costRows';
import styles from './costs.module.css';
import { ManualEntryPanel } from './ManualEntryPanel';
import { SavedCostsTable } from './SavedCostsTable';
import { useSavedCosts } from './useSavedCosts';

interface ManualExpenseEntryProps {
  adminToken: string;
  subdivisions: readonly Subdivision[];
  /** The one that costs are entered for. Choosing another one keeps everything else on the screen. */
  subdivision: Subdivision;
  onChooseSubdivision: (id: string) => void;
}

/** The month in which costs are entered and the one whose costs are listed are chosen apart. */
export function ManualExpenseEntry(props: ManualExpenseEntryProps) {
  const { adminToken, subdivisions, subdivision, onChooseSubdivision } = props;
  // Handed over as a function, so the current month is taken when the screen first appears and
  // stays until another is chosen.
  const [entryMonth, setEntryMonth] = useState(currentMonth);
  const [savedMonth, setSavedMonth] = useState(currentMonth);
  // Runs again when the chosen subdivision has another department or stage, although the list
  // holds the categories of all subdivisions. The form keeps its lines over this, as it stays
  // mounted.
  const categories = useLatestLoad(
    () => fetchPnlExpenseCategories(adminToken),
    [adminToken, subdivision.department, subdivision.logisticsStage],
    [],
  );
  const costs = useSavedCosts(adminToken, yearMonthKey(savedMonth.year, savedMonth.month));
  const names = useMemo(() => subdivisionNames(subdivisions), [subdivisions]);
  // Both month choices offer these, counted from the year of the entry form: 2024 there gives 2022
  // to 2025.
  const years = [-2, -1, 0, 1].map((step) => entryMonth.year + step);
  return (
    <div className={view.body}>
      <ConsoleCard title="Расходы" note="Ввод затрат по подразделениям">
        <div className={styles.subdivision}>
          <h3>{subdivision.name}</h3>
          <p>Расходы по подразделению «{subdivision.name}»</p>
        </div>
        {/* The saved costs need them too, also while the panel is closed. */}
        {categories.error && (
          <InlineErrorAlert message={`Статьи расходов: ${categories.error}`} onRetry={categories.reload} />
        )}
        <ManualEntryPanel
          subdivisions={subdivisions}
          subdivision={subdivision}
          onChooseSubdivision={onChooseSubdivision}
          names={names}
          categories={categories}
          month={entryMonth}
          onChooseMonth={setEntryMonth}
          years={years}
          onSave={(items) => costs.enter(yearMonthKey(entryMonth.year, entryMonth.month), items)}
        />
      </ConsoleCard>
      <SavedCostsTable
        adminToken={adminToken}
        costs={costs}
        month={savedMonth}
        onChooseMonth={setSavedMonth}
        years={years}
        subdivision={subdivision}
        names={names}
        categories={categories.data ?? []}
      />
    </div>
  );
}
