import type { Account, PermissionKey, Permissions } from './types';

type MaybePermissions = Permissions | null | undefined;
type MaybeAccount = Account | null | undefined;

const DOCUMENT_PERMISSION_KEYS = [
  'doc_invoices',
  'doc_acts',
  'doc_orders',
  'doc_sendings',
  'doc_claims',
  'doc_contracts',
  'doc_acts_settlement',
  'doc_tariffs',
] as const satisfies readonly PermissionKey[];

/** Rights that open a section of the portal. Service mode, driver and dispatcher do not. */
export const MAIN_PERMISSION_KEYS = [
  'cms_access',
  'accounting',
  'home',
  'dashboard',
  'cargo',
  ...DOCUMENT_PERMISSION_KEYS,
  'analytics',
  'supervisor',
  'eor',
  'wb',
  'wb_admin',
  'red_returns',
  'quarn',
] as const satisfies readonly PermissionKey[];

/** Customers have no permissions object and may use every section. */
export function hasMainPermission(permissions: MaybePermissions): boolean {
  return !permissions || MAIN_PERMISSION_KEYS.some((key) => permissions[key] === true);
}

/** Whether there is anything for this user in the documents. */
export function hasDocumentPermission(permissions: MaybePermissions): boolean {
  return !permissions || DOCUMENT_PERMISSION_KEYS.some((key) => permissions[key] === true);
}

/** A user with these rights works without a customer company. */
export function isPickupOnlyPermissions(permissions: MaybePermissions): boolean {
  const { service_mode, cms_access, accounting, red_returns, ...sections } = permissions ?? {};
  const hasWorkOfItsOwn = cms_access || accounting || red_returns || worksInPickup(sections);
  return service_mode === true || (hasWorkOfItsOwn === true && !hasMainPermission(sections));
}

export function mayOpenExpenses(rights: Permissions): boolean {
  return rights.supervisor === true && rights.quarn === true;
}

function worksInPickup(permissions: Permissions): boolean {
  return permissions.driver === true || permissions.dispatcher === true;
}

export function isPickupOnlyAccount(account: MaybeAccount): boolean {
  const rights = rightsOfUser(account);
  return worksInPickup(rights) && !hasMainPermission(rights);
}

/** The pickup application's mode for somebody who has nothing else. */
export function pickupModeOfAccount(account: MaybeAccount): 'dispatch' | 'driver' | null {
  if (!isPickupOnlyAccount(account)) return null;
  return account?.permissions?.dispatcher === true ? 'dispatch' : 'driver';
}

/** The profile view on which a driver or dispatcher without any other right starts after signing in. */
export function pickupProfileViewForPermissions(
  permissions: MaybePermissions,
): 'pickupDispatch' | 'pickupDriver' | null {
  if (!permissions || hasMainPermission(permissions)) return null;
  if (permissions.dispatcher === true) return 'pickupDispatch';
  return permissions.driver === true ? 'pickupDriver' : null;
}

/** Ask this before `isMarketplaceOnlyUser`: a user with both rights gets the returns tool. */
export function isReturnsOnlyAccount(account: MaybeAccount): boolean {
  const rights = rightsOfUser(account);
  return rights.red_returns === true && rights.cms_access !== true;
}

const STAFF_KEYS = ['cms_access', 'quarn', 'eor', 'accounting', 'supervisor', 'analytics'] as const;

export function isMarketplaceOnlyUser(account: MaybeAccount): boolean {
  const rights = rightsOfUser(account);
  return (rights.wb === true || rights.wb_admin === true) && !STAFF_KEYS.some((key) => rights[key]);
}

/** Rights count for portal users only. */
export function rightsOfUser(account: MaybeAccount): Permissions {
  return (account?.isRegisteredUser && account.permissions) || {};
}
