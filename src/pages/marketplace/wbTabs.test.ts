/*
 * Checks which parameters each tab sends for one and the same view, and who passes for an
 * administrator. Filters live on while their tab is hidden, so wbListQuery has to leave out those
 * that the current tab does not show.
 */
import { expect, test } from 'vitest';
import { FIRST_WB_VIEW, isWbAdminLogin, type WbView, wbListQuery } from './wbTabs';

/**
 * Every tab gets these values: the blank q and dateTo must vanish, and " 12 " must arrive trimmed.
 */
const VIEW: WbView = {
  ...FIRST_WB_VIEW,
  page: 2,
  filters: { dateFrom: '2026-12-01', dateTo: '', inventoryNumber: '280', boxId: ' 12 ', claimNumber: '5', q: '   ' },
  onlyNotInInbound: true,
};
const COMMON = 'page=2&limit=50&dateFrom=2026-12-01';

test.each([
  ['inbound', `${COMMON}&inventoryNumber=280&boxId=12&view=summary&sortBy=inventoryCreatedAt&sortDir=desc`],
  ['returned', `${COMMON}&boxId=12&view=summary`],
  ['claims', `${COMMON}&boxId=12&history=true&view=summary`],
  ['summary', `${COMMON}&boxId=12&claimNumber=5&onlyNotInInbound=true`],
] as const)('%s is asked for with the filters that it shows', (tab, query) => {
  // Compared as one string, so the order of the parameters counts too.
  expect(`${new URLSearchParams(wbListQuery({ ...VIEW, tab }))}`).toBe(query);
});

test('the summary is sorted once a column is chosen, and narrowed by one tile', () => {
  const summarySort = { column: 'shk', order: 'asc' } as const;
  const query = wbListQuery({ ...FIRST_WB_VIEW, tab: 'summary', summarySort, statusFilter: 'В пути' });
  expect(query).toEqual({ page: '1', limit: '50', sortBy: 'shk', sortDir: 'asc', filterLogisticsStatus: 'В пути' });
});

test('an administrator is known by the whole login, however it is written', () => {
  expect([' WB_Admin ', 'wb_админ', 'wb_admin2'].map(isWbAdminLogin)).toEqual([true, true, false]);
});
