import { readQuery, replaceAddress } from '@/lib/browser/address';
import { GUEST_PATHS, withoutTrailingSlashes } from '@/lib/guest/guestRoutes';
import { isConsoleAddress } from '@/lib/shell/paths';
import {
  isMarketplacePath,
  isMarketplaceTab,
  marketplaceTabFromUrl,
  SHELL_TAB_KEYS,
  type ShellTab,
} from '@/lib/shell/tabs';

/** Of the public pages those that give way to the portal: their address names the tab. The others stay as they are. */
const PATHS_WITH_TAB = ['/', '/login', '/forgot'];

/** The tab that an address or the last visit names. Both call the dashboard "home", too. */
export function tabOfKey(text: string | null): ShellTab | null {
  const known = SHELL_TAB_KEYS.find((key) => key === text) ?? null;
  return known === 'home' ? 'dashboard' : known;
}

export function initialTabFromUrl(): ShellTab {
  if (typeof window === 'undefined') return 'cargo';
  const named = marketplaceTabFromUrl() ?? tabOfKey(readQuery('tab')?.toLowerCase() ?? null);
  return named ?? (readQuery('profileView') ? 'profile' : 'cargo');
}

export function syncTabToUrl(tab: ShellTab): void {
  replaceAddress((url) => {
    const path = withoutTrailingSlashes(url.pathname);
    if (GUEST_PATHS.includes(path) && !PATHS_WITH_TAB.includes(path)) return;
    if (isConsoleAddress()) return;
    const query = url.searchParams;
    if (isMarketplaceTab(tab)) {
      url.pathname = '/wildberries';
      query.delete('tab');
      return;
    }
    if (isMarketplacePath(url.pathname)) url.pathname = '/';
    query.set('tab', tab === 'dashboard' ? 'home' : tab);
    if (tab !== 'profile') query.delete('profileView');
    if (tab !== 'docs') {
      query.delete('newOrder');
      query.delete('section');
    }
  });
}

/** Whoever signs out is back on the public site, whose addresses know no tabs. */
export function removeTabFromUrl(): void {
  replaceAddress((url) => {
    if (isConsoleAddress()) return;
    if (isMarketplacePath(url.pathname)) url.pathname = '/';
    for (const name of ['tab', 'profileView', 'newOrder', 'section', 'search']) url.searchParams.delete(name);
  });
}
