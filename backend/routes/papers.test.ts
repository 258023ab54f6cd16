/*
 * Sends requests to the backend in memory and checks who gets which tariffs, acts, contracts,
 * invoices and files. Most tests go through `ask`, which signs in as a customer with two companies
 * unless other headers are given. They share one backend without shipments, so what one test saves
 * is still there for the next. The invoice test makes a backend of its own, because it needs
 * shipments.
 */
import { expect, test } from 'vitest';
import { cityLabel, directionCities } from '@/lib/calculator/transportModes';
import { joinRouteLabel } from '@/lib/cargo/places';
import { isRecord, rowsOf } from '@/lib/wire/record';
import { createBackend } from '../app';
import { issueConsoleToken } from '../consoleToken';
import { COMPANIES } from '../sample/companies';
import { SAMPLE_LOGINS } from '../sample/logins';

const { yantar, mebel, tkach } = COMPANIES;
const { login, password } = SAMPLE_LOGINS.twoCompanies;
const customer = { 'x-login': login, 'x-password': password };
const backend = createBackend({ shipments: 0 });

/**
 * A `json` body turns the request into a POST. The default headers stand in only for `undefined`,
 * so passing `{}` really does ask without a login.
 */
async function ask(path: string, headers: Record<string, string> = customer, json?: object) {
  const init = json ? { method: 'POST', headers, body: JSON.stringify(json) } : { headers };
  const response = await backend.request(`/api/${path}`, init);
  return { status: response.status, answer: await response.json() };
}

test.each(['tariffs', 'sverki', 'dogovors'])(
  '%s are told to their customers, and all of them to the console',
  async (list) => {
    // A set of names leaves open how many rows each company has; only whose rows arrive matters.
    const names = async (query: string) => {
      const { answer } = await ask(list + query);
      return new Set(rowsOf(answer, [list]).map((row) => row.customerName));
    };
    expect(await names('')).toEqual(new Set([yantar.name, mebel.name]));
    expect(await names(`?inn=${mebel.inn}`)).toEqual(new Set([mebel.name]));
    // A company outside the login is refused with 403, while a request without credentials gets
    // 401.
    expect((await ask(`${list}?inn=${tkach.inn}`)).status).toBe(403);
    expect((await ask(list, {})).status).toBe(401);

    const token = issueConsoleToken(SAMPLE_LOGINS.admin.login);
    const all = rowsOf((await ask(list, { authorization: `Bearer ${token}` })).answer, [list]);
    expect(all.every((row) => row.customerInn)).toBe(true);
    // The sizes match only if every sample company has at least one row of each kind, so a company
    // added to `COMPANIES` needs papers as well.
    expect(new Set(all.map((row) => row.customerInn)).size).toBe(Object.keys(COMPANIES).length);
  },
);

test.each(['mow_kgd', 'kgd_mow'])('customers have agreed on the prices of the calculator: %s', async (direction) => {
  const { from, to } = directionCities(direction);
  const route = joinRouteLabel(cityLabel(from), cityLabel(to));
  // Both sides of the comparison go through `joinRouteLabel`, so they have the same form. Tariffs
  // for dangerous cargo are left out, as they would be a second price for the same route.
  const agreed = rowsOf((await ask('tariffs')).answer, ['tariffs']).filter(
    ({ cityFrom, cityTo, isDangerous }) => joinRouteLabel(cityFrom, cityTo) === route && !isDangerous,
  );
  const { answer } = await ask(`quarn-calculator/options?direction=${direction}`);
  const options = isRecord(answer) ? rowsOf(answer.options, ['mainlineOptions']) : [];
  for (const mode of ['Паром', 'Авто']) {
    const price = options.find(({ label }) => label === mode)?.pricePerKg;
    expect(agreed.find(({ transportType }) => transportType === mode)?.tariff).toBe(price);
  }
});

test('an order of an act stands first among those of its company', async () => {
  const order = { customerInn: mebel.inn, periodFrom: '2026-10-01', periodTo: '2026-12-31', contract: 'ДТЭ-211' };
  const { answer } = await ask('sverki-requests', customer, order);
  const request = isRecord(answer) ? answer.request : null;
  expect(request).toMatchObject({ ...order, login, status: 'pending' });
  // `toEqual` expects exactly one request, so no other test on the shared backend may save one for
  // this company.
  expect((await ask(`sverki-requests?inn=${mebel.inn}`)).answer).toEqual({ requests: [request] });
  expect((await ask('sverki-requests', customer, { ...order, customerInn: tkach.inn })).status).toBe(403);
});

test('dispatchers open any invoice by its number, and have no list of them', async () => {
  const { request } = createBackend({ shipments: 80 });
  const year = new Date().getFullYear();
  // This route reads the login from the body, not from the headers. The period covers the last
  // calendar year and the current one, as this backend is created without a fixed date.
  const invoices = async (who: 'admin' | 'dispatcher', invoiceNumber?: unknown) => {
    const { login, password } = SAMPLE_LOGINS[who];
    const period = { dateFrom: `${year - 1}-01-01`, dateTo: `${year}-12-31` };
    const body = JSON.stringify({ login, password, isRegisteredUser: true, ...period, invoiceNumber });
    return rowsOf(await (await request('/api/invoices', { method: 'POST', body })).json(), ['Invoices']);
  };
  const [invoice] = await invoices('admin');
  expect(await invoices('dispatcher', invoice?.Number)).toContainEqual(invoice);
  expect(await invoices('dispatcher')).toEqual([]);
});

test('only papers that are known have a file', async () => {
  const download = async (body: object) => (await ask('download', customer, { login, password, ...body })).status;
  expect(await download({ metod: 'АктСверки', number: 'АС-501' })).toBe(200);
  expect(await download({ metod: 'АктСверки', number: 'АС-531' })).toBe(404);
  // The number exists, but under another company, and that is answered like a number that does not
  // exist.
  expect(await download({ metod: 'АктСверки', number: 'АС-501', inn: mebel.inn })).toBe(404);
  expect(await download({ metod: 'Договор', number: 'ДТЭ-211', inn: mebel.inn })).toBe(200);
  expect(await download({ metod: 'Договор', number: 'ДТЭ-211', inn: yantar.inn })).toBe(404);
  expect(await download({ metod: 'Договор', number: '', inn: yantar.inn })).toBe(404);
});
