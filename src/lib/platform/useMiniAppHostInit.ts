/*
 * Waits for the messenger's host object, then sets up its window, subscribes to theme changes and
 * marks the platform on the document. The search stops at the first host found or when the retries
 * run out, and in the latter case nothing is prepared.
 */
import { useEffect } from 'react';
import { readStored } from '@/lib/browser/storage';
import { BRAND_COLOR } from '@/lib/settings';
import type { ThemeName } from '@/lib/shell/useAppShell';
import { markClientPlatform } from './clientPlatform';
import { callHost, getWebApp, isMaxMiniApp, type MessengerWebApp } from './messengerHost';

const MAX_HEADER_COLOR = '#2563eb';
const RETRY_MS = 100;
/**
 * The first attempt is immediate, so 41 retries of 100 ms search for about 4.1 seconds.
 */
const RETRIES = 41;

/** Prepares the messenger's window for the application. The host object may come some seconds after the page. */
export function useMiniAppHostInit(setTheme: (theme: ThemeName) => void): void {
  useEffect(() => {
    const keepOwnTheme = () => setTheme(readStored('quarn.theme') === 'dark' ? 'dark' : 'light');
    let host: MessengerWebApp | undefined;
    let retries = 0;
    let timer: number | undefined;

    const attempt = () => {
      host = getWebApp();
      if (host) {
        prepareHost(host);
        callHost(() => host?.onEvent?.('themeChanged', keepOwnTheme));
        markClientPlatform();
      } else if (retries < RETRIES) {
        retries += 1;
        timer = window.setTimeout(attempt, RETRY_MS);
      }
    };
    attempt();

    return () => {
      window.clearTimeout(timer);
      // Needs the same function that was subscribed; without a host it does nothing.
      callHost(() => host?.offEvent?.('themeChanged', keepOwnTheme));
    };
  }, [setTheme]);
}

function prepareHost(host: MessengerWebApp): void {
  // Each call has its own guard, so one refusal does not skip the rest.
  callHost(() => host.ready?.());
  callHost(() => host.setBackgroundColor?.(BRAND_COLOR));
  if (isMaxMiniApp()) callHost(() => host.setHeaderColor?.(MAX_HEADER_COLOR));
  callHost(() => host.expand?.());
}
