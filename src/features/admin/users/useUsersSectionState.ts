import { useLayoutEffect, useRef } from 'react';
import type { PermissionPreset } from '../permissions/permissionPresets';
import { type AdminUsersOptions, useAdminUsersData } from './useAdminUsersData';
import { useUsersListState } from './useUsersListState';

/** Everything about the users that outlives a visit to another tab. The shell holds it. */
export function useUsersSectionState(
  adminToken: string,
  presets: readonly PermissionPreset[],
  options: Omit<AdminUsersOptions, 'adminToken'>,
) {
  const data = useAdminUsersData({ adminToken, ...options });
  const list = useUsersListState(data.users, presets);
  const present = useRef({ adminToken, fetchUsers: data.fetchUsers });
  useLayoutEffect(() => {
    present.current = { adminToken, fetchUsers: data.fetchUsers };
  });
  return {
    ...data,
    ...list,
    /** The session as it is now: a long run may outlive both the token it began with and its screen. */
    present,
  };
}

export type UsersSectionState = ReturnType<typeof useUsersSectionState>;
