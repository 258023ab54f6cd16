/*
 * Checks both ways between addresses and guest screens: parsing a path with its query, and writing
 * the path for a screen.
 */
import { describe, expect, it } from 'vitest';
import { guestPathForScreen, parseGuestRoute } from './guestRoute';

describe('the route of an address', () => {
  // An unknown direction such as "kgd" becomes null, a hint counts on the login screen but not on
  // the blog article or landing page, and a landing page's own path outranks the direction in its
  // query.
  it.each([
    ['/faq//', '', { screen: 'faq' }],
    ['/about', '', { screen: 'about' }],
    ['/index.html', '', { screen: 'home' }],
    ['/', '?direction=mow_kgd&tab=cargo', { screen: 'home', direction: 'mow_kgd' }],
    ['/kalkulyator', 'direction=kgd_mow', { screen: 'calculator', direction: 'kgd_mow' }],
    ['/kalkulyator', '?direction=kgd', { screen: 'calculator', direction: null }],
    ['/login', '?hint=%D0%9F%D1%80%D0%B8%D0%B2%D0%B5%D1%82', { screen: 'login', loginHint: 'Привет' }],
    ['/Blog/Road-Guide', '?hint=x', { screen: 'blog-article', blogSlug: 'road-guide', loginHint: null }],
    ['/blog/', '', { screen: 'blog', blogSlug: null }],
    [
      '/perevozka-kaliningrad-moskva/',
      '?direction=mow_kgd&hint=x',
      { screen: 'route-landing', direction: 'kgd_mow', loginHint: null },
    ],
  ])('%s %s', (path, search, expected) => {
    // Compares just the fields a row lists, so rows can stay short.
    expect(parseGuestRoute(path, search)).toMatchObject(expected);
  });
});

describe('the path of a screen', () => {
  // A landing page without a direction has no path of its own and falls back to "/".
  it.each([
    ['calculator', null, '/kalkulyator'],
    ['calculator', 'kgd_mow', '/kalkulyator?direction=kgd_mow'],
    ['route-landing', 'kgd_mow', '/perevozka-kaliningrad-moskva'],
    ['route-landing', null, '/'],
    ['about', 'mow_kgd', '/o-kompanii'],
    ['home', null, '/'],
  ] as const)('%s, %s', (screen, direction, path) => {
    expect(guestPathForScreen(screen, direction)).toBe(path);
  });
});
