import { useEffect, useMemo, useState } from 'react';
import type { Account } from '@/lib/accounts/types';
import { useAsyncEffect } from '@/lib/async/latest';
import { type AdminSessionCredentials, fetchAdminMe } from './adminSession';
import { type AdminTabId, SUPERADMIN_TABS } from './adminTabs';
import { type PermissionPresets, usePermissionPresets } from './permissions/permissionPresets';
import { buildAdminSandboxAccount } from './sandboxAccount';
import type { AccountingSubsection, EndSession, PnlExpensePrefill, ReportError } from './sectionTypes';
import { type EmployeeDirectory, useEmployeeDirectory } from './staff/useEmployeeDirectory';
import { useAdminTab } from './useAdminTab';
import { type UsersSectionState, useUsersSectionState } from './users/useUsersSectionState';

export interface AdminShellProps {
  adminToken: string;
  /** Null after a reload, when only the token is left. */
  sandboxSession: AdminSessionCredentials | null;
  onLogout: EndSession;
}

/** What outlives a change of tab. */
export interface AdminShell {
  adminToken: string;
  onLogout: EndSession;
  tab: AdminTabId;
  setTab: (tab: AdminTabId) => void;
  isSuperAdmin: boolean;
  /** The back end has said, for this token, whether the administrator has the special rights. */
  isRankKnown: boolean;
  /** What a section reported last. */
  error: string | null;
  onError: ReportError;
  accountingSubsection: AccountingSubsection;
  setAccountingSubsection: (subsection: AccountingSubsection) => void;
  expensePrefill: PnlExpensePrefill | null;
  setExpensePrefill: (prefill: PnlExpensePrefill) => void;
  sandboxAccount: Account | null;
  presets: PermissionPresets;
  users: UsersSectionState;
  employeeDir: EmployeeDirectory;
}

export function useAdminShell({ adminToken, sandboxSession, onLogout }: AdminShellProps): AdminShell {
  const { tab, setTab } = useAdminTab();
  const { isSuperAdmin, isRankKnown } = useRank(adminToken);
  const [accountingSubsection, setAccountingSubsection] = useState<AccountingSubsection>('expense_requests');
  const [error, setError] = useState<string | null>(null);
  const [expensePrefill, setExpensePrefill] = useState<PnlExpensePrefill | null>(null);
  const sandboxAccount = useMemo(
    () => sandboxSession && buildAdminSandboxAccount(sandboxSession.login, sandboxSession.password),
    [sandboxSession],
  );
  const report = { onLogout, onError: setError };
  const presets = usePermissionPresets(adminToken);
  const users = useUsersSectionState(adminToken, presets.presets, { ...report, enabled: tab === 'users' });
  const employeeDir = useEmployeeDirectory(adminToken, isSuperAdmin, report);

  useEffect(() => {
    if (!isRankKnown) return;
    if (!isSuperAdmin && SUPERADMIN_TABS.has(tab)) {
      setTab('users');
    } else if (tab === 'claims') {
      setAccountingSubsection('claims');
      setTab('accounting');
    }
  }, [isRankKnown, isSuperAdmin, tab, setTab]);

  const { fetch: fetchStaff, fetchDepartments } = employeeDir;
  const showsStaff = isSuperAdmin && tab === 'employee_directory';
  useEffect(() => {
    if (!showsStaff) return;
    fetchStaff();
    fetchDepartments();
  }, [showsStaff, fetchStaff, fetchDepartments]);

  return {
    adminToken,
    onLogout,
    tab,
    setTab,
    isSuperAdmin,
    isRankKnown,
    error,
    onError: setError,
    accountingSubsection,
    setAccountingSubsection,
    expensePrefill,
    setExpensePrefill,
    sandboxAccount,
    presets,
    users,
    employeeDir,
  };
}

/**
 * Whether the administrator has the special rights. Each token asks anew; until the answer the last one holds, or a renewed
 * session would close the open section.
 */
function useRank(adminToken: string) {
  const [isSuperAdmin, setIsSuperAdmin] = useState(false);
  const [answeredToken, setAnsweredToken] = useState('');
  useAsyncEffect(
    async (isCurrent) => {
      // Without any answer nothing is known that was not known before.
      const answer = await fetchAdminMe(adminToken).catch(() => null);
      if (!isCurrent()) return;
      if (answer) setIsSuperAdmin(answer.isSuperAdmin === true);
      setAnsweredToken(adminToken);
    },
    [adminToken],
  );
  return { isSuperAdmin, isRankKnown: answeredToken === adminToken };
}
