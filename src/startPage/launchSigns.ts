import { NATIVE_SHELL_SCHEMES } from '@/lib/settings';

// How the start page tells its hosts apart before any messenger script has run. The application and the visit counter
// have tests of their own, which differ on purpose: they can ask the host object, or must rather miss a visit.

/** Where the page was opened and by whom. */
export interface Launch {
  location: Pick<Location, 'hostname' | 'protocol' | 'pathname' | 'search' | 'hash'>;
  userAgent: string;
}

export function currentLaunch(): Launch {
  return { location: window.location, userAgent: navigator.userAgent };
}

export function isTelegramLaunch({ location, userAgent }: Launch): boolean {
  return /telegram/i.test(userAgent) || /tgWebAppData=/i.test(location.search + location.hash);
}

/** Telegram's own launch data in the fragment passes too: there both scripts load, Telegram's first. */
export function isMaxLaunch({ location, userAgent }: Launch): boolean {
  return /max[^a-z\d]?app/i.test(userAgent) || /WebAppData=/i.test(location.hash);
}

export function isNativeScheme({ location }: Launch): boolean {
  return NATIVE_SHELL_SCHEMES.includes(location.protocol);
}
