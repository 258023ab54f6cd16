/*
 * Checks which origin API calls go to and which addresses count as the company's own, for web
 * pages, preview hosts and the native shell. Each case stubs the build settings and a small
 * `window` first and then loads the module afresh, so nothing carries over from the page before.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.unstubAllEnvs();
  // Without this the next import would give the module already loaded, with whatever it worked out
  // for an earlier page.
  vi.resetModules();
});

/** Loads the module as a page at this address sees it, in a build with these settings. */
async function openPage(address: string, settings: Record<string, string> = {}, platform = 'web') {
  for (const [name, value] of Object.entries(settings)) vi.stubEnv(`VITE_${name}`, value);
  const location = new URL(address);
  // Node gives addresses of unknown schemes no origin, a browser does.
  const origin = `${location.protocol}//${location.host}`;
  vi.stubGlobal('window', {
    location: { protocol: location.protocol, hostname: location.hostname, origin },
    Capacitor: { getPlatform: () => platform, isNativePlatform: () => platform !== 'web' },
  });
  // Imported last, so that what the module reads while it loads is already stubbed.
  return import('./origins');
}

const SITE = 'https://quarn.example';

// An own host calls its own origin, so the path stays relative; a preview or the shell needs the
// full address of the site. Of the configured API the blanks and the path `/v1/` go, port 8443
// stays, and https fills in for the missing scheme. A setting that is no address counts as none.
test.each([
  ['a page of the company', `${SITE}/cargo`, {}, SITE, '/api/acts'],
  ['a subdomain of it', 'https://lk.QUARN.example', {}, 'https://lk.quarn.example', '/api/acts'],
  ['a local server', 'http://localhost:5173', {}, 'http://localhost:5173', '/api/acts'],
  ['the hosting preview', 'https://x.host.test', { HOSTING_PREVIEW_DOMAIN: 'host.test' }, SITE, `${SITE}/api/acts`],
  [
    'an own preview host on it',
    'https://quarn-1.host.test',
    { HOSTING_PREVIEW_DOMAIN: 'host.test', PREVIEW_HOST_SUFFIX: '.host.test' },
    'https://quarn-1.host.test',
    '/api/acts',
  ],
  ['the native shell by its scheme', 'capacitor://localhost', {}, SITE, `${SITE}/api/acts`],
  [
    'a configured API',
    SITE,
    { API_ORIGIN: ' //api.test:8443/v1/ ' },
    'https://api.test:8443',
    'https://api.test:8443/api/acts',
  ],
  ['an unreadable setting', SITE, { API_ORIGIN: 'api host' }, SITE, '/api/acts'],
])('%s reaches the API where it lives', async (_, address, settings, base, actsUrl) => {
  const { getApiBaseUrl, toApiUrl } = await openPage(address, settings);
  expect(getApiBaseUrl()).toBe(base);
  expect(toApiUrl('api/acts ')).toBe(actsUrl);
  expect(toApiUrl(' ')).toBe('');
  // An address with a scheme is passed on letter for letter, whatever the case of its scheme.
  expect(toApiUrl('HTTPS://other.test/a')).toBe('HTTPS://other.test/a');
});

test('the shell is also known by its bridge, and a look-alike domain is not an own host', async () => {
  // By its address this could be a web page; only the platform given by the bridge tells that it
  // is the shell.
  const { isNativeShell, isOwnOrigin } = await openPage('https://localhost', {}, 'android');
  expect(isNativeShell()).toBe(true);
  expect(isOwnOrigin('https://app.quarn.example/x')).toBe(true);
  // Ends in the same letters as the own domain, but without a dot before them. Comparing endings
  // alone would let it pass.
  expect(isOwnOrigin('https://notquarn.example')).toBe(false);
  expect(isOwnOrigin('quarn.example')).toBe(false);
});
