import { loginKey } from '@/lib/accounts/loginKey';
import type { Permissions } from '@/lib/accounts/types';
import { isEmail } from '@/lib/format/email';
import type { CustomerDirectoryEntry } from '../../customerDirectory';
import {
  applySendingsRule,
  defaultUserPermissions,
  mergePermissionsForEditor,
  needsCustomer,
} from '../../permissions/permissionModel';
import type { PermissionPreset } from '../../permissions/permissionPresets';
import type { UserRegistration } from '../../users/usersApi';
import { checkPasswordStrength } from './passwordRule';

/** What has been entered about a new user. */
export interface RegistrationDraft {
  selectedCustomers: readonly CustomerDirectoryEntry[];
  formEmail: string;
  formPermissions: Permissions;
  formSelectedPresetId: string;
  /** The user sees sums. */
  formFinancial: boolean;
  /** The user works for all customers. */
  formAccessAllInns: boolean;
  /** The back end makes the password and mails it. */
  formSendEmail: boolean;
  formPassword: string;
}

export const EMPTY_REGISTRATION: RegistrationDraft = {
  selectedCustomers: [],
  formEmail: '',
  formPermissions: defaultUserPermissions({ supervisor: true }),
  formSelectedPresetId: '',
  formFinancial: true,
  formAccessAllInns: false,
  formSendEmail: true,
  formPassword: '',
};

/** Said below the field, not in the console's line. */
export const EMAIL_NEEDED = 'Введите корректный email';
const TAKEN_TEXT = 'Пользователь с таким email уже существует';

/** What is wrong with an address while it is being typed. */
export function findEmailFault(email: string, knownLogins: ReadonlySet<string>): string | null {
  const login = loginKey(email);
  if (!login) return null;
  if (!isEmail(login)) return 'Некорректный формат email';
  return knownLogins.has(login) ? TAKEN_TEXT : null;
}

/** The rights to register with. Ordinary administrators give none of the reserved ones, which their form may hold unseen. */
function permissionsToRegister({ formPermissions }: RegistrationDraft, isSuperAdmin: boolean): Permissions {
  return mergePermissionsForEditor(isSuperAdmin, formPermissions, {});
}

export function needsCustomerToRegister(draft: RegistrationDraft, isSuperAdmin: boolean): boolean {
  return needsCustomer(permissionsToRegister(draft, isSuperAdmin), draft.formAccessAllInns);
}

/** Why the user cannot be registered like this. */
export function findRegistrationFault(
  draft: RegistrationDraft,
  knownLogins: ReadonlySet<string>,
  isSuperAdmin: boolean,
): string | null {
  const login = loginKey(draft.formEmail);
  if (!isEmail(login)) return EMAIL_NEEDED;
  if (knownLogins.has(login)) return TAKEN_TEXT;
  if (draft.selectedCustomers.length === 0 && needsCustomerToRegister(draft, isSuperAdmin)) {
    return 'Выберите заказчика из справочника или включите служебный режим';
  }
  if (draft.formSendEmail) return null;
  if (!draft.formPassword) return 'Введите пароль вручную или включите отправку на email';
  const verdict = checkPasswordStrength(draft.formPassword);
  return verdict.ok ? null : verdict.message;
}

export function buildRegistration(draft: RegistrationDraft, isSuperAdmin: boolean): UserRegistration {
  const login = loginKey(draft.formEmail);
  const customers = draft.selectedCustomers.map(({ inn, customer_name }) => ({ inn, name: customer_name }));
  return {
    login,
    email: login,
    ...(!draft.formSendEmail && { password: draft.formPassword }),
    send_email: draft.formSendEmail,
    permissions: permissionsToRegister(draft, isSuperAdmin),
    financial_access: draft.formFinancial,
    access_all_inns: draft.formAccessAllInns,
    ...(customers.length > 0 && { customers }),
  };
}

/** Only a superadministrator takes over that the user works for all customers. */
export function registrationFromPreset(preset: PermissionPreset, isSuperAdmin: boolean): Partial<RegistrationDraft> {
  const permissions = applySendingsRule(preset.permissions, isSuperAdmin, false);
  if (!isSuperAdmin) {
    return { formPermissions: { ...permissions, service_mode: false }, formFinancial: preset.financial };
  }
  return {
    formPermissions: permissions,
    formFinancial: preset.financial,
    formAccessAllInns: preset.serviceMode,
    ...(preset.serviceMode && { selectedCustomers: [] }),
  };
}
