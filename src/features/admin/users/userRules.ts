import { applyAnalyticsRule, readCompany, readPermissionFlags } from '@/lib/accounts/accountRules';
import type { CustomerCompany, Permissions } from '@/lib/accounts/types';
import { asText, isRecord, readId, type WireRecord } from '@/lib/wire/record';
import type { CustomerDirectoryEntry } from '../customerDirectory';
import { PERMISSION_KEYS } from '../permissions/permissionModel';
import type { PermissionPreset } from '../permissions/permissionPresets';
import type { AdminUser } from './usersApi';

/** A company without a tax number is none. */
export function normalizeUserCompanies(value: unknown): CustomerCompany[] {
  if (!Array.isArray(value)) return [];
  return value
    .filter(isRecord)
    .map(readCompany)
    .filter((company) => company.inn);
}

export function normalizeAdminUser(row: WireRecord): AdminUser {
  const { id, access_all_inns } = row;
  const storedPermissions = readPermissionFlags(row.permissions) ?? {};
  return {
    id: readId(id),
    login: asText(row.login),
    active: Boolean(row.active),
    created_at: asText(row.created_at),
    last_login_at: asText(row.last_login_at) || null,
    permissions: applyAnalyticsRule(storedPermissions),
    storedPermissions,
    financial_access: Boolean(row.financial_access),
    ...(access_all_inns !== undefined && access_all_inns !== null && { access_all_inns: Boolean(access_all_inns) }),
    companies: normalizeUserCompanies(row.companies),
    inn: asText(row.inn),
    company_name: asText(row.company_name),
  };
}

/** The companies the user works for; without any the own one. */
export function userCompanies({ companies, inn, company_name }: AdminUser): CustomerCompany[] {
  if (companies.length > 0 || !inn) return companies;
  return [{ inn, name: company_name }];
}

/** `userCompanies` as rows of the customer directory, which the editor changes. */
export function userCustomerRows(user: AdminUser): CustomerDirectoryEntry[] {
  return userCompanies(user).map(({ inn, name }) => ({ inn, customer_name: name, email: '' }));
}

/** All rights as flags, for the switches of an editor. */
export function userPermissionFlags({ permissions }: Pick<AdminUser, 'permissions'>): Permissions {
  return applyAnalyticsRule(Object.fromEntries(PERMISSION_KEYS.map((key) => [key, permissions[key] === true])));
}

/** In service mode or marked for all customers: either is enough to be listed so. */
export function worksForAllCustomers({ permissions, access_all_inns }: AdminUser): boolean {
  return permissions.service_mode === true || access_all_inns === true;
}

/** Whether the user has exactly the rights of the preset. */
export function userMatchesPreset(user: AdminUser, preset: PermissionPreset): boolean {
  return (
    user.financial_access === preset.financial &&
    worksForAllCustomers(user) === preset.serviceMode &&
    PERMISSION_KEYS.every(
      (key) => key === 'service_mode' || Boolean(user.permissions[key]) === Boolean(preset.permissions[key]),
    )
  );
}
