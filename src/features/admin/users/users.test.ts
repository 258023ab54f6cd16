/*
 * Checks the rules for users without a browser: raw rows go through `normalizeAdminUser`, and the
 * results are searched, filtered, counted, sorted and put into words. Times are measured from the
 * fixed `NOW`, which is handed to the code in place of the clock, so that bounds can be met to the
 * millisecond.
 */
import { describe, expect, test } from 'vitest';
import type { PermissionPreset } from '../permissions/permissionPresets';
import { lastLoginText, lastLoginTextMs, recencyOpacity } from './lastLogin';
import { normalizeAdminUser, userCustomerRows, userPermissionFlags } from './userRules';
import { userMatchesSearch } from './userSearch';
import { countUsersByFilter, filterAndSortUsers, type LastLoginFilter, type UsersFilter } from './usersFilters';

/**
 * Without an offset this is noon in local time. Near noon the local date and the date in UTC agree
 * in almost every time zone, and the sign-in texts below need that: one is built from each.
 */
const NOW = Date.parse('2026-12-15T12:00:00');
const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;
/**
 * A negative span gives a moment after `NOW`.
 */
const ago = (ms: number) => new Date(NOW - ms).toISOString();
const YANTAR = { inn: '7701234567', name: 'ООО «Янтарный берег»' };

let lastId = 0;
/**
 * The given fields come last, so a test may set its own `id` where it has to recognise the user.
 */
function user(fields: Record<string, unknown> = {}) {
  lastId += 1;
  return normalizeAdminUser({ id: lastId, login: `u${lastId}@a.example`, active: true, ...fields });
}
const idsOf = (users: readonly { id: unknown }[]) => users.map(({ id }) => id);

describe('what the back end says about a user', () => {
  test('a company without a tax number gives way to the own one', () => {
    const own = { inn: ' 3906204178 ', company_name: 'Своя' };
    const known = user({ companies: [{ inn: ' ', name: 'Без ИНН' }], ...own });
    expect(userCustomerRows(known)).toEqual([{ inn: '3906204178', customer_name: 'Своя', email: '' }]);
    // Neither a list of companies nor an own tax number: no row is made up.
    expect(userCustomerRows(user({ companies: 'none' }))).toEqual([]);
  });

  test('rights that are missing are off, and nothing at all is readable too', () => {
    // `analytics` is not sent, yet it comes out switched on by the analytics rule; `unknown` is
    // not among the known keys and is lost.
    const flags = userPermissionFlags(user({ permissions: { dashboard: 1, unknown: true } }));
    expect(Object.entries(flags).filter(([, on]) => on)).toEqual([
      ['dashboard', true],
      ['analytics', true],
    ]);
    expect(userPermissionFlags(user({ permissions: null })).cargo).toBe(false);
  });
});

test.each([
  ['part of the login in any case', 'BUH@', true],
  ['three digits with a blank between', '7 70', true],
  ['a tax number typed with hyphens', '77-01 23', true],
  ['two digits that are nowhere together as text', '7 7', false],
  ['beginnings of words in any order', 'бер янт', true],
  ['the middle of a word', 'нтарны', true],
  ['a middle and a beginning', 'нтарны ооо', false],
  ['somebody else', 'мебель', false],
])('the search finds a user by %s', (_, text, found) => {
  // "7 70" becomes the digits 770, which begin the tax number. "7 7" leaves two digits, too few
  // for that comparison. "нтарны" is found as a part of the whole name, but with "ооо" after it
  // the words are tried one by one, and no word begins with it.
  const known = user({ login: 'buh@yantar.example', companies: [YANTAR] });
  expect(userMatchesSearch(known, text)).toBe(found);
});

describe('the list', () => {
  const ALL: UsersFilter = {
    filterBy: 'all',
    filterActive: 'all',
    filterLastLogin: 'all',
    filterPresetId: '',
    sortBy: 'email',
    sortOrder: 'asc',
  };
  const list = (users: ReturnType<typeof user>[], filter: Partial<UsersFilter>, presets: PermissionPreset[] = []) =>
    filterAndSortUsers({ ...ALL, ...filter, found: users, permissionPresets: presets, visibleCount: 50, now: NOW });

  test('sign-ins are sorted into their times, the bounds included', () => {
    // `old` is one millisecond past the bound that `month` just meets. `unreadable` is expected in
    // none of the four lists: it has no time to compare, yet it is not null either.
    const moments: Record<string, unknown> = {
      future: ago(-HOUR),
      week: ago(7 * DAY),
      month: ago(30 * DAY),
      old: ago(30 * DAY + 1),
      never: null,
      unreadable: 'вчера',
    };
    const users = Object.entries(moments).map(([id, last_login_at]) => user({ id, last_login_at }));
    const shown = (filterLastLogin: LastLoginFilter) => idsOf(list(users, { filterLastLogin }).filtered);
    expect(shown('7d')).toEqual(['future', 'week']);
    expect(shown('30d')).toEqual(['future', 'week', 'month']);
    expect(shown('old')).toEqual(['old']);
    expect(shown('never')).toEqual(['never']);
  });

  test('the counters follow the search, not the other filters', () => {
    // The first two users match it, one by service mode and one by the mark for all customers. The
    // third has `home` as well, and a match must be exact.
    const preset = { id: 'p', label: 'Склад', permissions: { cargo: true }, financial: false, serviceMode: true };
    const users = [
      user({ login: 'a@one.example', permissions: { cargo: true, service_mode: true } }),
      user({ login: 'b@one.example', permissions: { cargo: true }, access_all_inns: true, active: false }),
      user({ login: 'c@one.example', permissions: { cargo: true, home: true }, access_all_inns: true }),
      user({ login: 'd@two.example', permissions: { cms_access: true } }),
    ];
    const found = users.filter((known) => userMatchesSearch(known, ' ONE.example '));
    const counts = countUsersByFilter(found, [preset], NOW);
    expect(counts).toMatchObject({ all: 3, cms: 0, no_cms: 3, service_mode: 3, home: 1, active: 2, inactive: 1 });
    expect([counts.preset('p'), counts.preset('deleted')]).toEqual([2, 0]);
    // The second user matches the preset too, but is inactive.
    expect(list(users, { filterPresetId: 'p', filterActive: 'active' }, [preset]).sorted).toEqual([users[0]]);
    // An id without a preset counts nobody, but as a filter it lets all four through.
    expect(list(users, { filterPresetId: 'deleted' }, [preset]).sorted).toHaveLength(4);
  });

  test('it is sorted by date with unreadable ones in their places, and shows a page', () => {
    // The user without a date counts as the oldest: first in ascending order, last in descending.
    const users = [ago(DAY), undefined, ago(3 * DAY)].map((created_at, id) => user({ id, created_at }));
    expect(idsOf(list(users, { sortBy: 'date' }).sorted)).toEqual([1, 2, 0]);
    expect(idsOf(list(users, { sortBy: 'date', sortOrder: 'desc' }).sorted)).toEqual([0, 2, 1]);
    // One more than the 50 that `list` shows.
    const many = Array.from({ length: 51 }, () => user());
    expect(list(many, {})).toMatchObject({ hasMore: true, visibleSorted: { length: 50 } });
  });
});

test.each([
  [-HOUR, 'только что', 0.5],
  [59_000, 'только что', 0.5],
  [59 * MINUTE, '59 мин назад', 0.5],
  [90 * MINUTE, '1 ч назад', 0.5],
  [7 * DAY - HOUR, '6 дн назад', 0.41],
  [15 * DAY, 'пн, 30.11.2026', 0.31],
  [40 * DAY, 'чт, 05.11.2026', 0.12],
])('a sign-in %i ms ago', (age, text, strength) => {
  expect(lastLoginText(ago(age), NOW)).toBe(text);
  expect(lastLoginTextMs(NOW - age, NOW)).toBe(text);
  // For 15 days half of the 30 are left: 0.12 + 0.38 × 0.5 = 0.31. A moment in the future would
  // come out above 0.5 and is cut to it.
  expect(recencyOpacity(ago(age), NOW)).toBeCloseTo(strength, 2);
});

test('who never signed in', () => {
  // Zero stands for no sign-in here, just as null does. The clock is not passed, as none of the
  // three results depends on it.
  expect([lastLoginText(null), lastLoginTextMs(0), recencyOpacity(null)]).toEqual(['никогда', 'нет входов', 0.12]);
});
