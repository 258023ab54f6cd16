import { replaceAddress } from '@/lib/browser/address';
import { GUEST_PATHS } from '@/lib/guest/guestRoutes';
import { isMarketplacePath, isMarketplaceTab, marketplaceTabFromUrl, type ShellTab } from '@/lib/shell/tabs';

/** How a tab is written in the address; the marketplace has a path of its own. */
const TAB_BY_QUERY: Record<string, ShellTab> = {
  docs: 'docs',
  profile: 'profile',
  cargo: 'cargo',
  expense_requests: 'expense_requests',
  home: 'dashboard',
  dashboard: 'dashboard',
};

/** Guest pages on which a signed-in user may work: everywhere else the address follows the tab. */
const PATHS_WITH_TAB = ['/', '/login', '/forgot'];

export function initialTabFromUrl(): ShellTab {
  if (typeof window === 'undefined') return 'cargo';
  const marketplace = marketplaceTabFromUrl();
  if (marketplace) return marketplace;
  const query = new URLSearchParams(window.location.search);
  const named = TAB_BY_QUERY[query.get('tab')?.toLowerCase() ?? ''];
  return named ?? (query.get('profileView') ? 'profile' : 'cargo');
}

export function syncTabToUrl(tab: ShellTab): void {
  replaceAddress((url) => {
    const path = url.pathname.replace(/\/+$/, '') || '/';
    if (GUEST_PATHS.includes(path) && !PATHS_WITH_TAB.includes(path)) return;
    const query = url.searchParams;
    if (query.get('tab') === 'cms') return;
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
