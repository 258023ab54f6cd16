/*
 * Carries out actions on many sendings or parties: a sanctions check, customs marks and planned
 * dates. Ticked keys are narrowed to the visible sendings, and the actions for sendings work on
 * those rows. Two separate jobs from `usePlanDateJob`, one for sendings and one for parties, hold
 * the date, the open state and the message; the sanctions check and the marks report through the
 * first. An action that succeeds in full unticks its sendings, except for the sanctions check,
 * which leaves them ticked.
 */
import { useCallback, useMemo, useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useAction } from '@/lib/async/useAction';
import { holdPageDuring } from '@/lib/forms/unsavedWork';
import { sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import type { PartyGroup } from './parties';
import { queueSendingPlanDate } from './planDates/queueSendingPlanDate';
import { withoutKeys } from './RowCheckBox';
import { screenSendingSanctions } from './sanctions';
import { type SendingMeta, sendingDate, sendingNumber } from './sendingRows';
import { type EorStatus, type EorStatusMap, saveSendingEor } from './sendingsClient';

/** Of hundreds that go out together the browser drops some. */
const SAVES_AT_ONCE = 6;

export interface SendingRights {
  /** Customs marks. */
  canEditEor: boolean;
  canEditPlanDate: boolean;
  canRunSanctionsCheck: boolean;
}

interface BulkActionsInputs extends SendingRights {
  visibleSendingMeta: readonly SendingMeta[];
  auth: AuthRecord | null;
  /**
   * An empty string is sent as null when marks are saved.
   */
  effectiveActiveInn: string;
  mergeEorStatuses: (saved: EorStatusMap) => void;
}

export type SendingsBulkActions = ReturnType<typeof useSendingsBulkActions>;

/** What is done for many sendings at once, and for the customers or receivers of one. */
export function useSendingsBulkActions(inputs: BulkActionsInputs) {
  const { visibleSendingMeta, auth, effectiveActiveInn, mergeEorStatuses } = inputs;
  const { canEditEor, canEditPlanDate, canRunSanctionsCheck } = inputs;
  const [selectedSendingRowKeys, setSelectedSendingRowKeys] = useState<ReadonlySet<string>>(new Set());
  const [checkedSendingKeys, setCheckedSendingKeys] = useState<ReadonlySet<string>>(new Set());
  const [bulkEorMenuOpen, setBulkEorMenuOpen] = useState(false);
  const bulk = usePlanDateJob(auth);
  const byParty = usePlanDateJob(auth);

  const selected = useMemo(
    () =>
      selectedSendingRowKeys.size === 0 ? [] : visibleSendingMeta.filter(({ key }) => selectedSendingRowKeys.has(key)),
    [selectedSendingRowKeys, visibleSendingMeta],
  );
  // What a filter hides is no longer meant.
  if (selected.length < selectedSendingRowKeys.size) {
    // Setting state while rendering is fine here because it settles: with 3 keys ticked and 2 of
    // them visible, the next render has 2 of each and skips this.
    setSelectedSendingRowKeys(new Set(selected.map(({ key }) => key)));
  }

  /** For the next action others are meant. */
  const untick = () => setSelectedSendingRowKeys((keys) => withoutKeys(keys, selectedSendingRowKeys));

  const applyBulkSanctionsCheck = () => {
    if (!canRunSanctionsCheck || selected.length === 0) return;
    setCheckedSendingKeys((keys) => new Set([...keys, ...selectedSendingRowKeys]));
    // Verdicts other than these two count only towards the total in the message.
    const verdicts = selected.map(({ row }) => screenSendingSanctions(row).verdict);
    const countOf = (verdict: string) => verdicts.filter((one) => one === verdict).length;
    bulk.tell(
      `Санкции проверены: ${selected.length}. Санкции: ${countOf('sanctioned')}, проверить: ${countOf('review')}.`,
    );
  };

  const applyBulkEorStatus = (status: EorStatus) => {
    if (!canEditEor || selected.length === 0) return;
    void bulk.run(async () => {
      const { login = '', password = '' } = auth ?? {};
      const saved: SendingMeta[] = [];
      // Whoever is done takes the next one that nobody has begun.
      const left = selected.values();
      // All the loops draw from the single iterator `left`, so no sending is saved twice. With 8
      // sendings, six start at once and the seventh goes to whichever loop finishes first; with 2,
      // four loops end immediately.
      const saveInTurn = async () => {
        for (const sending of left) {
          const { rowKey, row } = sending;
          const body = {
            login,
            password,
            inn: effectiveActiveInn || null,
            rowKey,
            statuses: [status],
            sendingNumber: sendingNumber(row) || null,
            sendingDate: sendingDate(row) || null,
          };
          // A failed save is swallowed here, since a rejection would end this loop and make
          // `Promise.all` reject while others still run. It shows only as a sending missing from
          // `saved`.
          await saveSendingEor(body).then(
            () => saved.push(sending),
            () => {},
          );
        }
      };
      await holdPageDuring(() => Promise.all(Array.from({ length: SAVES_AT_ONCE }, saveInTurn)));
      // Merged before the count is checked, so that marks which were saved show even when others
      // failed. The new status stands alone in the list and replaces the sending's earlier marks.
      mergeEorStatuses(Object.fromEntries(saved.map(({ rowKey }) => [rowKey, [status]])));
      setBulkEorMenuOpen(false);
      // Throwing turns the result into an error message and skips `untick`: after 5 of 7, all 7
      // stay ticked and can be sent again.
      if (saved.length < selected.length) {
        throw new Error(`EOR обновлён частично: ${saved.length} из ${selected.length}.`);
      }
      // Works from the keys ticked when the action began, so a sending ticked while the saves ran
      // is not meant.
      untick();
      return `EOR обновлён для ${saved.length} отправок.`;
    }, 'Не удалось обновить EOR.');
  };

  const applyBulkPlanDate = async () => {
    if (!canEditPlanDate || selected.length === 0) return;
    // One sending may bring several cargo numbers; they are queued as one flat list.
    const numbers = selected.flatMap(({ row }) => sendingCargoNumbers(row));
    if (await bulk.queue(numbers, 'По выбранным отправкам не найдены номера перевозок.')) untick();
  };

  /** Gives whether all is in the queue. */
  const applyByCustomerPlanDate = async (cargoNumbers: readonly string[], group: PartyGroup) => {
    if (!canEditPlanDate) return false;
    const parties = group === 'receiver' ? 'получателям' : 'заказчикам';
    return byParty.queue(cargoNumbers, `По выбранным ${parties} не найдены номера перевозок.`);
  };

  // Taken out of the jobs because those are new objects on each render, while these functions keep
  // their identity. `useSendingsPage` has `resetBulkUiState` among the dependencies of an effect
  // that sets a new Set; if it changed with each render, that effect would run without end on the
  // other tabs.
  const { reset: resetBulk } = bulk;
  const { reset: resetByParty, setValue: setPartyDate } = byParty;
  const resetPartyUiState = useCallback(() => {
    resetByParty();
    setPartyDate('');
  }, [resetByParty, setPartyDate]);
  /** The date typed for the sendings stays. */
  const resetBulkUiState = useCallback(() => {
    setSelectedSendingRowKeys(new Set());
    setBulkEorMenuOpen(false);
    resetBulk();
    resetPartyUiState();
  }, [resetBulk, resetPartyUiState]);

  return {
    selectedSendingRowKeys,
    setSelectedSendingRowKeys,
    /** Their verdicts are shown. By key: the rows are loaded anew every minute. */
    checkedSendingKeys,
    selectedVisibleSendingCount: selected.length,
    allVisibleSendingsSelected: selected.length > 0 && selected.length === visibleSendingMeta.length,
    bulkEorMenuOpen,
    setBulkEorMenuOpen,
    bulkPlanDate: bulk,
    partyPlanDate: byParty,
    applyBulkSanctionsCheck,
    applyBulkEorStatus,
    applyBulkPlanDate,
    applyByCustomerPlanDate,
    resetPartyUiState,
    resetBulkUiState,
  };
}

export type PlanDateJob = ReturnType<typeof usePlanDateJob>;

/** A date that is to be written for many shipments, and what came of the last action beside it. */
function usePlanDateJob(auth: AuthRecord | null) {
  const [isOpen, setIsOpen] = useState(false);
  const [value, setValue] = useState('');
  const [message, setMessage] = useState<{ isError: boolean; text: string } | null>(null);
  // Failures arrive here as text and become the error message; `tell` writes the same state for
  // successes, so one replaces the other.
  const { busyKey, run: runAction } = useAction(useCallback((text: string) => setMessage({ isError: true, text }), []));
  const tell = (text: string) => setMessage({ isError: false, text });
  const run = (job: () => Promise<string>, failure?: string) => {
    // Clears the last outcome first, so that it doesn't stand beside an action still running.
    setMessage(null);
    return runAction('job', async () => tell(await job()), failure);
  };
  return {
    isOpen,
    setIsOpen,
    /** "YYYY-MM-DD" */
    value,
    setValue,
    isBusy: busyKey !== null,
    message,
    tell,
    run,
    queue: (cargoNumbers: readonly string[], noneText: string) =>
      run(async () => {
        // Blank entries are dropped after trimming: [" 12 ", ""] becomes ["12"], and a list of
        // blanks alone counts as none.
        const numbers = cargoNumbers.map((number) => number.trim()).filter(Boolean);
        if (numbers.length === 0) throw new Error(noneText);
        const outcome = await queueSendingPlanDate(value, numbers, auth);
        // Reached only when queueing succeeded; after a failure `isOpen` and the typed date stay
        // as they were for another try.
        setIsOpen(false);
        return outcome;
      }),
    reset: useCallback(() => {
      // Leaves `value` alone, which is why `resetPartyUiState` empties the date of its job itself.
      setIsOpen(false);
      setMessage(null);
    }, []),
  };
}
