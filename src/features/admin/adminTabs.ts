import { readQuery } from '@/lib/browser/address';
import { readStored } from '@/lib/browser/storage';

export const ADMIN_TAB_IDS = [
  'users',
  'templates',
  'customers',
  'suppliers',
  'tariffs',
  'sverki',
  'dogovors',
  'ferries',
  'quarn_calculator',
  'pvz',
  'audit',
  'logs',
  'integrations',
  'legal',
  'employee_directory',
  'subdivisions',
  'presets',
  'payment_calendar',
  'work_schedule',
  'timesheet',
  'expense_requests',
  'accounting',
  'claims',
  'dashboards',
  'pnl',
  'quarn_sandbox',
  'quarn_summary',
  'push_notifications',
  'media',
  'pickup_dispatch',
] as const;

export type AdminTabId = (typeof ADMIN_TAB_IDS)[number];

type AdminTabs = ReadonlySet<AdminTabId>;

/** Those under "Справочники". */
export const DIRECTORY_TABS: AdminTabs = new Set([
  'users',
  'customers',
  'suppliers',
  'tariffs',
  'sverki',
  'dogovors',
  'ferries',
  'quarn_calculator',
  'pvz',
  'employee_directory',
  'subdivisions',
  'presets',
]);

/** Those under "Журналы". */
export const JOURNAL_TABS: AdminTabs = new Set(['audit', 'logs', 'integrations', 'legal']);

export const SUPERADMIN_TABS: AdminTabs = new Set([
  'employee_directory',
  'subdivisions',
  'presets',
  'payment_calendar',
  'work_schedule',
  'timesheet',
  'expense_requests',
  'accounting',
  'claims',
  'dashboards',
  'pnl',
  'push_notifications',
  'pickup_dispatch',
]);

/** The tab lives in the address; a new window begins with the last one. */
export const ADMIN_TAB_QUERY = 'admin';
export const ADMIN_TAB_STORAGE_KEY = 'quarn.admin.tab';

export function readAddressTab(): AdminTabId | null {
  return toTabId(readQuery(ADMIN_TAB_QUERY));
}

export function readStoredTab(): AdminTabId | null {
  return toTabId(readStored(ADMIN_TAB_STORAGE_KEY));
}

export function readInitialAdminTab(): AdminTabId {
  return readAddressTab() ?? readStoredTab() ?? 'users';
}

function toTabId(text: string | null): AdminTabId | null {
  return ADMIN_TAB_IDS.find((id) => id === text) ?? null;
}
