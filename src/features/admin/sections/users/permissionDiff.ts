import { applyAnalyticsRule } from '@/lib/accounts/accountRules';
import type { CustomerCompany } from '@/lib/accounts/types';
import { PERMISSION_KEYS, PERMISSION_LABELS, storedServiceMode } from '../../permissions/permissionModel';
import { userCompanies } from '../../users/userRules';
import type { AdminUser, UserRights } from '../../users/usersApi';

/** What saving would change, in words. Empty when it would change nothing. */
export function describeChanges(user: AdminUser, next: Required<UserRights>): string[] {
  // On both sides what the portal reads: that is what changes for the user.
  const permissions = applyAnalyticsRule(next.permissions);
  const rights = PERMISSION_KEYS.flatMap((key) =>
    describeSwitch(PERMISSION_LABELS[key], user.permissions[key] === true, permissions[key] === true),
  );
  const serviceMode = permissions.service_mode === true || next.access_all_inns;
  const oldCustomers = taxNumbers(userCompanies(user));
  const newCustomers = taxNumbers(next.customers);
  return [
    ...(rights.length > 0 ? [`Права: ${rights.join('; ')}`] : []),
    ...describeSwitch('Фин. показатели', user.financial_access, next.financial_access),
    ...describeSwitch('Служебный режим', storedServiceMode(user), serviceMode),
    ...(oldCustomers === newCustomers ? [] : [`Заказчики: ${oldCustomers} -> ${newCustomers}`]),
  ];
}

function describeSwitch(label: string, before: boolean, after: boolean): string[] {
  return before === after ? [] : [`${label}: ${stateText(before)} -> ${stateText(after)}`];
}

function stateText(on: boolean): string {
  return on ? 'вкл' : 'выкл';
}

/** Neither the order nor the names of the customers count. */
function taxNumbers(customers: readonly CustomerCompany[]): string {
  const numbers = customers.map(({ inn }) => inn).filter(Boolean);
  return numbers.sort().join(', ') || 'не назначены';
}
