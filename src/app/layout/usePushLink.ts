import { useEffect, useEffectEvent } from 'react';
import { replaceAddress } from '@/lib/browser/address';
import { useWindowEvent } from '@/lib/browser/events';
import type { ShellTab } from '@/lib/shell/tabs';
import { useAppShell } from '@/lib/shell/useAppShell';

/** What notifications may lead to. Messengers keep data of their own in the hash: every other one stays. */
const TARGETS: Record<string, ShellTab> = {
  '#/profile': 'profile',
  '#/cargo': 'cargo',
  '#/docs': 'docs',
  '#/home': 'dashboard',
};

/** A tapped notification names its target in the page's hash, at the start or while the portal is open. */
export function usePushLink(): void {
  const { setActiveTab, requestProfileRoot } = useAppShell();
  const follow = useEffectEvent(() => {
    const tab = TARGETS[window.location.hash];
    if (!tab) return;
    // Gone again, so that a second tap is a change too.
    replaceAddress((url) => {
      url.hash = '';
    });
    setActiveTab(tab);
    if (tab === 'profile') requestProfileRoot();
  });
  useEffect(() => follow(), []);
  useWindowEvent('hashchange', () => follow());
}
