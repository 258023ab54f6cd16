import { expect, test } from 'vitest';
import { createBackend } from '../app';
import { COMPANIES } from '../sample/companies';

const backend = createBackend();
const OWNER = { 'x-login': 'two@client.example', 'x-password': 'two' };

async function ask(method: string, path: string, headers: Record<string, string>, body?: object) {
  const response = await backend.request(`/api/${path}`, { method, headers, body: body && JSON.stringify(body) });
  return { status: response.status, answer: await response.json() };
}

test('a key opens its rights and companies, until it is switched off', async () => {
  const fields = { label: 'Проба', scopes: ['cargo:read'], allowed_inns: [COMPANIES.mebel.inn] };
  const { answer } = await ask('POST', 'my-api-keys', OWNER, fields);
  const key = { Authorization: `Bearer ${answer.key}` };
  const period = { dateFrom: '2000-01-01', dateTo: '2099-12-31' };
  const list = await ask('POST', 'partner/v1/cargo', key, period);
  const customers = new Set(list.answer.items.map((row: { INN: string }) => row.INN));
  expect([list.status, list.answer.items.length > 0, customers.size]).toEqual([200, true, 1]);
  expect((await ask('POST', 'partner/v1/cargo', key, { ...period, inn: COMPANIES.yantar.inn })).status).toBe(403);
  expect((await ask('POST', 'partner/v1/orders', key, period)).status).toBe(403);
  expect((await ask('POST', 'partner/v1/cargo', key)).status).toBe(400);

  const own = await ask('GET', 'my-api-keys', OWNER);
  const [newest] = own.answer.keys;
  expect([newest.label, newest.last_used_at !== null, JSON.stringify(own.answer).includes(answer.key)]).toEqual([
    'Проба',
    true,
    false,
  ]);
  expect(
    (await ask('PATCH', 'my-api-keys', { 'x-login': 'one@client.example', 'x-password': 'one' }, { id: newest.id }))
      .status,
  ).toBe(404);
  await ask('PATCH', 'my-api-keys', OWNER, { id: newest.id, enabled: false });
  expect((await ask('POST', 'partner/v1/cargo', key, period)).status).toBe(401);
});
