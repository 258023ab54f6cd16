import { useCallback, useEffect, useState } from 'react';
import { replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import { writeStored } from '@/lib/browser/storage';
import {
  ADMIN_TAB_QUERY,
  ADMIN_TAB_STORAGE_KEY,
  type AdminTabId,
  readAddressTab,
  readInitialAdminTab,
  readStoredTab,
} from './adminTabs';

/** The console's tab. Changing it adds nothing to the browser's history. */
export function useAdminTab() {
  const [tab, showTab] = useState(readInitialAdminTab);

  useEffect(() => {
    const stored = readAddressTab() ? null : readStoredTab();
    if (stored) writeAddressTab(stored);
  }, []);
  useWindowEvent('popstate', () => showTab((current) => readAddressTab() ?? current));

  const setTab = useCallback((next: AdminTabId) => {
    showTab(next);
    writeStored(ADMIN_TAB_STORAGE_KEY, next);
    writeAddressTab(next);
  }, []);
  return { tab, setTab };
}

function writeAddressTab(tab: AdminTabId): void {
  replaceAddress((url) => url.searchParams.set(ADMIN_TAB_QUERY, tab));
}
