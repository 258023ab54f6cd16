import type { SortOrder } from '@/lib/lists/useTableSort';
import { WB_ADMIN_LOGINS } from '@/lib/settings';
import { buildWbQuery } from './wbClient';
import type { WbTab } from './wbRecords';

export const WB_TABS: readonly { key: WbTab; text: string }[] = [
  { key: 'inbound', text: 'Описи' },
  { key: 'returned', text: 'Возвращенный груз' },
  { key: 'claims', text: 'Претензии' },
  { key: 'summary', text: 'Сводная' },
];

/** As typed. A value stays when its field is hidden on another tab. */
export interface WbFilters {
  dateFrom: string;
  dateTo: string;
  inventoryNumber: string;
  boxId: string;
  claimNumber: string;
  q: string;
}

export interface WbSort {
  column: string;
  order: SortOrder;
}

/** What the list on the screen is asked by. */
export interface WbView {
  tab: WbTab;
  filters: WbFilters;
  page: number;
  pageSize: number;
  inboundSort: WbSort;
  /** Null for the back end's own order. */
  summarySort: WbSort | null;
  /** Of the summary: claims without an inventory, or those of one status at the partner. */
  onlyNotInInbound: boolean;
  statusFilter: string;
}

export const FIRST_WB_VIEW: WbView = {
  tab: 'inbound',
  filters: { dateFrom: '', dateTo: '', inventoryNumber: '', boxId: '', claimNumber: '', q: '' },
  page: 1,
  pageSize: 50,
  inboundSort: { column: 'inventoryCreatedAt', order: 'desc' },
  summarySort: null,
  onlyNotInInbound: false,
  statusFilter: '',
};

export function wbListQuery(view: WbView): Record<string, string> {
  const { tab, filters, page, pageSize, summarySort } = view;
  const isSummary = tab === 'summary';
  const sort = tab === 'inbound' ? view.inboundSort : isSummary ? summarySort : null;
  return buildWbQuery({
    page,
    limit: pageSize,
    dateFrom: filters.dateFrom,
    dateTo: filters.dateTo,
    inventoryNumber: tab === 'inbound' ? filters.inventoryNumber : undefined,
    boxId: filters.boxId,
    claimNumber: isSummary ? filters.claimNumber : undefined,
    onlyNotInInbound: isSummary && view.onlyNotInInbound ? 'true' : undefined,
    q: filters.q,
    history: tab === 'claims' ? 'true' : undefined,
    view: isSummary ? undefined : 'summary',
    sortBy: sort?.column,
    sortDir: sort?.order,
    filterLogisticsStatus: isSummary ? view.statusFilter : undefined,
  });
}

/** Whom the screen offers the returned cargo and the imports. What anybody may do is the back end's decision. */
export function isWbAdminLogin(login: string): boolean {
  return WB_ADMIN_LOGINS.includes(login.trim().toLowerCase());
}
