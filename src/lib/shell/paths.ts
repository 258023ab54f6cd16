import { readQuery, replaceAddress } from '@/lib/browser/address';
import { isGuestPath } from '@/lib/guest/guestRoutes';
import { isMarketplacePath } from './tabs';

export const RETURNS_PATH = '/red-returns';
export const RETURNS_PAGE_TITLE = 'Возврат из КГД';

const CONSOLE_PATH = /^\/(?:admin|cms)\/?$/i;
const RETURNS_ADDRESS = /^\/red-returns\/?$/i;

/** False for a path that shows the not-found page. */
export function isKnownAppPath(path: string): boolean {
  return (
    /^(?:\/index\.html)?\/?$/.test(path) ||
    isConsolePath(path) ||
    RETURNS_ADDRESS.test(path) ||
    isMarketplacePath(path) ||
    isGuestPath(path)
  );
}

export function isNotFoundPath(): boolean {
  return !isKnownAppPath(window.location.pathname);
}

export function isConsolePath(path: string): boolean {
  return CONSOLE_PATH.test(path);
}

/** The administration console is opened by its address alone, signed in or not. */
export function isConsoleAddress(): boolean {
  return readQuery('tab') === 'cms' || isConsolePath(window.location.pathname);
}

/** Gives the returns tool its own address. The shell writes `tab` on each tab change: call this after it. */
export function moveToReturnsPath(): void {
  replaceAddress((url) => {
    url.pathname = RETURNS_PATH;
    for (const name of ['tab', 'section', 'search']) url.searchParams.delete(name);
  });
}
