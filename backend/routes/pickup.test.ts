import { expect, test } from 'vitest';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import { EMPTY_PICKUP_JOB_DATA } from '@/lib/pickup/jobData';
import type { PickupSnapshot } from '@/lib/pickup/records';
import { isPickupJobCollected } from '@/lib/pickup/statuses';
import type { WireRecord } from '@/lib/wire/record';
import { createBackend } from '../app';

type Person = 'dispatcher' | 'driver' | 'staff' | 'wb';
type Answer = WireRecord & { status: number };

const NOON = new Date('2026-03-18T09:00:00Z');
const PHOTO = 'data:image/jpeg;base64,AAAA';

function pickupSystem(now = NOON) {
  const backend = createBackend({ now, shipments: 80 });
  const post = async (path: string, body: WireRecord): Promise<Answer> => {
    const init = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(body) };
    const response = await backend.request(path, init);
    return { ...((await response.json()) as WireRecord), status: response.status };
  };
  const credentials = (who: Person) => ({ login: `${who}@quarn.example`, password: who });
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
  const [{ id, version } = { id: '', version: 0 }] = waiting;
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
  expect(await ask('driver', 'arrive', arrive)).toEqual(await ask('driver', 'arrive', arrive));
  const taken = { id: first.id, version: first.version + 1, actual_places: 1, photos: [PHOTO] };
  expect(await ask('driver', 'complete', taken)).toMatchObject({ status: 400 });
  expect(await ask('driver', 'complete', { ...taken, note: 'Остальное не готово' })).toMatchObject({ status: 200 });
  await ask('driver', 'arrive', { id: second.id, version: second.version });
  await ask('driver', 'problem', { id: second.id, version: second.version + 1, note: 'Закрыто' });

  let now = await openRoute(system);
  expect(now.stops.find(({ id }) => id === first.id)).toMatchObject({ status: 'partial', photo_count: 1 });
  expect(now.route.version).toBeGreaterThan(route.version);
  expect(now.route.acknowledged_version).toBe(now.route.version);

  const problem = now.stops.find(({ id }) => id === second.id);
  await ask('dispatcher', 'resolve', { id: second.id, version: problem?.version, note: 'Привезут сами' });
  now = await openRoute(system);
  expect(now.route.acknowledged_version).toBe(now.route.version - 1);
  await ask('driver', 'acknowledge', { id: now.route.id, version: now.route.version });

  const deposit = { id: now.route.id, version: now.route.version };
  expect(await ask('driver', 'deposit', { ...deposit, zayavka_numbers: [] })).toMatchObject({ status: 400 });
  const unnumbered = now.stops.filter((job) => isPickupJobCollected(job.status) && !job.data.zayavkaNumber);
  expect(unnumbered).toHaveLength(1);
  const numbers = unnumbered.map(({ id, version }) => ({ id, version, number: 'ЛК-900001' }));
  expect(await ask('driver', 'deposit', { ...deposit, zayavka_numbers: numbers })).toMatchObject({ status: 200 });

  const { routes, jobs } = await day();
  expect(routes.find(({ id }) => id === route.id)?.status).toBe('completed');
  const left = jobs.filter((job) => job.route_id === route.id).map(({ status }) => status);
  expect(left).toEqual(['deposited', 'deposited', 'deposited', 'resolved']);
  const { events } = (await ask('driver', 'job_history', { id: first.id })) as unknown as PickupSnapshot;
  expect(events.map(({ data }) => data.to).filter(Boolean)).toEqual(['arrived', 'partial', 'deposited']);
});

test('one form makes a series of jobs, which go on a route together or not at all', async () => {
  const { ask, day } = pickupSystem();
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
  expect(await ask('dispatcher', 'assign_many', { ...assign, jobs: [first, cancelled] })).toMatchObject({
    status: 400,
  });
  expect((await seriesOf('2026-03-18'))[0]?.route_id).toBeNull();
  expect(await ask('dispatcher', 'assign_many', { ...assign, jobs: [first] })).toMatchObject({ status: 200 });
  expect((await seriesOf('2026-03-18'))[0]?.route_id).toBe(route?.id);
});

test('a price becomes an invoice that the documents know', async () => {
  const { ask, post, credentials } = pickupSystem();
  const period = { city: 'moscow', date: '2025-03-18', dateTo: '2026-03-18' };
  const journal = async () => (await ask('dispatcher', 'billing_journal', period)).rows as WireRecord[];
  const rows = await journal();
  const open = rows.find(({ status, error, amount }) => status === 'not_issued' && !error && amount);
  const saved = await ask('dispatcher', 'billing_save', { id: open?.jobId, version: open?.version, amount: 1500.5 });
  const send = { confirmed: true, createInvoice: true };
  const sent = await ask('dispatcher', 'billing_send', { id: open?.jobId, version: saved.version, ...send });
  expect(sent).toMatchObject({ ok: true, invoiceNumber: expect.any(String) });
  const row = (await journal()).find(({ jobId }) => jobId === open?.jobId);
  expect(row).toMatchObject({ status: 'issued', amount: 1500.5, invoiceNumber: sent.invoiceNumber });
  const day = row?.invoiceReferenceDate;
  const { Invoices } = await post('/api/invoices', {
    ...{ dateFrom: day, dateTo: day, invoiceNumber: sent.invoiceNumber, serviceMode: true, isRegisteredUser: true },
    ...credentials('staff'),
  });
  expect(Invoices).toMatchObject([{ SumDoc: 1500.5, Customer: open?.customer }]);

  const doubtful = rows.find(({ status }) => status === 'uncertain');
  const retry = { id: doubtful?.jobId, version: doubtful?.version, ...send, retry: true };
  expect(await ask('dispatcher', 'billing_send', retry)).toMatchObject({ ok: false, uncertain: true });
});

test.each(['2026-03-17T21:03:00Z', '2026-03-18T09:00:00Z', '2026-03-18T20:55:00Z'])(
  'at %s the day has every kind of route and job, and its draft can be published',
  async (moment) => {
    const { ask, day } = pickupSystem(new Date(moment));
    const { routes, jobs } = await day();
    expect(new Set(routes.map(({ status }) => status)).size).toBe(4);
    expect(new Set(jobs.map(({ status }) => status)).size).toBe(8);
    const draft = routes.find(({ status }) => status === 'draft');
    const stops = jobs.filter((job) => job.route_id === draft?.id);
    expect(stops.every(({ data }) => data.windowTo > (draft?.start_time ?? ''))).toBe(true);

    const check = await ask('dispatcher', 'check_route', { id: draft?.id, version: draft?.version });
    const better = { ids: check.ids, analysisSignature: check.signature, checkedAt: check.checkedAt };
    expect(check.current).toBeTruthy();
    const reorder = { id: draft?.id, version: check.routeVersion, ...better };
    expect(await ask('dispatcher', 'reorder', reorder)).toMatchObject({ status: 200 });
    expect(await ask('dispatcher', 'reorder', { ...reorder, version: Number(draft?.version) + 1 })).toMatchObject({
      status: 409,
    });
    const publish = { id: draft?.id, version: Number(draft?.version) + 1 };
    expect(await ask('dispatcher', 'publish', publish)).toMatchObject({ status: 200 });
  },
);
