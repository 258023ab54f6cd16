/*
 * Keeps the typed cost lines and sends them in one go for the chosen month. Submitting checks that
 * a line is complete and that the month may be booked in; the save then passes the complete lines
 * to onSave, shows the sums it gives back and leaves the incomplete lines in the form. Subdivision
 * and month belong to the parent. The lines and the result of the last save live here, outside the
 * folded part, so folding the form or choosing another subdivision keeps them.
 */
import { NativeSelect } from '@mantine/core';
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import type { Load } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { yearMonthKey } from '@/lib/dates/periods';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { BusyFields } from '@/ui/forms/BusyFields';
import { FormError } from '@/ui/forms/FormError';
import { monthName } from '@/ui/forms/MonthField';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { BusyButton } from '../../../controls/BusyButton';
import { useFocusBack } from '../../../controls/useFocusBack';
import { PNL_DATA } from '../../../pnl/pnlClient';
import type { ExpenseCategory, Subdivision } from '../../../pnl/pnlModel';
import { mayBookIn } from '../mayBookIn';
import { formatRubPnl } from '../pnlFormat';
import { pairKey, subdivisionLabel } from './costRows';
import styles from './costs.module.css';
import { ManualEntryLines } from './ManualEntryLines';
import {
  type CostItem,
  entryItems,
  isEntered,
  isMainlineCategory,
  isNew,
  newEntryLine,
  typedAmount,
} from './manualEntryItems';
import { wayLabel } from './savedCost';

export interface ChosenMonth {
  /** 1 to 12. */
  month: number;
  year: number;
}

interface ManualEntryPanelProps {
  subdivisions: readonly Subdivision[];
  subdivision: Subdivision;
  onChooseSubdivision: (id: string) => void;
  names: ReadonlyMap<string, string>;
  /** Those of all subdivisions. */
  categories: Load<ExpenseCategory[]>;
  month: ChosenMonth;
  onChooseMonth: (month: ChosenMonth) => void;
  years: readonly number[];
  /** Gives what the month has of these costs then. Throws when they were not saved. */
  onSave: (items: readonly CostItem[]) => Promise<readonly CostItem[]>;
}

/** Where costs are entered; folded away until it is asked for. */
export function ManualEntryPanel(props: ManualEntryPanelProps) {
  const { subdivisions, subdivision, onChooseSubdivision, names, categories, month, onChooseMonth, years, onSave } =
    props;
  const [isOpen, setIsOpen] = useState(false);
  const [lines, setLines] = useState(() => [newEntryLine()]);
  /** What the month has of the costs that were entered last. */
  const [saved, setSaved] = useState<readonly CostItem[]>([]);
  const { busyKey, error, run } = useAction();
  const busy = busyKey !== null;
  const firstField = useFocusBack<HTMLSelectElement>(busy);
  // Empty until the categories have loaded. The form then shows the loading state instead of the
  // lines, which stay in the state untouched.
  const all = categories.data ?? [];
  const own = all.filter((category) => pairKey(category) === pairKey(subdivision));
  // Counts while the form is folded too, since the lines are still there.
  useUnsavedWork(lines.some(isEntered));
  const monthKey = yearMonthKey(month.year, month.month);
  const Chevron = isOpen ? IconChevronUp : IconChevronDown;
  // Looks among the categories of this subdivision first, then among the others, whose names get
  // their subdivision added.
  const nameOf = (id: string) => own.find((one) => one.id === id)?.name ?? foreignName(id, all, names);

  const save = async () => {
    // Gets the categories of all subdivisions, as a line may still have one of a subdivision
    // chosen earlier. If onSave throws, nothing below runs and the lines stay for another try.
    setSaved(await onSave(entryItems(lines, all)));
    // Saved lines must go, or the next save would book them again. A line that was begun but is
    // incomplete, such as an amount without a category, stays.
    const leftOut = lines.filter((line) => !isEntered(line) && !isNew(line));
    // With nothing left over there is one fresh line, so the form does not end up without any.
    setLines(leftOut.length > 0 ? leftOut : [newEntryLine()]);
  };
  const submit = (event: FormEvent) => {
    event.preventDefault();
    // The button needs just a category and some text, so completeness is checked again here. The
    // month comes second: with nothing to save, no question is asked about it.
    if (!lines.some(isEntered) || !mayBookIn(monthKey)) return;
    // Otherwise a refusal would stand beside the note of the save before it.
    setSaved([]);
    void run('save', save, 'Ошибка сохранения', PNL_DATA);
  };

  return (
    <div>
      <button type="button" className={styles.fold} aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        Ввод затрат
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      {isOpen && (
        <form onSubmit={submit}>
          <BusyFields className={styles.entry} busy={busy}>
            <div className={styles.choices}>
              <NativeSelect
                label="Подразделение"
                data={subdivisions.map(({ id, name }) => ({ value: id, label: name }))}
                value={subdivision.id}
                onChange={(event) => onChooseSubdivision(event.currentTarget.value)}
              />
              <div className={styles.month}>
                <MonthYearSelect
                  {...month}
                  years={years}
                  labels={['Месяц затрат', 'Год затрат']}
                  onChange={(chosen) => {
                    // The note is put together with the month chosen now, so the old costs would
                    // appear under the name of the new month.
                    setSaved([]);
                    onChooseMonth(chosen);
                  }}
                />
              </div>
            </div>
            {own.length === 0 ? (
              <ListStateView
                loading={categories.loading && !categories.data}
                loadingText="Загрузка справочника..."
                error={null}
                emptyText="Нет статей расходов для этого подразделения."
              />
            ) : (
              <>
                <ManualEntryLines
                  lines={lines}
                  onChange={(change) => {
                    // Whether lines count as just saved follows from this list, so emptying it
                    // also takes away the hints at lines that were left out.
                    setSaved([]);
                    setLines(change);
                  }}
                  categories={own}
                  nameOf={nameOf}
                  isMainline={({ categoryId }) =>
                    categoryId ? isMainlineCategory(categoryId, all) : subdivision.logisticsStage === 'MAINLINE'
                  }
                  isSaved={saved.length > 0}
                  firstField={firstField}
                />
                <div className={styles.foot}>
                  <p>
                    Итого: <b>{formatRubPnl(lines.reduce((sum, line) => sum + typedAmount(line), 0))}</b>
                  </p>
                  <BusyButton
                    type="submit"
                    busy={busy}
                    busyText="Сохранение..."
                    disabled={!lines.some(({ categoryId, amount }) => categoryId && amount.trim())}
                  >
                    Сохранить
                  </BusyButton>
                  <span role="status" className={styles.saved}>
                    {saved.length > 0 && (
                      <>
                        <b>Сохранено</b>{' '}
                        {[monthName(monthKey), ...saved.map((cost) => savedSum(cost, nameOf))].join(' · ')}
                      </>
                    )}
                  </span>
                </div>
                <FormError>{error}</FormError>
              </>
            )}
          </BusyFields>
        </form>
      )}
    </div>
  );
}

/** "Топливо, МСК → КГД авто: 12 000 ₽" */
function savedSum(cost: CostItem, nameOf: (categoryId: string) => string): string {
  // A cost without a way leaves no stray comma: "Реклама: 47 000 ₽".
  const name = [nameOf(cost.categoryId), wayLabel(cost)].filter(Boolean).join(', ');
  return `${name}: ${formatRubPnl(cost.amount)}`;
}

/** How a category of another subdivision is called here, where its name alone may be that of an own one. */
function foreignName(id: string, categories: readonly ExpenseCategory[], names: ReadonlyMap<string, string>): string {
  // Gives "Шины и ремонт (Магистраль)", for example, or the bare id when the category is unknown.
  const category = categories.find((one) => one.id === id);
  return category ? `${category.name} (${subdivisionLabel(category, names)})` : id;
}
