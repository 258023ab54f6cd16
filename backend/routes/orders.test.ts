/*
 * Exercises the order and calculator routes through whole requests, from the headers to the JSON
 * answer. One backend with a fixed clock serves all tests, so orders and imports left by one
 * remain for the next. Expectations therefore compare answers with each other or look for one
 * particular order, rather than count what is stored.
 */
import { expect, test } from 'vitest';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { rowsOf } from '@/lib/wire/record';
import { createBackend } from '../app';
import { COMPANIES } from '../sample/companies';
import { SAMPLE_LOGINS } from '../sample/logins';

const { yantar, tkach } = COMPANIES;
const { login, password } = SAMPLE_LOGINS.twoCompanies;
/**
 * Months count from 0, so 11 is December. The period of the first test, 2026-12-16, relies on this
 * day, because an order without a pickup day gets the day of the clock.
 */
const backend = createBackend({ shipments: 0, now: new Date(2026, 11, 16, 12, 30) });

/**
 * Sends everything as POST, by default under the login of two companies; a test that needs a
 * stranger passes another account.
 */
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
  // The place lacks its city on purpose: the journal entry expected below has "Москва" put before
  // it.
  const from = { ...TRANSPORT.from, fullAddress: 'Шоурум на Пятницкой, 41' };
  const order = { ...TRANSPORT, from, inn: yantar.inn, nomerZayavkiKlienta: 'ЗК-17' };
  const submit = async (changes = {}) => (await ask('documents/order-submit', { ...order, ...changes })).answer;
  const first = await submit();
  expect(first.nomerZayavki).toMatch(/^ЛК-\d+$/);
  expect((await submit()).nomerZayavki).toBe(first.nomerZayavki);
  expect((await submit({ nomerZayavkiKlienta: 'ЗК-18' })).nomerZayavki).not.toBe(first.nomerZayavki);
  // `tkach` exists but lies outside this login's scope, hence 403 and not the 400 of an unknown
  // company.
  expect((await ask('documents/order-submit', { ...order, inn: tkach.inn })).status).toBe(403);

  const period = { login, password, inn: yantar.inn, dateFrom: '2026-12-16', dateTo: '2026-12-16' };
  // Asks the journal anew on each call, so the same helper shows the order before the deletion and
  // its absence after.
  const listed = async () => {
    const orders = rowsOf((await ask('orders', period)).answer);
    return orders.find(({ НомерЗаявки }) => НомерЗаявки === first.nomerZayavki);
  };
  expect(await listed()).toMatchObject({
    ПунктОтправкиНаименование: 'Москва, Шоурум на Пятницкой, 41',
    ПунктНазначенияНаименование: 'Калининград, Причальная улица, 12',
  });
  // Read while the order is still listed, and used twice: the second deletion has to fail with
  // 404.
  const pendingOrderId = (await listed())?._pendingOrderId;
  expect((await ask('documents/order-delete', { pendingOrderId })).status).toBe(200);
  expect(await listed()).toBeUndefined();
  expect((await ask('documents/order-delete', { pendingOrderId })).status).toBe(404);
});

/** A place of a transfer document, as the form deals its goods out: each time anew. */
const dealt = (id: string, ...names: string[]) => ({
  idOtpravleniya: id,
  items: names.map((name) => ({ name, quantity: 1, price: 100 })),
  perevozka: '',
});

// The flag tells whether the second submission has to return the first one's number. Goods dealt
// out anew stay the same because place ids are not compared and the goods are sorted: both times
// Диван, Лампа, Стол.
test.each([
  ['another day', { dataZabora: '2026-12-21' }, false],
  ['another address', { to: { ...TRANSPORT.to, fullAddress: 'Калининград, Портовая улица, 24' } }, false],
  ['other goods', { tableRows: [dealt('3', 'Стол', 'Лампа'), dealt('4', 'Кресло')] }, false],
  ['another weight', { tableRows: [], places: [{ weightKg: 900, volumeM3: 2 }] }, false],
  ['by air', { mainlineMode: 'air' }, false],
  ['the same goods dealt out anew', { tableRows: [dealt('3', 'Лампа'), dealt('4', 'Диван', 'Стол')] }, true],
  ['the same once more', {}, true],
])('whoever numbers all orders alike gets each of them: %s', async (_, changes, isSame) => {
  const tableRows = [dealt('1', 'Стол', 'Лампа'), dealt('2', 'Диван')];
  const order = { ...TRANSPORT, inn: yantar.inn, nomerZayavkiKlienta: 'б/н', dataZabora: '2026-12-20', tableRows };
  // From the second case on, this returns the order that the first case has placed, as the base
  // order never changes. Each change therefore has to differ from those of the earlier cases, too.
  const first = (await ask('documents/order-submit', order)).answer;
  const second = (await ask('documents/order-submit', { ...order, ...changes })).answer;
  expect(second.nomerZayavki === first.nomerZayavki).toBe(isSame);
});

test('an insurance without a declared value is told to cover nothing', async () => {
  const warnings = async (changes: object) =>
    (await ask('quarn-calculator/quote', { ...TRANSPORT, ...changes })).answer.quote.warnings;
  const extraCodes = ['insurance'];
  // Expects exactly one warning, so an additional one would fail the test as well.
  expect(await warnings({ extraCodes })).toEqual([expect.stringContaining('объявленную стоимость')]);
  expect(await warnings({ extraCodes, declaredValueRub: 50_000 })).toEqual([]);
  expect(await warnings({ extraCodes: ['loading'] })).toEqual([]);
});

test('a guest may be called in another country', async () => {
  const order = { ...TRANSPORT, contactEmail: 'a@b.example' };
  const status = async (contactPhone: string) =>
    (await ask('quarn-calculator/guest-order', { ...order, contactPhone })).status;
  // The first number is a complete foreign one with 12 digits. The other two break off early, so a
  // country code alone does not suffice.
  expect(await Promise.all(['+375 29 123-45-67', '+375 29 123', '+7 (912) 345-67'].map(status))).toEqual([
    200, 400, 400,
  ]);
});

test('an imported workbook belongs to the login that has saved it', async () => {
  const { answer } = await ask('documents/fivepost-save', { rows: [{ itemName: 'Phone case' }] });
  const { batchId } = answer;
  const stranger = SAMPLE_LOGINS.oneCompany;
  expect((await ask('documents/fivepost-translate', { batchId }, stranger)).status).toBe(404);
  // The stranger's login may order for `tkach`; otherwise the scope check would answer 403 before
  // the import is looked up.
  const order = { ...TRANSPORT, inn: tkach.inn, fivepostBatchId: batchId };
  expect((await ask('documents/order-submit', order, stranger)).status).toBe(404);
  // The count of 1 also shows that the stranger's refused attempt has translated nothing.
  expect((await ask('documents/fivepost-translate', { batchId })).answer.translatedCount).toBe(1);
});

test('an e-mail address of any length is judged at once', async () => {
  const began = performance.now();
  // 4,002 characters of repeated separators, on which a pattern that backtracks would need far
  // longer than the second allowed below.
  const contactEmail = `${'@.'.repeat(2000)} a`;
  expect((await ask('quarn-calculator/guest-order', { contactPhone: '+7 912 345-67-89', contactEmail })).status).toBe(
    400,
  );
  expect(performance.now() - began).toBeLessThan(1000);
});
