/*
 * Shows the saved costs of one month with two filters, their sum and rows that open, and holds the
 * one draft of a change. The rows pass through `buildDisplayedCostRows`, which applies overrides
 * and filters and joins requests, and then through `describeCost`; the sum and the table both read
 * that result. A draft begins at a row's pencil, grows through the cells and leaves by the submit
 * of a hidden form, which hands it to `costs.change`. It is bound to its month, so it does not
 * turn up on a row of another one.
 */
import { NativeSelect } from '@mantine/core';
import { type FormEvent, useId, useMemo, useState } from 'react';
import { askUser } from '@/lib/browser/ask';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { yearMonthKey } from '@/lib/dates/periods';
import { distinctSorted } from '@/lib/lists/sorting';
import { FormError } from '@/ui/forms/FormError';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { DataTable } from '@/ui/tables/DataTable';
import { ConsoleCard } from '../../../controls/ConsoleCard';
import { ActionsInSight } from '../../../controls/RowActions';
import type { ExpenseCategory, Subdivision } from '../../../pnl/pnlModel';
import view from '../pnl.module.css';
import { formatRubPnl } from '../pnlFormat';
import { useTightBox } from '../useTightBox';
import { AccrualBreakdown } from './AccrualBreakdown';
import { beginEdit, type CostEdit, editedAmount } from './costEdit';
import { ALL, buildDisplayedCostRows, normalizeCostType, subdivisionLabel, sumShown } from './costRows';
import styles from './costs.module.css';
import type { ChosenMonth } from './ManualEntryPanel';
import { isMainlineCategory } from './manualEntryItems';
import { RequestGroupList } from './RequestGroupList';
import { savedCostColumns } from './SavedCostRow';
import { describeCost, type SavedCost } from './savedCost';
import { canOpen, useOpenCosts } from './useOpenCosts';
import type { SavedCosts } from './useSavedCosts';

interface SavedCostsTableProps {
  adminToken: string;
  costs: SavedCosts;
  /**
   * Its `month` counts from 1: 3 takes the name at index 2 of `MONTH_NAMES`.
   */
  month: ChosenMonth;
  onChooseMonth: (month: ChosenMonth) => void;
  years: readonly number[];
  /** Stands in for the place of a cost that has none. */
  subdivision: Subdivision;
  names: ReadonlyMap<string, string>;
  categories: readonly ExpenseCategory[];
}

/**
 * The same key ties a row to its draft and to its opened state. Outside the component the function
 * stays the same one at every render.
 */
const keyOf = ({ key }: SavedCost) => key;

/** All that a month cost, of every subdivision. */
export function SavedCostsTable(props: SavedCostsTableProps) {
  const { adminToken, costs, month, onChooseMonth, years, subdivision, names, categories } = props;
  const { rows, overrides, loading, changing } = costs;
  // Both filters hold labels, as these are what the rows are compared by. They outlast a change of
  // month, so a filter may find nothing in the new one.
  const [subdivisionFilter, setSubdivisionFilter] = useState(ALL);
  const [typeFilter, setTypeFilter] = useState(ALL);
  const monthKey = yearMonthKey(month.year, month.month);
  const [lastEdit, setEdit] = useState<CostEdit | null>(null);
  // A draft of 2026-03 counts as none while 2026-04 is on the screen, but it is kept: back in
  // 2026-03 it is there again, unless another edit has taken its place.
  const edit = lastEdit?.month === monthKey ? lastEdit : null;
  const formId = useId();
  const box = useTightBox();
  const open = useOpenCosts(adminToken);
  // The draft is not among the dependencies, so typing in a field does not filter, join and
  // describe all the rows again.
  const shown = useMemo(
    () =>
      buildDisplayedCostRows({
        rows,
        overrides,
        subdivisionFilter,
        typeFilter,
        categories,
        names,
        view: subdivision,
      }).map((row) => describeCost(row, categories, subdivision, names)),
    [rows, overrides, subdivisionFilter, typeFilter, categories, names, subdivision],
  );

  // Closes the draft before the answer is there and brings it back after a refusal. An amount that
  // is no number stops here with the fields still open, while an emptied one counts as 0.
  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (!edit || Number.isNaN(editedAmount(edit))) return;
    const { opened } = edit;
    // The empty choice means no new category: the cost keeps the one it was opened with. This also
    // covers a subdivision that has no categories.
    const categoryId = edit.categoryId || opened.categoryId;
    // Clears the state only; `edit` is a constant of this render, so the lines below can still
    // read it, even after the wait.
    setEdit(null);
    // `opened` is the row as it was when the edit began, not as it may be by now. A category that
    // is not in `categories` goes out with the name "".
    const isSaved = await costs.change(opened, {
      categoryId,
      categoryName: categories.find(({ id }) => id === categoryId)?.name ?? '',
      isMainline: isMainlineCategory(categoryId, categories),
      amount: editedAmount(edit),
      comment: edit.comment.trim(),
    });
    // What was typed is there for another try, unless another cost is being changed by now.
    if (!isSaved) setEdit((open) => open ?? edit);
  };
  // Asks first, and a refusal leaves both the draft and the cost alone. For a salary the question
  // speaks of hiding, not of deleting.
  const remove = async (cost: SavedCost) => {
    const question =
      cost.kind === 'salary' ? 'Скрыть эту запись из сохранённых затрат за выбранный период?' : 'Удалить эту запись?';
    if (!askUser(question)) return;
    // Requests of this browser without an id are known by their places, which now change.
    if (cost.kind === 'localRequest') setEdit(null);
    await costs.remove(cost.row);
  };
  // Built at every render because the cells close over the draft; columns kept from an earlier
  // render would show old values in the fields.
  const columns = savedCostColumns({
    isMainline: subdivision.logisticsStage === 'MAINLINE',
    categories,
    names,
    edit,
    formId,
    onEdit: setEdit,
    changing,
    // Takes the place of a draft of another row without asking, since there is one draft for the
    // whole table.
    onBegin: (cost) => setEdit(beginEdit(monthKey, cost.row, cost.place)),
    onRemove: remove,
  });

  const hasRows = shown.length > 0;
  // The dash means that nothing is known: no rows, and they are loading or have failed. A month
  // loaded without costs gives the sum 0, and rows that are already here keep their sum during a
  // reload.
  const total = hasRows || !(loading || costs.error) ? formatRubPnl(sumShown(shown.map(({ row }) => row))) : '—';
  return (
    <ConsoleCard title={`Сохранённые затраты (${MONTH_NAMES[month.month - 1]} ${month.year})`}>
      <div className={styles.choices}>
        <div className={styles.month}>
          <MonthYearSelect
            {...month}
            // The offer follows the year of the entry and may have left this one behind.
            years={[...new Set([...years, month.year])].sort()}
            labels={['Месяц сохранённых затрат', 'Год сохранённых затрат']}
            onChange={onChooseMonth}
          />
        </div>
        <FilterSelect
          label="Подразделение"
          all="Все подразделения"
          labels={rows.map((row) => subdivisionLabel(row, names)).filter((label) => label !== '—')}
          value={subdivisionFilter}
          onChange={setSubdivisionFilter}
        />
        <FilterSelect
          label="Тип"
          all="Все типы"
          labels={rows.map(({ type }) => normalizeCostType(type))}
          value={typeFilter}
          onChange={setTypeFilter}
        />
      </div>
      <FormError>{costs.refusal}</FormError>
      <div className={view.body} data-former={changing || undefined}>
        <p>
          Сумма по фильтрам: <b>{total}</b>
        </p>
      </div>
      {/* One part of the card: the sign that rows are loading takes no room. */}
      <div>
        <ListStateView
          loading={changing}
          loadingText="Загрузка..."
          error={costs.error}
          hasRows={hasRows}
          emptyText="Нет сохранённых затрат за этот период."
          onRetry={costs.reload}
        />
        {hasRows && (
          <div className={view.body} data-former={changing || undefined}>
            <form id={formId} hidden onSubmit={(event) => void save(event)} />
            <ActionsInSight>
              <DataTable
                label="Сохранённые затраты"
                columns={columns}
                rows={shown}
                keyOf={keyOf}
                totals="below"
                box={box}
                canPress={canOpen}
                opening={{
                  openKeys: open.openKeys,
                  // The table knows just the key, so the cost is looked up among the shown rows,
                  // and a key that is gone does nothing. The row being changed does not toggle, or
                  // a press into its fields would open or close it.
                  toggle(key) {
                    const cost = shown.find((one) => one.key === key);
                    if (cost && key !== edit?.key) open.toggle(cost);
                  },
                  // A joined row carries its requests with it; for other rows the breakdown comes
                  // from what `useOpenCosts` holds.
                  content: ({ row }) =>
                    row.requestDetails ? (
                      <RequestGroupList requests={row.requestDetails} />
                    ) : (
                      <AccrualBreakdown {...open} />
                    ),
                }}
              />
            </ActionsInSight>
          </div>
        )}
      </div>
    </ConsoleCard>
  );
}

interface FilterSelectProps {
  label: string;
  /** The choice that leaves nothing out. */
  all: string;
  /**
   * May repeat and come in any order. They are taken from the rows before filtering, so a choice
   * in one filter does not shrink the offer of either.
   */
  labels: readonly string[];
  value: string;
  onChange: (value: string) => void;
}

/**
 * Adds the chosen value to the offer even if no row has it; without that the select would show
 * another choice than the one that filters.
 */
function FilterSelect({ label, all, labels, value, onChange }: FilterSelectProps) {
  // The chosen one may not occur in this month.
  const offered = distinctSorted([...labels, value === ALL ? '' : value]);
  // `ALL` stays on top, outside the sorted labels.
  return (
    <NativeSelect
      className={styles.filter}
      aria-label={label}
      data={[{ value: ALL, label: all }, ...offered]}
      value={value}
      onChange={(event) => onChange(event.currentTarget.value)}
    />
  );
}
