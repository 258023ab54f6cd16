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
  return { ...data, ...list };
}

export type UsersSectionState = ReturnType<typeof useUsersSectionState>;
