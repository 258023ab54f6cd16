import { normalizePermissions } from '@/lib/accounts/accountRules';
import type { Permissions } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { ApiError } from '@/lib/http/request';
import { asText, rowsOf } from '@/lib/wire/record';
import { adminRequest } from '../adminRequest';
import { defaultUserPermissions } from './permissionModel';

/** A named set of rights, to be given in one step. */
export interface PermissionPreset {
  id: string;
  /** Its name in every choice. */
  label: string;
  permissions: Permissions;
  /** The user sees sums. */
  financial: boolean;
  /** The user works for all customers. */
  serviceMode: boolean;
}

/** A new one has no id yet. */
export type PresetDraft = Omit<PermissionPreset, 'id'> & { id?: string };

const { dispatcher, driver, ...withoutPickupRoles } = defaultUserPermissions();
/** What the preset form shows after a preset was saved or left alone: nothing is said about the roles in pickup. */
export const DEFAULT_PRESET_PERMISSIONS: Permissions = withoutPickupRoles;

const PATH = '/api/admin-presets';

export async function fetchPermissionPresets(token: string, failure = 'Ошибка загрузки'): Promise<PermissionPreset[]> {
  const answer = await adminRequest(token, PATH, { failure });
  return rowsOf(answer, ['presets']).map((row) => ({
    id: asText(row.id),
    label: asText(row.label),
    permissions: normalizePermissions(row.permissions) ?? {},
    financial: row.financial === true,
    serviceMode: row.serviceMode === true,
  }));
}

export async function savePermissionPreset(token: string, preset: PresetDraft): Promise<void> {
  await adminRequest(token, PATH, { json: preset, failure: 'Ошибка сохранения' });
}

export async function deletePermissionPreset(token: string, id: string): Promise<void> {
  const failure = 'Не удалось удалить пресет';
  const answer = await adminRequest(token, PATH, { method: 'DELETE', query: { id }, failure });
  if (answer.deleted === false) throw new ApiError(200, asText(answer.error) || failure);
}

export interface PermissionPresets {
  presets: readonly PermissionPreset[];
  loading: boolean;
  /** Why the last load failed. What was known before it stays. */
  error: string | null;
  reload: () => void;
}

const NONE: readonly PermissionPreset[] = [];

/** The presets of all tabs. */
export function usePermissionPresets(token: string): PermissionPresets {
  // A renewed token is the same administrator: what is shown stays meanwhile.
  const { data, error, loading, reload } = useLatestLoad(() => fetchPermissionPresets(token), [token], []);
  return { presets: data ?? NONE, loading, error, reload };
}
