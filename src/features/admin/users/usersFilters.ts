/*
 * Decides which users the list shows and how many each choice of a filter would show. Both rest on
 * the same tables of tests, so a counter and its filter cannot drift apart. `countUsersByFilter`
 * applies every test separately to the users found by the search, while `filterAndSortUsers`
 * demands one test from each table and the preset together, then sorts and cuts off the page. The
 * filter types are the keys of these tables.
 */
import type { PermissionKey } from '@/lib/accounts/types';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { readInstantMs } from '@/lib/wire/instants';
import type { PermissionPreset } from '../permissions/permissionPresets';
import { LAST_LOGIN_7D_MS, LAST_LOGIN_30D_MS, lastLoginMs } from './lastLogin';
import { userMatchesPreset, worksForAllCustomers } from './userRules';
import type { AdminUser } from './usersApi';

/** Users shown at first, and added by each press on "Показать ещё". */
export const USERS_PAGE_SIZE = 50;

/**
 * `now` is handed in, so that all users in one pass are measured against the same moment.
 */
type UserTest = (user: AdminUser, now: number) => boolean;

const everybody: UserTest = () => true;
const may =
  (key: PermissionKey): UserTest =>
  ({ permissions }) =>
    permissions[key] === true;
/**
 * The exact opposite of `may`: a right that is missing counts as not given, so the two counters of
 * a pair add up to `all`.
 */
const mayNot =
  (key: PermissionKey): UserTest =>
  ({ permissions }) =>
    permissions[key] !== true;
const signedInWithin =
  (span: number): UserTest =>
  (user, now) => {
    // Null covers both never and an unreadable time, and neither passes. A time ahead of `now`
    // gives a negative age and does pass.
    const ms = lastLoginMs(user);
    return ms !== null && now - ms <= span;
  };

/**
 * `satisfies` checks the tests but keeps the exact keys, from which `RightsFilter` is made.
 * `service_mode` is wider than the right of that name: it also takes users marked for all
 * customers.
 */
const RIGHTS_TESTS = {
  all: everybody,
  cms: may('cms_access'),
  no_cms: mayNot('cms_access'),
  service_mode: worksForAllCustomers,
  supervisor: may('supervisor'),
  no_supervisor: mayNot('supervisor'),
  analytics: may('analytics'),
  no_analytics: mayNot('analytics'),
  home: may('home'),
  no_home: mayNot('home'),
  dashboard: may('dashboard'),
  no_dashboard: mayNot('dashboard'),
  sendings: may('doc_sendings'),
  no_sendings: mayNot('doc_sendings'),
} satisfies Record<string, UserTest>;

const ACTIVITY_TESTS = {
  all: everybody,
  active: ({ active }) => active,
  inactive: ({ active }) => !active,
} satisfies Record<string, UserTest>;

/**
 * The spans overlap: a sign-in three days ago passes both `7d` and `30d`. `old` begins right after
 * the 30 days, so no readable time is in both or in neither.
 */
const LAST_LOGIN_TESTS = {
  all: everybody,
  '7d': signedInWithin(LAST_LOGIN_7D_MS),
  '30d': signedInWithin(LAST_LOGIN_30D_MS),
  old: (user, now) => {
    const ms = lastLoginMs(user);
    return ms !== null && now - ms > LAST_LOGIN_30D_MS;
  },
  // Asks the field and not `lastLoginMs`, which is null for an unreadable time too; such a user is
  // found under `all` alone.
  never: ({ last_login_at }) => last_login_at === null,
} satisfies Record<string, UserTest>;

export type RightsFilter = keyof typeof RIGHTS_TESTS;
export type ActivityFilter = keyof typeof ACTIVITY_TESTS;
export type LastLoginFilter = keyof typeof LAST_LOGIN_TESTS;
export type UsersSortKey = 'email' | 'date' | 'active';

/**
 * A new entry in `RIGHTS_TESTS` gets its counter by the spread; one in the other two tables has to
 * be added here by hand.
 */
const COUNTERS = {
  ...RIGHTS_TESTS,
  active: ACTIVITY_TESTS.active,
  inactive: ACTIVITY_TESTS.inactive,
  last_login_7d: LAST_LOGIN_TESTS['7d'],
  last_login_30d: LAST_LOGIN_TESTS['30d'],
  last_login_old: LAST_LOGIN_TESTS.old,
  last_login_never: LAST_LOGIN_TESTS.never,
} satisfies Record<string, UserTest>;
type Counter = keyof typeof COUNTERS;

/** How many users each choice of a filter would show. */
export interface UserFilterCounts extends Record<Counter, number> {
  /** By its id; none for an unknown one. */
  preset: (id: string) => number;
}

/** The counters follow the search alone: `found` has not been through the other filters. */
export function countUsersByFilter(
  found: readonly AdminUser[],
  presets: readonly PermissionPreset[],
  now: number,
): UserFilterCounts {
  // Goes through all of `found` for each counter and each preset, which is why the caller should
  // keep the result while its input is the same.
  const count = (test: UserTest) => found.reduce((sum, user) => (test(user, now) ? sum + 1 : sum), 0);
  const ofPresets = new Map(presets.map((preset) => [preset.id, count((user) => userMatchesPreset(user, preset))]));
  const counts = Object.entries(COUNTERS).map(([counter, test]) => [counter, count(test)]);
  return {
    ...(Object.fromEntries(counts) as Record<Counter, number>),
    preset: (id) => ofPresets.get(id) ?? 0,
  };
}

export interface UsersFilter {
  filterBy: RightsFilter;
  filterActive: ActivityFilter;
  filterLastLogin: LastLoginFilter;
  /** "" for none. */
  filterPresetId: string;
  sortBy: UsersSortKey;
  sortOrder: SortOrder;
}

interface UsersFilterInput extends UsersFilter {
  /** By the search. */
  found: readonly AdminUser[];
  permissionPresets: readonly PermissionPreset[];
  visibleCount: number;
  now: number;
}

export interface UsersFilterResult {
  /** In the order in which they came. */
  filtered: AdminUser[];
  sorted: AdminUser[];
  /** What is on the screen. */
  visibleSorted: AdminUser[];
  hasMore: boolean;
}

export function filterAndSortUsers(input: UsersFilterInput): UsersFilterResult {
  const { found, permissionPresets, visibleCount, now } = input;
  // Looked up once, before the users are gone through.
  const preset = permissionPresets.find(({ id }) => id === input.filterPresetId);
  const tests: UserTest[] = [
    RIGHTS_TESTS[input.filterBy],
    ACTIVITY_TESTS[input.filterActive],
    LAST_LOGIN_TESTS[input.filterLastLogin],
    // The preset may have been deleted meanwhile: then it filters nothing.
    preset ? (user) => userMatchesPreset(user, preset) : everybody,
  ];
  // A user must pass all four; a filter that is not in use contributes `everybody`.
  const filtered = found.filter((user) => tests.every((test) => test(user, now)));
  const sorted = sortBy(filtered, SORT_VALUES[input.sortBy], input.sortOrder);
  // With 50 visible, 51 users leave more to show and 50 do not.
  return { filtered, sorted, visibleSorted: sorted.slice(0, visibleCount), hasMore: sorted.length > visibleCount };
}

/**
 * Declared below the function that reads it, which works because it is read only when that
 * function is called, after the module has loaded.
 */
const SORT_VALUES: Record<UsersSortKey, (user: AdminUser) => string | number> = {
  email: ({ login }) => login,
  // One without a date is the oldest; one that cannot be read stays where it is.
  date: ({ created_at }) => (created_at ? (readInstantMs(created_at) ?? Number.NaN) : 0),
  // False is 0 and true is 1, so ascending order begins with the inactive users.
  active: ({ active }) => Number(active),
};
