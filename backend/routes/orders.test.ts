import { expect, test } from 'vitest';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { rowsOf } from '@/lib/wire/record';
import { createBackend } from '../app';
import { COMPANIES } from '../sample/companies';
import { SAMPLE_LOGINS } from '../sample/logins';

const { yantar, tkach } = COMPANIES;
const { login, password } = SAMPLE_LOGINS.twoCompanies;
const backend = createBackend({ shipments: 0, now: new Date(2026, 11, 16, 12, 30) });

async function ask(path: string, json: object, account: { login: string; password: string } = { login, password }) {
  const headers = { 'x-login': account.login, 'x-password': account.password };
  const response = await backend.request(`/api/${path}`, { method: 'POST', headers, body: JSON.stringify(json) });
  return { status: response.status, answer: await response.json() };
}

const TRANSPORT = {
  direction: 'mow_kgd',
  mainlineMode: 'ferry',
  from: warehousePickedAddress('moscow'),
  to: warehousePickedAddress('kaliningrad'),
  places: [{ weightKg: 10, volumeM3: 0.1 }],
};

test('an order sent again under the same number is the same order, until it is deleted', async () => {
  const from = { ...TRANSPORT.from, fullAddress: 'Шоурум на Пятницкой, 41' };
  const order = { ...TRANSPORT, from, inn: yantar.inn, nomerZayavkiKlienta: 'ЗК-17' };
  const submit = async (changes = {}) => (await ask('documents/order-submit', { ...order, ...changes })).answer;
  const first = await submit();
  expect(first.nomerZayavki).toMatch(/^ЛК-\d+$/);
  expect((await submit()).nomerZayavki).toBe(first.nomerZayavki);
  expect((await submit({ nomerZayavkiKlienta: 'ЗК-18' })).nomerZayavki).not.toBe(first.nomerZayavki);
  expect((await ask('documents/order-submit', { ...order, inn: tkach.inn })).status).toBe(403);

  const period = { login, password, inn: yantar.inn, dateFrom: '2026-12-16', dateTo: '2026-12-16' };
  const listed = async () => {
    const orders = rowsOf((await ask('orders', period)).answer);
    return orders.find(({ НомерЗаявки }) => НомерЗаявки === first.nomerZayavki);
  };
  expect(await listed()).toMatchObject({
    ПунктОтправкиНаименование: 'Москва, Шоурум на Пятницкой, 41',
    ПунктНазначенияНаименование: 'Калининград, Причальная улица, 12',
  });
  const pendingOrderId = (await listed())?._pendingOrderId;
  expect((await ask('documents/order-delete', { pendingOrderId })).status).toBe(200);
  expect(await listed()).toBeUndefined();
  expect((await ask('documents/order-delete', { pendingOrderId })).status).toBe(404);
});

test('an imported workbook belongs to the login that has saved it', async () => {
  const { answer } = await ask('documents/fivepost-save', { rows: [{ itemName: 'Phone case' }] });
  const { batchId } = answer;
  const stranger = SAMPLE_LOGINS.oneCompany;
  expect((await ask('documents/fivepost-translate', { batchId }, stranger)).status).toBe(404);
  const order = { ...TRANSPORT, inn: tkach.inn, fivepostBatchId: batchId };
  expect((await ask('documents/order-submit', order, stranger)).status).toBe(404);
  expect((await ask('documents/fivepost-translate', { batchId })).answer.translatedCount).toBe(1);
});

test('an e-mail address of any length is judged at once', async () => {
  const began = performance.now();
  const contactEmail = `${'@.'.repeat(2000)} a`;
  expect((await ask('quarn-calculator/guest-order', { contactPhone: '+7 912 345-67-89', contactEmail })).status).toBe(
    400,
  );
  expect(performance.now() - began).toBeLessThan(1000);
});
