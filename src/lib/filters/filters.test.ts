/*
 * Checks how stored filter choices are read back, narrowed for a view, matched against rows and
 * put into words, and how a figure's change is worked out. The tests call plain functions without
 * rendering anything. Whatever is stored goes through a fake `window.localStorage` over one map,
 * emptied before each test, so a test writes what it wants to read.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { normalizeDateFilterState } from '@/lib/dates/dateFilterState';
import { formatDateFilterLabel } from './dateFilter';
import { computeDynamics } from './periodRanges';
import {
  invoiceFilterSetsForView,
  loadSharedListFilterSets,
  loadSharedListFilters,
  matchesRouteFilter,
  matchesTransportFilter,
  parseRouteKey,
  saveDocumentListFilters,
  saveSharedListFilters,
  transportFilterLabel,
} from './sharedListFilters';

const store = new Map<string, string>();
beforeEach(() => {
  store.clear();
  const localStorage = {
    getItem: (key: string) => store.get(key) ?? null,
    setItem: (key: string, text: string) => store.set(key, text),
  };
  vi.stubGlobal('window', { localStorage });
});

test('stored filters keep only what is allowed', () => {
  // "rocket" is dropped from its list, while a text in place of an array empties the whole field.
  store.set('quarn.sharedListFilters', '{"typeKeys":["ferry","rocket"],"routeKeys":"MSK-KGD"}');
  const expected = { cargoStatusKeys: [], billStatusKeys: [], typeKeys: ['ferry'], routeKeys: [] };
  expect(loadSharedListFilters()).toEqual(expected);
  store.set('quarn.sharedListFilters', 'сломано');
  expect(loadSharedListFilters()).toEqual({ ...expected, typeKeys: [] });
});

test('the documents leave the cargo status alone, and customers filter by no payment', () => {
  saveSharedListFilters({ cargoStatusKeys: ['delivered'], billStatusKeys: [], typeKeys: ['air'], routeKeys: [] });
  const sets = { billStatusFilterSet: new Set(['paid' as const]), typeFilterSet: new Set<never>() };
  // Saving reads the stored cargo status first, then writes all four lists: "delivered" survives,
  // "air" gives way to the empty set.
  saveDocumentListFilters({ ...sets, routeFilterSet: new Set(['KGD-MSK' as const]) });
  const stored = loadSharedListFilterSets();
  expect(stored).toEqual({
    statusFilterSet: new Set(['delivered']),
    billStatusFilterSet: new Set(['paid']),
    typeFilterSet: new Set(),
    routeFilterSet: new Set(['KGD-MSK']),
  });
  // An empty set lets every row pass, so "paid" stops filtering here without leaving the storage.
  expect(invoiceFilterSetsForView({ ...stored, useServiceRequest: false }).billStatusFilterSet.size).toBe(0);
  expect(invoiceFilterSetsForView({ ...stored, useServiceRequest: true }).billStatusFilterSet.size).toBe(1);
});

// "1" is no type key and is read as the ferry flag; a missing value means road; "air" is a key
// itself.
test.each([
  ['1', 'ferry', true],
  [undefined, 'auto', true],
  ['air', 'auto', false],
] as const)('a row of type %j under the filter %s passes: %s', (value, type, passes) => {
  expect(matchesTransportFilter(value, new Set([type]))).toBe(passes);
});

test('routes and transport types', () => {
  // The label follows the order of `TRANSPORT_TYPES`, not the order in which the set was filled.
  expect(transportFilterLabel(new Set(['air', 'ferry']))).toBe('Паром, Авиа');
  // Blanks go and a long dash becomes a hyphen, but a slash stays, so the third text matches no
  // key.
  expect(['msk — kgd', 'KGDMSK', 'MSK/KGD', null].map(parseRouteKey)).toEqual(['MSK-KGD', 'KGD-MSK', null, null]);
  const toKaliningrad = new Set(['MSK-KGD' as const]);
  expect(matchesRouteFilter('г. Москва', 'Калининград', toKaliningrad)).toBe(true);
  expect(matchesRouteFilter('Гурьевск', 'Москва', toKaliningrad)).toBe(false);
  expect(matchesRouteFilter('Подольск', 'Химки', toKaliningrad)).toBe(false);
});

test.each([
  [{ dateFilter: 'неделя', selectedWeekForFilter: '2026-12-14' }, '14.12 – 20.12'],
  [{ dateFilter: 'неделя' }, '30.11 – 06.12'],
  [{ dateFilter: 'месяц', selectedMonthForFilter: { year: 2026, month: 3 } }, 'Март 2026'],
  [{ dateFilter: 'квартал', selectedQuarterForFilter: { year: 2025, quarter: 4 } }, '4 кв. 2025'],
  [{ dateFilter: 'год', selectedYearForFilter: 2025 }, '2025'],
  [{ dateFilter: 'вчера' }, 'Вчера'],
])('the period %j reads %s', (state, label) => {
  // Only the week without a chosen Monday shows these days; the other labels come from the state.
  const apiDateRange = { dateFrom: '2026-11-30', dateTo: '2026-12-06' };
  expect(formatDateFilterLabel({ ...normalizeDateFilterState(state), apiDateRange })).toBe(label);
});

test('dynamics of a figure', () => {
  expect(computeDynamics(9, 12, true)).toEqual({ percent: -25, delta: -3 });
  // Nothing can be divided by a previous 0, so growth from it counts as 100 percent.
  expect(computeDynamics(5, 0, true)).toEqual({ percent: 100, delta: 5 });
  expect([computeDynamics(0, 0, true), computeDynamics(9, 12, false)]).toEqual([undefined, undefined]);
});
