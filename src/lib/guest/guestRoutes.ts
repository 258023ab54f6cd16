import type { Direction } from '@/lib/calculator/transportModes';
import { SITE_ORIGIN } from '@/lib/settings';

/** Public pages by path. Paths are matched letter by letter, without trailing slashes. */
export const GUEST_PATH_SCREENS = {
  '/': 'home',
  '/kalkulyator': 'calculator',
  '/faq': 'faq',
  '/sklady': 'warehouses',
  '/o-kompanii': 'about',
  '/about': 'about',
  '/app': 'app',
  '/login': 'login',
  '/forgot': 'forgot',
  '/blog': 'blog',
  '/perevozka-moskva-kaliningrad': 'route-landing',
  '/perevozka-kaliningrad-moskva': 'route-landing',
} as const;

export type GuestPathScreen = (typeof GUEST_PATH_SCREENS)[keyof typeof GUEST_PATH_SCREENS];

export const GUEST_PATHS: readonly string[] = Object.keys(GUEST_PATH_SCREENS);

export function withoutTrailingSlashes(path: string): string {
  return path.replace(/\/+$/, '') || '/';
}

const BLOG_ARTICLE_PATH = /^\/blog\/([a-z\d][\w-]{0,120})$/i;

/** The article's name in lower case; null when the path is no article's. */
export function blogSlugOfPath(path: string): string | null {
  return BLOG_ARTICLE_PATH.exec(path)?.[1]?.toLowerCase() ?? null;
}

export function isGuestPath(path: string): boolean {
  const bare = withoutTrailingSlashes(path);
  return GUEST_PATHS.includes(bare) || blogSlugOfPath(bare) !== null;
}

export function calculatorUrlForDirection(direction: Direction): string {
  return `/kalkulyator?direction=${direction}`;
}

/** The page's absolute address on the public site, whatever host it is read on. */
export function siteUrl(path: string): string {
  return SITE_ORIGIN + (path.startsWith('/') ? path : `/${path}`);
}

/** Changes the address without a page load; the guest site listens to the same event as for the browser's Back button. */
export function navigateGuest(address: string, replace = false): void {
  if (typeof window === 'undefined') return;
  if (replace) window.history.replaceState(null, '', address);
  else window.history.pushState(null, '', address);
  window.dispatchEvent(new PopStateEvent('popstate'));
}
