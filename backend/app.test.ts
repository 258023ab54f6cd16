/*
 * Drives the back end through its HTTP routes in memory and checks the statuses and bodies that a
 * client would get. Nearly all tests share one back end with a fixed "today", so what one of them
 * stores, such as a sent code or a calculator order, stays there for the tests that follow. `as`
 * and `headersOf` turn the name of a sample login into credentials for a body or for headers,
 * `ask` posts them, and `cargo` goes one step further to the rows of the list. Only the last test
 * builds a back end of its own, because it needs other options.
 */
import { expect, test } from 'vitest';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { createBackend } from './app';
import { COMPANIES } from './sample/companies';
import { SAMPLE_LOGINS, type SampleLoginName } from './sample/logins';
import { SPECIAL_CARGO } from './sample/specialShipments';

/**
 * Months count from zero, so 11 is December: this is 16 December 2026, 12:30 local time. WEEK and
 * YEAR end on the same day, so the three have to move together.
 */
const NOW = new Date(2026, 11, 16, 12, 30);
const WEEK = { dateFrom: '2026-12-10', dateTo: '2026-12-16' };
const YEAR = { dateFrom: '2025-12-16', dateTo: '2026-12-16' };
const { yantar, mebel, tkach } = COMPANIES;

/**
 * The number of shipments stays at its default of 400. The tests that expect many customers or
 * many rows rest on that.
 */
const backend = createBackend({ now: NOW });

async function ask(path: string, body: object, headers?: Record<string, string>) {
  const response = await backend.request(path, { method: 'POST', body: JSON.stringify(body), headers });
  return { status: response.status, body: await readAnswer(response) };
}

/**
 * JSON that `isRecord` turns down becomes an empty record, so reading a field of it gives
 * undefined. A body that is no JSON at all rejects and fails the test.
 */
async function readAnswer(response: Response): Promise<WireRecord> {
  const answer: unknown = await response.json();
  return isRecord(answer) ? answer : {};
}

/**
 * `signedInToAccounting` answers 401 to a login of kind "user" without the mark
 * `isRegisteredUser`. For other kinds the spread of `false` adds no field.
 */
function as(name: SampleLoginName) {
  const { login, password, kind } = SAMPLE_LOGINS[name];
  return { login, password, ...(kind === 'user' && { isRegisteredUser: true }) };
}

/**
 * No mark for portal users is needed here, since `signedInByHeaders` does not look for one.
 */
function headersOf(name: SampleLoginName) {
  const { login, password } = SAMPLE_LOGINS[name];
  return { 'x-login': login, 'x-password': password };
}

/**
 * The status is dropped here, so a check that an empty list would pass, such as `every`, needs a
 * count beside it.
 */
async function cargo(body: object) {
  return rowsOf((await ask('/api/perevozki', body)).body);
}

/**
 * A row without the field puts undefined into the set, so comparing with an exact set also proves
 * that each row has the field.
 */
const distinct = (rows: readonly WireRecord[], field: string) => new Set(rows.map((row) => row[field]));
const numbers = (rows: readonly WireRecord[]) => rows.map((row) => row.Number);

// After the name come the expected status of the portal's sign-in and that of `getcustomers`. `as
// const` keeps the names literal, so that they can index SAMPLE_LOGINS.
test.each([
  ['staff', 200, 401],
  ['twoCompanies', 401, 200],
  ['cargoListOnly', 401, 404],
] as const)('%s is known to one way of signing in', async (name, asUser, asCustomer) => {
  const { login, password } = SAMPLE_LOGINS[name];
  expect((await ask('/api/auth-registered-login', { email: login, password })).status).toBe(asUser);
  // Customers may type their login in capitals and with blanks.
  const typed = { login: ` ${login.toUpperCase()} `, password };
  expect((await ask('/api/getcustomers', typed)).status).toBe(asCustomer);
});

test('a second factor takes its own code only, and Telegram sends one first', async () => {
  const check = async (name: SampleLoginName, body: object) => {
    // Every login but `telegram` goes to the Google route, `twoCompanies` included.
    const method = name === 'telegram' ? 'telegram' : 'google';
    // `body` is spread last, so `{ action: 'send' }` replaces the default "verify".
    return (await ask(`/api/2fa-${method}`, { ...as(name), action: 'verify', ...body })).body.ok === true;
  };
  expect(await check('authenticator', { code: '123456' })).toBe(true);
  expect(await check('authenticator', { code: '2468' })).toBe(false);
  expect(await check('twoCompanies', { code: '' })).toBe(false);
  // The same code fails here and passes after the `send` on the next line, so these three calls
  // must keep their order.
  expect(await check('telegram', { code: '2468' })).toBe(false);
  expect(await check('telegram', { action: 'send' })).toBe(true);
  expect(await check('telegram', { code: '2468' })).toBe(true);
});

test.each(['perevozki', 'invoices', 'acts', 'orders', 'sendings'])('%s answers only who may ask', async (list) => {
  const path = `/api/${list}`;
  // In turn: a password in the wrong case, a portal user without its mark, a company that is not
  // the login's own, and service mode without the right to it. JSON.stringify leaves out undefined
  // fields, so `isRegisteredUser: undefined` removes what `as` has set.
  const refusals = await Promise.all([
    ask(path, { ...as('twoCompanies'), password: 'Two', ...WEEK }),
    ask(path, { ...as('user'), isRegisteredUser: undefined, ...WEEK }),
    ask(path, { ...as('twoCompanies'), inn: tkach.inn, ...WEEK }),
    ask(path, { ...as('user'), serviceMode: true, ...WEEK }),
  ]);
  expect(refusals.map((answer) => answer.status)).toEqual([401, 401, 403, 403]);
  expect(refusals.every((answer) => answer.body.error)).toBe(true);
  // The counterpart to the last refusal: with the right `service_mode` the same kind of request
  // passes.
  expect((await ask(path, { ...as('staff'), serviceMode: true, ...WEEK })).status).toBe(200);
});

test('the cargo list keeps to company, role and period', async () => {
  // Without `inn` the scope is all companies of the login; with it, as in the next check, just the
  // chosen one.
  expect(distinct(await cargo({ ...as('twoCompanies'), ...YEAR }), 'INN')).toEqual(new Set([yantar.inn, mebel.inn]));
  expect(distinct(await cargo({ ...as('twoCompanies'), ...YEAR, inn: mebel.inn }), 'INN')).toEqual(
    new Set([mebel.inn]),
  );
  expect(distinct(await cargo({ ...as('staff'), ...YEAR, serviceMode: true }), 'INN').size).toBeGreaterThan(10);

  // The customer in `INN` may be another company here, so the check reads `ReceiverINN` instead.
  const received = await cargo({ ...as('oneCompany'), ...YEAR, mode: 'Receiver' });
  expect(distinct(received, 'ReceiverINN')).toEqual(new Set([tkach.inn]));
  // `in` also catches a field that is present but empty: the receiver must not even get the names
  // of these fields.
  expect(received.some((row) => 'Sum' in row || 'StateBill' in row)).toBe(false);

  // The first ten characters are the day, "YYYY-MM-DD", and days in that form sort correctly as
  // text.
  const days = (await cargo({ ...as('oneCompany'), ...WEEK })).map((row) => String(row.DatePrih).slice(0, 10)).sort();
  expect(days.length).toBeGreaterThan(3);
  // The last day has to equal `dateTo`, which proves that the end of the period counts. An empty
  // list gives undefined instead of true and fails.
  expect(days[0] && days[0] >= WEEK.dateFrom && days.at(-1) === WEEK.dateTo).toBe(true);
  const delivered = await cargo({ ...as('twoCompanies'), ...WEEK, dateField: 'vr' });
  expect(delivered.length).toBeGreaterThan(0);
  expect(delivered.every((row) => String(row.DateVr) >= WEEK.dateFrom)).toBe(true);
});

test('a vehicle names shipments that the period does not hold, and they can be asked for', async () => {
  const staff = { ...as('staff'), serviceMode: true, ...WEEK };
  // The later shipment lies inside WEEK and supplies the vehicle for the next request.
  const [late] = (await cargo(staff)).filter((row) => row.Number === SPECIAL_CARGO.sharedTruckLate);
  const { body } = await ask('/api/cargo-transport-filter', { ...staff, vehicle: late?.AutoReg });
  expect(body.cargoNumbers).toEqual(
    expect.arrayContaining([SPECIAL_CARGO.sharedTruckEarly, SPECIAL_CARGO.sharedTruckLate]),
  );
  // This proves that the earlier shipment lies outside the period, so finding it below is due to
  // `includeCargoNumbers` alone.
  expect(numbers(await cargo(staff))).not.toContain(SPECIAL_CARGO.sharedTruckEarly);
  const named = await cargo({ ...staff, includeCargoNumbers: ['117009'] });
  expect(numbers(named)).toContain(SPECIAL_CARGO.sharedTruckEarly);
});

test('service mode has a customer with more rows than one screen or one search takes', async () => {
  // Thirty days, both ends counted: 14 in November and 16 in December.
  const month = await cargo({ ...as('staff'), serviceMode: true, dateFrom: '2026-11-17', dateTo: '2026-12-16' });
  expect(month.filter((row) => row.INN === yantar.inn).length).toBeGreaterThan(80);
});

test('one shipment is found by those who take part in it', async () => {
  const find = async (body: object) => (await ask('/api/getperevozka', { number: '000117011', ...body })).body;
  expect(await find(as('oneCompany'))).toEqual({ error: 'Перевозка не найдена' });
  // `toMatchObject` compares the length of arrays too, so exactly one status is expected here.
  expect(await find(as('twoCompanies'))).toMatchObject({
    Customer: yantar.name,
    Statuses: [{ Date: expect.anything() }],
  });
});

test('who only knows the number of a shipment learns where it is, what it holds and in which vehicle', async () => {
  // No login is sent, and the shipment comes wrapped in `Response`.
  const { Response: found } = (await ask('/api/getperevozka', { number: '000117011' })).body;
  expect(isRecord(found) && rowsOf(found.Statuses).length).toBe(7);
  // These are the fields that anyone may learn. Any field beyond them is left over by the filter
  // and fails the test; a missing one does not.
  const told = ['Number', 'State', 'Statuses', 'Packages', 'AutoReg', 'AutoType'];
  expect(Object.keys(isRecord(found) ? found : {}).filter((field) => !told.includes(field))).toEqual([]);
});

test('documents belong to the paying customer, the acceptance act to every party', async () => {
  // A shipment that `oneCompany` sends while another company is its customer: the sender takes
  // part but does not pay.
  const sold = (await cargo({ ...as('oneCompany'), ...YEAR, mode: 'Sender' })).find((row) => row.INN === yantar.inn);
  const download = async (name: SampleLoginName, metod: string) =>
    (await ask('/api/download', { ...as(name), metod, number: sold?.Number })).status;
  expect(await Promise.all([download('twoCompanies', 'ЭР'), download('oneCompany', 'ЭР')])).toEqual([200, 404]);
  expect(await download('oneCompany', 'АПП')).toBe(200);
});

test('a downloaded PDF is well-formed', async () => {
  const request = { ...as('twoCompanies'), metod: 'Счет', number: SPECIAL_CARGO.pickupPhotos };
  // `atob` gives one character per byte, so positions in this string are the byte offsets that a
  // PDF counts in.
  const file = atob(String((await ask('/api/download', request)).body.data));
  // In the cross-reference table an entry in use is a ten-digit offset, a generation and "n". The
  // free entry at its head ends in "f" and is skipped.
  const offsets = [...file.matchAll(/^(\d{10}) 00000 n/gm)].map((match) => Number(match[1]));
  // The first match belongs to object 1, hence `index + 1`. Seven characters are just the length
  // of "1 0 obj", which fits object numbers of one digit.
  expect(offsets.map((offset) => file.slice(offset, offset + 7))).toEqual(
    offsets.map((_, index) => `${index + 1} 0 obj`),
  );
  // Without a match the position is NaN, `slice` starts at 0, and the text there is not "xref", so
  // the test fails.
  expect(file.slice(Number(/startxref\n(\d+)/.exec(file)?.[1])).startsWith('xref')).toBe(true);
});

/**
 * The base that each price test changes in one respect. By volume it would count 0.1 × 200 = 20
 * kg, so its 40 kg of weight decide.
 */
const QUOTE = {
  from: { fullAddress: 'Москва, Садовая улица, 12', point: { lat: 55.77, lon: 37.6 } },
  to: { fullAddress: 'Калининград, Портовая улица, 5', point: { lat: 54.69, lon: 20.47 } },
  places: [{ weightKg: 40, volumeM3: 0.1 }],
  mainlineMode: 'ferry',
  direction: 'mow_kgd',
  declaredValueRub: 200_000,
  extraCodes: [],
  fromParty: { mode: 'courier' },
  toParty: { mode: 'courier' },
};

/**
 * An answer without a quote gives NaN, whose sign equals neither 1 nor -1, so a refused request
 * cannot pass for a changed price.
 */
async function total(change: object): Promise<number> {
  const { quote } = (await ask('/api/quarn-calculator/quote', { ...QUOTE, ...change })).body;
  return isRecord(quote) ? Number(quote.totalRub) : Number.NaN;
}

// The last column is the sign of the difference to QUOTE: 1 for dearer, -1 for cheaper. In the row
// for volume, 0.9 × 200 = 180 kg outweighs the 40 kg on the scales.
test.each([
  ['weight', { places: [{ weightKg: 60, volumeM3: 0.1 }] }, 1],
  ['volume', { places: [{ weightKg: 40, volumeM3: 0.9 }] }, 1],
  ['a box', { places: [{ weightKg: 40, volumeM3: 0.1, boxRequired: true, boxSize: 'L' }] }, 1],
  ['a faster way', { mainlineMode: 'auto' }, 1],
  ['an extra service', { extraCodes: ['insurance'] }, 1],
  ['the way back', { direction: 'kgd_mow', from: QUOTE.to, to: QUOTE.from }, -1],
  ['bringing it to the terminal', { fromParty: { mode: 'point' } }, -1],
])('%s changes the price', async (_, change, sign) => {
  expect(Math.sign((await total(change)) - (await total({})))).toBe(sign);
});

test('a light cargo is shown with the least weight that the tariff charges', async () => {
  // The volume counts as 0.08 × 200 = 16 kg, more than the 10 kg of weight but below the minimum
  // of 20 kg. So 20 kg are charged: 20 × 26 = 520.
  const places = [{ weightKg: 10, volumeM3: 0.08 }];
  const { quote } = (await ask('/api/quarn-calculator/quote', { ...QUOTE, places })).body;
  expect(quote).toMatchObject({
    lines: expect.arrayContaining([expect.objectContaining({ label: 'Паром, 20 кг', amountRub: 520 })]),
    mainlineOptions: expect.arrayContaining([
      expect.objectContaining({ billableWeightKg: 20, pricePerKg: 26, estimatedRub: 520 }),
    ]),
    tariffBasisFootnote: 'Тариф по объёму: 0,08 м³ × 200 кг = 16 кг. Минимальный платный вес — 20 кг.',
  });
});

test('an order of the calculator joins the orders of its company, a request the list of the managers', async () => {
  const path = '/api/quarn-calculator';
  const customerParty = { inn: mebel.inn };
  const placed = await ask(`${path}/order`, { ...QUOTE, customerParty }, headersOf('twoCompanies'));
  const orders = (inn: string) => ask('/api/orders', { ...as('twoCompanies'), ...WEEK, inn, withMetadata: true });
  // Searching the whole answer as text keeps the test free of the shape that `withMetadata` gives
  // it.
  expect(JSON.stringify(await orders(mebel.inn))).toContain(String(placed.body.nomerZayavki));
  expect(JSON.stringify(await orders(yantar.inn))).not.toContain(String(placed.body.nomerZayavki));

  const drafts = async (list: string, name: SampleLoginName) => {
    const response = await backend.request(`${path}/${list}`, { headers: headersOf(name) });
    return rowsOf(await response.json(), ['drafts']).length;
  };
  // The order placed above counts as a draft of its own login and of no other customer's.
  expect(await drafts('drafts', 'twoCompanies')).toBe(1);
  expect(await drafts('drafts', 'oneCompany')).toBe(0);
  // One of another customer is there from the start.
  expect(await drafts('drafts-manager', 'staff')).toBe(2);
  expect((await backend.request(`${path}/drafts-manager`, { headers: headersOf('user') })).status).toBe(403);
});

test('can fail like a gateway', async () => {
  // The option is a prefix, so "/api/legal" also catches "/api/legal-public".
  const failing = createBackend({ failing: ['/api/legal'] });
  const response = await failing.request('/api/legal-public');
  // The body is HTML, so the response is looked at directly: `ask` would fail on parsing it.
  expect([response.status, response.headers.get('content-type')]).toEqual([503, 'text/html; charset=UTF-8']);
  expect((await failing.request('/api/auth-config')).status).toBe(200);
});
