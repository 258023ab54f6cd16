import { useCallbackRef } from '@mantine/hooks';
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
  /** What was asked for. */
  query: string;
  items: WireRecord[];
  total: number;
  header: WbSummaryHeader | null;
  /** The summary was asked for without its filters. */
  isWhole: boolean;
}

async function loadWbList(auth: AuthRecord, view: WbView, query: string): Promise<WbList> {
  try {
    const answer = await getWbJson(auth, view.tab, wbListQuery(view));
    const total = readNumber(answer.total) ?? 0;
    const header = normalizeWbSummaryHeader(answer.summaryHeader, total);
    return { query, items: rowsOf(answer), total, header, isWhole: isWholeSummary(view) };
  } catch (failure) {
    throw new Error(failureText(failure, 'Ошибка загрузки данных'));
  }
}

const isWholeSummary = ({ tab, onlyNotInInbound, statusFilter }: WbView): boolean =>
  tab === 'summary' && !onlyNotInInbound && !statusFilter;

const NO_ROWS: WireRecord[] = [];

/** All that the parts of the section share. */
export type WbSection = ReturnType<typeof useWbSection>;

/** For one login: the page begins anew with the next. */
export function useWbSection(auth: AuthRecord, canUpload: boolean) {
  const isAdmin = isWbAdminLogin(auth.login);
  const [view, setView] = useState(FIRST_WB_VIEW);
  /** One change with the way back to the first page: two would ask twice. */
  const change = (fields: Partial<WbView>) => setView((old) => ({ ...old, page: 1, ...fields }));
  const { tab, page, pageSize } = view;

  const query = JSON.stringify(wbListQuery(view));
  const list = useLatestLoad(() => loadWbList(auth, view, query), [tab, query], [tab]);
  const { error, loading } = list;
  // After a failure the rows of other filters would pass for what was found now.
  const data = error === null || list.data?.query === query ? list.data : null;
  const items = data?.items ?? NO_ROWS;

  // The tiles keep telling about the whole summary while one of them narrows the table.
  const [whole, setWhole] = useState<WbSummaryHeader | null>(null);
  const tellsOfWhole = data ? data.isWhole : error === null || isWholeSummary(view);
  if (tellsOfWhole && whole !== (data?.header ?? null)) setWhole(data?.header ?? null);

  const reload = useCallbackRef(() => {
    list.reload();
    if (tab !== 'summary' || isWholeSummary(view)) return;
    // Without a tile, only for the figures.
    const wholeView = { ...view, page: 1, pageSize: 20, onlyNotInInbound: false, statusFilter: '' };
    void loadWbList(auth, wholeView, '').then(
      ({ header }) => setWhole(header),
      () => setWhole(null),
    );
  });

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
    /** What the rows on the screen were asked for with: another page or filter brings others, a refresh does not. */
    shownQuery: data?.query,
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
