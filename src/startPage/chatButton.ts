import { isNativeShell } from '@/lib/http/origins';
import { CHAT_LOADER_URL } from '@/lib/settings';
import { currentLaunch, isMaxLaunch, isTelegramLaunch } from './launchSigns';

/** Shows the CRM's chat button, in a plain browser only and never before the page itself has loaded. */
export function loadChatButton(page: Window = window, document = page.document, loaderUrl = CHAT_LOADER_URL): void {
  const launch = currentLaunch();
  if (!loaderUrl || isTelegramLaunch(launch) || isMaxLaunch(launch) || isNativeShell()) return;

  const insertLoader = () => {
    const script = document.createElement('script');
    script.async = true;
    // A new address each minute: a fresh loader, and no more than one request a minute.
    script.src = `${loaderUrl}?${Math.floor(Date.now() / 60_000)}`;
    script.onerror = () => console.warn('[QUARN] Bitrix site button loader недоступен');
    document.querySelector('script')?.before(script);
  };
  if (document.readyState === 'complete') insertLoader();
  else page.addEventListener('load', insertLoader, { once: true });
}
