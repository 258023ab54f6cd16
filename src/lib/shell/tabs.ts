import { readQuery } from '@/lib/browser/address';

/** Tab keys that may be stored and restored. "home" is read as another name of the dashboard. */
export const SHELL_TAB_KEYS = [
  'home',
  'cargo',
  'profile',
  'dashboard',
  'docs',
  'expense_requests',
  'wildberries',
] as const;

export type ShellTab = (typeof SHELL_TAB_KEYS)[number];

export const MARKETPLACE_TAB = 'wildberries';

export function isMarketplaceTab(tab: string): boolean {
  return tab === MARKETPLACE_TAB;
}

export function isMarketplacePath(path: string): boolean {
  return /^\/wildberries\/?$/i.test(path);
}

/** The marketplace tab when the page's address names it, by its path or by the query `tab`. */
export function marketplaceTabFromUrl(): typeof MARKETPLACE_TAB | null {
  if (typeof window === 'undefined') return null;
  const isNamed = isMarketplacePath(window.location.pathname) || readQuery('tab')?.toLowerCase() === MARKETPLACE_TAB;
  return isNamed ? MARKETPLACE_TAB : null;
}

/** The dashboard and the marketplace have nothing that the header's search could narrow. */
export function tabHasHeaderSearch(tab: string): boolean {
  return !isMarketplaceTab(tab) && tab !== 'dashboard' && tab !== 'home';
}
