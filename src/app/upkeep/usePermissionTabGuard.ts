import { useEffect } from 'react';
import { useAuth } from '@/lib/accounts/useAuth';
import { MARKETPLACE_TAB } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';
import { allowedTab } from './tabRights';
import { useActivityReport } from './useActivityReport';
import { useRegisteredRefresh, useRightsRefreshOnProfile } from './useRegisteredRefresh';
import { useSingleCompany } from './useSingleCompany';

/** Everything that keeps the saved accounts true while somebody works, first of all the active tab within the user's rights. */
export function usePermissionTabGuard(marketplaceOnly: boolean, returnsOnly: boolean, pickupOnly: boolean): void {
  const { activeAccount } = useAuth();
  const { activeTab, setActiveTab } = useAppShell();
  // Customers, and portal users without a set of rights, may open every tab.
  const rights = activeAccount?.isRegisteredUser ? activeAccount.permissions : undefined;

  useEffect(() => {
    // These two shells have no tabs. Returns go first: a user with both rights is not sent to the marketplace.
    if (!rights || returnsOnly || pickupOnly) return;
    const tab = marketplaceOnly ? MARKETPLACE_TAB : allowedTab(activeTab, rights);
    if (tab !== activeTab) setActiveTab(tab);
  }, [activeTab, rights, marketplaceOnly, returnsOnly, pickupOnly, setActiveTab]);

  useActivityReport();
  useRegisteredRefresh();
  useRightsRefreshOnProfile();
  useSingleCompany();
}
