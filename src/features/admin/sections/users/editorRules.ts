import type { PermissionKey, Permissions } from '@/lib/accounts/types';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import { mergeEdits } from '../../mergeEdits';
import {
  applySendingsRule,
  needsCustomer,
  permissionsToSave,
  settlePermissions,
  storedServiceMode,
  togglePermission,
} from '../../permissions/permissionModel';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import { userCustomerRows, userPermissionFlags } from '../../users/userRules';
import type { AdminUser, UserRights } from '../../users/usersApi';

/** What has been chosen for the edited user and is not saved yet. */
export interface EditorDraft {
  /** Two users may have the same rights. */
  editedId: AdminUser['id'] | null;
  editorPermissions: Permissions;
  /** The user sees sums. */
  editorFinancial: boolean;
  /** The user works for all customers. */
  editorAccessAllInns: boolean;
  editorCustomers: readonly CustomerDirectoryEntry[];
  editorSelectedPresetId: string;
}

export const EMPTY_DRAFT: EditorDraft = {
  editedId: null,
  editorPermissions: {},
  editorFinancial: true,
  editorAccessAllInns: false,
  editorCustomers: [],
  editorSelectedPresetId: '',
};

export function draftOfUser(user: AdminUser): EditorDraft {
  return {
    editedId: user.id,
    editorPermissions: userPermissionFlags(user),
    editorFinancial: user.financial_access,
    editorAccessAllInns: storedServiceMode(user),
    editorCustomers: userCustomerRows(user),
    editorSelectedPresetId: '',
  };
}

/**
 * What has been chosen since the editor was opened, on top of what others have changed of the user meanwhile. All of it is on
 * or off, so nobody can have changed the same in another way. Only the dashboard hangs on analytics: where one has given it
 * and the other has taken them, both stay taken.
 */
export function draftAfterReload(draft: EditorDraft, opened: AdminUser, now: AdminUser): EditorDraft {
  const { merged } = mergeEdits(draftOfUser(opened), draft, draftOfUser(now));
  return { ...merged, editorPermissions: settlePermissions(merged.editorPermissions) };
}

/** What a preset changes. The reserved rights stay as they are stored, unless a superadministrator gives them. */
export function draftFromPreset(
  preset: PermissionPreset,
  user: AdminUser,
  isSuperAdmin: boolean,
): Partial<EditorDraft> {
  const { storedPermissions: stored } = user;
  const permissions = applySendingsRule(preset.permissions, isSuperAdmin, stored.doc_sendings === true);
  return {
    editorPermissions: isSuperAdmin
      ? permissions
      : userPermissionFlags({ permissions: permissionsToSave(false, permissions, stored) }),
    editorFinancial: preset.financial,
    editorAccessAllInns: isSuperAdmin ? preset.serviceMode : storedServiceMode(user),
  };
}

/**
 * The rights after a press on one of them. With the dashboard go analytics that are only read out of it: sent as given, they
 * would open the same page again. Others have no switch to bring them back; theirs are saved as they are stored.
 */
export function rightsAfterPress(
  permissions: Permissions,
  key: PermissionKey,
  { storedPermissions: stored }: AdminUser,
  isSuperAdmin: boolean,
): Permissions {
  const isReadOut = isSuperAdmin && stored.dashboard === true && !stored.analytics;
  return togglePermission(permissions, key === 'dashboard' && permissions.dashboard && isReadOut ? 'analytics' : key);
}

/** Why the draft cannot be saved. */
export function findDraftFault(draft: EditorDraft, user: AdminUser, isSuperAdmin: boolean): string | null {
  const { permissions, access_all_inns, customers } = rightsToSave(draft, user, isSuperAdmin);
  if (customers.length > 0 || !needsCustomer(permissions, access_all_inns)) return null;
  return 'Конфликт: нет заказчиков и выключен служебный режим. Назначьте заказчика или включите служебный режим.';
}

/** What is sent. The check before it and the list of changes go by it too. */
export function rightsToSave(draft: EditorDraft, user: AdminUser, isSuperAdmin: boolean): Required<UserRights> {
  const { storedPermissions: stored } = user;
  const permissions = permissionsToSave(isSuperAdmin, draft.editorPermissions, stored);
  // Analytics that the portal only reads out of the dashboard are not given by a save that leaves the dashboard alone.
  if (permissions.dashboard && stored.dashboard) permissions.analytics = stored.analytics === true;
  return {
    permissions,
    financial_access: draft.editorFinancial,
    access_all_inns: isSuperAdmin ? draft.editorAccessAllInns : storedServiceMode(user),
    customers: draft.editorCustomers.map(({ inn, customer_name }) => ({ inn, name: customer_name })),
  };
}
