import { type Dispatch, useCallback, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/async/latest';
import { addUnsavedSource } from '@/lib/forms/unsavedWork';
import { failureText } from '@/lib/http/errorTexts';
import { isExpired } from '../adminRequest';
import type { EndSession, ReportError } from '../sectionTypes';
import { useExpiredToken } from '../useExpiredToken';
import type { AccrualType } from './accrualRules';
import type { CooperationType, Employee, EmployeeRole } from './employee';
import {
  fetchEmployeeDirectory,
  fetchEmployeeRateHistory,
  fetchSubdivisionNames,
  type RateHistoryEntry,
} from './staffApi';
import { estimateMonthlyAccrual } from './staffRules';

interface EmployeeDirectoryOptions {
  onLogout: EndSession;
  onError: ReportError;
}

/** What is typed about an employee, new or known. */
export interface EmployeeDraft {
  fullName: string;
  /** The only one of an ordinary employee. */
  department: string;
  /** Those of a head, in the order in which they were ticked. */
  departmentList: readonly string[];
  primaryDepartment: string;
  position: string;
  cooperationType: CooperationType;
  accrualType: AccrualType;
  accrualRate: string;
  role: EmployeeRole;
}

export interface EmployeeCreateDraft extends EmployeeDraft {
  email: string;
  saving: boolean;
}

interface DatedDraft extends EmployeeDraft {
  /** "YYYY-MM-DD" */
  rateEffectiveFrom: string;
}

export interface EmployeeEditorDraft extends DatedDraft {
  /** Whose editor is open, if any. */
  editingId: number | null;
  /** What the editor would show if nothing had been typed. */
  untouched: DatedDraft;
  saving: boolean;
}

/** The dated rates of the employee whose editor is open, and the one that is being corrected. */
export interface RateHistoryFields {
  /** Null until they are known. */
  entries: readonly RateHistoryEntry[] | null;
  error: string | null;
  /** The entry as its correction began with it. */
  editing: RateHistoryEntry | null;
  editDate: string;
  editRate: string;
  saving: boolean;
}

export const BLANK_EMPLOYEE: EmployeeDraft = {
  fullName: '',
  department: '',
  departmentList: [],
  primaryDepartment: '',
  position: '',
  cooperationType: 'staff',
  accrualType: 'hour',
  accrualRate: '0',
  role: 'employee',
};

const BLANK_EDITOR: DatedDraft = { ...BLANK_EMPLOYEE, rateEffectiveFrom: '' };

/** Whether something would be lost with the editor. */
function isEdited({ untouched, ...editor }: EmployeeEditorDraft, history: RateHistoryFields): boolean {
  const { editing, editDate, editRate } = history;
  const isRateEdited =
    editing !== null && (editDate !== editing.effective_from || editRate !== String(editing.accrual_rate));
  const fields = Object.keys(untouched) as (keyof typeof untouched)[];
  return isRateEdited || fields.some((field) => String(editor[field]) !== String(untouched[field]));
}

/** The department is chosen by itself, and the role outlives the employee before. */
function isBegun({ email, fullName, position, accrualRate }: EmployeeCreateDraft): boolean {
  return [email, fullName, position].some((text) => text.trim()) || accrualRate !== BLANK_EMPLOYEE.accrualRate;
}

export type EmployeeDirectory = ReturnType<typeof useEmployeeDirectory>;

/**
 * The staff, which all sections about them share, with what is being typed in the directory: it outlives a change of tab.
 * The last load decides what everybody sees. `fetch`, `fetchDepartments` and `loadRateHistory` stay the same between
 * renders; the whole object does not.
 */
export function useEmployeeDirectory(
  token: string,
  isSuperAdmin: boolean,
  { onLogout, onError }: EmployeeDirectoryOptions,
) {
  const [list, setList] = useState<{ items: readonly Employee[]; error: string | null; loading: boolean }>({
    items: [],
    error: null,
    loading: false,
  });
  const [departmentNames, setDepartmentNames] = useState<{ names: readonly string[]; error: string | null }>({
    names: [],
    error: null,
  });
  const [createForm, changeCreateForm] = useFields<EmployeeCreateDraft>({
    ...BLANK_EMPLOYEE,
    email: '',
    saving: false,
  });
  const [editor, changeEditor] = useFields<EmployeeEditorDraft>({
    ...BLANK_EDITOR,
    editingId: null,
    untouched: BLANK_EDITOR,
    saving: false,
  });
  const [rateHistory, changeRateHistory] = useFields<RateHistoryFields>({
    entries: null,
    error: null,
    editing: null,
    editDate: '',
    editRate: '',
    saving: false,
  });
  const beginList = useLatest();
  const beginDepartments = useLatest();
  const beginHistory = useLatest();
  const mayAsk = token !== '' && isSuperAdmin;
  const endsSession = useExpiredToken(token, onLogout);
  /** Of which the list is; nothing for today's. */
  const listMonth = useRef<string>(undefined);
  const latestFetch = useRef<(month?: string) => Promise<void>>(undefined);

  const fetch = useCallback(
    async (month?: string) => {
      if (!mayAsk) return;
      listMonth.current = month;
      const isCurrent = beginList();
      setList((old) => ({ ...old, loading: true, error: null }));
      try {
        const items = await fetchEmployeeDirectory(token, month);
        if (isCurrent()) setList({ items, error: null, loading: false });
      } catch (failure) {
        if (!isCurrent()) return;
        if (endsSession(failure, token)) return setList((old) => ({ ...old, loading: false }));
        // The session has been renewed meanwhile.
        if (isExpired(failure)) return latestFetch.current?.(month);
        const error = failureText(failure, 'Ошибка загрузки справочника сотрудников');
        setList({ items: [], error, loading: false });
        onError(error);
      }
    },
    [token, mayAsk, beginList, endsSession, onError],
  );

  const isLoading = useRef(false);
  useLayoutEffect(() => {
    isLoading.current = list.loading;
    latestFetch.current = fetch;
  }, [list.loading, fetch]);
  const setItems = useCallback((change: (items: readonly Employee[]) => readonly Employee[]) => {
    const month = listMonth.current;
    // What holds today need not have held in the month of the list.
    if (!month) setList((old) => ({ ...old, items: change(old.items) }));
    // The list on its way may not know of the change, and would take it back.
    if (month || isLoading.current) void latestFetch.current?.(month);
  }, []);

  /** The list that is shown, of whichever month. */
  const reload = useCallback(async () => latestFetch.current?.(listMonth.current), []);

  const fetchDepartments = useCallback(async () => {
    if (!mayAsk) return;
    const isCurrent = beginDepartments();
    try {
      const names = await fetchSubdivisionNames(token);
      if (!isCurrent()) return;
      setDepartmentNames({ names, error: null });
      changeCreateForm(({ department }) => ({
        department: names.includes(department) ? department : (names[0] ?? ''),
      }));
    } catch (failure) {
      if (isCurrent()) setDepartmentNames({ names: [], error: failureText(failure) });
    }
  }, [token, mayAsk, beginDepartments, changeCreateForm]);

  const loadRateHistory = useCallback(
    async (employeeId: number) => {
      if (!mayAsk) return;
      const isCurrent = beginHistory();
      try {
        const entries = await fetchEmployeeRateHistory(token, employeeId);
        if (!isCurrent()) return;
        // What is being corrected may have been deleted: a row that is gone holds nothing typed.
        changeRateHistory(({ editing }) => ({
          entries,
          error: null,
          editing: entries.some(({ id }) => id === editing?.id) ? editing : null,
        }));
      } catch (failure) {
        if (isCurrent()) changeRateHistory({ entries: [], error: failureText(failure) });
      }
    },
    [token, mayAsk, beginHistory, changeRateHistory],
  );

  const isEditorEdited = editor.editingId !== null && isEdited(editor, rateHistory);
  const isUnsaved = isEditorEdited || isBegun(createForm);
  // What is typed outlives a change of tab: only the page and the sign-out ask about it.
  useEffect(() => (isUnsaved ? addUnsavedSource(() => true) : undefined), [isUnsaved]);

  return {
    ...list,
    setItems,
    reload,
    departments: departmentNames.names,
    /** Why only the usual departments are offered. */
    departmentsError: departmentNames.error,
    createForm,
    changeCreateForm,
    editor,
    changeEditor,
    /** Something would be lost with the editor. */
    isEditorEdited,
    rateHistory,
    changeRateHistory,
    monthlyEstimate: estimateMonthlyAccrual(createForm.accrualRate, createForm.accrualType),
    editMonthlyEstimate: estimateMonthlyAccrual(editor.accrualRate, editor.accrualType),
    fetch,
    fetchDepartments,
    loadRateHistory,
  };
}

type Change<T> = Partial<T> | ((old: T) => Partial<T>);

/** A record of fields, changed a few at a time. */
function useFields<T extends object>(start: T): [T, Dispatch<Change<T>>] {
  const [fields, setFields] = useState(start);
  const change = useCallback(
    (changes: Change<T>) =>
      setFields((old) => ({ ...old, ...(typeof changes === 'function' ? changes(old) : changes) })),
    [],
  );
  return [fields, change];
}
