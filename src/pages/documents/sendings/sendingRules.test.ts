import { expect, test, vi } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { buildCargoMaps } from './cargoMaps';
import { buildSendingMeta, parcelsToRender, sendingRoute } from './sendingRows';
import { createSendingGetters } from './sendingRules';

const NONE = new Map<string, string>();

function read(sendings: readonly WireRecord[], cargo: readonly WireRecord[] = [], states = NONE) {
  const getters = createSendingGetters(sendings, buildCargoMaps(cargo), states);
  return sendings.map((sending) => ({
    status: getters.getSendingStatusKey(sending),
    hours: getters.getSendingTransitHours(sending),
    isFinal: getters.getSendingTransitIsFinal(sending),
    planned: getters.getSendingPlannedArrivalDate(sending)?.toLocaleDateString('ru'),
  }));
}

test('a sending is known by its number as it came, else by its place in the list', () => {
  const rows = [{ Номер: ' 0000-012 ' }, { Номер: '', Number: '7' }, {}];
  expect(buildSendingMeta(rows).map(({ rowKey }) => rowKey)).toEqual(['0000-012', '1', '2']);
});

test('two trips of one number are two rows, in whatever order they stand', () => {
  const trips = [
    { Номер: '12', Дата: '2025-02-03' },
    { Номер: '12', Дата: '2026-02-03' },
  ];
  const keys = buildSendingMeta(trips).map(({ key }) => key);
  expect(new Set(keys).size).toBe(2);
  expect(buildSendingMeta(trips.toReversed()).map(({ key }) => key)).toEqual(keys.toReversed());
});

test('the route names the cities that are known', () => {
  expect(sendingRoute({ ПунктОтправленияГородАэропорт: 'Москва', CityReceiver: 'г. Калининград' })).toBe('MSK – KGD');
  expect(sendingRoute({ ГородНазначения: 'Москва' })).toBe('MSK');
  expect(sendingRoute({})).toBe('');
});

test('a search shows the parcels that it hits, however deep, and all of them when it hits none', () => {
  const [lamp, shelf] = [{ Товары: [{ ТМЦ: 'Лампа настольная' }] }, { Товары: [{ ТМЦ: 'Полка' }] }];
  const sending = { Номер: '41', Посылки: { first: lamp, second: shelf } };
  expect(parcelsToRender(sending, ' лампа ')).toEqual({ parcels: [lamp], hasParcelSearchMatches: true });
  expect(parcelsToRender(sending, '41')).toEqual({ parcels: [lamp, shelf], hasParcelSearchMatches: false });
});

test('the state of the first shipment says more than that of the sending', () => {
  const sending = { Статус: 'В пути', Посылки: [{ Перевозка: '0000-000012' }] };
  expect(read([sending], [], new Map([['12', 'Доставлена']]))[0]?.status).toBe('delivered');
  expect(read([sending])[0]?.status).toBe('in_transit');
});

test('all sendings of a vehicle stop their clock with its first shipment that arrived after they left', () => {
  const trip = (number: string, cargo: string, sent: string) => ({
    Номер: number,
    АвтомобильCMRНаименование: number === '1' ? 'Volvo А 123 ВС / 39' : 'А123ВС39',
    DateOtpr: sent,
    Посылки: [{ Перевозка: cargo }],
  });
  const sendings = [
    trip('1', '0011', '2026-05-01T10:00'),
    trip('2', '0022', '2026-05-02T10:00'),
    trip('3', '0033', '2026-05-04T10:00'),
  ];
  const cargo = [
    { Number: '0000-000022', State: 'Доставлена', StatusDate: '2026-05-03T10:00' },
    { Number: '33', State: 'В пути', DateVr: '2026-05-02T12:00' },
  ];
  const states = new Map([
    ['22', 'Доставлена'],
    ['33', 'В пути'],
  ]);
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 5, 10) });
  expect(read(sendings, cargo, states).map(({ hours, isFinal }) => [hours, isFinal])).toEqual([
    [48, true],
    [24, true],
    [24, false],
  ]);
  // Alone in view, the first one goes on.
  expect(read(sendings.slice(0, 1), cargo, states)[0]).toMatchObject({ hours: 96, isFinal: false });
  vi.useRealTimers();
});

test.each([
  [
    'what the back end has measured',
    { send_start_at_metric: '2026-05-01T10:00', first_ready_at_metric: '2026-05-01T22:30' },
    12.5,
    true,
  ],
  ['a sending that says it has arrived, but not when', { DateOtpr: '2026-05-01T10:00', Статус: 'Доставлена' }, 0, true],
  [
    'an arrival without a shipment that is ready',
    { DateOtpr: '2026-05-01T10:00', DatePrih: '2026-05-02T10:00' },
    24,
    false,
  ],
  ['a sending that nobody has dated', { Статус: 'В пути' }, null, false],
])('the hours on the road: %s', (_name, sending, hours, isFinal) => {
  expect(read([sending])[0]).toMatchObject({ hours, isFinal });
});

test('the planned arrival is the earliest that the sending names, else that of its shipments', () => {
  const parcels = [{ Перевозка: '0000-12', Товары: [{ ПланДата: '12.05.2026' }] }, { Перевозка: '13' }];
  const cargo = [
    { Number: '12', DateArrival: '0001-01-01T00:00:00', PlanDate: '2026-05-01' },
    { Number: '13', DateArrival: '2026-05-20', PlanDate: '2026-05-18' },
    { Number: '99', ИДОтправления: 'ОТ-7', PlanDate: '2026-05-25' },
  ];
  const planned = (sending: WireRecord) => read([sending], cargo)[0]?.planned;
  // An empty date of a sending is passed over, among those of a shipment it takes the plan back.
  expect(planned({ DateArrival: '0001-01-01', PlanDate: '2026-05-14', Посылки: parcels })).toBe('12.05.2026');
  expect(planned({ DateArrival: '0001-01-01', Посылки: [{ Перевозка: '12' }, { Перевозка: '13' }] })).toBe(
    '18.05.2026',
  );
  expect(planned({ ИДОтправления: 'ОТ-7', Посылки: [{ Перевозка: '12' }] })).toBe('25.05.2026');
  expect(planned({ Посылки: [{ Перевозка: '12' }] })).toBeUndefined();
});
