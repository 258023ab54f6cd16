import { applyAnalyticsRule } from '@/lib/accounts/accountRules';
import type { Permissions } from '@/lib/accounts/types';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import {
  applySendingsRule,
  mergePermissionsForEditor,
  needsCustomer,
  PERMISSION_KEYS,
  permissionsToSave,
  storedServiceMode,
} from '../../permissions/permissionModel';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import { userCustomerRows, userPermissionFlags } from '../../users/userRules';
import type { AdminUser, UserRights } from '../../users/usersApi';

/** What has been chosen for the edited user and is not saved yet. */
export interface EditorDraft {
  editorPermissions: Permissions;
  /** The user sees sums. */
  editorFinancial: boolean;
  /** The user works for all customers. */
  editorAccessAllInns: boolean;
  editorCustomers: readonly CustomerDirectoryEntry[];
  editorSelectedPresetId: string;
}

export const EMPTY_DRAFT: EditorDraft = {
  editorPermissions: {},
  editorFinancial: true,
  editorAccessAllInns: false,
  editorCustomers: [],
  editorSelectedPresetId: '',
};

export function draftOfUser(user: AdminUser): EditorDraft {
  return {
    editorPermissions: userPermissionFlags(user),
    editorFinancial: user.financial_access,
    editorAccessAllInns: storedServiceMode(user),
    editorCustomers: userCustomerRows(user),
    editorSelectedPresetId: '',
  };
}

/** What has been chosen since the editor was opened, on top of what others have changed of the user meanwhile. */
export function draftAfterReload(draft: EditorDraft, opened: AdminUser, now: AdminUser): EditorDraft {
  const before = draftOfUser(opened);
  const stored = draftOfUser(now);
  const switched = PERMISSION_KEYS.filter((key) => draft.editorPermissions[key] !== before.editorPermissions[key]);
  const pick = <Field extends keyof EditorDraft>(field: Field): EditorDraft[Field] =>
    (JSON.stringify(draft[field]) === JSON.stringify(before[field]) ? stored : draft)[field];
  return {
    editorPermissions: applyAnalyticsRule({
      ...stored.editorPermissions,
      ...Object.fromEntries(switched.map((key) => [key, draft.editorPermissions[key]])),
    }),
    editorFinancial: pick('editorFinancial'),
    editorAccessAllInns: pick('editorAccessAllInns'),
    editorCustomers: pick('editorCustomers'),
    editorSelectedPresetId: draft.editorSelectedPresetId,
  };
}

/** What a preset changes. The reserved rights stay as they are stored, unless a superadministrator gives them. */
export function draftFromPreset(
  preset: PermissionPreset,
  user: AdminUser,
  isSuperAdmin: boolean,
): Partial<EditorDraft> {
  const permissions = applySendingsRule(preset.permissions, isSuperAdmin, user.permissions.doc_sendings === true);
  return {
    editorPermissions: isSuperAdmin ? permissions : mergePermissionsForEditor(false, permissions, user.permissions),
    editorFinancial: preset.financial,
    editorAccessAllInns: isSuperAdmin ? preset.serviceMode : storedServiceMode(user),
  };
}

/** Why the draft cannot be saved. */
export function findDraftFault({
  editorPermissions,
  editorAccessAllInns,
  editorCustomers,
}: EditorDraft): string | null {
  if (editorCustomers.length > 0 || !needsCustomer(editorPermissions, editorAccessAllInns)) return null;
  return 'Конфликт: нет заказчиков и выключен служебный режим. Назначьте заказчика или включите служебный режим.';
}

/** What is sent, and so what the list of changes is made from. */
export function rightsToSave(draft: EditorDraft, user: AdminUser, isSuperAdmin: boolean): Required<UserRights> {
  return {
    permissions: permissionsToSave(isSuperAdmin, draft.editorPermissions, user.permissions),
    financial_access: draft.editorFinancial,
    access_all_inns: isSuperAdmin ? draft.editorAccessAllInns : storedServiceMode(user),
    customers: draft.editorCustomers.map(({ inn, customer_name }) => ({ inn, name: customer_name })),
  };
}
