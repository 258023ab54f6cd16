/*
 * Follows one calculator order through a freshly built backend and checks that the customer's
 * orders, the customer's drafts and the managers' drafts agree on it. placeOrder makes the order
 * and returns its ids with a `lists` function that asks the backend again on each call, so a test
 * can compare the state after every step. The other helpers send a single request as one of the
 * sample logins and return its status and answer.
 */
import { beforeEach, expect, test } from 'vitest';
import { readCalcDraft } from '@/lib/calculator/records';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { createBackend } from '../app';
import { SAMPLE_LOGINS, type SampleLoginName } from '../sample/logins';

const COURIER = { mode: 'courier', phone: '+7 (912) 345-67-89', fullName: 'Анна Лис' };
/**
 * The entered address replaces the warehouse's own, so the last test can tell that it was kept.
 */
const ORDER = {
  direction: 'mow_kgd',
  mainlineMode: 'ferry',
  from: { ...warehousePickedAddress('moscow'), fullAddress: 'Москва, Садовая улица, 7' },
  to: warehousePickedAddress('kaliningrad'),
  fromParty: COURIER,
  toParty: { mode: 'point', phone: '', fullName: '' },
  places: [{ weightKg: 30, volumeM3: 0.1 }],
  dataZabora: '2026-12-20',
};

let backend = createBackend();
// Months count from 0, so 11 is December. placeOrder asks for the orders of 2026-12-16, so that
// period and this clock must be changed together.
beforeEach(() => {
  backend = createBackend({ shipments: 0, now: new Date(2026, 11, 16, 12, 30) });
});

async function ask(who: SampleLoginName, method: string, path: string, json?: object) {
  const { login, password } = SAMPLE_LOGINS[who];
  const headers = { 'x-login': login, 'x-password': password };
  // Without `json` the body stays undefined, which GET needs: a Request with that method may not
  // carry one.
  const response = await backend.request(`/api/${path}`, { method, headers, body: json && JSON.stringify(json) });
  const answer: unknown = await response.json();
  // Some answers are lists and others are records, so both readings are returned and the caller
  // takes the one that fits.
  return { status: response.status, answer: isRecord(answer) ? answer : {}, rows: rowsOf(answer) };
}

/** The customer's order from the calculator, as all three lists have it. */
async function placeOrder() {
  const { nomerZayavki } = (await ask('twoCompanies', 'POST', 'quarn-calculator/order', ORDER)).answer;
  const { login, password } = SAMPLE_LOGINS.twoCompanies;
  const period = { login, password, dateFrom: '2026-12-16', dateTo: '2026-12-16' };
  // Drafts and orders hold the number under different names, so a match on either field will do.
  const isIt = (row: WireRecord) => [row.nomerZayavki, row.НомерЗаявки].includes(nomerZayavki);
  const requestOf = async (who: SampleLoginName, list: string) =>
    rowsOf((await ask(who, 'GET', `quarn-calculator/${list}`)).answer, ['drafts']).find(isIt);
  const lists = async () => ({
    order: (await ask('twoCompanies', 'POST', 'orders', period)).rows.find(isIt),
    mine: await requestOf('twoCompanies', 'drafts'),
    managers: await requestOf('staff', 'drafts-manager'),
  });
  // Two ids are needed later: managers address the draft by `id`, while the customer deletes the
  // order by `_pendingOrderId`.
  const { order, mine } = await lists();
  return { id: mine?.id, pendingOrderId: order?._pendingOrderId, lists };
}

const remove = (who: SampleLoginName, id: unknown) =>
  ask(who, 'DELETE', `quarn-calculator/drafts${who === 'staff' ? '-manager' : ''}?id=${id}`);
const setStatus = (id: unknown, status: string) =>
  ask('staff', 'PATCH', 'quarn-calculator/draft-status', { id, status });
const send = (id: unknown) => ask('staff', 'POST', 'quarn-calculator/submit-pending-1c', { id });
const deleteOrder = (pendingOrderId: unknown) =>
  ask('twoCompanies', 'POST', 'documents/order-delete', { pendingOrderId });

test('what a manager decides on a request, its customer reads of the order', async () => {
  const { id, pendingOrderId, lists } = await placeOrder();
  // A request that still waits can be deleted neither by its customer nor by a manager.
  expect((await remove('twoCompanies', id)).status).toBe(409);
  expect((await remove('staff', id)).status).toBe(409);
  await setStatus(id, 'rejected');
  expect((await lists()).order).toMatchObject({ Статус: 'Отклонена' });
  // A rejected request can't be sent until a manager sets it back to a live status. Setting
  // 'submitted' by hand is refused as well: that takes sending.
  expect((await send(id)).status).toBe(409);
  await setStatus(id, 'agreed');
  expect((await lists()).order).toMatchObject({ Статус: '', _pendingOrder: true });
  expect((await setStatus(id, 'submitted')).status).toBe(409);

  expect((await send(id)).status).toBe(200);
  expect(await lists()).toMatchObject({
    order: { Статус: 'Принята', _pendingOrder: false },
    mine: { status: 'submitted' },
    managers: { status: 'submitted' },
  });
  // Sending is final: the customer no longer finds an order to delete, and the manager can't
  // reject it any more.
  expect((await deleteOrder(pendingOrderId)).status).toBe(404);
  expect((await setStatus(id, 'rejected')).status).toBe(409);
});

test('an order that its customer has deleted is sent no more', async () => {
  const { id, pendingOrderId, lists } = await placeOrder();
  expect((await deleteOrder(pendingOrderId)).status).toBe(200);
  // toEqual ignores keys whose value is undefined, so an empty object means that the order is gone
  // from all three lists.
  expect(await lists()).toEqual({});
  expect((await send(id)).status).toBe(404);
});

test('an order keeps what was entered, as the calculator opens it', async () => {
  const { mine } = await (await placeOrder()).lists();
  // Reading the draft with readCalcDraft shows the form as the calculator gets it: the courier's
  // fields lie beside the address on one side of the route, though the order sent them apart.
  expect(readCalcDraft(mine)?.formState).toMatchObject({
    from: { ...COURIER, addr: { fullAddress: 'Москва, Садовая улица, 7' } },
    to: { mode: 'point' },
    places: ORDER.places,
    dataZabora: '2026-12-20',
  });
});
