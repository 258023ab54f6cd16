/*
 * Gathers the state that the sections of the admin console share and hands it out as one object.
 * The rank of the administrator, asked for with the token, decides which tabs may stay open and
 * whether the staff directory is loaded. Sections report errors into one common text and pass the
 * accounting subsection and the expense prefill through here, so these outlast a change of tab.
 */
import { useEffect, useMemo, useState } from 'react';
import { useAsyncEffect } from '@/lib/async/latest';
import { type AdminSessionCredentials, fetchAdminMe } from './adminSession';
import { type AdminTabId, maySeeTab } from './adminTabs';
import type { SectionHost } from './lazySection';
import { usePermissionPresets } from './permissions/permissionPresets';
import { buildAdminSandboxAccount } from './sandboxAccount';
import type { AccountingSubsection, EndSession, PnlExpensePrefill } from './sectionTypes';
import { useEmployeeDirectory } from './staff/useEmployeeDirectory';
import { useAdminTab } from './useAdminTab';
import { useCarryOn } from './useCarryOn';
import { useUsersSectionState } from './users/useUsersSectionState';

/**
 * The pause before the rank is asked for again after a failed request.
 */
const RANK_RETRY_MS = 5000;

export interface AdminShellProps {
  adminToken: string;
  /** Null after a reload, when only the token is left. */
  sandboxSession: AdminSessionCredentials | null;
  onLogout: EndSession;
}

export interface AdminShell extends SectionHost {
  tab: AdminTabId;
  setTab: (tab: AdminTabId) => void;
  /** The back end has said, for this token, whether the administrator has the special rights. */
  isRankKnown: boolean;
  /** What a section reported last. */
  error: string | null;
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
  // The users and the staff directory get the same two callbacks, so their errors end up in the
  // one text that the shell shows.
  const report = { onLogout, onError: setError };
  const presets = usePermissionPresets(adminToken);
  const users = useUsersSectionState(adminToken, presets.presets, { ...report, enabled: tab === 'users' });
  const carryOn = useCarryOn();
  const employeeDir = useEmployeeDirectory(adminToken, isSuperAdmin, report);

  // Waits for the rank, which is false at first: judged too early, a tab that needs the special
  // rights would be swapped for 'users' on each reload. The 'claims' tab is only a way in and
  // turns into 'accounting' with its claims subsection.
  useEffect(() => {
    if (!isRankKnown) return;
    if (!maySeeTab(tab, isSuperAdmin)) {
      setTab('users');
    } else if (tab === 'claims') {
      setAccountingSubsection('claims');
      setTab('accounting');
    }
  }, [isRankKnown, isSuperAdmin, tab, setTab]);

  // Taken out so that the effect below depends on the two functions and not on the whole object.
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
    carryOn,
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
  // Raising it is what makes the effect below run again with the same token.
  const [round, setRound] = useState(0);
  useAsyncEffect(
    async (isCurrent) => {
      // A failed request becomes null, which is kept apart from an answer that denies the rights.
      const answer = await fetchAdminMe(adminToken).catch(() => null);
      if (!isCurrent()) return;
      const askAgainLater = () => {
        setTimeout(() => {
          if (!isCurrent()) return;
          // A hidden page asks nothing; it only waits another round.
          if (document.hidden) askAgainLater();
          else setRound(round + 1);
        }, RANK_RETRY_MS);
      };
      if (answer) setIsSuperAdmin(answer.isSuperAdmin === true);
      // Without any answer nothing is known that was not known before. It may come the next time.
      else askAgainLater();
      setAnsweredToken(adminToken);
    },
    [adminToken, round],
  );
  // A new token makes this false in the very same render, while isSuperAdmin keeps its last value.
  return { isSuperAdmin, isRankKnown: answeredToken === adminToken };
}
