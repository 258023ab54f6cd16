/*
 * Holds the state of the claims desk: the filtered list, the open card and the last failure of a
 * change. The filters lead to one request, whose start time goes along with its rows to
 * `useClaimActions`. That hook compares the time with each claim's last change to tell whether a
 * row is out of date. Failures come back through `report`, which keeps the claim's id beside the
 * text.
 */
import { useCallback, useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import type { ReportError } from '../../../sectionTypes';
import type { EmployeeDirectory } from '../../../staff/useEmployeeDirectory';
import { type AdminClaimsAnswer, CLAIM_LIST, fetchAdminClaims } from './adminClaimsApi';
import { useClaimActions } from './useClaimActions';

/** Quick views of the list. */
export type ClaimsView = 'new' | 'in_progress' | 'all';

interface ClaimsAccess {
  adminToken: string;
  isSuperAdmin: boolean;
}

const NOTHING: AdminClaimsAnswer = { claims: [], kpi: null, chart: [] };

/** The claims that the chosen view, status and search text leave. */
function useAdminClaimsList({ adminToken, isSuperAdmin }: ClaimsAccess) {
  const [view, setView] = useState<ClaimsView>('all');
  const [statusFilter, setStatusFilter] = useState('');
  const [search, setSearch] = useState('');
  // An exact status wins over the quick view. The two setters below keep them from contradicting
  // each other.
  const status = statusFilter || (view === 'all' ? '' : view);
  const q = search.trim();

  const load = async () => {
    // Taken before the request, not after it: a change made while the answer is under way is then
    // later than `askedAt`, and its row still counts as out of date.
    const askedAt = performance.now();
    try {
      return { ...(await fetchAdminClaims(adminToken, { status, q })), askedAt, error: null };
    } catch (failure) {
      // Rows of other filters must not stand below these.
      return { ...NOTHING, askedAt, error: failureText(failure) };
    }
  };
  // Without a token or the super admin's right nothing is asked for. `q` is trimmed, so a space
  // typed at the end starts no new load.
  const { data, loading, reload } = useLatestLoad(
    adminToken && isSuperAdmin ? load : null,
    [adminToken, status, q],
    [],
    CLAIM_LIST,
  );
  const { claims, kpi, chart, askedAt, error } = data ?? { ...NOTHING, askedAt: 0, error: null };

  return {
    adminClaims: claims,
    adminClaimsKpi: kpi,
    adminClaimsChart: chart,
    adminClaimsLoading: loading,
    adminClaimsError: error,
    adminClaimsAskedAt: askedAt,
    reloadAdminClaims: reload,
    adminClaimsView: view,
    // With the filter on 'paid', choosing 'new' must clear it, or line `status` would still yield
    // 'paid'.
    setAdminClaimsView: (chosen: ClaimsView) => {
      setView(chosen);
      if (chosen !== 'all') setStatusFilter('');
    },
    adminClaimsStatusFilter: statusFilter,
    // The view goes back to 'all', so that no quick view appears chosen beside an exact status.
    setAdminClaimsStatusFilter: (chosen: string) => {
      setStatusFilter(chosen);
      setView('all');
    },
    adminClaimsSearch: search,
    setAdminClaimsSearch: setSearch,
  };
}

interface AdminClaimsOptions extends ClaimsAccess {
  onError: ReportError;
  employeeDir: EmployeeDirectory;
}

/** The claims desk: its list, the open card and what is done with a claim from either. */
export function useAdminClaims({ adminToken, isSuperAdmin, onError, employeeDir }: AdminClaimsOptions) {
  const list = useAdminClaimsList({ adminToken, isSuperAdmin });
  const [adminClaimDetailId, setAdminClaimDetailId] = useState<number | null>(null);
  /** The console's line lies behind an open card, which therefore shows the text, too, if it is about its claim. */
  const [failure, setFailure] = useState<{ claimId: number; text: string | null } | null>(null);
  const report = useCallback(
    (text: string | null, claimId: number) => {
      setFailure({ claimId, text });
      onError(text);
    },
    [onError],
  );
  const actions = useClaimActions({
    adminToken,
    onError: report,
    listAskedAt: list.adminClaimsAskedAt,
    // Another card may have been opened during the deletion; only the card of the deleted claim
    // closes.
    onDeleted: (claimId) => setAdminClaimDetailId((open) => (open === claimId ? null : open)),
  });

  const { fetch: fetchEmployees } = employeeDir;
  useEffect(() => {
    if (isSuperAdmin) void fetchEmployees();
  }, [isSuperAdmin, fetchEmployees]);

  return {
    ...list,
    ...actions,
    adminClaimFailure: failure?.claimId === adminClaimDetailId ? failure.text : null,
    adminClaimDetailId,
    // A failure from before is forgotten, so a card does not open with an old text.
    openAdminClaim: (claimId: number) => {
      setFailure(null);
      setAdminClaimDetailId(claimId);
    },
    closeAdminClaim: () => setAdminClaimDetailId(null),
  };
}
