import { useEffect } from 'react';
import { useAuth } from '@/lib/accounts/useAuth';
import { requestJson } from '@/lib/http/request';
import { detectClientPlatform } from '@/lib/platform/clientPlatform';
import { useAppShell } from '@/lib/shell/useAppShell';

const SETTLING_MS = 650;

/** Tells the back end which section a portal user works in, once the tab has stayed for a moment. */
export function useActivityReport(): void {
  const { activeAccount } = useAuth();
  const { activeTab } = useAppShell();
  // Not the account object: a silent refresh replaces it, and must not be reported as another visit.
  const { login, password, isRegisteredUser } = activeAccount ?? {};
  useEffect(() => {
    if (!isRegisteredUser || !login || !password) return;
    const timer = setTimeout(() => {
      const json = { login, password, section: activeTab, platform: detectClientPlatform().platform };
      // Kept alive, so that it is also sent while the page closes.
      requestJson('/api/app-activity-beacon', { json, keepalive: true, failure: '' }).catch(() => undefined);
    }, SETTLING_MS);
    return () => clearTimeout(timer);
  }, [activeTab, login, password, isRegisteredUser]);
}
