import { useLayoutEffect } from 'react';
import type { AuthRecord } from '@/lib/accounts/types';
import { isConsoleAddress } from '@/lib/shell/paths';
import { useAppShell } from '@/lib/shell/useAppShell';

const MARKED_ELEMENTS = () => [document.documentElement, document.body];

/** Guests and the console always see the light theme; a signed-in user gets the own one back. */
export function useDocumentMarks(auth: AuthRecord | null): void {
  const { activeTab, setThemeOverride } = useAppShell();
  // biome-ignore lint/correctness/useExhaustiveDependencies: a tab change may lead into the console or out of it
  useLayoutEffect(() => {
    const inConsole = isConsoleAddress();
    const asGuest = !inConsole && !auth;
    for (const { classList } of MARKED_ELEMENTS()) {
      classList.toggle('guest-mode', asGuest);
      if (!inConsole && !asGuest) continue;
      classList.remove('dark-mode');
      classList.add('light-mode');
    }
    setThemeOverride(inConsole || asGuest ? 'light' : null);
  }, [auth, activeTab, setThemeOverride]);
}
