/*
 * Keeps the open tab in step between React state, the address and the browser's storage. At the
 * start the address wins, then the stored tab, then 'users'.
 */
import { useCallback, useEffect, useState } from 'react';
import { readQuery, replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import { readStored, writeStored } from '@/lib/browser/storage';
import { ADMIN_TAB_IDS, type AdminTabId } from './adminTabs';

/** The tab lives in the address; a new window begins with the last one. */
const ADMIN_TAB_QUERY = 'admin';
export const ADMIN_TAB_STORAGE_KEY = 'quarn.admin.tab';

/** The console's tab. Changing it adds nothing to the browser's history. */
export function useAdminTab() {
  const [tab, showTab] = useState(readInitialAdminTab);

  // When the tab came from storage, the address is brought in line with it once, after the first
  // render.
  useEffect(() => {
    const stored = readAddressTab() ? null : readStoredTab();
    if (stored) writeAddressTab(stored);
  }, []);
  // An address without a known tab leaves the open one as it is.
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

function readAddressTab(): AdminTabId | null {
  return toTabId(readQuery(ADMIN_TAB_QUERY));
}

function readStoredTab(): AdminTabId | null {
  return toTabId(readStored(ADMIN_TAB_STORAGE_KEY));
}

export function readInitialAdminTab(): AdminTabId {
  return readAddressTab() ?? readStoredTab() ?? 'users';
}

/**
 * Text that is no known id gives null, so an outdated or mistyped tab falls through to the next
 * source.
 */
function toTabId(text: string | null): AdminTabId | null {
  return ADMIN_TAB_IDS.find((id) => id === text) ?? null;
}
