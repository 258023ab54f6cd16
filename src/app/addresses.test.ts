/*
 * Checks how addresses and messenger links turn into tabs and cargo numbers, and how tabs are
 * written back. There is no browser: openPage puts a stub in place of window, the function under
 * test reads or replaces its address, and shownAddress tells the result.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { cargoNumberOfStartParam } from './startParam';
import { initialTabFromUrl, removeTabFromUrl, syncTabToUrl } from './tabUrl';

let address: URL;

/**
 * Replacing the history entry opens the page again with the new address, so later reads see it.
 * The stub reads next.href and therefore needs a URL object, not a string.
 */
function openPage(path: string) {
  address = new URL(path, 'https://quarn.example');
  vi.stubGlobal('window', {
    location: address,
    history: { replaceState: (_state: unknown, _title: string, next: URL) => openPage(next.href) },
  });
}

const shownAddress = () => address.pathname + address.search + address.hash;

afterEach(() => vi.unstubAllGlobals());

// The constructor row guards the lookup of tab names: each plain object inherits a property of
// that name.
test.each([
  ['/', 'cargo'],
  ['/?tab=home', 'dashboard'],
  ['/?tab=DOCS', 'docs'],
  ['/?tab=constructor', 'cargo'],
  ['/?profileView=push', 'profile'],
  ['/?tab=Wildberries', 'wildberries'],
  ['/Wildberries/?tab=docs', 'wildberries'],
])('the address %s opens the tab %s', (path, tab) => {
  openPage(path);
  expect(initialTabFromUrl()).toBe(tab);
});

// Leaving docs drops section and newOrder but keeps search; on pages such as /faq or /admin the
// address stays untouched whatever the tab.
test.each([
  ['/', 'dashboard', '/?tab=home'],
  ['/login/?hint=a#top', 'cargo', '/login/?hint=a&tab=cargo#top'],
  ['/?tab=docs&section=x&newOrder=1&search=5', 'cargo', '/?tab=cargo&search=5'],
  ['/?tab=docs&section=x&profileView=push', 'docs', '/?tab=docs&section=x'],
  ['/?tab=cargo&utm=1', 'wildberries', '/wildberries?utm=1'],
  ['/Wildberries', 'profile', '/?tab=profile'],
  ['/faq', 'cargo', '/faq'],
  ['/kalkulyator/', 'wildberries', '/kalkulyator/'],
  ['/?tab=cms', 'cargo', '/?tab=cms'],
  ['/admin', 'wildberries', '/admin'],
  ['/CMS/', 'cargo', '/CMS/'],
] as const)('%s becomes, on the tab %s, %s', (path, tab, written) => {
  openPage(path);
  syncTabToUrl(tab);
  expect(shownAddress()).toBe(written);
});

test.each([
  ['/?tab=docs&section=x&search=5#top', '/#top'],
  ['/wildberries?utm=1', '/?utm=1'],
  ['/?tab=cms', '/?tab=cms'],
])('signing out on %s leads to %s', (path, left) => {
  openPage(path);
  removeTabFromUrl();
  expect(shownAddress()).toBe(left);
});

// Prefixes are case-sensitive: Invoice_5 gives nothing. After upd_ the whole rest counts, 5_6,
// while quarn_n_77_x stops at the next underscore.
test.each([
  ['invoice_000118386', '000118386'],
  ['upd_5_6', '5_6'],
  ['delivery_', ''],
  ['quarn_n_77_x', '77'],
  ['quarn_n_', ''],
  ['order_5', ''],
  ['Invoice_5', ''],
])('a messenger link with %j opens the cargo %j', (param, number) => {
  expect(cargoNumberOfStartParam(param)).toBe(number);
});
