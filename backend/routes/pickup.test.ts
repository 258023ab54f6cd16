/*
 * Plays dispatchers, drivers and others against the pickup endpoint and checks what each may do,
 * how routes and jobs change, and how a pickup turns into an invoice. `pickupSystem` gives each
 * test a backend of its own and the helpers to talk to it; `openRoute` finds the driver's route
 * that has started. Jobs and routes carry a version that rises with their changes, so a test has
 * to send the latest one, either read again or counted up by hand.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { EMPTY_PICKUP_JOB_DATA } from '@/lib/pickup/jobData';
import type { PickupJobData, PickupSnapshot } from '@/lib/pickup/records';
import { isPickupJobCollected } from '@/lib/pickup/statuses';
import type { WireRecord } from '@/lib/wire/record';
import { createBackend } from '../app';

type Person = 'dispatcher' | 'driver' | 'staff' | 'wb';
type Answer = WireRecord & { status: number };

/**
 * 09:00 UTC is 12:00 in Moscow, the city that these tests plan for.
 */
const NOON = new Date('2026-03-18T09:00:00Z');
const PHOTO = 'data:image/jpeg;base64,AAAA';

function pickupSystem(now = NOON) {
  const backend = createBackend({ now, shipments: 80 });
  const post = async (path: string, body: WireRecord): Promise<Answer> => {
    const init = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) };
    const response = await backend.request(path, init);
    // The HTTP status is written last and replaces a `status` in the body. After `billing_send`,
    // for example, it reads 200 and not "issued".
    return { ...((await response.json()) as WireRecord), status: response.status };
  };
  const credentials = (who: Person) => ({ login: `${who}@quarn.example`, password: who });
  // The credentials come last, so no field of a test can replace them.
  const ask = (who: Person, action: string, fields: WireRecord = {}) =>
    post('/api/pickup', { action, ...fields, ...credentials(who) });
  const day = async (who: Person = 'dispatcher', date = pickupCityToday('moscow', now)) =>
    (await ask(who, 'snapshot', { city: 'moscow', date })) as unknown as PickupSnapshot;
  return { post, ask, day, credentials };
}

/** The driver's own route that is on the road. */
async function openRoute({ day }: ReturnType<typeof pickupSystem>) {
  const { routes, jobs } = await day('driver');
  const route = routes.find(({ status }) => status === 'started');
  if (!route) throw new Error('No started route');
  const stops = jobs.filter((job) => job.route_id === route.id);
  return { route, stops, waiting: stops.filter(({ status }) => status === 'pending') };
}

test('dispatchers plan, drivers mark their own stops, and both have to have seen the last change', async () => {
  const system = pickupSystem();
  const { ask } = system;
  const { route, waiting } = await openRoute(system);
  // The fallback only satisfies the type checker; the sample is expected to have a stop that
  // waits.
  const [{ id, version } = { id: '', version: 0 }] = waiting;
  // Who asks, for which action, with which fields, and the status expected. All rows run against
  // one system, which works because a refused command leaves the versions as they were. The last
  // row names a method that every object inherits, and it has to count as an unknown action.
  const refusals: [Person, string, WireRecord, number][] = [
    ['wb', 'snapshot', { city: 'moscow', date: '2026-03-18' }, 403],
    ['driver', 'cancel', { id, version, note: 'Дубль заявки' }, 403],
    ['driver', 'billing_journal', { city: 'moscow', date: '2026-03-18' }, 403],
    ['dispatcher', 'arrive', { id, version }, 403],
    ['staff', 'arrive', { id, version }, 403],
    ['staff', 'reorder', { id: route.id, version: route.version, ids: [], asDriver: true }, 403],
    ['driver', 'arrive', { id, version: version - 1 }, 409],
    ['dispatcher', 'delete_route', { id: route.id, version: route.version - 1 }, 409],
    ['driver', 'complete', { id, version, actual_places: 4, photos: [PHOTO] }, 400],
    ['dispatcher', 'toString', {}, 400],
  ];
  for (const [who, action, fields, status] of refusals) {
    expect(await ask(who, action, fields), `${who}: ${action}`).toMatchObject({ status, error: expect.any(String) });
  }
});

test('a driver works through a route and hands the cargo in', async () => {
  const system = pickupSystem();
  const { ask, day } = system;
  const { route, waiting } = await openRoute(system);
  const [first, second] = waiting;
  if (!first || !second) throw new Error('The route has no two stops left');

  // The answer got lost, so the same mark comes again.
  const arrive = { id: first.id, version: first.version, requestId: 'once' };
  // The second call gets the stored answer of the first. Carried out again, it would come with an
  // outdated version and be refused.
  expect(await ask('driver', 'arrive', arrive)).toEqual(await ask('driver', 'arrive', arrive));
  // The version is one higher because the arrival counted once, although it was sent twice. One
  // place is fewer than planned, so the mark needs a note; the refusal uses up no version, and the
  // same fields can be sent again.
  const taken = { id: first.id, version: first.version + 1, actual_places: 1, photos: [PHOTO] };
  expect(await ask('driver', 'complete', taken)).toMatchObject({ status: 400 });
  expect(await ask('driver', 'complete', { ...taken, note: 'Остальное не готово' })).toMatchObject({ status: 200 });
  await ask('driver', 'arrive', { id: second.id, version: second.version });
  await ask('driver', 'problem', { id: second.id, version: second.version + 1, note: 'Закрыто' });

  let now = await openRoute(system);
  expect(now.stops.find(({ id }) => id === first.id)).toMatchObject({ status: 'partial', photo_count: 1 });
  expect(now.route.version).toBeGreaterThan(route.version);
  // The driver's own marks raise the route's version, and the acknowledged version moves along:
  // nobody has to confirm his own changes.
  expect(now.route.acknowledged_version).toBe(now.route.version);

  const problem = now.stops.find(({ id }) => id === second.id);
  await ask('dispatcher', 'resolve', { id: second.id, version: problem?.version, note: 'Привезут сами' });
  now = await openRoute(system);
  // A change by the dispatcher raises only the route's version, so the acknowledged one falls
  // behind by exactly one until the driver confirms.
  expect(now.route.acknowledged_version).toBe(now.route.version - 1);
  await ask('driver', 'acknowledge', { id: now.route.id, version: now.route.version });

  // The dispatcher hands one of them in before the driver does.
  const partial = now.stops.find(({ id }) => id === first.id);
  const byHand = { status: 'deposited', note: 'Привёз другой водитель', zayavkaNumber: partial?.data.zayavkaNumber };
  await ask('dispatcher', 'set_job_status', { id: first.id, version: partial?.version, ...byHand });
  now = await openRoute(system);
  const deposit = { id: now.route.id, version: now.route.version };
  // One collected stop still has no order number, so the route cannot be handed in without a list
  // that names it.
  expect(await ask('driver', 'deposit', { ...deposit, zayavka_numbers: [] })).toMatchObject({ status: 400 });
  const unnumbered = now.stops.filter((job) => isPickupJobCollected(job.status) && !job.data.zayavkaNumber);
  expect(unnumbered).toHaveLength(1);
  // Each number comes with the id and version of its job, so these are checked for changes as
  // well.
  const numbers = unnumbered.map(({ id, version }) => ({ id, version, number: 'Лк-900001' }));
  expect(await ask('driver', 'deposit', { ...deposit, zayavka_numbers: numbers })).toMatchObject({ status: 200 });

  const { routes, jobs } = await day();
  expect(routes.find(({ id }) => id === route.id)?.status).toBe('completed');
  const left = jobs.filter((job) => job.route_id === route.id).map(({ status }) => status);
  // Handing in moves on the collected stops only; the one whose problem was resolved stays as it
  // is.
  expect(left).toEqual(['deposited', 'deposited', 'deposited', 'resolved']);
  // The version is taken from before the driver's deposit. That it is still the same afterwards
  // shows that the route's deposit skips a job already handed in, whose note is also still the
  // driver's.
  const { version } = now.stops.find(({ id }) => id === first.id) ?? {};
  expect(jobs.find(({ id }) => id === first.id)).toMatchObject({ version, note: 'Остальное не готово' });
  const { events } = (await ask('driver', 'job_history', { id: first.id })) as unknown as PickupSnapshot;
  // Events that change no status have no `to` and are dropped. "deposited" may appear once only,
  // although both the dispatcher and the driver handed cargo in.
  expect(events.map(({ data }) => data.to).filter(Boolean)).toEqual(['arrived', 'partial', 'deposited']);
});

test.each(['problem', 'partial'])('why a dispatcher sets "%s" is what the pickup says', async (status) => {
  const system = pickupSystem();
  // The stop is still waiting: a dispatcher may set these statuses without an arrival before them.
  const [{ id, version } = { id: '', version: 0 }] = (await openRoute(system)).waiting;
  const change = { id, version, status, actual_places: 1, note: 'Склад закрыт' };
  expect(await system.ask('dispatcher', 'set_job_status', change)).toMatchObject({ status: 200 });
  expect((await system.day()).jobs.find((job) => job.id === id)).toMatchObject({ status, note: 'Склад закрыт' });
});

test('a company is found by its name, with "е" for "ё" as well', async () => {
  // The query is spelt with "е" while the stored name has "ё", and the query is only a part of
  // that name.
  const found = await pickupSystem().ask('dispatcher', 'directory', { kind: 'customer', q: 'перекресток' });
  expect(found.items).toMatchObject([{ name: 'ООО «Книжный перекрёсток»' }]);
});

test('one form makes a series of jobs, which go on a route together or not at all', async () => {
  const { ask, day } = pickupSystem();
  // Weekday 3 is Wednesday, and 18 March 2026 is one. Up to and including 1 April that makes 18
  // March, 25 March and 1 April, hence the three jobs below.
  const schedule = { mode: 'periodic', pattern: 'weekdays', until: '2026-04-01', weekdays: [3] };
  const data = { ...EMPTY_PICKUP_JOB_DATA, customerName: 'Заказчик', senderName: 'Отправитель', address: 'Тула' };
  const job = { city: 'moscow', date: '2026-03-18', data, schedule };
  expect(await ask('dispatcher', 'save_job', { ...job, data: EMPTY_PICKUP_JOB_DATA })).toMatchObject({ status: 400 });
  expect(await ask('dispatcher', 'save_job', job)).toMatchObject({ createdCount: 3 });
  const seriesOf = async (date: string) =>
    (await day('dispatcher', date)).jobs.filter(({ data }) => data.address === 'Тула');
  const [first] = await seriesOf('2026-03-18');
  const [last] = await seriesOf('2026-04-01');
  expect(first?.data.scheduleGroupId).toBeTruthy();
  expect(last?.data.scheduleGroupId).toBe(first?.data.scheduleGroupId);

  const { routes, jobs } = await day();
  const route = routes.find(({ status }) => status === 'published');
  const cancelled = jobs.find(({ status }) => status === 'cancelled');
  const assign = { route_id: route?.id, route_version: route?.version };
  // The first job could go on the route, the cancelled one could not. The whole command has to
  // fail, and the check after it shows that the first was not assigned on the way.
  expect(await ask('dispatcher', 'assign_many', { ...assign, jobs: [first, cancelled] })).toMatchObject({
    status: 400,
  });
  expect((await seriesOf('2026-03-18'))[0]?.route_id).toBeNull();
  // The same route version is accepted now, so the refused attempt did not count as a change.
  expect(await ask('dispatcher', 'assign_many', { ...assign, jobs: [first] })).toMatchObject({ status: 200 });
  expect((await seriesOf('2026-03-18'))[0]?.route_id).toBe(route?.id);
});

test('a price becomes an invoice that the documents know', async () => {
  const { ask, post, credentials } = pickupSystem();
  const period = { city: 'moscow', date: '2025-03-18', dateTo: '2026-03-18' };
  const journal = async () => (await ask('dispatcher', 'billing_journal', period)).rows as WireRecord[];
  const rows = await journal();
  // A pickup that can be sent straight away: not billed yet, without an error and with an amount.
  const open = rows.find(({ status, error, amount }) => status === 'not_issued' && !error && amount);
  const saved = await ask('dispatcher', 'billing_save', { id: open?.jobId, version: open?.version, amount: 1500.5 });
  const send = { confirmed: true, createInvoice: true };
  // Saving the price raised the version, so the one from its answer is needed here; the one from
  // the journal would be outdated.
  const sent = await ask('dispatcher', 'billing_send', { id: open?.jobId, version: saved.version, ...send });
  expect(sent).toMatchObject({ ok: true, invoiceNumber: expect.any(String) });
  const row = (await journal()).find(({ jobId }) => jobId === open?.jobId);
  expect(row).toMatchObject({ status: 'issued', amount: 1500.5, invoiceNumber: sent.invoiceNumber });
  const day = row?.invoiceReferenceDate;
  // The invoice has to turn up in the general list of invoices too, under the number and the day
  // that the journal shows.
  const { Invoices } = await post('/api/invoices', {
    ...{ dateFrom: day, dateTo: day, invoiceNumber: sent.invoiceNumber, serviceMode: true, isRegisteredUser: true },
    ...credentials('staff'),
  });
  expect(Invoices).toMatchObject([{ SumDoc: 1500.5, Customer: open?.customer }]);

  // Taken from the journal read at the start, which still holds, as only another pickup has
  // changed since. A retry of a sending without an answer stays uncertain and does not become an
  // error or an invoice.
  const doubtful = rows.find(({ status }) => status === 'uncertain');
  const retry = { id: doubtful?.jobId, version: doubtful?.version, ...send, retry: true };
  expect(await ask('dispatcher', 'billing_send', retry)).toMatchObject({ ok: false, uncertain: true });
});

/** Orders of one customer: 64 kg are fetched in the city for 900 ₽, 256 kg for 1 900 ₽. */
const LIGHT = { zayavkaNumber: '000022008', transportNumber: '000118008' };
const HEAVY = { zayavkaNumber: '000022000', transportNumber: '000118000' };
/**
 * The heavy one stands first, so naming the light order afterwards tests that the choice does not
 * depend on the position in the list.
 */
const HEAVY_AND_LIGHT = [HEAVY.transportNumber, LIGHT.transportNumber];
const AGREED = { customerBillMode: 'manual', priceRub: 3500.5 } as const;

// The billing tests replace the clock, and the tests after them need the real one.
afterEach(() => void vi.useRealTimers());

// Each row has a title, fields of the new pickup, later commands, the amount expected and whether
// an invoice goes out by itself. Without the last value none does: the price was agreed by people,
// or the pickup has no transport or several. Two transports are fetched for 1900 + 900 = 2800, and
// the typed address adds 48 * 45 = 2160 to 1900, which makes 4060.
test.each<[string, Partial<PickupJobData>, [string, WireRecord][], number, isDue?: boolean]>([
  ['by the calculator, whatever was agreed before', { priceRub: 3500.5 }, [], 1900, true],
  ['as agreed', AGREED, [], 3500.5],
  ['for an address that was only typed', { address: 'Коломна, Полевая улица, 5' }, [], 1900 + 48 * 45, true],
  ['without the cargo of somebody else', { zayavkaNumber: 'ЛК-900001', cargoNumber: '000118002' }, [], 900],
  ['switched on later', { issueCustomerBill: false }, [['set_job_billing', { issueCustomerBill: true }]], 1900, true],
  ['no longer as agreed', AGREED, [['set_job_billing', { customerBillMode: 'auto' }]], 1900, true],
  ['agreed later', {}, [['set_job_billing', AGREED]], 3500.5],
  ['for another order', {}, [['set_job_order', LIGHT]], 900, true],
  ['for an order without cargo', {}, [['set_job_order', { zayavkaNumber: 'лк-900001' }]], 900],
  ['for another transport', {}, [['billing_match_transport', LIGHT]], 900, true],
  [
    'for two transports, whichever of their orders it names',
    {},
    [
      ['billing_match_transport', { transportNumbers: HEAVY_AND_LIGHT }],
      ['set_job_order', LIGHT],
    ],
    2800,
  ],
  [
    'for the transport of the order, not for one that was chosen before',
    {},
    [
      ['billing_match_transport', HEAVY],
      ['set_job_order', LIGHT],
    ],
    900,
    true,
  ],
  ['as agreed, for another transport', AGREED, [['billing_match_transport', LIGHT]], 3500.5],
  [
    'as typed in the journal, for another transport',
    AGREED,
    [
      ['billing_save', { amount: 1200 }],
      ['billing_match_transport', LIGHT],
    ],
    1200,
  ],
])('a pickup is billed %s', async (_, agreed, steps, amount, isDue = false) => {
  // Only `Date` is replaced, so promises and timers run as usual and the requests can finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  const { ask, day } = pickupSystem();
  const today = { city: 'moscow', date: '2026-03-18' };
  const pass = (minutes: number) => vi.setSystemTime(Date.now() + minutes * 60_000);
  const stored = async () => {
    const job = (await day()).jobs.find(({ data }) => data.senderName === 'Склад у реки');
    if (!job) throw new Error('The pickup is missing');
    return job;
  };
  // Reads the job again before each command, because the one before has raised its version.
  // Commands look for their input in different places, so the version goes out under both names,
  // and the fields go both beside `data` and into it.
  const act = async (action: string, fields: WireRecord) => {
    const { id, version, data } = await stored();
    const body = { id, version, jobVersion: version, ...fields, data: { ...data, ...fields } };
    expect(await ask('dispatcher', action, body)).toMatchObject({ status: 200 });
  };
  const billed = async () => {
    const { rows } = await ask('dispatcher', 'billing_journal', today);
    return (rows as WireRecord[]).find(({ sender }) => sender === 'Склад у реки');
  };

  // Prices that are no newer than the start of the sample are never sent by themselves, so the
  // clock has to move on before the pickup is saved.
  pass(1);
  const customer = { customerInn: '3906204178', customerName: 'Янтарный берег', senderName: 'Склад у реки' };
  const bill = { issueCustomerBill: true, customerBillMode: 'auto', address: 'Москва, Садовая улица, 5' };
  const data = { ...EMPTY_PICKUP_JOB_DATA, ...customer, ...bill, cargoNumber: HEAVY.transportNumber, ...agreed };
  await ask('dispatcher', 'save_job', { ...today, data });
  // Only cargo that was handed in can be billed. `agreed` comes last, so the fields of the row win
  // over the order and transport given here.
  await act('set_job_status', { status: 'deposited', note: 'Телефон водителя сел', ...HEAVY, ...agreed });
  for (const [action, fields] of steps) {
    // Four minutes are less than the five that a price waits. With one step, eight minutes have
    // passed since the deposit when the journal is first read, yet nothing has been sent: the step
    // started the wait anew.
    pass(4);
    await act(action, fields);
  }
  pass(4);
  expect(await billed()).toMatchObject({ amount, status: 'not_issued' });
  expect((await stored()).billing_info).toMatchObject({ amount });
  // Now six minutes have passed since the last change, and reading the journal sends the price if
  // it is due.
  pass(2);
  expect(await billed()).toMatchObject({ amount, status: isDue ? 'issued' : 'not_issued' });
});

// In Moscow these moments are 00:03, 12:00 and 23:55 of the same 18 March, so the sample has to
// fill the day even at its edges.
test.each(['2026-03-17T21:03:00Z', '2026-03-18T09:00:00Z', '2026-03-18T20:55:00Z'])(
  'at %s the day has every kind of route and job, and its draft can be published',
  async (moment) => {
    const { ask, day } = pickupSystem(new Date(moment));
    const { routes, jobs } = await day();
    expect(new Set(routes.map(({ status }) => status)).size).toBe(4);
    expect(new Set(jobs.map(({ status }) => status)).size).toBe(8);
    const draft = routes.find(({ status }) => status === 'draft');
    const stops = jobs.filter((job) => job.route_id === draft?.id);
    // Times are compared as text. No stop may close before the route starts, or the draft could
    // not be driven as planned.
    expect(stops.every(({ data }) => data.windowTo > (draft?.start_time ?? ''))).toBe(true);

    const check = await ask('dispatcher', 'check_route', { id: draft?.id, version: draft?.version });
    // The order, signature and time of the check go back unchanged; together they tell the server
    // which analysis the new order rests on.
    const better = { ids: check.ids, analysisSignature: check.signature, checkedAt: check.checkedAt };
    expect(check.current).toBeTruthy();
    const reorder = { id: draft?.id, version: check.routeVersion, ...better };
    expect(await ask('dispatcher', 'reorder', reorder)).toMatchObject({ status: 200 });
    // The version is the current one, as publishing with it below shows. The refusal is due to the
    // check, which belongs to the route as it was before the reorder.
    expect(await ask('dispatcher', 'reorder', { ...reorder, version: Number(draft?.version) + 1 })).toMatchObject({
      status: 409,
    });
    const publish = { id: draft?.id, version: Number(draft?.version) + 1 };
    expect(await ask('dispatcher', 'publish', publish)).toMatchObject({ status: 200 });
  },
);
