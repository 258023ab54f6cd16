import { MAX_SDK_URL, TELEGRAM_SDK_URL } from '@/lib/settings';
import { currentLaunch, isMaxLaunch, isTelegramLaunch } from './launchSigns';

declare global {
  interface Window {
    /** Settles, never rejects, once the messenger scripts that this host needs have loaded or failed. */
    __quarnWebAppSdkReady?: Promise<void>;
  }
}

/** Loads the host script of the messenger that opened the page; the application starts only after it. */
export function loadMessengerSdks(): void {
  const launch = currentLaunch();
  const all = new URLSearchParams(launch.location.search).getAll('quarnWebAppSdks').includes('all');

  let ready = Promise.resolve();
  if (all || isTelegramLaunch(launch)) ready = ready.then(() => loadOrWarn(TELEGRAM_SDK_URL));
  if (all || isMaxLaunch(launch)) ready = ready.then(() => loadOrWarn(MAX_SDK_URL));
  window.__quarnWebAppSdkReady = ready;
}

async function loadOrWarn(address: string): Promise<void> {
  if (!address) return;
  try {
    await loadScript(address);
  } catch (failure) {
    console.warn('[QUARN]', address.split('/').pop(), failure instanceof Error ? failure.message : failure);
  }
}

function loadScript(address: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const script = document.createElement('script');
    script.src = address;
    script.async = false;
    script.onload = () => resolve();
    script.onerror = () => reject(new Error(`Failed to load ${address}`));
    document.head.appendChild(script);
  });
}
