import { parseJson } from '@/lib/wire/json';

/** What the application uses of the object that Telegram or MAX gives to a page it opened. Older hosts lack some of it. */
export interface MessengerWebApp {
  ready?: () => void;
  expand?: () => void;
  setBackgroundColor?: (color: string) => void;
  setHeaderColor?: (color: string) => void;
  onEvent?: (event: 'themeChanged', handler: () => void) => void;
  offEvent?: (event: 'themeChanged', handler: () => void) => void;
  openLink?: (url: string) => void;
  openTelegramLink?: (url: string) => void;
  platform?: string;
  /** The launch data as text, signed by the messenger. */
  initData?: string;
  /** The same data read into an object; nobody has checked the signature. */
  initDataUnsafe?: LaunchData;
  startParam?: string;
}

export interface LaunchData {
  start_param?: string;
  [key: string]: unknown;
}

declare global {
  interface Window {
    Telegram?: { WebApp?: MessengerWebApp };
    /** The host object of MAX. */
    WebApp?: MessengerWebApp;
  }
}

/** The messenger's host object; nothing in a browser or in the native shell. */
export function getWebApp(): MessengerWebApp | undefined {
  if (typeof window === 'undefined') return undefined;
  const webApp = window.Telegram?.WebApp ?? window.WebApp;
  if (webApp && !webApp.initData && isMaxMiniApp()) takeLaunchDataFromAddress(webApp);
  return webApp;
}

/** Hosts refuse what their version does not know. The application works without any of it. */
export function callHost(hostCall: () => void): void {
  try {
    hostCall();
  } catch {
    // See above.
  }
}

/** True inside MAX, which may publish a `Telegram` object of its own. */
export function isMaxMiniApp(): boolean {
  if (typeof window === 'undefined') return false;
  const onlyMax = Boolean(window.WebApp) && !window.Telegram?.WebApp;
  return onlyMax || /max[^a-z\d]?app|\bmax\b/i.test(navigator.userAgent);
}

/** Some versions of MAX hand the launch data over in the address alone. */
function takeLaunchDataFromAddress(webApp: MessengerWebApp): void {
  const [, encoded] = /WebAppData=([^&]+)/.exec(window.location.hash) ?? [];
  if (!encoded) return;
  try {
    const initData = decodeURIComponent(encoded);
    const launchData = readLaunchData(initData);
    webApp.initDataUnsafe = launchData;
    webApp.initData = initData;
    console.log('[getWebApp] Manually parsed WebAppData from hash:', withoutSignature(launchData));
  } catch (failure) {
    console.error('[getWebApp] Error parsing MAX hash:', failure);
  }
}

function readLaunchData(initData: string): LaunchData {
  const data: LaunchData = {};
  for (const [key, value] of new URLSearchParams(initData)) {
    data[key] = key === 'user' || key === 'chat' ? parseJson(value) : value;
  }
  return data;
}

/** With the signature anybody could pass for this user. */
function withoutSignature(data: LaunchData): LaunchData {
  const shown = { ...data };
  for (const key of ['hash', 'signature']) if (key in shown) shown[key] = '***';
  return shown;
}
