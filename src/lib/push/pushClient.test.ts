/*
 * Pins that a reply with status 200 but an HTML body counts as refused, for reading and saving
 * alike, with fetch stubbed globally.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fetchPushPreferences, savePushPreferences } from './pushClient';

afterEach(() => vi.unstubAllGlobals());

test('a web page in place of the choices is no record without any, and saves none', async () => {
  vi.stubGlobal('fetch', async () => new Response('<!doctype html><title>Портал</title>'));
  expect(await fetchPushPreferences('anna')).toBeNull();
  expect(await savePushPreferences('anna', { push: {}, email: {} })).toBe(false);
});
