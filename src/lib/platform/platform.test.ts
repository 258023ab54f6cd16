/*
 * Checks platform detection and the reading of MAX launch data against a made-up browser. Each
 * case describes a host, openIn turns it into global window and navigator objects, and the real
 * functions then read those globals. The globals are taken away after each test, so no host leaks
 * into the next.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import { detectClientPlatform, userAgentPlatform } from './clientPlatform';
import { getWebApp, type MessengerWebApp } from './messengerHost';

interface Host {
  telegram?: MessengerWebApp;
  max?: MessengerWebApp;
  shell?: string;
  userAgent?: string;
  width?: number;
  hash?: string;
}

/**
 * A bare call describes a desktop browser, as 1024 is above the 768 threshold. The fixed zero
 * touch points keep a Macintosh text from passing for an iPad.
 */
function openIn({ telegram, max, shell, userAgent = '', width = 1024, hash = '' }: Host) {
  vi.stubGlobal('window', {
    Telegram: telegram && { WebApp: telegram },
    WebApp: max,
    Capacitor: shell && { getPlatform: () => shell },
    innerWidth: width,
    location: { hash },
  });
  vi.stubGlobal('navigator', { userAgent, maxTouchPoints: 0 });
}

afterEach(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

describe('the client platform', () => {
  const IPHONE = 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_0)';

  // Rows with a user agent of the other system prove precedence: ' Android ' from Telegram beats
  // the iPhone text once trimmed and lowercased, while 'tizen' and the shell name 'web' fall
  // through to it.
  it.each<[string, Host, string]>([
    ['Telegram on a phone', { telegram: { platform: ' Android ' }, userAgent: IPHONE }, 'android telegram'],
    ['MAX on a phone', { max: { platform: 'ios' } }, 'ios max'],
    ['a desktop name inside MAX', { max: { platform: 'weba' } }, 'desktop telegram'],
    ['a host that names nothing known', { max: { platform: 'tizen' }, userAgent: IPHONE }, 'ios user-agent'],
    ['the native shell', { shell: 'Android', userAgent: IPHONE }, 'android native'],
    ['the bridge in a browser', { shell: 'web', userAgent: IPHONE }, 'ios user-agent'],
    ['a wide window', { width: 768 }, 'desktop user-agent'],
    ['a narrow window', { width: 600 }, 'unknown unknown'],
  ])('%s', (_name, host, expected) => {
    openIn(host);
    const { platform, source } = detectClientPlatform();
    expect(`${platform} ${source}`).toBe(expected);
  });

  it('knows an iPad that calls itself a Macintosh by its touch points', () => {
    const text = 'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7)';
    expect([userAgentPlatform(text, 5), userAgentPlatform(text, 0)]).toEqual(['ios', undefined]);
  });
});

describe('launch data that MAX hands over in the address alone', () => {
  const USER = { id: 7, first_name: 'Анна' };
  // The broken chat value must not spoil the rest; toEqual passes over a key whose value is
  // undefined.
  const data = new URLSearchParams({ user: JSON.stringify(USER), chat: '{', start_param: 'invoice_1', hash: 'c0ffee' });
  // Encoded a second time, since a bare & inside the data would end the match early.
  const hash = `#WebAppData=${encodeURIComponent(String(data))}&WebAppPlatform=ios`;

  it('is read into the host object, and its signature is not logged', () => {
    const log = vi.spyOn(console, 'log').mockImplementation(() => {});
    openIn({ max: {}, hash });
    const webApp = getWebApp();
    expect(webApp?.initData).toBe(String(data));
    expect(webApp?.initDataUnsafe).toEqual({ user: USER, start_param: 'invoice_1', hash: 'c0ffee' });
    // By now initData is filled, so this call must not parse or log again.
    getWebApp();
    expect(log.mock.calls).toEqual([[expect.any(String), { user: USER, start_param: 'invoice_1', hash: '***' }]]);
  });

  it('stays unread when it is broken, and inside Telegram', () => {
    const error = vi.spyOn(console, 'error').mockImplementation(() => {});
    // The cut-off escape makes decodeURIComponent throw before either field is assigned.
    openIn({ max: {}, hash: '#WebAppData=%E0%A4%A' });
    expect(getWebApp()).toEqual({});
    expect(error).toHaveBeenCalledOnce();
    openIn({ telegram: {}, max: {}, hash });
    expect(getWebApp()).toEqual({});
  });
});
