/*
 * Holds the state behind the expense desk, which serves both approval and accounting. The loaded
 * list is first narrowed to what the desk works on, then filtered, sorted and totalled; the result
 * is returned together with the status actions and the hand-over to P&L. Employee names and P&L
 * categories are loaded beside it for super admins and don't hold the list back.
 */
import { useEffect, useMemo, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { copyTextToClipboard } from '@/lib/browser/shareText';
import { useTableSort } from '@/lib/lists/useTableSort';
import { fetchPnlExpenseCategories } from '../../pnl/pnlClient';
import type { PnlExpensePrefill, ReportError } from '../../sectionTypes';
import type { EmployeeDirectory } from '../../staff/useEmployeeDirectory';
import type { AdminExpense } from './adminExpenseApi';
import {
  displayNameForLogin,
  type ExpenseFilter,
  type ExpenseSortColumn,
  employeeNamesByLogin,
  expenseAsText,
  filterExpenseRequests,
  NO_EXPENSE_FILTERS,
  requestsToPay,
} from './expenseFilters';
import { isInPnlExpenseCategories, pnlExpensePrefill } from './pnlHandOver';
import { useExpenseList } from './useExpenseList';
import { useExpenseStatusActions } from './useExpenseStatusActions';

/**
 * The token and isSuperAdmin decide where the list comes from: without either of them the
 * browser's copies are shown and the back end isn't asked.
 */
export interface AdminExpenseOptions {
  adminToken: string;
  isSuperAdmin: boolean;
  onError: ReportError;
  employeeDir: EmployeeDirectory;
  onPnlPrefill: (prefill: PnlExpensePrefill) => void;
  onNavigateToPnl: () => void;
  /** Approved requests are paid here; else requests are approved. */
  isAccounting: boolean;
}

/**
 * One array for all renders: a new [] on each would make the memos below compute again while there
 * is no list.
 */
const NONE: readonly AdminExpense[] = [];

export function useAdminExpenseRequests(options: AdminExpenseOptions) {
  const { adminToken, isSuperAdmin, onError, employeeDir, onPnlPrefill, onNavigateToPnl, isAccounting } = options;
  const { list, reload } = useExpenseList(adminToken, isSuperAdmin);
  const actions = useExpenseStatusActions({ adminToken, onError });
  const [filters, setFilters] = useState(NO_EXPENSE_FILTERS);
  const sort = useTableSort<ExpenseSortColumn>({ column: 'createdAt', order: 'desc' });

  const { items: employees, fetch: fetchEmployees } = employeeDir;
  useEffect(() => {
    // The directory feeds the names shown for logins; until it has arrived, the login itself is
    // shown.
    if (isSuperAdmin) void fetchEmployees();
  }, [isSuperAdmin, fetchEmployees]);
  const names = useMemo(() => employeeNamesByLogin(employees), [employees]);
  const getLoginDisplayName = (login: string) => displayNameForLogin(names, login);

  // A null loader means that nothing is fetched for those who aren't super admins.
  const pnlCategories = useLatestLoad(
    isSuperAdmin ? () => fetchPnlExpenseCategories(adminToken) : null,
    [adminToken],
    [],
  );

  const allRequests = list?.requests ?? NONE;
  const requests = useMemo(
    () => (isAccounting ? requestsToPay(allRequests) : allRequests),
    [allRequests, isAccounting],
  );
  // Taken apart so that the memo depends on the two values and not on the identity of `sort`.
  // Without a chosen column the rows go by createdAt.
  const { column, order } = sort;
  const found = useMemo(
    () => filterExpenseRequests(requests, filters, { column: column ?? 'createdAt', order }),
    [requests, filters, column, order],
  );

  return {
    ...actions,
    ...found,
    isAccounting,
    isLoaded: list !== null,
    /** False while nobody can say how much there is. */
    isKnown: list !== null && (list.error === null || allRequests.length > 0),
    error: list?.error ?? null,
    reload,
    allRequests,
    /** Those that this desk works on, before any filter. */
    requests,
    filters,
    // Builds on the latest state, so two filters set in one go both hold.
    setFilter: (filter: ExpenseFilter, value: string) => setFilters((old) => ({ ...old, [filter]: value })),
    sort,
    getLoginDisplayName,
    /** Nobody has made a category of these expenses yet. Said of all of them when the categories can't be loaded. */
    isMissingInPnl: (request: AdminExpense) =>
      (pnlCategories.data !== null || !pnlCategories.loading) &&
      !isInPnlExpenseCategories(request, pnlCategories.data ?? []),
    // The prefill is handed over before the navigation, so that it has been reported by the time
    // the P&L section is asked for.
    openPnlExpenseDirectory: (request: AdminExpense) => {
      onPnlPrefill(pnlExpensePrefill(request));
      onNavigateToPnl();
    },
    // A success also clears the message shown before. The result tells the caller whether the text
    // was copied; a failure to copy is reported here already.
    copyRequest: async (request: AdminExpense) => {
      const isCopied = await copyTextToClipboard(expenseAsText(request, getLoginDisplayName(request.login)));
      onError(isCopied ? null : 'Не удалось скопировать заявку');
      return isCopied;
    },
  };
}

/**
 * Derived from the hook, so a field added to its result reaches the components that use this type.
 */
export type ExpenseDesk = ReturnType<typeof useAdminExpenseRequests>;
