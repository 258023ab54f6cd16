/*
 * Drives the expense request routes over HTTP and checks which moves a requester may make, what
 * happens to attached files and which articles are offered. One backend serves all the tests, so
 * requests saved by one are there for the next; the refused changes therefore compare a request
 * with its own earlier state.
 */
import { expect, test } from 'vitest';
import { createBackend } from '../app';

const backend = createBackend();
const STAFF = { 'x-login': 'staff@quarn.example', 'x-password': 'staff' };
const ADMINISTRATOR = { 'x-login': 'admin@quarn.example', 'x-password': 'admin' };
const PATH = '/api/expense-requests-webhook';

async function post(record: object, headers: HeadersInit = STAFF): Promise<number> {
  return (await backend.request(PATH, { method: 'POST', headers, body: JSON.stringify(record) })).status;
}

async function find(id: string, headers: HeadersInit = STAFF) {
  const { items } = await (await backend.request(PATH, { headers })).json();
  return items.find((request: { id: string }) => request.id === id);
}

test('a request goes the way of its requester, and its files stay with it', async () => {
  const record = { id: 'taxi', login: 'Staff@quarn.example', categoryId: 'trip', amount: 900 };
  const photo = { name: 'чек.png', dataUrl: 'data:image/png;base64,AA==' };
  // A request unknown to the backend has to begin as a draft.
  expect(await post({ ...record, status: 'pending_approval' })).toBe(409);
  expect(await post({ ...record, status: 'draft' })).toBe(200);
  expect(await post({ ...record, status: 'pending_approval', attachments: [photo] })).toBe(200);
  // The login comes back in the spelling of the account, not of the record, and the file under a
  // name and an id instead of its content.
  const sent = await find('taxi');
  expect(sent).toMatchObject({ login: 'staff@quarn.example', attachments: [{ fileName: 'чек.png' }] });

  expect(await post({ ...sent, status: 'approved' })).toBe(409);
  // Ownership is judged by the stored login, so the foreign one in the record neither blocks the
  // move nor gets saved, as the last comparison shows.
  expect(await post({ ...sent, status: 'draft', login: 'admin@quarn.example' })).toBe(200);
  expect(await post({ ...sent, status: 'draft', amount: 950 })).toBe(200);
  expect(await post({ ...sent, status: 'pending_approval', amount: 950 })).toBe(200);
  expect(await find('taxi')).toEqual({ ...sent, amount: 950 });
});

test.each([
  ['', ['fuel', 'agent']],
  ['?transportType=ferry', ['agent']],
])('articles are those of the transport, or all: "%s"', async (query, expected) => {
  const articles = await (await backend.request(`/api/expense-request-categories${query}`)).json();
  const ids = articles.map(({ id }: { id: string }) => id);
  // Cut down to two articles, so that others can join the sample without breaking the test.
  expect(ids.filter((id: string) => ['fuel', 'agent'].includes(id))).toEqual(expected);
});

test.each([
  ['somebody else has it', 'expense-sample-1', ADMINISTRATOR, 409],
  ['it has been approved meanwhile', 'expense-sample-3', STAFF, 409],
  ['it has been paid', 'expense-sample-6', STAFF, 409],
  ['the right is missing', 'expense-sample-1', { 'x-login': 'two@client.example', 'x-password': 'two' }, 403],
])('when %s, a request stays as it is', async (_why, id, headers, status) => {
  const before = await find(id);
  // Draft is a move that a requester may make from a draft or from pending approval, so the
  // refusal comes from the owner, the stored status or the missing right. The amount of 1 would
  // show up below if the record were saved after all.
  expect(await post({ ...before, login: headers['x-login'], status: 'draft', amount: 1 }, headers)).toBe(status);
  expect(await find(id)).toEqual(before);
});
