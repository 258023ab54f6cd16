/*
 * Translates between browser addresses and the screens of the guest site, in both directions.
 * Parsing strips trailing slashes, then tries a blog article, then a route landing, and last the
 * table of fixed paths, where an unknown path ends at home. The reverse function gives the path of
 * a screen, with a direction where the screen depends on one.
 */
import type { Direction } from '@/lib/calculator/transportModes';
import {
  blogSlugOfPath,
  calculatorUrlForDirection,
  GUEST_PATH_SCREENS,
  type GuestPathScreen,
  withoutTrailingSlashes,
} from '@/lib/guest/guestRoutes';
import { routeLandingByDirection, routeLandingByPath } from './routeLandings';

export type GuestScreen = GuestPathScreen | 'blog-article';

export interface GuestRoute {
  screen: GuestScreen;
  direction: Direction | null;
  /** Why the visitor was asked to sign in. */
  loginHint: string | null;
  blogSlug: string | null;
}

/**
 * Gives undefined for a path it doesn't hold, which parseGuestRoute turns into 'home'.
 */
const PATHS = new Map<string, GuestPathScreen>(Object.entries(GUEST_PATH_SCREENS));

/**
 * The match is exact: 'mow_kgd' passes, while 'MOW_KGD', an empty value or a missing parameter
 * gives null.
 */
function readDirection(value: string | null): Direction | null {
  return value === 'mow_kgd' || value === 'kgd_mow' ? value : null;
}

export function parseGuestRoute(pathname: string, search: string): GuestRoute {
  const path = withoutTrailingSlashes(pathname);
  const blogSlug = blogSlugOfPath(path);
  if (blogSlug) return { screen: 'blog-article', direction: null, loginHint: null, blogSlug };
  const landing = routeLandingByPath(path);
  // The direction comes from the landing itself, so a `direction` in the query has no effect here.
  if (landing) return { screen: 'route-landing', direction: landing.direction, loginHint: null, blogSlug: null };
  const query = new URLSearchParams(search);
  return {
    screen: PATHS.get(path) ?? 'home',
    direction: readDirection(query.get('direction')),
    loginHint: query.get('hint'),
    blogSlug: null,
  };
}

export function guestPathForScreen(screen: GuestScreen, direction: Direction | null = null): string {
  switch (screen) {
    case 'calculator':
      return direction ? calculatorUrlForDirection(direction) : '/kalkulyator';
    case 'route-landing':
      return routeLandingByDirection(direction)?.path ?? '/';
    case 'blog':
      return '/blog';
    case 'faq':
      return '/faq';
    case 'warehouses':
      return '/sklady';
    case 'about':
      return '/o-kompanii';
    case 'app':
      return '/app';
    case 'login':
      return '/login';
    case 'forgot':
      return '/forgot';
    // Takes 'home' and also 'blog-article', whose slug is not among the parameters.
    default:
      return '/';
  }
}

export function readGuestRouteFromLocation(): GuestRoute {
  if (typeof window === 'undefined') return parseGuestRoute('/', '');
  return parseGuestRoute(window.location.pathname, window.location.search);
}
