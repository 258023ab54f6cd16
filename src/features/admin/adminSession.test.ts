import { afterEach, expect, test, vi } from 'vitest';
import { fetchAdminMe, readAdminTokenExpiry } from './adminSession';
import { recoveryAddress } from './consoleAddress';

afterEach(() => void vi.unstubAllGlobals());

const encode = (text: string) => Buffer.from(text).toString('base64url');

test.each([
  ['{"login":"ы?>","exp":1800000000000}', 1_800_000_000_000],
  ['{"exp":"1800000000000"}', null],
  ['{"login":"a"}', null],
  ['[1]', null],
  ['text', null],
])('the token with %s ends at %s', (payload, expiry) => {
  expect(readAdminTokenExpiry(`${encode(payload)}.signature`)).toBe(expiry);
  expect(readAdminTokenExpiry(encode(payload))).toBe(expiry);
});

test.each(['', '.signature', 'ы.signature'])('the token %j has no end', (token) => {
  expect(readAdminTokenExpiry(token)).toBeNull();
});

test('a refusal says nothing about the administrator', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ isSuperAdmin: true, error: 'Нет доступа' }, { status: 401 }));
  expect(await fetchAdminMe('token')).toEqual({});
});

test.each([
  [502, '{"error":"Bad Gateway"}'],
  [200, '<!doctype html><title>Вход в сеть</title>'],
  [200, ''],
])('the answer %i %j comes from somebody else and counts as none', async (status, body) => {
  vi.stubGlobal('fetch', async () => new Response(body, { status }));
  await expect(fetchAdminMe('token')).rejects.toThrow();
});

test.each([
  ['/admin/', '/?forgot=1'],
  ['/CMS', '/?forgot=1'],
  ['/', '/?forgot=1'],
  ['/wildberries', '/wildberries?forgot=1'],
])('a password forgotten at %s is recovered at %s', (path, address) => {
  expect(recoveryAddress(path)).toBe(address);
});
