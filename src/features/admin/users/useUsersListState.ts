/*
 * Holds the search, filters, sorting, page size, selection and bulk panel of the users' list as
 * React state, and derives from it the users found and the counters. Searches and filters go
 * through `useNarrowing`, which also puts the visible count back to one page. The other filters
 * and the sorting are only stored here: `foundUsers` has been through the search alone, and the
 * counters are taken from it. The bulk rights return to their defaults once `bulkGiven` is set and
 * the selection is empty.
 */
import { useCallback, useMemo, useState } from 'react';
import type { Permissions } from '@/lib/accounts/types';
import { toggled } from '@/lib/lists/toggled';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { defaultUserPermissions } from '../permissions/permissionModel';
import type { PermissionPreset } from '../permissions/permissionPresets';
import { userMatchesSearch } from './userSearch';
import type { AdminUser } from './usersApi';
import {
  type ActivityFilter,
  countUsersByFilter,
  type LastLoginFilter,
  type RightsFilter,
  USERS_PAGE_SIZE,
  type UsersSortKey,
} from './usersFilters';

const MINUTE_MS = 60_000;

/** What is searched, shown and chosen in the users' list. It outlives a visit to another tab. */
export function useUsersListState(users: readonly AdminUser[], permissionPresets: readonly PermissionPreset[]) {
  const [usersVisibleCount, setUsersVisibleCount] = useState(USERS_PAGE_SIZE);
  const toFirstPage = useCallback(() => setUsersVisibleCount(USERS_PAGE_SIZE), []);
  const [usersSearchQuery, setUsersSearchQuery] = useNarrowing('', toFirstPage);
  const [usersFilterBy, setUsersFilterBy] = useNarrowing<RightsFilter>('all', toFirstPage);
  const [usersFilterActive, setUsersFilterActive] = useNarrowing<ActivityFilter>('all', toFirstPage);
  const [usersFilterLastLogin, setUsersFilterLastLogin] = useNarrowing<LastLoginFilter>('all', toFirstPage);
  const [usersFilterPresetId, setUsersFilterPresetId] = useNarrowing('', toFirstPage);
  // Sorting leaves the same users in the list, so these two are plain states and the visible count
  // stays.
  const [usersSortBy, setUsersSortBy] = useState<UsersSortKey>('email');
  const [usersSortOrder, setUsersSortOrder] = useState<SortOrder>('asc');
  const [usersViewMode, setUsersViewMode] = useState<'login' | 'customer'>('login');
  const [expandedCustomerLabels, setExpandedCustomerLabels] = useState<ReadonlySet<string>>(new Set());
  const [topActiveExpanded, setTopActiveExpanded] = useState(false);
  const [topActiveMode, setTopActiveMode] = useState<'users' | 'customers'>('users');
  const [deactivateConfirmUserId, setDeactivateConfirmUserId] = useState<AdminUser['id'] | null>(null);

  // Ids and not users: a reload brings new objects, and the choice must still fit them.
  const [selectedUserIds, setSelectedUserIds] = useState<readonly AdminUser['id'][]>([]);
  // The function itself is passed, so React calls it for the first render only.
  const [bulkPermissions, setBulkPermissions] = useState<Permissions>(defaultUserPermissions);
  const [bulkFinancial, setBulkFinancial] = useState(false);
  const [bulkAccessAllInns, setBulkAccessAllInns] = useState(false);
  const [bulkSelectedPresetId, setBulkSelectedPresetId] = useState('');
  const [bulkLoading, setBulkLoading] = useState(false);
  const [bulkProgress, setBulkProgress] = useState('');
  const [bulkError, setBulkError] = useState<string | null>(null);
  const [bulkDeactivateConfirmOpen, setBulkDeactivateConfirmOpen] = useState(false);
  /** The panel has done its work for those who were chosen. */
  const [bulkGiven, setBulkGiven] = useState(false);
  // The next ones begin with their own rights.
  if (bulkGiven && selectedUserIds.length === 0) {
    // Set while rendering: React renders again at once with the new values, before the old rights
    // reach the screen. This flag must fall here, or the condition would hold again and the
    // rendering would never end.
    setBulkGiven(false);
    // Called, unlike in the initial state: a setter takes a function for an updater and would pass
    // it the present rights.
    setBulkPermissions(defaultUserPermissions());
    setBulkFinancial(false);
    setBulkAccessAllInns(false);
    setBulkSelectedPresetId('');
    setBulkError(null);
  }

  const foundUsers = useMemo(
    () => users.filter((user) => userMatchesSearch(user, usersSearchQuery)),
    [users, usersSearchQuery],
  );
  // To the minute, so that nothing is counted anew without need.
  const now = Math.ceil(Date.now() / MINUTE_MS) * MINUTE_MS;
  // `now` is rounded up: renders at 12:00:10 and 12:00:50 both get 12:01:00 and reuse these
  // counts. The price is that a bound such as seven days is met up to a minute early.
  const usersFilterCounts = useMemo(
    () => countUsersByFilter(foundUsers, permissionPresets, now),
    [foundUsers, permissionPresets, now],
  );

  const toggleSelectUser = useCallback((id: AdminUser['id']) => {
    setSelectedUserIds((ids) => [...toggled(ids, id)]);
  }, []);
  // The set drops those chosen before and keeps the order: 1, 2 and then 2, 3 give 1, 2, 3.
  const selectUsers = useCallback((chosen: readonly AdminUser[]) => {
    setSelectedUserIds((ids) => [...new Set([...ids, ...chosen.map(({ id }) => id)])]);
  }, []);
  // The preset goes with the selection, but the rights set in the panel stay unless `bulkGiven` is
  // set.
  const clearSelection = useCallback(() => {
    setSelectedUserIds([]);
    setBulkSelectedPresetId('');
  }, []);

  return {
    usersSearchQuery,
    setUsersSearchQuery,
    /** By the search alone. */
    foundUsers,
    usersFilterBy,
    setUsersFilterBy,
    usersFilterActive,
    setUsersFilterActive,
    usersFilterLastLogin,
    setUsersFilterLastLogin,
    usersFilterPresetId,
    setUsersFilterPresetId,
    usersSortBy,
    setUsersSortBy,
    usersSortOrder,
    setUsersSortOrder,
    usersViewMode,
    setUsersViewMode,
    usersVisibleCount,
    setUsersVisibleCount,
    expandedCustomerLabels,
    setExpandedCustomerLabels,
    topActiveExpanded,
    setTopActiveExpanded,
    topActiveMode,
    setTopActiveMode,
    deactivateConfirmUserId,
    setDeactivateConfirmUserId,
    selectedUserIds,
    setSelectedUserIds,
    toggleSelectUser,
    /** After those already chosen. */
    selectUsers,
    clearSelection,
    bulkPermissions,
    setBulkPermissions,
    bulkFinancial,
    setBulkFinancial,
    bulkAccessAllInns,
    setBulkAccessAllInns,
    bulkSelectedPresetId,
    setBulkSelectedPresetId,
    bulkLoading,
    setBulkLoading,
    /** How many users a run has dealt with; it goes on while another tab is open. */
    bulkProgress,
    setBulkProgress,
    bulkError,
    setBulkError,
    bulkDeactivateConfirmOpen,
    setBulkDeactivateConfirmOpen,
    setBulkGiven,
    usersFilterCounts,
    now,
  };
}

/** A choice that makes the list another one, which is shown from its beginning. */
function useNarrowing<T>(initial: T, toFirstPage: () => void) {
  const [value, setValue] = useState<T>(initial);
  const change = useCallback(
    (next: T) => {
      // Wrapped, so that a `next` that is itself a function would be stored and not called.
      setValue(() => next);
      toFirstPage();
    },
    [toFirstPage],
  );
  return [value, change] as const;
}
