import { MantineProvider } from '@mantine/core';
import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { SWRConfig } from 'swr';
import { loadAccountsState } from '@/lib/accounts/accountsStorage';
import { openPasswordVault } from '@/lib/accounts/passwordVault';
import { showMountFailure } from '@/lib/bundles/startFailure';
import { isConsoleAddress, isNotFoundPath } from '@/lib/shell/paths';
import { useAppShell } from '@/lib/shell/useAppShell';
import { ErrorBoundary } from '@/ui/ErrorBoundary';
import { resolveVariables, theme } from '@/ui/look/theme';
import { App } from '../App';
import { AppShellProvider } from '../AppShellProvider';
import { AuthProvider } from '../AuthProvider';
import { GuestAuthShell } from '../lazyScreens';

const PRERENDER_MARK = 'data-public-prerender';
/** Without its script the application runs as in a plain browser; without an end to the wait it would not run at all. */
const MESSENGER_WAIT_MS = 5_000;
/** On a slow line people see a placeholder rather than nothing. */
const FIRST_SCREEN_WAIT_MS = 600;

export const REQUEST_CACHE_DEFAULTS = {
  revalidateOnFocus: false,
  revalidateOnReconnect: false,
  dedupingInterval: 60_000,
};

/** Draws the application as soon as all it needs at once is there: the messenger's script and the saved passwords. */
export async function startApplication(): Promise<void> {
  try {
    await Promise.allSettled([waitAtMost(MESSENGER_WAIT_MS, window.__quarnWebAppSdkReady), openPasswordVault()]);
    if (opensPortal()) await waitAtMost(FIRST_SCREEN_WAIT_MS, fetchFirstScreen());
    await mountApplication();
  } catch (failure) {
    console.error('[QUARN] mount failed', failure);
    showMountFailure();
  }
}

function waitAtMost(limitMs: number, work: Promise<void> | undefined): Promise<void> {
  return Promise.race([work, new Promise<void>((resolve) => setTimeout(resolve, limitMs))]);
}

function opensPortal(): boolean {
  return loadAccountsState().accounts.length > 0 && !isConsoleAddress() && !isNotFoundPath();
}

async function fetchFirstScreen(): Promise<void> {
  try {
    const { prepareFirstScreen } = await import('./firstScreen');
    await prepareFirstScreen();
  } catch {
    // A bundle that cannot be had fails again where it is shown, with words of its own.
  }
}

export async function mountApplication(): Promise<void> {
  const container = document.getElementById('root');
  if (!container) {
    console.error('[QUARN] #root not found');
    return;
  }
  const page = document.documentElement;
  if (page.hasAttribute(PRERENDER_MARK)) {
    // The reader keeps the page until the live one can take its place without a placeholder in between.
    if (loadAccountsState().accounts.length === 0) await GuestAuthShell.preload();
    page.classList.remove('guest-mode', 'light-mode');
    page.removeAttribute(PRERENDER_MARK);
  }
  // At once, so that the browser never paints the page between its old marks and its new ones.
  flushSync(() =>
    createRoot(container).render(
      <ErrorBoundary>
        <SWRConfig value={REQUEST_CACHE_DEFAULTS}>
          <AppProviders />
        </SWRConfig>
      </ErrorBoundary>,
    ),
  );
}

export function AppProviders() {
  return (
    <AuthProvider>
      <AppShellProvider>
        <ControlsKit>
          <App />
        </ControlsKit>
      </AppShellProvider>
    </AuthProvider>
  );
}

/** Stands below the shell's state, which alone knows the theme. */
function ControlsKit({ children }: { children: ReactNode }) {
  const shell = useAppShell();
  return (
    <MantineProvider
      theme={theme}
      cssVariablesResolver={resolveVariables}
      forceColorScheme={shell.theme}
      withGlobalClasses={false}
    >
      {children}
    </MantineProvider>
  );
}
