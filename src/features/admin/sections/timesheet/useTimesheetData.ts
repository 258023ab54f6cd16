/*
 * Loads one month, keeps it as state and sends changes of days and payouts. A changed day goes to
 * the screen first and then to the save queue, while a load lays the queue's edits over its
 * answer, so that it does not take back what was just entered. Payouts go the other way: the
 * server is asked first, and the action carries the name under which loading the month is
 * registered. A failure goes to endsSession before it is shown, because an ended session needs no
 * error text.
 */
import { useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useView } from '@/lib/async/changedData';
import { useLatest } from '@/lib/async/latest';
import { type Action, useAction } from '@/lib/async/useAction';
import { askUser } from '@/lib/browser/ask';
import { failureText } from '@/lib/http/errorTexts';
import { readStrictAmount } from '@/lib/wire/numbers';
import type { EndSession, ReportError } from '../../sectionTypes';
import { useExpiredToken } from '../../useExpiredToken';
import { isStillDue, payoutToSave } from './presentPayouts';
import { editsSinceLoad, forgetStored, queueSave, settleSaves, useRefusedEdits } from './saveQueue';
import {
  createTimesheetPayout,
  deleteTimesheetPayout,
  fetchTimesheetMonth,
  updateTimesheetPayout,
} from './timesheetApi';
import type { TimesheetRow } from './timesheetGroups';
import {
  buildMonthDays,
  type DayChange,
  type DayEdit,
  type EmployeePayout,
  type TimesheetMonth,
  withEdits,
} from './timesheetMonth';

export interface TimesheetDataOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  timesheetMonth: string;
  onLogout: EndSession;
  onError: ReportError;
  /** Loads the staff anew, whose rates the sums go by. */
  reloadStaff: () => Promise<void>;
}

/** The payout that is being changed, as it was typed. */
export interface PayoutEditor {
  /** The payout as it was opened. */
  opened: EmployeePayout;
  employeeId: number;
  payoutDate: string;
  /**
   * Stays text while it is typed; updatePayout reads the number and refuses what is none.
   */
  amount: string;
}

/**
 * Carries its month because it outlives a switch to another one: right after the switch it still
 * holds the old month, and the hook then gives null for records and error until the new load ends.
 */
interface Loaded {
  month: string;
  records: TimesheetMonth | null;
  /** Why the last load brought nothing. */
  error: string | null;
}

/** The name of what payouts change. */
const PAID_DAYS = 'paid days';

const CHANGED_DUE_TEXT =
  'Дни или сумма к выплате изменились, пока табель был открыт. Проверьте их и нажмите «+ Новая выплата» снова.';

/**
 * Checks the digits and dashes only: "2026-03-09" passes, "2026-3-9" does not.
 */
const DATE = /^\d{4}-\d{2}-\d{2}$/;

export type TimesheetPayouts = ReturnType<typeof useTimesheetData>['payouts'];

/** The record of one month. What is changed stands on the screen at once and is saved behind it. */
export function useTimesheetData(options: TimesheetDataOptions) {
  const { adminToken, isSuperAdmin, timesheetMonth, onLogout, onError, reloadStaff } = options;
  const [loaded, setLoaded] = useState<Loaded | null>(null);
  const [payoutEditor, setPayoutEditor] = useState<PayoutEditor | null>(null);
  // Two actions, since their keys are of different kinds: an employee's id here, a payout's id
  // below. With one action, payout 12 would look busy while employee 12 is being paid.
  const creation = useAction(onError);
  const correction = useAction(onError);
  const refusedEdits = useRefusedEdits();
  const begin = useLatest();
  const endsSession = useExpiredToken(adminToken, onLogout);
  const mayAsk = adminToken !== '' && isSuperAdmin;

  const loadMonth = useCallback(
    async (isOutdated: boolean) => {
      // A text that is not a month has no days, so an emptied month field sends no request.
      if (!mayAsk || buildMonthDays(timesheetMonth).length === 0) return;
      const isCurrent = begin();
      // Comes before the request, so that what the queue notes from here on is still there when
      // editsSinceLoad is asked after the answer.
      forgetStored();
      try {
        const answer = await fetchTimesheetMonth(adminToken, timesheetMonth);
        if (!isCurrent()) return;
        // The server may have put the answer together before a save reached it. Without these
        // edits a day just changed would jump back on the screen.
        const records = withEdits(answer, editsSinceLoad(timesheetMonth, answer));
        setLoaded({ month: timesheetMonth, records, error: null });
      } catch (failure) {
        // A load that a newer one has replaced must not report its failure either, so this is
        // asked before anything else.
        if (!isCurrent()) return;
        if (endsSession(failure, adminToken)) return;
        const error = failureText(failure);
        // What is shown stays, unless it would ask for a payout that has been made.
        setLoaded((old) => ({
          month: timesheetMonth,
          records: !isOutdated && old?.month === timesheetMonth ? old.records : null,
          error,
        }));
      }
    },
    [adminToken, mayAsk, timesheetMonth, begin, endsSession],
  );
  const fetchTimesheetEntries = useCallback(() => loadMonth(false), [loadMonth]);
  useEffect(() => void fetchTimesheetEntries(), [fetchTimesheetEntries]);
  // Here the records on the screen are outdated: they may show days as due that have just been
  // paid. If this load fails they are dropped, whereas a failed ordinary load keeps them.
  useView(PAID_DAYS, () => loadMonth(true));

  // An action may end when another month is shown, or none.
  const reload = useRef<typeof loadMonth | null>(null);
  // save reads this ref only when its request has ended, and so loads the month shown by then.
  // After unmounting it is null and nothing is loaded.
  useLayoutEffect(() => {
    reload.current = loadMonth;
    return () => {
      reload.current = null;
    };
  }, [loadMonth]);

  const save = useCallback(
    async (edit: DayEdit) => {
      try {
        await queueSave(adminToken, edit);
      } catch (failure) {
        if (!endsSession(failure, adminToken)) onError(failureText(failure));
        // A failed mark or cost is replaced by what the server has. A failed value is not loaded
        // over, so that what was typed stays in sight and can be sent again.
        if (edit.change.kind !== 'value') await reload.current?.(false);
      }
    },
    [adminToken, endsSession, onError],
  );

  /** Changes a day on the screen, and saves it behind it. */
  const changeDay = useCallback(
    (employeeId: number, date: string, changes: readonly DayChange[]) => {
      if (!mayAsk) return;
      // One press may bring several changes, such as a value and a cost. The screen takes them in
      // a single update, while each is saved as an edit of its own, in the given order.
      const edits = changes.map((change) => ({ employeeId, date, change }));
      setLoaded((old) => old && { ...old, records: old.records && withEdits(old.records, edits) });
      for (const edit of edits) void save(edit);
    },
    [mayAsk, save],
  );

  // The common way of all payout changes: clears the old error, runs the job under its key and
  // passes failures on to the action. One that ended the session stops here and is not shown as an
  // error.
  const changePayouts = (action: Action, key: EmployeePayout['id'], job: () => Promise<void>): Promise<boolean> => {
    const send = async () => {
      onError(null);
      try {
        await job();
      } catch (failure) {
        if (!endsSession(failure, adminToken)) throw failure;
      }
    };
    return action.run(String(key), send, undefined, PAID_DAYS, 'shown');
  };

  const createPayout = (row: TimesheetRow) =>
    changePayouts(creation, row.employee.id, async () => {
      const employeeId = row.employee.id;
      // A day that is still on its way would be missed.
      await settleSaves(adminToken, timesheetMonth, employeeId);
      // The sum in the row rests on days and rates loaded earlier. If it no longer holds, no
      // payout is made: the staff is loaded first and then the error is thrown, so that the text
      // appears beside fresh rates.
      if (!(await isStillDue(adminToken, timesheetMonth, row))) {
        await reloadStaff();
        throw new Error(CHANGED_DUE_TEXT);
      }
      await createTimesheetPayout(adminToken, timesheetMonth, employeeId);
    });

  const updatePayout = async (typed: PayoutEditor) => {
    const { opened, employeeId } = typed;
    const payoutDate = typed.payoutDate.trim();
    const amount = readStrictAmount(typed.amount);
    if (!DATE.test(payoutDate)) return onError('Дата выплаты должна быть в формате YYYY-MM-DD');
    if (amount === null) return onError('Сумма выплаты должна быть числом не меньше 0');
    const change = { month: timesheetMonth, employeeId, payoutId: opened.id, payoutDate, amount };
    // Needed beside the result of changePayouts, which does not tell whether anything was stored:
    // the job also ends quietly when payoutToSave gives nothing, and send swallows a failure that
    // ended the session.
    let isSaved = false;
    await changePayouts(correction, opened.id, async () => {
      const toSave = await payoutToSave(adminToken, change, opened);
      if (!toSave) return;
      await updateTimesheetPayout(adminToken, toSave);
      isSaved = true;
    });
    // Whoever has typed on has not finished.
    if (isSaved) setPayoutEditor((editor) => (editor === typed ? null : editor));
  };

  const deletePayout = async (employeeId: number, { id: payoutId }: EmployeePayout) => {
    if (!askUser('Удалить выплату? Действие нельзя отменить.')) return;
    const payout = { month: timesheetMonth, employeeId, payoutId };
    const isDeleted = await changePayouts(correction, payoutId, () => deleteTimesheetPayout(adminToken, payout));
    // Compared by id and not by the editor itself, unlike after an update: the payout is gone, so
    // the editor closes even if somebody has typed on.
    if (isDeleted) setPayoutEditor((editor) => (editor?.opened.id === payoutId ? null : editor));
  };

  const shown = loaded?.month === timesheetMonth ? loaded : null;
  return {
    /** Null until the month is known. */
    records: shown?.records ?? null,
    recordsError: shown?.error ?? null,
    fetchTimesheetEntries,
    changeDay,
    /** What looks changed, and is not stored. */
    refusedEdits,
    saveRefused: () => {
      onError(null);
      // Goes through save again, so an edit that fails once more is reported like the first time.
      for (const edit of refusedEdits) void save(edit);
    },
    payouts: {
      /** Whose payout is being made. */
      savingEmployeeId: creation.busyKey === null ? null : Number(creation.busyKey),
      /** Which payout is being changed or deleted. */
      busyId: correction.busyKey,
      editor: payoutEditor,
      setEditor: setPayoutEditor,
      create: createPayout,
      update: updatePayout,
      remove: deletePayout,
    },
  };
}
