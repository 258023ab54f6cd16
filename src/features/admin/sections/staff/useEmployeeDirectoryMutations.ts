/*
 * Carries out changes to the employee directory: creating, switching, deleting and editing
 * employees, and correcting their rate history. Each operation sends its request first and touches
 * the shared directory state only after it succeeds. `attempt` turns failures into messages, and
 * `save` adds a saving flag around it. Edits are compared with freshly fetched values before they
 * are sent, so that what others have stored in the meantime is taken into account. The form,
 * editor and history values are those of the render in which the operation was called.
 */
import { askUser } from '@/lib/browser/ask';
import { moscowToday } from '@/lib/dates/periods';
import { failureText } from '@/lib/http/errorTexts';
import { isLostAnswer, lostAnswerText } from '@/lib/http/lostAnswer';
import { editsToSave, readPresent } from '../../mergeEdits';
import type { ReportError } from '../../sectionTypes';
import { parseAccrualType } from '../../staff/accrualRules';
import type { Employee } from '../../staff/employee';
import {
  createDirectoryEmployee,
  deleteDirectoryEmployee,
  deleteRateHistoryEntry,
  fetchEmployeeDirectory,
  fetchEmployeeRateHistory,
  type PresentTerms,
  type RateHistoryEntry,
  updateDirectoryEmployee,
  updateRateHistoryEntry,
} from '../../staff/staffApi';
import { BLANK_EMPLOYEE, type EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import { draftOfEmployee, employeeToSave, readRate, recordOfDraft } from './employeeDraft';

const RATE_WORDINGS = { accrual_rate: 'Ставка', effective_from: 'С даты' };
const DISCARD_QUESTION = 'Изменения сотрудника не сохранены. Отменить их?';
const DELETION_WARNING =
  'Его начисления и выплаты исчезнут из всех месяцев. Если он больше не работает, достаточно его выключить.';
const EXCHANGE_QUESTION =
  'Месяц целиком считается по новому начислению: то, что в нём уже отработано, станет 0 ₽. Сохранить?';

export type EmployeeDirectoryMutations = ReturnType<typeof useEmployeeDirectoryMutations>;

/** What the directory changes. Failures go to the console's line and leave everything as it was typed. */
export function useEmployeeDirectoryMutations(token: string, onError: ReportError, directory: EmployeeDirectory) {
  const { createForm, changeCreateForm, editor, changeEditor, rateHistory, changeRateHistory } = directory;
  const { departments, setItems, reload, loadRateHistory } = directory;

  // A failure of the job ends here as a message, so callers can go on after awaiting it, whether
  // the job succeeded or not.
  const attempt = async (job: () => Promise<void>, fallback: string) => {
    try {
      await job();
    } catch (failure) {
      onError(failureText(failure, fallback));
    }
  };
  // The flag is cleared after success, failure and an early return of the job alike, because
  // `attempt` does not pass the failure on. `mark` decides whose flag it is: the create form, the
  // editor or the history.
  const save = async (mark: (state: { saving: boolean }) => void, job: () => Promise<void>, fallback: string) => {
    mark({ saving: true });
    onError(null);
    await attempt(job, fallback);
    mark({ saving: false });
  };
  const changeItem = (id: number, changes: Partial<Employee>) =>
    setItems((items) => items.map((item) => (item.id === id ? { ...item, ...changes } : item)));

  // The history goes too, since it belongs to the employee whose editor closes.
  const closeEmployeeEditor = () => {
    changeEditor({ editingId: null });
    changeRateHistory({ entries: null, error: null, editing: null });
  };
  /** After a change of the history the employee may be paid otherwise today. */
  const followHistory = async (employeeId: number, present: PresentTerms) => {
    changeItem(employeeId, present);
    const { accrual_rate, accrual_type } = present;
    // A field missing from the answer adds no key, so it cannot overwrite the draft. The
    // comparison is with undefined because a rate of 0 is a real value and has to get through.
    const pay = {
      ...(accrual_rate !== undefined && { accrualRate: String(accrual_rate) }),
      ...(accrual_type !== undefined && { accrualType: parseAccrualType(accrual_type) }),
    };
    // What has been typed since stays.
    changeEditor(({ accrualRate, accrualType, untouched }) => ({
      untouched: { ...untouched, ...pay },
      ...(accrualRate === editor.accrualRate && accrualType === editor.accrualType && pay),
    }));
    await loadRateHistory(employeeId);
  };

  return {
    saving: createForm.saving,
    editSaving: editor.saving,
    historySaving: rateHistory.saving,
    editingId: editor.editingId,

    createEmployee: () =>
      save(
        changeCreateForm,
        async () => {
          const email = createForm.email.trim().toLowerCase();
          try {
            await createDirectoryEmployee(token, { email, ...recordOfDraft(createForm) });
          } catch (failure) {
            // Other failures are passed on as they are, and the form keeps what was typed. With a
            // lost answer the employee may or may not exist.
            if (!isLostAnswer(failure)) throw failure;
            // A second press would make somebody without an e-mail a second time: the list has to show first who is there.
            await reload();
            throw new Error(lostAnswerText(failure));
          }
          // Reached only after success. The chosen role stays for the next employee, and the list
          // reloads without holding up the form.
          changeCreateForm({ ...BLANK_EMPLOYEE, email: '', role: createForm.role });
          void reload();
        },
        'Ошибка сохранения атрибутов сотрудника',
      ),

    toggleEmployeeActive: ({ id, active }: Employee) =>
      attempt(async () => {
        // The row changes only after the server has accepted, so a refusal leaves the switch where
        // it was.
        await updateDirectoryEmployee(token, id, { active: !active });
        changeItem(id, { active: !active });
      }, 'Ошибка обновления'),

    removeEmployee: async ({ id, full_name, login }: Employee) => {
      if (!askUser(`Удалить сотрудника «${full_name || login}»? ${DELETION_WARNING}`)) return;
      await attempt(async () => {
        await deleteDirectoryEmployee(token, id);
        // Reads the current `editingId` rather than the captured one: another employee may have
        // been opened during the request, and that editor must stay.
        changeEditor(({ editingId }) => ({ editingId: editingId === id ? null : editingId }));
        setItems((items) => items.filter((item) => item.id !== id));
      }, 'Ошибка удаления');
    },

    openEmployeeEditor: (employee: Employee) => {
      // There is one editor: what a refusal would bring back must not have been replaced meanwhile.
      if (editor.saving || rateHistory.saving) return;
      if (directory.isEditorEdited && !askUser(DISCARD_QUESTION)) return;
      // This copy is the baseline for the later merge: what differs from it counts as edited here.
      const untouched = { ...draftOfEmployee(employee, departments), rateEffectiveFrom: moscowToday() };
      changeEditor({ editingId: employee.id, ...untouched, untouched });
      // Nobody may see, or delete, the rates of somebody else under this name.
      changeRateHistory({ editing: null, ...(editor.editingId !== employee.id && { entries: null, error: null }) });
      // Not awaited, so the editor opens at once. Reopening the same employee keeps the old
      // entries on view until the new ones arrive.
      void loadRateHistory(employee.id);
    },
    closeEmployeeEditor,

    saveEmployeeEdit: (id: number) =>
      save(
        changeEditor,
        async () => {
          // Fetched again because the list on screen may be older than what a colleague has
          // stored.
          const staff = await readPresent(() => fetchEmployeeDirectory(token));
          const stored = staff.find((employee) => employee.id === id);
          const toSave = employeeToSave(editor, stored, departments);
          // Null also comes when the employee is no longer in the list. Nothing is sent then, and
          // the editor stays open.
          if (!toSave) return;
          const { record, rateFrom, exchangesHours } = toSave;
          const accrual_rate_effective_from = rateFrom || moscowToday();
          // Dates written as year-month-day sort correctly as text. If today is 2026-03-04, then
          // 2026-04-01 passes and no question is asked; 2026-03-01 is a first day too but lies in
          // the past, so a switch between hourly and other pay has to be confirmed.
          const isNewMonth =
            accrual_rate_effective_from.endsWith('-01') && accrual_rate_effective_from >= moscowToday();
          if (exchangesHours && !isNewMonth && !askUser(EXCHANGE_QUESTION)) return;
          const present = await updateDirectoryEmployee(token, id, { ...record, accrual_rate_effective_from });
          // Values from the answer are spread last and win over those sent.
          changeItem(id, { ...record, ...present });
          closeEmployeeEditor();
        },
        'Ошибка сохранения атрибутов',
      ),

    beginRateHistoryEdit: (entry: RateHistoryEntry) =>
      changeRateHistory({ editing: entry, editDate: entry.effective_from, editRate: String(entry.accrual_rate) }),

    saveRateHistoryEntry: (entryId: number, employeeId: number, storedDate: string) =>
      save(
        changeRateHistory,
        async () => {
          const { editing: opened, editRate, editDate } = rateHistory;
          if (!opened) return;
          // Starts from the opened entry so that only rate and date can differ. An empty rate
          // becomes 0, and an empty date keeps the stored one.
          const mine = { ...opened, accrual_rate: readRate(editRate) ?? 0, effective_from: editDate || storedDate };
          const entries = await readPresent(() => fetchEmployeeRateHistory(token, employeeId));
          const present = entries.find(({ id }) => id === entryId);
          const toSave = editsToSave({ opened, mine, present, wordings: RATE_WORDINGS });
          if (!toSave) return;
          const { accrual_rate, effective_from } = toSave;
          const now = await updateRateHistoryEntry(token, entryId, { accrual_rate, effective_from });
          // The row leaves editing before the history is loaded again, so it does not wait for
          // that request.
          changeRateHistory({ editing: null });
          await followHistory(employeeId, now);
        },
        'Ошибка сохранения записи истории',
      ),

    removeRateHistoryEntry: async (entryId: number, employeeId: number) => {
      if (!askUser('Удалить эту запись из истории ставок?')) return;
      await save(
        changeRateHistory,
        async () => {
          // The deletion is awaited first and its answer gives the terms now in force. If it
          // fails, `followHistory` is not reached and the list stays as it was.
          await followHistory(employeeId, await deleteRateHistoryEntry(token, entryId, employeeId));
        },
        'Ошибка удаления записи истории',
      );
    },
  };
}
