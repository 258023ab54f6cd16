/*
 * Checks both version questions against a mocked native bridge and a stubbed `fetch`. Each Android
 * case goes through `checkAndroidUpdate` and `checkAppUpdate`, which compare the builds separately
 * and have to agree.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import * as bridge from '@/lib/native/bridge';
import { checkAppUpdate, checkWebBuildFreshness, platformLabel } from './appVersion';
import { checkAndroidUpdate } from './releaseManifest';

vi.mock('@/lib/native/bridge');

/**
 * Build 43 is the dividing line of the cases below: 42 is offered the update, 43 is not.
 */
const MANIFEST = { versionCode: 43, versionName: '2.4', apkUrl: 'https://app.quarn.example/latest.apk' };

/** An Android phone with this build installed and this manifest on the update host. */
function installed(build: string, manifest: unknown = MANIFEST, platform = 'android') {
  vi.stubGlobal('window', { location: { hash: '', protocol: 'capacitor:' }, innerWidth: 400 });
  vi.stubGlobal('navigator', { userAgent: 'Android', maxTouchPoints: 5 });
  vi.mocked(bridge.nativePlatformName).mockReturnValue(platform);
  vi.mocked(bridge.readNativeAppInfo).mockResolvedValue({ version: '2.3', build, id: 'example.quarn.app' });
  vi.mocked(bridge.nativeGet).mockResolvedValue({ status: 200, data: manifest });
}

// The globals and the fake clock would otherwise reach into the tests that follow.
afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

describe('an update of the Android application', () => {
  // The last value is the version name offered, or undefined for no offer. The '<html>' case makes
  // `JSON.parse` throw, which `fetchReleaseManifest` turns into null; 'web' stops the check before
  // any manifest is asked for.
  it.each<[string, Parameters<typeof installed>, string | undefined]>([
    ['a newer build', ['42'], '2.4'],
    ['a newer build, told as text', ['42', JSON.stringify(MANIFEST)], '2.4'],
    ['the same build', ['43'], undefined],
    ['an unknown installed build', ['0'], undefined],
    ['a manifest without a package', ['42', { ...MANIFEST, apkUrl: '' }], undefined],
    ['a page in place of the manifest', ['42', '<html>'], undefined],
    ['a browser on Android', ['42', MANIFEST, 'web'], undefined],
  ])('%s', async (_name, phone, offered) => {
    installed(...phone);
    expect((await checkAndroidUpdate())?.manifest.versionName).toBe(offered);
    expect((await checkAppUpdate()).updateAvailable).toBe(offered !== undefined);
  });

  it('is given up after ten seconds', async () => {
    installed('42');
    vi.useFakeTimers();
    // A promise that never settles leaves the timer as the only way out.
    vi.mocked(bridge.nativeGet).mockReturnValue(new Promise(() => {}));
    // Not awaited yet: the check can end only after the fake clock has been moved on.
    const check = checkAndroidUpdate();
    await vi.advanceTimersByTimeAsync(10_000);
    expect(await check).toBeNull();
  });
});

// 'dev' counts as the same build because `BUILD_INFO` falls back to that id when the build has put
// nothing in. Each answer is a function, so the response is made when `fetch` is called.
it.each<[string, () => Response, string]>([
  ['the same build', () => Response.json({ id: 'dev' }), 'current'],
  ['another build', () => Response.json({ id: 'b7' }), 'available'],
  ['a record without an id', () => Response.json({ id: '' }), 'unavailable'],
  ['a server error', () => Response.json({ id: 'b7' }, { status: 500 }), 'unavailable'],
  ['the start page', () => new Response('<!doctype html>'), 'unavailable'],
])('web build, served %s', async (_name, answer, expected) => {
  vi.stubGlobal('fetch', async () => answer());
  expect(await checkWebBuildFreshness()).toBe(expected);
});

it('names the platform and its source', () => {
  expect(platformLabel({ platform: 'desktop', source: 'user-agent' })).toBe('Компьютер · Браузер');
  expect(platformLabel({ platform: 'unknown', source: 'unknown' })).toBe('Не определено');
});
