/*
 * Checks that a partner key gives no more than its own limits and the rights of its owner allow.
 * Some tests make and use keys over HTTP on a whole back end. The others mount the key routes
 * alone on a sample that they can write to, where `askWithKey` saves a fresh login and key for
 * each call and returns the rows, or undefined after a refusal.
 */
import { describe, expect, test } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { createBackend } from '../app';
import { COMPANIES } from '../sample/companies';
import type { Login } from '../sample/logins';
import { createSample } from '../sample/sample';
import apiKeyRoutes from './apiKeys';

const backend = createBackend();
const OWNER = { 'x-login': 'two@client.example', 'x-password': 'two' };

/**
 * Without `body` none is sent, as a GET request must not have one.
 */
async function ask(method: string, path: string, headers: Record<string, string>, body?: object) {
  const response = await backend.request(`/api/${path}`, { method, headers, body: body && JSON.stringify(body) });
  return { status: response.status, answer: await response.json() };
}

test('a key opens its rights and companies, until it is switched off', async () => {
  const fields = { label: 'Проба', scopes: ['cargo:read'], allowed_inns: [COMPANIES.mebel.inn] };
  const { answer } = await ask('POST', 'my-api-keys', OWNER, fields);
  const key = { Authorization: `Bearer ${answer.key}` };
  // Wide enough for the whole sample, so an empty list could not be blamed on the dates.
  const period = { dateFrom: '2000-01-01', dateTo: '2099-12-31' };
  const list = await ask('POST', 'partner/v1/cargo', key, period);
  const customers = new Set(list.answer.items.map((row: { INN: string }) => row.INN));
  expect([list.status, list.answer.items.length > 0, customers.size]).toEqual([200, true, 1]);
  // Three refusals: a company outside `allowed_inns`, a scope that the key lacks, and a request
  // without a period, whose 400 comes through from the portal's own list.
  expect((await ask('POST', 'partner/v1/cargo', key, { ...period, inn: COMPANIES.yantar.inn })).status).toBe(403);
  expect((await ask('POST', 'partner/v1/orders', key, period)).status).toBe(403);
  expect((await ask('POST', 'partner/v1/cargo', key)).status).toBe(400);

  const own = await ask('GET', 'my-api-keys', OWNER);
  // Keys are listed newest first, so this is the one just made. It was used above, hence
  // `last_used_at` is set, and its full text must appear nowhere in the answer.
  const [newest] = own.answer.keys;
  expect([newest.label, newest.last_used_at !== null, JSON.stringify(own.answer).includes(answer.key)]).toEqual([
    'Проба',
    true,
    false,
  ]);
  // Another login gets 404 for a key that exists, the same as for an unknown one.
  expect(
    (await ask('PATCH', 'my-api-keys', { 'x-login': 'one@client.example', 'x-password': 'one' }, { id: newest.id }))
      .status,
  ).toBe(404);
  await ask('PATCH', 'my-api-keys', OWNER, { id: newest.id, enabled: false });
  expect((await ask('POST', 'partner/v1/cargo', key, period)).status).toBe(401);
});

describe('the key of a portal user shows no more than the portal', () => {
  const owner = { kind: 'user', password: 'x', companies: [COMPANIES.mebel] } as const;
  const period = { dateFrom: '2000-01-01', dateTo: '2099-12-31' };
  const sample = createSample(new Date(), 300);
  // Mounted alone, these routes lack the error handler of the app. This one answers any refusal
  // with a bare JSON string, on which `items` is undefined.
  const routes = apiKeyRoutes(sample).onError((error) => Response.json(error.message, { status: 403 }));

  async function askWithKey(path: string, rights: Partial<Login>) {
    // A new id for each call keeps the rights of one case from leaking into another. The login's
    // text serves as its key too.
    const id = sample.logins.nextId();
    const login = sample.logins.save({ ...owner, id, login: `${id}@a.example`, ...rights }).login;
    // With `allowedInns` empty the key covers all companies of its owner, here just one.
    const key = { label: '', scopes: ['cargo:read', 'orders:read'], allowedInns: [], enabled: true, createdAt: '' };
    sample.apiKeys.save({ ...key, id, login, key: login });
    const init = { method: 'POST', headers: { Authorization: `Bearer ${login}` }, body: JSON.stringify(period) };
    const answer = await (await routes.request(`/partner/v1/${path}`, init)).json();
    return answer.items as WireRecord[] | undefined;
  }

  // The last column tells whether rows come back. `cargo` has to be granted outright. For orders,
  // `doc_orders: false` closes the list even beside `doc_acts`, and a login without any right to
  // papers does not get it either.
  test.each([
    ['cargo', { cargo: true, doc_orders: false }, true],
    ['cargo', { doc_orders: true }, false],
    ['orders', { cargo: true, doc_orders: false, doc_acts: true }, false],
    ['orders', { cargo: true }, false],
    // A right to papers is taken away, as the portal reads it.
    ['orders', { doc_acts: true }, true],
  ])('%s with %j: %s', async (path, permissions, isAnswered) => {
    expect((await askWithKey(path, { permissions })) !== undefined).toBe(isAnswered);
  });

  test('amounts are numbers, and go only to whoever sees sums', async () => {
    const rights = { permissions: { cargo: true } };
    const rows = (await askWithKey('cargo', rights)) ?? [];
    // Rows may lack some of these fields, so undefined is dropped; null or text would stay and
    // fail the check below.
    const amounts = rows.flatMap(({ Sum, Sum_paid, PickupCost, PW, W, Value, Mest }) => [
      ...[Sum, Sum_paid, PickupCost, PW, W, Value, Mest].filter((amount) => amount !== undefined),
    ]);
    // An exact set also fails when no amount was found at all.
    expect(new Set(amounts.map((amount) => typeof amount))).toEqual(new Set(['number']));
    expect(rows[0]).toMatchObject({ Number: expect.any(String), INN: COMPANIES.mebel.inn });
    // The same rights without sight of sums: `W` stays a number while `Sum` is gone.
    const [row] = (await askWithKey('cargo', { ...rights, financialAccess: false })) ?? [];
    expect(row).toMatchObject({ W: expect.any(Number) });
    expect(row).not.toHaveProperty('Sum');
  });

  test('who sees no sums gets no key', async () => {
    const asked = { label: 'Проба', scopes: ['cargo:read'] };
    const headers = { 'x-login': 'nosums@portal.example', 'x-password': 'nosums' };
    expect((await ask('POST', 'my-api-keys', headers, asked)).status).toBe(403);
  });
});
