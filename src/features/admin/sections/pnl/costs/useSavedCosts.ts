import { useCallback, useRef, useState } from 'react';
import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { failureText } from '@/lib/http/errorTexts';
import { isLostAnswer, LOST_ANSWER_TEXT } from '@/lib/http/lostAnswer';
import type { WireRecord } from '@/lib/wire/record';
import { PNL_DATA } from '../../../pnl/pnlClient';
import { costKind, type ExpenseEntryRow } from './costRows';
import { fetchSavedCosts, postCosts } from './costsApi';
import { removeLocalRequest, saveLocalRequestEdit } from './localRequests';
import {
  type CostChange,
  costChangeItems,
  deletionItems,
  type ManualEntryItem,
  requestChangeItems,
  requestDropItems,
} from './manualEntryItems';
import { readSalaryOverrides, saveSalaryOverride, type TimesheetRowOverride } from './salaryOverrides';

export interface SavedCosts {
  rows: readonly ExpenseEntryRow[];
  /** Changes of salaries that only this browser knows, by the ids of their rows. */
  overrides: WireRecord;
  /** Why the rows could not be loaded. */
  error: string | null;
  loading: boolean;
  /** A change is on its way, or the rows after it: what is shown no longer holds. */
  changing: boolean;
  /** Why the last change of a row was not made. */
  refusal: string | null;
  reload: () => void;
  /** Throws when they were not saved. The views of these data are left to the caller. */
  enter: (month: string, items: readonly ManualEntryItem[]) => Promise<void>;
  /** `categoryName` is that of the chosen category. Gives false when the back end has refused it. */
  change: (row: ExpenseEntryRow, change: CostChange & { categoryName: string }) => Promise<boolean>;
  remove: (row: ExpenseEntryRow) => Promise<unknown>;
}

/** The costs of a month, "YYYY-MM", and the ways to change them. */
export function useSavedCosts(adminToken: string, month: string): SavedCosts {
  const { data, error, loading, reload } = useLatestLoad(
    () => fetchSavedCosts(adminToken, month),
    [adminToken, month],
    [month],
    PNL_DATA,
  );
  const [salaries, changeSalary] = useSalaryOverrides(month);
  const [refusal, setRefusal] = useState<string | null>(null);
  const [underWay, setUnderWay] = useState(0);
  const last = useRef<Promise<unknown>>(Promise.resolve());

  /** One after another: a cost that moves is added to what the change before it has left. */
  const post = useCallback(
    async (target: string, itemsOf: () => Promise<readonly ManualEntryItem[]>) => {
      const before = last.current;
      const mine = before.catch(() => undefined).then(async () => postCosts(adminToken, target, await itemsOf()));
      last.current = mine;
      setUnderWay((count) => count + 1);
      try {
        await mine;
      } finally {
        setUnderWay((count) => count - 1);
      }
    },
    [adminToken],
  );

  const changeRow = async (row: ExpenseEntryRow, itemsOf: () => Promise<readonly ManualEntryItem[]>) => {
    setRefusal(null);
    try {
      await post(month, itemsOf);
      return true;
    } catch (failure) {
      // Another row may be open by now, and another month on the screen: the text has to name both.
      const [year, number] = month.split('-');
      const when = `${MONTH_NAMES[Number(number) - 1]} ${year}`;
      const cost = `«${row.categoryName}», ${when}.`;
      const reason = failureText(failure, 'Ошибка сохранения');
      setRefusal(isLostAnswer(failure) ? `${cost} ${LOST_ANSWER_TEXT}` : `Не сохранено: ${cost} ${reason}`);
      return false;
    } finally {
      await reloadViews(PNL_DATA);
    }
  };

  return {
    rows: error === null && data ? data : [],
    overrides: salaries,
    error,
    loading,
    changing: underWay > 0 || loading,
    refusal,
    reload,
    enter: (target, items) => post(target, async () => items),
    async change(row, { categoryName, ...change }) {
      switch (costKind(row)) {
        case 'salary':
          changeSalary(row.id, { amount: change.amount, comment: change.comment });
          return true;
        case 'localRequest':
          if (saveLocalRequestEdit(row, { categoryName, ...change })) reload();
          return true;
        case 'request':
          return changeRow(row, async () => requestChangeItems(row, change));
        default:
          return changeRow(row, async () => {
            const moves = change.categoryId !== row.categoryId;
            return costChangeItems(row, change, moves ? await fetchSavedCosts(adminToken, month) : []);
          });
      }
    },
    async remove(row) {
      switch (costKind(row)) {
        case 'salary':
          return changeSalary(row.id, { hidden: true });
        case 'localRequest':
          removeLocalRequest(row);
          return reload();
        case 'request':
          return changeRow(row, async () => requestDropItems(row));
        default:
          return changeRow(row, async () => deletionItems(row));
      }
    },
  };
}

function useSalaryOverrides(month: string) {
  const [held, setHeld] = useState({ month: '', overrides: {} as WireRecord });
  // Those of another month are read before anything is drawn with the former ones.
  const current = held.month === month ? held : { month, overrides: readSalaryOverrides(month) };
  if (current !== held) setHeld(current);
  const change = (rowId: string, override: TimesheetRowOverride) =>
    setHeld({ month, overrides: saveSalaryOverride(month, current.overrides, rowId, override) });
  return [current.overrides, change] as const;
}
