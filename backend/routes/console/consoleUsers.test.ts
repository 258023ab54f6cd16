import { beforeEach, describe, expect, test } from 'vitest';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { WireRecord } from '@/lib/wire/record';
import { createBackend } from '../../app';
import { issueConsoleToken } from '../../consoleToken';

let backend: ReturnType<typeof createBackend>;
beforeEach(() => {
  backend = createBackend();
});

const SUPER = 'admin@quarn.example';
const ORDINARY = 'manager@quarn.example';

async function ask(path: string, { as = SUPER, method = 'POST', ...body }: WireRecord = {}) {
  const response = await backend.request(`/api/${path}`, {
    method: String(method),
    headers: { Authorization: `Bearer ${issueConsoleToken(String(as))}` },
    ...(method !== 'GET' && { body: JSON.stringify(body) }),
  });
  return { status: response.status, ...(await response.json()) };
}

async function userOf(login: string) {
  const { users } = await ask('admin-users', { method: 'GET' });
  return users.find((user: WireRecord) => user.login === login);
}

async function signIn(email: string, password: string) {
  return (await ask('auth-registered-login', { email, password })).status;
}

const update = async (login: string, body: WireRecord) =>
  ask(`admin-user-update?id=${(await userOf(login)).id}`, { method: 'PATCH', ...body });

test('whoever is registered signs in to the portal, until switched off', async () => {
  const login = 'new@client.example';
  const customers = [{ inn: '3906204178', name: 'ООО «Янтарный берег»' }];
  const registration = { login: ' New@client.example', send_email: true, permissions: { cargo: true }, customers };
  expect((await ask('admin-register-user', registration)).status).toBe(200);
  expect((await ask('admin-register-user', registration)).status).toBe(409);

  expect((await userOf(login)).last_login_at).toBeNull();
  expect(await signIn(login, 'new')).toBe(200);
  expect(await userOf(login)).toMatchObject({ companies: customers, last_login_at: expect.any(String) });

  await update(login, { active: false });
  expect(await signIn(login, 'new')).toBe(401);
  const { entries } = await ask('admin-audit-log?q=new@client.example', { method: 'GET' });
  expect(entries.map(({ action }: WireRecord) => action)).toEqual(['user_update', 'user_register']);
});

test('a new password is shown, or mailed as the name before the @', async () => {
  const login = 'anna@otdel.example';
  const shown = await update(login, { reset_password: true, send_password_to_email: false });
  expect(await signIn(login, shown.password)).toBe(200);
  const mailed = await update(login, { reset_password: true, send_password_to_email: true });
  expect(mailed).toMatchObject({ emailSent: true });
  expect(mailed.password).toBeUndefined();
  expect(await signIn(login, 'anna')).toBe(200);
  const lost = await update('galina@otdel.example', { reset_password: true, send_password_to_email: true });
  expect(lost).toMatchObject({ emailSent: false, password: expect.any(String), emailError: expect.any(String) });
});

test('whoever gets another login keeps all that was known by the old one', async () => {
  const [old, login] = ['driver@quarn.example', 'ershov@quarn.example'];
  const permissions = { driver: true, supervisor: true, quarn: true };
  await update(old, { permissions, financial_access: true, access_all_inns: false });
  const askAs = async (name: string, path: string, body?: WireRecord) => {
    const headers = { 'x-login': name, 'x-password': 'driver' };
    const init = body && { method: 'POST', body: JSON.stringify({ login: name, password: 'driver', ...body }) };
    const response = await backend.request(`/api/${path}`, { headers, ...init });
    const { syncedAt, ...answer } = await response.json();
    return answer;
  };
  await askAs(old, 'my-api-keys', { label: 'Проба', scopes: ['cargo:read'] });
  await askAs(old, 'webpush-preferences', { preferences: { push: { sent: true }, email: { daily_summary: false } } });
  await askAs(old, 'quarn-calculator/drafts', { title: 'Расчёт', status: 'draft' });

  const today = { action: 'snapshot', city: 'moscow', date: pickupCityToday('moscow', new Date()) };
  const known = async (name: string) => ({
    pickup: await askAs(name, 'pickup', today),
    expenses: (await askAs(name, 'expense-requests-webhook')).items,
    keys: (await askAs(name, 'my-api-keys')).keys,
    drafts: (await askAs(name, 'quarn-calculator/drafts')).drafts,
    choices: await askAs(name, `webpush-preferences?login=${name}`),
  });
  const before = await known(old);
  const counts = [before.pickup.routes, before.expenses, before.keys, before.drafts].map(({ length }) => length > 0);
  expect(counts).toEqual([true, true, true, true]);
  expect((await update(old, { login })).status).toBe(200);
  const after = JSON.stringify(await known(login)).replaceAll(login, old);
  expect(JSON.parse(after)).toEqual(before);
});

test('the journal says what was changed of whom', async () => {
  const login = 'anna@otdel.example';
  await update(login, { active: false });
  await update(login, { permissions: { home: false }, financial_access: false });
  await update(login, { login: ' Nina@otdel.example' });
  const { entries } = await ask('admin-audit-log?q=anna@otdel.example', { method: 'GET' });
  expect(entries.map(({ details }: WireRecord) => details)).toEqual([
    { login: 'nina@otdel.example', old_login: login },
    { login, permissions: true, financial_access: true },
    { login, active: false },
  ]);
});

describe('an ordinary administrator', () => {
  const rights = (permissions: WireRecord, fields: WireRecord = {}) => ({
    as: ORDINARY,
    permissions,
    financial_access: true,
    access_all_inns: false,
    ...fields,
  });

  test('gives sections, not the reserved rights', async () => {
    const login = 'anna@otdel.example';
    expect((await update(login, rights({ home: true, supervisor: true }))).status).toBe(200);
    expect((await update(login, rights({ home: true, wb: true }))).status).toBe(403);
    expect((await update(login, rights({ home: true }, { access_all_inns: true }))).status).toBe(403);
    expect((await update(login, { as: ORDINARY, delete_profile: true })).status).toBe(403);
  });

  test('sends back what is stored, and may take the sendings away', async () => {
    const login = 'preset5@office.example';
    expect((await update(login, rights({ home: true, doc_sendings: false }))).status).toBe(200);
    expect((await update(login, rights({ home: true, doc_sendings: true }))).status).toBe(403);
    // Somebody registered without analytics reads them out of the dashboard; that is not given by the way.
    const register = { as: ORDINARY, email: 'dash@office.example', send_email: true };
    await ask('admin-register-user', { ...register, permissions: { dashboard: true, analytics: false } });
    const save = async (analytics: boolean) =>
      (await update('dash@office.example', rights({ dashboard: true, analytics }))).status;
    expect([await save(false), await save(true)]).toEqual([200, 403]);
  });

  test('gets into no account of a superadministrator, and makes nobody who sees all customers', async () => {
    const change = async (body: WireRecord) => (await update(SUPER, { as: ORDINARY, ...body })).status;
    expect(await change({ reset_password: true, send_password_to_email: false })).toBe(403);
    expect(await change({ active: false, permissions: {} })).toBe(403);
    expect(await change({ login: 'mine@office.example' })).toBe(403);
    expect(await signIn(SUPER, 'admin')).toBe(200);

    const registration = { as: ORDINARY, login: 'all@office.example', send_email: true };
    expect((await ask('admin-register-user', { ...registration, access_all_inns: true })).status).toBe(403);
    expect((await ask('admin-register-user', registration)).status).toBe(200);
  });

  test('uses the presets and does not change them', async () => {
    const { presets } = await ask('admin-presets', { as: ORDINARY, method: 'GET' });
    expect(presets).toHaveLength(5);
    expect((await ask('admin-presets', { as: ORDINARY, label: 'Новый' })).status).toBe(403);
    expect((await ask('admin-presets?id=1', { as: ORDINARY, method: 'DELETE' })).status).toBe(403);
  });
});
