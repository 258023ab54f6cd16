import { afterEach, beforeEach, expect, it, vi } from 'vitest';

let analytics: typeof import('./publicAnalytics');
let tagScripts: { src?: string }[];

beforeEach(async () => {
  // The module remembers its start, the last address and the reported orders, which would leak
  // from one test into the next.
  vi.resetModules();
  vi.stubEnv('VITE_SITE_DOMAIN', 'quarn.example');
  vi.stubEnv('VITE_ANALYTICS_COUNTER_ID', '77');
  vi.stubEnv('VITE_ANALYTICS_SCRIPT_URL', 'https://counter.test/tag.js');
  tagScripts = [];
  vi.stubGlobal('window', { location: { hash: '', pathname: '/kalkulyator' } });
  vi.stubGlobal('navigator', { userAgent: 'Mozilla/5.0' });
  vi.stubGlobal('document', {
    referrer: 'https://search.test/?q=secret',
    // Finds the script appended earlier, so a second page view must not append another.
    getElementById: () => tagScripts[0] ?? null,
    createElement: () => ({}),
    head: { append: (script: object) => tagScripts.push(script) },
  });
  // Imported after the stubs, so that the settings are read with them in place.
  analytics = await import('./publicAnalytics');
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
});

/** The calls that wait for the tag script, without the counter's number and the options of the start. */
const calls = () =>
  window.ym?.a?.map(([, method, detail]) => (typeof detail === 'string' ? `${method} ${detail}` : method));

// The article pattern takes one letter or digit and up to 120 more characters: 121 pass, 122 do
// not. A value such as "a b" is dropped from the query, while a private parameter such as "tab"
// rejects the whole address.
it.each([
  [
    'https://quarn.example/kalkulyator/?x=1&utm_source=mail&direction=kgd_mow#top',
    '/kalkulyator?direction=kgd_mow&utm_source=mail',
  ],
  ['https://quarn.example/faq?direction=kgd_mow&utm_term=a&utm_medium=a%20b', '/faq'],
  ['/', '/'],
  [`https://quarn.example/blog/${'a'.repeat(121)}`, `/blog/${'a'.repeat(121)}`],
  [`https://quarn.example/blog/${'a'.repeat(122)}`, null],
  ['https://quarn.example/blog/-a', null],
  ['https://quarn.example/faq?tab=cms', null],
  ['https://quarn.example/login', null],
  ['http://quarn.example/faq', null],
  ['https://app.quarn.example/faq', null],
  ['http://localhost:5173/', null],
])('%s is counted as %s', (url, counted) => {
  expect(analytics.publicAnalyticsUrl(url)).toBe(counted === null ? '' : `https://quarn.example${counted}`);
});

// The second address differs only in a parameter that is dropped, so it equals the last counted
// one and adds no hit. The login page clears that memory, which is why the same page is counted
// again after the new start.
it('counts each page once in a row, ends on a private page and begins anew', () => {
  analytics.trackPublicPage('https://quarn.example/faq', 'FAQ');
  analytics.trackPublicPage('https://quarn.example/faq?x=1', 'FAQ');
  analytics.trackPublicPage('https://quarn.example/sklady', 'Склады');
  analytics.trackPublicPage('https://quarn.example/login', 'Вход');
  analytics.trackPublicPage('https://quarn.example/sklady', 'Склады');
  const [faq, warehouses] = ['hit https://quarn.example/faq', 'hit https://quarn.example/sklady'];
  expect(calls()).toEqual(['init', faq, warehouses, 'destruct', 'init', warehouses]);
  // Place 3 of a hit holds its details, after the counter's number, the method and the address.
  expect(window.ym?.a?.[1]?.[3]).toEqual({ title: 'FAQ', referer: 'https://search.test/' });
  expect(window.ym?.a?.[2]?.[3]).toEqual({ title: 'Склады', referer: 'https://quarn.example/faq' });
  expect(tagScripts).toEqual([expect.objectContaining({ src: 'https://counter.test/tag.js?id=77' })]);
});

it('reports an order once, and only while the calculator is counted', () => {
  // Comes before any page is counted, so nothing is reported.
  analytics.reachGuestOrderGoal('0');
  analytics.trackPublicPage('https://quarn.example/kalkulyator', 'Калькулятор');
  analytics.reachGuestOrderGoal('1');
  analytics.reachGuestOrderGoal('1');
  analytics.reachGuestOrderGoal('');
  analytics.reachGuestOrderGoal('2');
  // Skips "init" and "hit"; orders 1 and 2 remain, without the repeated 1 and the empty number.
  expect(calls()?.slice(2)).toEqual(['reachGoal guest_order_success', 'reachGoal guest_order_success']);
});

it('counts nothing inside a messenger', () => {
  vi.stubGlobal('navigator', { userAgent: 'Mozilla MAX-App/2' });
  analytics.trackPublicPage('https://quarn.example/faq', 'FAQ');
  expect([window.ym, tagScripts]).toEqual([undefined, []]);
});
