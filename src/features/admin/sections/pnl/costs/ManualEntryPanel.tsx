import { NativeSelect } from '@mantine/core';
import { IconChevronDown, IconChevronUp } from '@tabler/icons-react';
import { type FormEvent, useState } from 'react';
import type { Load } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { yearMonthKey } from '@/lib/dates/periods';
import { useUnsavedWork } from '@/lib/forms/unsavedWork';
import { FormError } from '@/ui/forms/FormError';
import { MonthYearSelect } from '@/ui/forms/MonthYearSelect';
import { ListStateView } from '@/ui/lists/ListStateView';
import { BusyButton } from '../../../controls/BusyButton';
import { PNL_DATA } from '../../../pnl/pnlClient';
import type { ExpenseCategory, Subdivision } from '../../../pnl/pnlModel';
import { formatRubPnl } from '../pnlFormat';
import { pairKey, subdivisionLabel } from './costRows';
import styles from './costs.module.css';
import { ManualEntryLines } from './ManualEntryLines';
import {
  changedEntryItems,
  isEntered,
  isMainlineCategory,
  isNew,
  type ManualEntryItem,
  type ManualEntryLine,
  newEntryLine,
  typedAmount,
} from './manualEntryItems';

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
  /** Throws when the costs were not saved. */
  onSave: (items: readonly ManualEntryItem[]) => Promise<void>;
}

/** Where costs are entered; folded away until it is asked for. What was typed stays after a save, too. */
export function ManualEntryPanel(props: ManualEntryPanelProps) {
  const { subdivisions, subdivision, onChooseSubdivision, names, categories, month, onChooseMonth, years, onSave } =
    props;
  const [isOpen, setIsOpen] = useState(false);
  const [lines, setLines] = useState(() => [newEntryLine()]);
  /** The lines as each month has taken them last. */
  const [savedLines, setSavedLines] = useState<ReadonlyMap<string, readonly ManualEntryLine[]>>(new Map());
  const { busyKey, error, run } = useAction();
  const all = categories.data ?? [];
  const own = all.filter((category) => pairKey(category) === pairKey(subdivision));
  const monthKey = yearMonthKey(month.year, month.month);
  const saved = savedLines.get(monthKey);
  const items = changedEntryItems(lines, saved ?? [], all);
  const isSaved =
    saved !== undefined && items.length === 0 && lines.every((line) => saved.includes(line) || isNew(line));
  const taken = [...savedLines.values()].flat();
  useUnsavedWork(lines.some((line) => isEntered(line) && !taken.includes(line)));
  const Chevron = isOpen ? IconChevronUp : IconChevronDown;

  const save = async (event: FormEvent) => {
    event.preventDefault();
    if (items.length === 0) return;
    if (await run('save', () => onSave(items), 'Ошибка сохранения', PNL_DATA)) {
      setSavedLines((old) => new Map(old).set(monthKey, lines));
    }
  };

  return (
    <div>
      <button type="button" className={styles.fold} aria-expanded={isOpen} onClick={() => setIsOpen(!isOpen)}>
        Ввод затрат
        <Chevron size={16} stroke={2} aria-hidden="true" />
      </button>
      {isOpen && (
        <form className={styles.entry} onSubmit={(event) => void save(event)}>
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
                onChange={onChooseMonth}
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
                onChange={setLines}
                categories={own}
                nameOf={(id) => foreignName(id, all, names)}
                isMainline={({ categoryId }) =>
                  categoryId ? isMainlineCategory(categoryId, all) : subdivision.logisticsStage === 'MAINLINE'
                }
                isSaved={isSaved}
              />
              <div className={styles.foot}>
                <p>
                  Итого: <b>{formatRubPnl(lines.reduce((sum, line) => sum + typedAmount(line), 0))}</b>
                </p>
                <BusyButton
                  type="submit"
                  busy={busyKey !== null}
                  busyText="Сохранение..."
                  disabled={!lines.some(({ categoryId, amount }) => categoryId && amount.trim())}
                >
                  Сохранить
                </BusyButton>
                <span role="status" className={styles.saved}>
                  {isSaved && 'Сохранено'}
                </span>
              </div>
              <FormError>{error}</FormError>
            </>
          )}
        </form>
      )}
    </div>
  );
}

/** How a category of another subdivision is called here, where its name alone may be that of an own one. */
function foreignName(id: string, categories: readonly ExpenseCategory[], names: ReadonlyMap<string, string>): string {
  const category = categories.find((one) => one.id === id);
  return category ? `${category.name} (${subdivisionLabel(category, names)})` : id;
}
