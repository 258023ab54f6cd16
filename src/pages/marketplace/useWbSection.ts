import { useState } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { usePullRefreshListener } from '@/lib/filters/events';
import { failureText } from '@/lib/http/errorTexts';
import { readNumber } from '@/lib/wire/numbers';
import { rowsOf, type WireRecord } from '@/lib/wire/record';
import { useWbLines } from './lines/useWbLines';
import { getWbJson, refreshWbSummary } from './wbClient';
import { normalizeWbSummaryHeader, type WbSummaryHeader, type WbTab } from './wbRecords';
import { FIRST_WB_VIEW, isWbAdminLogin, type WbFilters, type WbView, wbListQuery } from './wbTabs';

interface WbList {
  items: WireRecord[];
  total: number;
  header: WbSummaryHeader | null;
  /** The summary was asked for without its filters; known when it is sent. */
  isWhole: boolean;
  error: string | null;
}

/** A failure is an answer without rows: those of an earlier one must not come back while it is tried again. */
async function loadWbList(auth: AuthRecord, view: WbView): Promise<WbList> {
  const isWhole = isWholeSummary(view);
  try {
    const answer = await getWbJson(auth, view.tab, wbListQuery(view));
    const total = readNumber(answer.total) ?? 0;
    const header = normalizeWbSummaryHeader(answer.summaryHeader, total);
    return { items: rowsOf(answer), total, header, isWhole, error: null };
  } catch (failure) {
    const error = failureText(failure, 'Ошибка загрузки данных');
    return { items: NO_ROWS, total: 0, header: null, isWhole, error };
  }
}

const isWholeSummary = ({ tab, onlyNotInInbound, statusFilter }: WbView): boolean =>
  tab === 'summary' && !onlyNotInInbound && !statusFilter;

const NO_ROWS: WireRecord[] = [];

/** All that the parts of the section share. */
export type WbSection = ReturnType<typeof useWbSection>;

export function useWbSection(auth: AuthRecord, canUpload: boolean) {
  const isAdmin = isWbAdminLogin(auth.login);
  const [view, setView] = useState(FIRST_WB_VIEW);
  /** One change with the way back to the first page: two would ask twice. */
  const change = (fields: Partial<WbView>) => setView((old) => ({ ...old, page: 1, ...fields }));
  const { tab, page, pageSize } = view;

  const list = useLatestLoad(
    () => loadWbList(auth, view),
    [auth.login, auth.password, tab, JSON.stringify(wbListQuery(view))],
    [auth.login, tab],
  );
  const { data, loading, reload } = list;
  const error = loading ? null : (data?.error ?? null);
  const items = data?.items ?? NO_ROWS;

  // The tiles keep telling about the whole summary while one of them narrows the table.
  const [whole, setWhole] = useState<WbSummaryHeader | null>(null);
  if ((!data || data.isWhole) && whole !== (data?.header ?? null)) setWhole(data?.header ?? null);

  const openTab = (next: WbTab) => {
    if (next !== tab) change({ tab: next });
  };
  if (tab === 'returned' && !isAdmin) openTab('inbound');

  const pages = Math.max(1, Math.ceil((data?.total ?? 0) / pageSize));
  // The last row of the last page was deleted.
  if (data && !loading && !error && page > pages) change({ page: pages });

  const lines = useWbLines({ auth, view, items, loading });

  const [actionError, report] = useState<string | null>(null);
  const rebuilding = useAction(report);
  const rebuildSummary = () =>
    rebuilding.run('rebuild', async () => {
      await refreshWbSummary(auth);
      reload();
    });
  const reloadWbSection = () => (tab === 'summary' ? rebuildSummary() : reload());
  usePullRefreshListener(reloadWbSection);

  return {
    auth,
    canUpload,
    isAdmin,
    view,
    change,
    setFilter: (name: keyof WbFilters, text: string) => change({ filters: { ...view.filters, [name]: text } }),
    openTab,
    items,
    total: data?.total ?? 0,
    pages,
    // Putting the summary together may take long, and the other tabs don't wait for it.
    loading: loading || (tab === 'summary' && rebuilding.busyKey !== null),
    error,
    reload,
    reloadWbSection,
    header: whole ?? data?.header ?? null,
    lines,
    /** One line for everything that people start here. */
    actionError,
    report,
  };
}
