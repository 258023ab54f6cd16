import { applyAnalyticsRule } from '@/lib/accounts/accountRules';
import { isPickupOnlyPermissions } from '@/lib/accounts/permissionRules';
import type { PermissionKey, Permissions } from '@/lib/accounts/types';

/** All rights with the words on their switches, in the order in which changes are listed. */
export const PERMISSION_LABELS = {
  dispatcher: 'Диспетчер',
  driver: 'Водитель',
  cms_access: 'Доступ в CMS',
  accounting: 'Бухгалтерия',
  home: 'Главная',
  dashboard: 'Дашборды',
  cargo: 'Грузы',
  doc_invoices: 'Счета',
  doc_acts: 'УПД',
  doc_orders: 'Заявки',
  doc_sendings: 'Отправки',
  doc_claims: 'Претензии',
  doc_contracts: 'Договоры',
  doc_acts_settlement: 'Акты сверок',
  doc_tariffs: 'Тарифы',
  quarn: 'QUARN',
  red_returns: 'Возврат из КГД',
  service_mode: 'Служебный режим',
  analytics: 'Аналитика',
  supervisor: 'Руководитель',
  eor: 'EOR',
  wb: 'WB',
  wb_admin: 'WB админ',
} as const satisfies Record<PermissionKey, string>;

export const PERMISSION_KEYS = Object.keys(PERMISSION_LABELS) as PermissionKey[];

/** Rights that only a superadministrator gives and takes. */
export const SUPERADMIN_PERMISSION_KEYS = [
  'cms_access',
  'service_mode',
  'analytics',
  'quarn',
  'red_returns',
  'eor',
  'accounting',
  'wb',
  'wb_admin',
  'doc_sendings',
] as const satisfies readonly PermissionKey[];

export const SUPERADMIN_PERMISSION_KEY_SET: ReadonlySet<string> = new Set(SUPERADMIN_PERMISSION_KEYS);

/** Stands among the roles, but is no right: whether the user sees sums is stored beside them. */
export const FINANCIAL_KEY = '__financial__';

export const ROLE_PERMISSION_KEYS = ['dispatcher', 'driver', FINANCIAL_KEY, 'supervisor'] as const;

export const SECTION_PERMISSION_KEYS = [
  'home',
  'dashboard',
  'cargo',
  'doc_invoices',
  'doc_acts',
  'doc_orders',
  'doc_claims',
  'doc_contracts',
  'doc_acts_settlement',
  'doc_tariffs',
] as const satisfies readonly PermissionKey[];

export function isSuperadminPermission(key: string): boolean {
  return SUPERADMIN_PERMISSION_KEY_SET.has(key);
}

/** What somebody new may do unless the administrator says otherwise. */
export function defaultUserPermissions(overrides: Permissions = {}): Permissions {
  return applyAnalyticsRule({
    dispatcher: false,
    driver: false,
    cms_access: false,
    home: true,
    dashboard: true,
    cargo: true,
    doc_invoices: true,
    doc_acts: true,
    doc_orders: true,
    doc_sendings: false,
    doc_claims: true,
    doc_contracts: true,
    doc_acts_settlement: true,
    doc_tariffs: true,
    quarn: false,
    service_mode: false,
    analytics: false,
    supervisor: false,
    eor: false,
    wb: false,
    wb_admin: false,
    ...overrides,
  });
}

/** One right switched over; the dashboard follows analytics at once. */
export function togglePermission(permissions: Permissions, key: PermissionKey): Permissions {
  const switched = flipPermission(permissions, key);
  return applyAnalyticsRule(key === 'analytics' && !switched.analytics ? { ...switched, dashboard: false } : switched);
}

/**
 * One right switched over and nothing else: for the bulk panel, where the dashboard stays as it was until
 * `settlePermissions` on saving.
 */
export function flipPermission(permissions: Permissions, key: PermissionKey): Permissions {
  return { ...permissions, [key]: !permissions[key] };
}

/** What the bulk panel and the presets save: whoever switched analytics off there wants the dashboard off too. */
export function settlePermissions(permissions: Permissions): Permissions {
  return permissions.analytics ? { ...permissions } : { ...permissions, dashboard: false };
}

/** The dashboard can be switched only while analytics is on. */
export function isPermissionLocked(key: PermissionKey, permissions: Permissions): boolean {
  return key === 'dashboard' && !permissions.analytics;
}

/** Analytics open the home page, too. */
export function isHomeKeptOpen({ home, dashboard, analytics }: Permissions): boolean {
  return !home && Boolean(dashboard || analytics);
}

/** The rights to load from a preset. `allowed`: the user who is edited has the sendings already. */
export function applySendingsRule(preset: Permissions, isSuperAdmin: boolean, allowed: boolean): Permissions {
  if (isSuperAdmin) return applyAnalyticsRule(preset);
  return applyAnalyticsRule({ ...preset, doc_sendings: preset.doc_sendings === true && allowed });
}

/**
 * The rights to send. Ordinary administrators leave the reserved ones as they are stored; the sendings they can only
 * take away. No rule runs over that again: what was stored goes back as it was.
 */
export function mergePermissionsForEditor(isSuperAdmin: boolean, edited: Permissions, stored: Permissions) {
  // The portal hides papers only where their right is stored as off; presets may say nothing about it.
  const sections = SECTION_PERMISSION_KEYS.map((key) => [key, edited[key] === true]);
  const merged = applyAnalyticsRule({ ...edited, ...Object.fromEntries(sections) });
  if (isSuperAdmin) return merged;
  for (const key of SUPERADMIN_PERMISSION_KEYS) {
    merged[key] = stored[key] === true && (key !== 'doc_sendings' || edited.doc_sendings === true);
  }
  return merged;
}

/**
 * The rights to send about somebody who is already there. `stored` are those of the back end, not what the portal reads out
 * of them.
 */
export function permissionsToSave(isSuperAdmin: boolean, edited: Permissions, stored: Permissions): Permissions {
  const merged = mergePermissionsForEditor(isSuperAdmin, edited, stored);
  // The portal reads the dashboard as analytics too: given to somebody without them, it would give the reserved right.
  if (!isSuperAdmin && !applyAnalyticsRule(stored).analytics) merged.dashboard = false;
  // As long as the right to the service mode is not stored, the mark for all customers speaks for it. Stored as "off" it
  // would win over the mark, and the next save would take all customers from the user.
  if (merged.service_mode || stored.service_mode !== undefined) return merged;
  const { service_mode, ...others } = merged;
  return others;
}

interface StoredUser {
  permissions: Permissions;
  access_all_inns?: boolean;
}

/** Whether the user works for all customers. The right decides where it is stored, else the mark beside the rights. */
export function storedServiceMode({ permissions, access_all_inns }: StoredUser): boolean {
  return permissions.service_mode ?? access_all_inns === true;
}

/** Stands at the choice of customers where `needsCustomer` says no because of the rights. */
export const NO_CUSTOMER_NEEDED = 'Для этих прав заказчик не обязателен, пока нет разделов ЛК.';

export function needsCustomer(permissions: Permissions, accessAllInns: boolean): boolean {
  return !accessAllInns && !isPickupOnlyPermissions(permissions);
}

/** How a reserved right shows that it is on. */
export function permissionButtonClass(key: PermissionKey, on: boolean): string {
  if (!on) return '';
  if (key === 'wb_admin') return 'active active-wb-admin';
  return key === 'wb' ? 'active active-purple' : 'active active-danger';
}
