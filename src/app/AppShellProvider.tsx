import { type ReactNode, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { useAuth } from '@/lib/accounts/useAuth';
import { readQuery } from '@/lib/browser/address';
import { readStored, useStoredChoice, useStoredFlag, writeStored } from '@/lib/browser/storage';
import { callHost, getWebApp } from '@/lib/platform/messengerHost';
import { BRAND_COLOR } from '@/lib/settings';
import type { ShellTab } from '@/lib/shell/tabs';
import { AppShellContext, type AppShellValue, type ThemeName } from '@/lib/shell/useAppShell';
import { cargoNumberOfStartParam, readStartParam } from './startParam';
import { initialTabFromUrl, syncTabToUrl, tabOfKey } from './tabUrl';

const LAST_TAB_KEY = 'quarn.lastTab';

/** Theme, active tab, wide layout and the two request channels of the profile, shared by every shell. */
export function AppShellProvider({ children }: { children: ReactNode }) {
  const [userTheme, setTheme] = useStoredChoice<ThemeName>('quarn.theme', ['light', 'dark'], 'light');
  const [themeOverride, setThemeOverride] = useState<ThemeName | null>(null);
  const [desktopExpanded, setDesktopExpanded] = useStoredFlag('quarn.desktop.expanded', false);
  const [activeTab, setActiveTab] = useActiveTab();
  const [hasSearchableList, setHasSearchableList] = useState(true);
  const profile = useProfileRequests(setActiveTab);
  const theme = themeOverride ?? userTheme;

  // The override is an input of its own: a guest page takes its marks away without a change of the theme in force.
  // biome-ignore lint/correctness/useExhaustiveDependencies: see above
  useLayoutEffect(() => markTheme(theme), [theme, themeOverride]);

  const value = useMemo<AppShellValue>(
    () => ({
      theme,
      setTheme,
      setThemeOverride,
      desktopExpanded,
      setDesktopExpanded,
      activeTab,
      setActiveTab,
      hasSearchableList,
      setHasSearchableList,
      ...profile,
    }),
    [theme, setTheme, desktopExpanded, setDesktopExpanded, activeTab, setActiveTab, hasSearchableList, profile],
  );
  return <AppShellContext value={value}>{children}</AppShellContext>;
}

/**
 * The tab comes from the address, else from the last visit; later changes are written to both. Without an account the
 * address belongs to the public site, and the tab waits for the sign-in.
 */
function useActiveTab() {
  const signedIn = useAuth().activeAccount !== null;
  const [start] = useState(readStartTab);
  const [activeTab, setActiveTab] = useState(start.tab);

  // A layout effect, so that whoever corrects the address after a tab change can do it in a plain effect.
  useLayoutEffect(() => {
    if (signedIn) syncTabToUrl(activeTab);
  }, [signedIn, activeTab]);

  // A tab that only the address named is not remembered until the person leaves it.
  const keptTab = useRef(start.remembered ? null : start.tab);
  useEffect(() => {
    if (activeTab === keptTab.current) return;
    keptTab.current = activeTab;
    writeStored(LAST_TAB_KEY, activeTab);
  }, [activeTab]);

  return [activeTab, setActiveTab] as const;
}

export function readStartTab(): { tab: ShellTab; remembered: boolean } {
  // A messenger's link opens its shipment, whatever else is named.
  if (cargoNumberOfStartParam(readStartParam())) return { tab: 'cargo', remembered: false };
  const lastTab = readQuery('tab') ? null : tabOfKey(readStored(LAST_TAB_KEY));
  return { tab: lastTab ?? initialTabFromUrl(), remembered: lastTab !== null };
}

function useProfileRequests(setActiveTab: (tab: ShellTab) => void) {
  const [profileRootRequest, setRootRequest] = useState(0);
  const [profileViewRequest, setViewRequest] = useState(0);
  const [requestedProfileView, setRequestedView] = useState<string | null>(null);

  const requestProfileRoot = useCallback(() => {
    setRequestedView(null);
    setRootRequest((count) => count + 1);
  }, []);
  const requestProfileView = useCallback(
    (view: string) => {
      setRequestedView(view);
      setViewRequest((count) => count + 1);
      setActiveTab('profile');
    },
    [setActiveTab],
  );
  return useMemo(
    () => ({ profileRootRequest, requestProfileRoot, profileViewRequest, requestedProfileView, requestProfileView }),
    [profileRootRequest, requestProfileRoot, profileViewRequest, requestedProfileView, requestProfileView],
  );
}

function markTheme(theme: ThemeName): void {
  for (const element of [document.documentElement, document.body]) {
    element.classList.remove('light-mode', 'dark-mode');
    element.classList.add(`${theme}-mode`);
  }
  document.querySelector('meta[name="theme-color"]')?.setAttribute('content', BRAND_COLOR);
  callHost(() => getWebApp()?.setBackgroundColor?.(BRAND_COLOR));
}
