/*
 * Checks what the list functions ask of the back end and how they merge the rows that come back.
 * The stubbed `fetch` notes each request body in `sent` and replies with whatever the test's own
 * `answer` makes of that body, so a case can reply differently by role or login. Later cases cover
 * vehicles, several accounts, the document lists and the choice of failures worth another request.
 */
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import type { AuthRecord } from '@/lib/accounts/types';
import { httpStatusMessage, TIMEOUT_TEXT, unexplainedText } from '@/lib/http/errorTexts';
import {
  fetchCargoList,
  fetchCargoListByRoles,
  fetchCargoListForAccounts,
  fetchCargoTransportFilter,
} from './cargoLists';
import { fetchInvoicesList, fetchSendingsList } from './documentLists';
import { shouldRetryListRequest } from './useCachedList';

type Body = Record<string, unknown>;

const PERIOD = { dateFrom: '2026-03-01', dateTo: '2026-03-31' };
const ALL_ROLES = { ...PERIOD, roleCustomer: true, roleSender: true, roleReceiver: true };
const anna: AuthRecord = { login: 'anna', password: 'p', inn: '39' };
const boris: AuthRecord = { login: 'boris', password: 'p' };
const staff: AuthRecord = { login: 'staff@q.example', password: 'p', isRegisteredUser: true };

const sent: Body[] = [];
/**
 * Has to be set by each test that expects a request, since it is not reset between tests.
 */
let answer: (body: Body) => unknown;

beforeEach(() => {
  sent.length = 0;
  vi.stubGlobal('fetch', async (_path: string, init: { body: string }) => {
    const body: Body = JSON.parse(init.body);
    sent.push(body);
    return Response.json(answer(body));
  });
});
afterEach(() => vi.unstubAllGlobals());

describe('one account', () => {
  // Shipment 123 comes from two roles, once in a bare array and once under `items`. The receiver's
  // row has the later date, 12 March against 10 March, so its state wins, but its null `Sum` does
  // not wipe out the customer's "1 200,5", read as 1200.5. `_role` stays Customer, and the row
  // without a number is dropped.
  test('is asked once per chosen role, in order, and one shipment gives one row', async () => {
    answer = ({ mode }) =>
      mode === 'Customer'
        ? [
            { Number: '123', DatePrih: '2026-03-10', State: 'В пути', Sum: '1 200,5' },
            { Number: '7' },
            { State: 'без номера' },
          ]
        : {
            items:
              mode === 'Receiver' ? [{ Number: '123', DatePrih: '2026-03-12', State: 'Доставлена', Sum: null }] : [],
          };
    const rows = await fetchCargoListByRoles({ ...ALL_ROLES, auth: anna });
    expect(sent.map((body) => body.mode)).toEqual(['Customer', 'Sender', 'Receiver']);
    expect(sent[0]).toEqual({ login: 'anna', password: 'p', ...PERIOD, mode: 'Customer', inn: '39' });
    expect(rows).toMatchObject([
      { Number: '123', State: 'Доставлена', Sum: 1200.5, PW: 0, _role: 'Customer', _roles: ['Receiver', 'Customer'] },
      { Number: '7', Sum: 0 },
    ]);
  });

  test('in service mode is asked once, without a mode', async () => {
    // All three roles are switched on, yet one request is expected. Entries that are no records
    // fall out, and the two rows numbered 1 become one that holds the fields of both.
    answer = () => [{ Number: '1', W: 5 }, null, ['x'], { Number: '1', CityReceiver: 'Калининград' }];
    const rows = await fetchCargoListByRoles({ ...ALL_ROLES, auth: staff, useServiceRequest: true });
    expect(sent).toEqual([
      { login: staff.login, password: 'p', ...PERIOD, serviceMode: true, isRegisteredUser: true, cacheOnly: true },
    ]);
    expect(rows).toMatchObject([{ Number: '1', W: 5, CityReceiver: 'Калининград', _role: 'Customer' }]);
  });

  test('gets texts where rules read texts, whatever the accounting system sent', async () => {
    // Numbers become texts and an object in a text field becomes "", while null stays null. `Mest`
    // goes the other way, from "2" to 2, and the unknown field `extra` is kept.
    answer = () => [{ Number: 123, DatePrih: 20260305, StateBill: {}, DateVr: null, Mest: '2', extra: { kept: 1 } }];
    expect(await fetchCargoList({ ...PERIOD, auth: anna })).toMatchObject([
      { Number: '123', DatePrih: '20260305', StateBill: '', DateVr: null, Mest: 2, extra: { kept: 1 } },
    ]);
    expect(await fetchInvoicesList({ ...PERIOD, auth: anna })).toMatchObject([{ Number: '123', StateBill: '' }]);
  });

  test('without roles, credentials or a vehicle asks nothing', async () => {
    const noRoles = { ...PERIOD, roleCustomer: false, roleSender: false, roleReceiver: false };
    expect(await fetchCargoListByRoles({ ...noRoles, auth: anna })).toEqual([]);
    expect(await fetchCargoList({ ...PERIOD, auth: { login: 'anna', password: '' } })).toEqual([]);
    expect(await fetchCargoTransportFilter({ ...PERIOD, auth: anna, vehicle: ' ' })).toEqual([]);
    expect(sent).toEqual([]);
  });
});

test('a vehicle is asked for without the mark of a portal user', async () => {
  // The null and the blank entry are left out, 123 becomes text, and the leading zeros of
  // "0000-456" must survive.
  answer = () => ({ cargoNumbers: [123, null, '0000-456', ' '] });
  expect(await fetchCargoTransportFilter({ ...PERIOD, auth: staff, vehicle: 'А123ВС77' })).toEqual(['123', '0000-456']);
  expect(sent).toEqual([{ login: staff.login, password: 'p', vehicle: 'А123ВС77', ...PERIOD, serviceMode: false }]);
});

describe('several accounts', () => {
  test('share the row of a shipment that both see; on equal dates the stronger role wins', async () => {
    // Neither row has a date, so the role decides: Sender outranks Receiver and Boris's state is
    // shown. Anna's row still supplies `CityReceiver`, which his lacks.
    answer = ({ login, mode }) => {
      if (login === 'anna')
        return mode === 'Receiver' ? [{ Number: '123', State: 'у Анны', CityReceiver: 'Калининград' }] : [];
      return mode === 'Sender' ? [{ Number: '123', State: 'у Бориса', W: 5 }] : [];
    };
    const rows = await fetchCargoListForAccounts({ ...ALL_ROLES, auths: [anna, boris] });
    expect(rows).toMatchObject([{ State: 'у Бориса', W: 5, CityReceiver: 'Калининград', _role: 'Sender' }]);
  });

  test('fail together', async () => {
    // Replaces the common stub for this test. Anna's request succeeds, yet her list is not
    // returned on its own, so a partial result cannot pass for the whole.
    vi.stubGlobal('fetch', async (_path: string, init: { body: string }) =>
      init.body.includes('boris') ? Response.json({ error: 'Нет доступа' }, { status: 403 }) : Response.json([]),
    );
    await expect(fetchCargoListForAccounts({ ...ALL_ROLES, auths: [anna, boris] })).rejects.toThrow('Нет доступа');
  });
});

test('document lists name the service mode even when off; sendings drop the company in it', async () => {
  // The rows sit under `Invoices`, which the invoice list reads and the sendings list does not,
  // hence its empty result. That second call is there for its request body.
  answer = () => ({ Invoices: [{ Number: 'С-1' }] });
  const request = { ...PERIOD, auth: staff, activeInn: '39', useServiceRequest: false };
  expect(await fetchInvoicesList(request)).toEqual([{ Number: 'С-1' }]);
  expect(await fetchSendingsList({ ...request, useServiceRequest: true })).toEqual([]);
  expect(sent[0]).toMatchObject({ inn: '39', serviceMode: false, cacheOnly: true });
  expect(sent[1]).not.toHaveProperty('inn');
  expect(sent[1]).not.toHaveProperty('cacheOnly');
});

// The decision is made from the message alone, as a plain `Error` is passed without a status.
// Changing the wording of these texts can therefore change which failures are tried again.
test.each([
  [httpStatusMessage(500), false],
  [TIMEOUT_TEXT, false],
  [unexplainedText(502), false],
  [httpStatusMessage(401), true],
])('after %j a list is asked for again: %j', (message, again) => {
  expect(shouldRetryListRequest(new Error(message))).toBe(again);
});
