/*
 * Checks what a sending tells about itself and what it tells together with its shipments. The
 * first tests go through buildSendingMeta, sendingMarks, sendingRoute and parcelsToRender; the
 * later ones use read, which builds the cargo maps and getters from plain records and collects the
 * answers. Records carry only the fields that a case needs, and shipment numbers are written in
 * differing forms on purpose of matching them. One test sets the clock, since hours of a trip
 * still under way depend on it.
 */
import { expect, test, vi } from 'vitest';
import type { WireRecord } from '@/lib/wire/record';
import { buildCargoMaps } from './cargoMaps';
import { sendingMarks } from './SendingMarks';
import { buildSendingMeta, parcelsToRender, sendingRoute } from './sendingRows';
import { createSendingGetters } from './sendingRules';
import type { EorStatusMap } from './sendingsClient';

/**
 * Without shipment states, the status comes from the sending's own text.
 */
const NONE = new Map<string, string>();

/**
 * Builds new getters at each call, because they remember answers by record object and would
 * otherwise carry them from one set of cargo to the next. A missing planned date becomes undefined
 * here, not null.
 */
function read(sendings: readonly WireRecord[], cargo: readonly WireRecord[] = [], states = NONE) {
  const getters = createSendingGetters(buildCargoMaps(cargo), states);
  return sendings.map((sending) => ({
    status: getters.getSendingStatusKey(sending),
    hours: getters.getSendingTransitHours(sending),
    isFinal: getters.getSendingTransitIsFinal(sending),
    planned: getters.getSendingPlannedArrivalDate(sending)?.toLocaleDateString('ru'),
  }));
}

test('a sending is known by its id, else by its number as it came, and by its place without either', () => {
  // The third row has an empty Номер, which counts as no number although Number holds 7, so its
  // position, 2, is the key. Spaces around a number go, its leading zeros stay.
  const rows = [{ Номер: ' 0000-012 ', ИДОтправления: 'ОТ-1' }, { Номер: ' 0000-012 ' }, { Номер: '', Number: '7' }];
  expect(buildSendingMeta(rows).map(({ rowKey }) => rowKey)).toEqual(['ОТ-1', '0000-012', '2']);
});

test("what customs said of last year's truck is not said of this year's with its number, and stays when a truck gets one", () => {
  const [last, truck] = [{ ИДОтправления: 'ОТ-1', Номер: '12' }, { ИДОтправления: 'ОТ-2' }];
  // Files a mark under the rowKey that each row has at this moment, as the back end would hold it.
  const marked = (...rows: WireRecord[]): EorStatusMap =>
    Object.fromEntries(buildSendingMeta(rows).map(({ rowKey }) => [rowKey, ['turnaround']]));
  const numbered = { ...truck, Номер: '12' };
  // Both trucks have number 12, but the mark lies under ОТ-1 and is looked up under ОТ-2.
  expect(sendingMarks(numbered, marked(last), false)).toEqual([]);
  // The mark was filed before the truck had a number; the id is the same afterwards, so it is
  // found.
  expect(sendingMarks(numbered, marked(truck), false)).toMatchObject([{ label: 'Разворот' }]);
});

test('a truck stays the same row when others are filtered out and when it gets its number', () => {
  const [first, truck] = [{ ИДОтправления: 'ОТ-1' }, { ИДОтправления: 'ОТ-2', Дата: '2026-05-02' }];
  // The truck stands last in each call, at position 0 or 1. A key made from the position would
  // differ between the two.
  const keyOfTruck = (...rows: WireRecord[]) => buildSendingMeta(rows).at(-1)?.key;
  expect(keyOfTruck(truck)).toBe(keyOfTruck(first, truck));
  expect(keyOfTruck({ ...truck, Номер: '12' })).toBe(keyOfTruck(truck));
});

test('two trips of one number are two rows, in whatever order they stand', () => {
  const trips = [
    { Номер: '12', Дата: '2025-02-03' },
    { Номер: '12', Дата: '2026-02-03' },
  ];
  // Without ids, the key joins number and date, so the year tells these trips apart.
  const keys = buildSendingMeta(trips).map(({ key }) => key);
  expect(new Set(keys).size).toBe(2);
  // Reversing the rows reverses the keys and changes none of them: position plays no part once
  // there is a number.
  expect(buildSendingMeta(trips.toReversed()).map(({ key }) => key)).toEqual(keys.toReversed());
});

test('the route names the cities that are known', () => {
  // The two ends may come from differently named fields, and the "г." before a city does not
  // hinder finding its code.
  expect(sendingRoute({ ПунктОтправленияГородАэропорт: 'Москва', CityReceiver: 'г. Калининград' })).toBe('MSK – KGD');
  // A single known end stands alone, without a dash beside it.
  expect(sendingRoute({ ГородНазначения: 'Москва' })).toBe('MSK');
  expect(sendingRoute({})).toBe('');
});

test('a search shows the parcels that it hits, however deep, and all of them when it hits none', () => {
  const [lamp, shelf] = [{ Товары: [{ ТМЦ: 'Лампа настольная' }] }, { Товары: [{ ТМЦ: 'Полка' }] }];
  // The parcels come as an object with named entries, not as an array; both forms have to be read.
  const sending = { Номер: '41', Посылки: { first: lamp, second: shelf } };
  // Case and outer spaces do not matter. The name lies inside the goods of the parcel, not on the
  // parcel itself.
  expect(parcelsToRender(sending, ' лампа ')).toEqual({ parcels: [lamp], hasParcelSearchMatches: true });
  // 41 is the number of the sending and occurs in no parcel, so both are shown and the flag stays
  // false.
  expect(parcelsToRender(sending, '41')).toEqual({ parcels: [lamp, shelf], hasParcelSearchMatches: false });
});

test('a sending has got as far as the last of its shipments; its own word counts where they say nothing', () => {
  // 0000-000012 has to find the state kept under 12.
  const sending = { Статус: 'В пути', Посылки: ['0000-000012', '13', '14'].map((Перевозка) => ({ Перевозка })) };
  const statusWith = (...states: [string, string][]) => read([sending], [], new Map(states))[0]?.status;
  // The order of the shipments is irrelevant: the status that comes first in CARGO_STATUS_KEYS
  // wins, here that of 13.
  expect(statusWith(['12', 'Доставлена'], ['13', 'В пути'], ['14', 'Готов к выдаче'])).toBe('in_transit');
  expect(statusWith(['12', 'Доставлена'], ['13', 'Доставлена'], ['14', 'Готов к выдаче'])).toBe('ready');
  // No shipment has a state, so the sending's own Статус decides.
  expect(statusWith()).toBe('in_transit');
});

test('a truck that goes again has a new clock, which stops with the first of what it carries', () => {
  // All five trips use the same vehicle, so a clock tied to the vehicle would mix them up.
  const trip = (cargo: readonly string[], further: WireRecord) => ({
    АвтомобильCMRНаименование: 'Volvo А 123 ВС / 39',
    Посылки: cargo.map((Перевозка) => ({ Перевозка })),
    ...further,
  });
  const sendings = [
    trip(['0011', '0012'], { DateOtpr: '2026-05-01T10:00' }),
    trip(['0022'], { DateOtpr: '2026-05-02T10:00' }),
    trip(['0011'], { send_start_at_metric: '2026-05-01T10:00', first_ready_at_metric: '' }),
    trip(['0022'], { send_start_at_metric: '2026-05-02T10:00', first_ready_at: '2026-05-02T22:00' }),
    // The first half of 33 went with another truck.
    trip(['0033', '0044'], { Дата: '2026-05-20T15:00' }),
  ];
  // Number 22 is still under way: its DateVr must not stop the clock of the second trip.
  const cargo = [
    { Number: '0000-000011', State: 'Доставлена', StatusDate: '2026-05-03T10:00' },
    { Number: '12', State: 'Доставлена', StatusDate: '2026-05-03T20:00' },
    { Number: '22', State: 'В пути', DateVr: '2026-05-02T12:00' },
    { Number: '33', State: 'В пути', DateOtpr: '2026-05-15T10:00' },
    { Number: '44', State: 'В пути', DateOtpr: '2026-05-20T10:00' },
  ];
  // Month 4 is May. Only Date is replaced; real timers keep running.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 4, 25, 10) });
  // The first trip stops with 11 after 48 hours, not with 12 ten hours later. The second runs on
  // until now, 23 days or 552 hours. The third has an empty metric and again takes the stop of 11.
  // The fourth uses its own ready time, 12 hours after the start. The last counts from the
  // departure of 44, five days or 120 hours ago, not from the earlier one of 33.
  expect(read(sendings, cargo).map(({ hours, isFinal }) => [hours, isFinal])).toEqual([
    [48, true],
    [552, false],
    [48, true],
    [12, true],
    [120, false],
  ]);
  vi.useRealTimers();
});

// None of these cases depends on the present time. An arrival without a date stops the clock at
// its start, hence 0 hours and final; DatePrih limits the hours to 24 but does not make them
// final.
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
  // The goods inside a parcel may name a plan date too, and in another notation than the sending.
  const parcels = [{ Перевозка: '0000-12', Товары: [{ ПланДата: '12.05.2026' }] }, { Перевозка: '13' }];
  // Shipment 99 is tied to its sending by the sending's id, not by a parcel that names it.
  const cargo = [
    { Number: '12', DateArrival: '0001-01-01T00:00:00', PlanDate: '2026-05-01' },
    { Number: '13', DateArrival: '2026-05-20', PlanDate: '2026-05-18' },
    { Number: '99', ИДОтправления: 'ОТ-7', PlanDate: '2026-05-25' },
  ];
  const planned = (sending: WireRecord) => read([sending], cargo)[0]?.planned;
  // The date in the goods, 12 May, comes before the sending's own 14 May. The year 0001 means no
  // date and must not win as the earliest.
  expect(planned({ DateArrival: '0001-01-01', PlanDate: '2026-05-14', Посылки: parcels })).toBe('12.05.2026');
  // Neither sending nor parcels name a date, so the shipments do: 1 May of 12 is earlier than 18
  // May of 13.
  expect(planned({ DateArrival: '0001-01-01', Посылки: [{ Перевозка: '12' }, { Перевозка: '13' }] })).toBe(
    '01.05.2026',
  );
  // Shipment 14 is unknown, which leaves the reference by id as the last resort.
  expect(planned({ ИДОтправления: 'ОТ-7', Посылки: [{ Перевозка: '14' }] })).toBe('25.05.2026');
  expect(planned({ Посылки: [{ Перевозка: '14' }] })).toBeUndefined();
});
