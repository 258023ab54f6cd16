import { useCallback, useRef, useState } from 'react';
import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { MONTH_NAMES } from '@/lib/dates/calendar';
import { failureText } from '@/lib/http/errorTexts';
import { isLostAnswer, lostAnswerText } from '@/lib/http/lostAnswer';
import type { WireRecord } from '@/lib/wire/record';
import { readPresent } from '../../../mergeEdits';
import { PNL_DATA } from '../../../pnl/pnlClient';
import { changeToSave } from './changeToSave';
import { costKind, type ExpenseEntryRow } from './costRows';
import { fetchSavedCosts, postCosts } from './costsApi';
import { removeLocalRequest, saveLocalRequestEdit } from './localRequests';
import {
  type CostChange,
  type CostItem,
  costChangeItems,
  deletionItems,
  isSameCost,
  type ManualEntryItem,
  onTopOf,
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
  /**
   * On top of what the month has; gives what it has then. Throws when they were not saved. The views of these data are left to
   * the caller.
   */
  enter: (month: string, items: readonly CostItem[]) => Promise<readonly CostItem[]>;
  /** Gives false when nothing was saved. */
  change: (opened: ExpenseEntryRow, change: CostChange) => Promise<boolean>;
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
  /** What a month had before an entry that may still arrive: the next try starts from there, or it could count twice. */
  const unsure = useRef(new Map<string, readonly ExpenseEntryRow[]>());

  /** One after another: each is added to what the change before it has left. Without items nothing is sent: gives false. */
  const post = useCallback(
    async (target: string, itemsOf: () => Promise<readonly ManualEntryItem[] | null>) => {
      const before = last.current;
      const mine = before
        .catch(() => undefined)
        .then(async () => {
          const items = await itemsOf();
          if (items) await postCosts(adminToken, target, items);
          return items !== null;
        });
      last.current = mine;
      setUnderWay((count) => count + 1);
      try {
        return await mine;
      } finally {
        setUnderWay((count) => count - 1);
      }
    },
    [adminToken],
  );

  const changeRow = async (row: ExpenseEntryRow, itemsOf: () => Promise<readonly ManualEntryItem[] | null>) => {
    setRefusal(null);
    try {
      return await post(month, itemsOf);
    } catch (failure) {
      // Another row may be open by now, and another month on the screen: the text has to name both.
      const [year, number] = month.split('-');
      const when = `${MONTH_NAMES[Number(number) - 1]} ${year}`;
      const cost = `«${row.categoryName}», ${when}.`;
      const reason = failureText(failure, 'Ошибка сохранения');
      setRefusal(isLostAnswer(failure) ? `${cost} ${lostAnswerText(failure)}` : `Не сохранено: ${cost} ${reason}`);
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
    async enter(target, entered) {
      let before: readonly ExpenseEntryRow[] = [];
      let sums: readonly CostItem[] = [];
      try {
        await post(target, async () => {
          before = unsure.current.get(target) ?? (await readPresent(() => fetchSavedCosts(adminToken, target)));
          sums = entered.map((item) => onTopOf(before, item));
          return sums;
        });
      } catch (failure) {
        if (!isLostAnswer(failure)) throw failure;
        const now = await fetchSavedCosts(adminToken, target).catch(() => before);
        const isStored = (sum: CostItem) => now.some((cost) => isSameCost(cost, sum) && cost.amount === sum.amount);
        if (!sums.every(isStored)) {
          unsure.current.set(target, before);
          throw failure;
        }
      }
      unsure.current.clear();
      return sums;
    },
    async change(opened, change) {
      const kind = costKind(opened);
      if (kind === 'salary') {
        const { amount, comment } = change;
        // The timesheet goes on saying what a salary comes to, until somebody says otherwise.
        changeSalary(opened.id, { comment, ...(amount !== opened.amount && { amount }) });
        return true;
      }
      if (kind === 'localRequest') {
        if (saveLocalRequestEdit(opened, change)) reload();
        return true;
      }
      return changeRow(opened, async () => {
        const present = await readPresent(() => fetchSavedCosts(adminToken, month));
        const toSave = changeToSave(opened, change, present);
        if (!toSave) return null;
        return kind === 'request' ? requestChangeItems(opened, toSave) : costChangeItems(opened, toSave, present);
      });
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
