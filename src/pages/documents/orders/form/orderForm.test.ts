/*
 * Exercises the plain functions behind the order form without rendering it or calling the back
 * end. A form built from defaults, with a few fields replaced, goes through `orderRoute` and then
 * into the blocking reason or the quote request, so a case shows how one change travels through
 * both. Other cases change direction, addresses or files and compare the resulting form with its
 * start. The last ones look at the places a price is asked for. The pickup point, address and
 * files at module level are shared and never mutated.
 */
import { expect, test } from 'vitest';
import { type CalcQuote, readCalcQuote } from '@/lib/calculator/records';
import { dayFromToday } from '@/lib/dates/periods';
import { normalizeFivepostRow } from '@/lib/orders/orderRows';
import { readPickupPoints } from '@/lib/orders/pickupPoints';
import { emptyCourierPlace, withPickupPoint } from '@/lib/orders/placeState';
import {
  createEmptyOrderCargo,
  createOrderForm,
  isOrderFormChanged,
  type OrderCargoState,
  type OrderFormDraft,
  orderBlockReason,
  orderQuoteRequest,
  orderRoute,
  quotedPlaces,
  resumedOrderForm,
  withOrderDirection,
  withPlace,
} from './orderForm';

/**
 * The dash in the tax number is deliberate: the route has to carry digits only, so "39-06" is
 * expected as "3906" further down.
 */
const [point] = readPickupPoints([
  { Ссылка: 'ref', Наименование: 'Шоурум', ГородНаименование: 'Москва', ВладелецИНН: '39-06', КонтактноеЛицо: 'Анна' },
]);
if (!point) throw new Error('no point');
const ADDRESS = {
  label: 'Шоурум',
  fullAddress: 'Пятницкая, 41',
  point: { lat: 55.7, lon: 37.6 },
  city: 'moscow',
} as const;
/**
 * The phone is incomplete on purpose. Blocking cases that use this place still report weight or
 * date, because those are checked before phones.
 */
const atPoint = withPickupPoint({ ...emptyCourierPlace('moscow'), phone: '+7 (900)' }, point, ADDRESS, 'moscow');

/**
 * Replacement is shallow: a case that passes `cargo` or `sender` must pass the whole object.
 * Untouched, the form runs from the Moscow warehouse to the Kaliningrad one with pickup tomorrow.
 */
const form = (changes: Partial<OrderFormDraft> = {}): OrderFormDraft => ({ ...createOrderForm(), ...changes });

test('what blocks an order is said one thing after another', () => {
  const quote: CalcQuote | null = readCalcQuote({ totalRub: 2600 });
  const nowhere = emptyCourierPlace('moscow');
  // By default weight and price are ready, so a case without a second argument can be blocked only
  // by its form.
  const reason = (changes: Partial<OrderFormDraft>, rest = { chargeableKg: 10, quote, quoting: false }) => {
    // A complete sender comes before the changes, so that a case can still take it away.
    const filled = form({ sender: { inn: '5043917281', companyName: '' }, ...changes });
    return orderBlockReason({ form: filled, route: orderRoute(filled), ...rest });
  };
  // Several gaps at once prove the order of the checks: with address, weight, date and sender all
  // lacking, only the address is mentioned.
  const nothing = { fromState: nowhere, dataZabora: '', sender: { inn: '', companyName: '' } };
  const noPrice = { chargeableKg: 10, quote: null, quoting: true };
  // The cases follow the order of the checks in `orderBlockReason`. In the sixth an address object
  // exists but its text is empty: it passes as chosen, yet yields an empty `punkt`.
  expect([
    reason(nothing, { ...noPrice, chargeableKg: 0 }),
    reason({ fromState: { ...nowhere, addressKind: 'custom', query: 'Лесная, 5' } }),
    reason({ ...nothing, fromState: atPoint }, { ...noPrice, chargeableKg: 0 }),
    reason({ ...nothing, fromState: atPoint }, noPrice),
    reason({ sender: nothing.sender }, noPrice),
    reason({ fromState: { ...nowhere, addressKind: 'custom', addr: { ...ADDRESS, fullAddress: '' } } }, noPrice),
    reason({ fromState: { ...nowhere, addressKind: 'custom', addr: ADDRESS, phone: '+7 (912) 345' } }, noPrice),
    reason({}, noPrice),
    reason({}, { ...noPrice, quoting: false }),
    reason({}),
  ]).toEqual([
    'Укажите адреса отправки и назначения',
    'Выберите адрес из подсказок',
    'Укажите вес или объём груза',
    'Укажите дату забора',
    'Укажите отправителя из справочника',
    'Укажите пункты отправки и назначения',
    'Введите телефон полностью',
    'Дождитесь окончания расчёта',
    'Дождитесь расчёта стоимости',
    '',
  ]);
});

test('the owner of a pickup point sends, unless somebody else was chosen', () => {
  const route = orderRoute(form({ fromState: atPoint }));
  expect(route.fromParty).toEqual({
    mode: 'courier',
    inn: '3906',
    companyName: 'Шоурум',
    fullName: 'Анна',
    phone: '+7 (900)',
  });
  expect(route.fromPoint).toEqual({ punkt: 'ref', addressType: 'pvz', pvzRef: 'ref' });
  // A warehouse has no contact to give, and empty fields are dropped, so only the mode remains.
  expect(route.toParty).toEqual({ mode: 'point' });
  expect(route.toPoint.addressType).toBe('warehouse');
  const sentBy = (sender: OrderFormDraft['sender']) => orderRoute(form({ fromState: atPoint, sender })).fromParty;
  const companyName = ' Склад ';
  // The chosen sender replaces number and name, while the contact person still comes from the
  // pickup point.
  expect(sentBy({ inn: '50 43917281', companyName })).toMatchObject({
    inn: '5043917281',
    companyName: 'Склад',
    fullName: 'Анна',
  });
  // While the name to another number is being looked up, or is not to be had.
  expect(sentBy({ inn: '5043917281', companyName: '' })).toMatchObject({ inn: '5043917281', companyName: undefined });
  // The number equals the owner's, so the empty name is filled from the point.
  expect(sentBy({ inn: '3906', companyName: '', isFound: true }).companyName).toBe('Шоурум');
  // Half a number is none, and the owner of the point does not step in. The directory also has other countries' numbers.
  expect(sentBy({ inn: '50439', companyName }).inn).toBeUndefined();
  // Nine digits fail the length check of 10 or 12 and pass only because `isFound` is set.
  expect(sentBy({ inn: '190417281', companyName, isFound: true }).inn).toBe('190417281');
});

test('the other direction swaps the warehouses, and forgets a place that is not there', () => {
  const start = form();
  const back = withOrderDirection(start, 'kgd_mow');
  expect([back.fromState.addr, back.toState.addr]).toEqual([start.toState.addr, start.fromState.addr]);
  // `toBe` asks for the same object: a place already in the right city is handed back untouched.
  expect(withOrderDirection(form({ fromState: atPoint }), 'mow_kgd').fromState).toBe(atPoint);
  // The Moscow point cannot start a route from Kaliningrad. It gives way to an empty courier
  // place, not to a warehouse, so the delivery mode survives.
  expect(withOrderDirection(form({ fromState: atPoint }), 'kgd_mow').fromState).toEqual(
    emptyCourierPlace('kaliningrad'),
  );
});

test('a new address in the other city turns the whole route round', () => {
  const entered = { ...emptyCourierPlace('kaliningrad', 'custom'), phone: '+7 (900)' };
  const turned = withPlace(form(), 'from', entered);
  // The entered place survives the turn because it already lies in the new starting city; only the
  // far end is rebuilt.
  expect(turned).toEqual({ ...withOrderDirection(form(), 'kgd_mow'), fromState: entered });
  expect(withPlace(turned, 'to', { ...entered, city: 'moscow' }).direction).toBe('kgd_mow');
  expect(withPlace(turned, 'to', entered)).toMatchObject({ direction: 'mow_kgd', toState: entered });
});

test('a form edited back to its start is no draft, and each file counts by itself', () => {
  const start = form({ dataZabora: '2027-01-15' });
  const withFile = (fileUpd: File | null) => ({ ...start, cargo: { ...start.cargo, fileUpd } });
  const [one, same] = [new File(['1'], 'УПД.xlsx'), new File(['1'], 'УПД.xlsx')];
  expect(isOrderFormChanged({ ...start, nomerZayavki: '1' }, start)).toBe(true);
  // Equal values in a new object are no change, since the forms are compared as JSON text.
  expect(isOrderFormChanged({ ...start, nomerZayavki: '' }, start)).toBe(false);
  expect(isOrderFormChanged(withFile(one), start)).toBe(true);
  // Both files serialize to the same text, so only the comparison by identity can tell them apart.
  expect(isOrderFormChanged(withFile(same), withFile(one))).toBe(true);
  expect(isOrderFormChanged(withFile(null), start)).toBe(false);
});

test('a form that is gone on with has no pickup on a day that has passed', () => {
  const left = (dataZabora: string) => resumedOrderForm(form({ dataZabora })).dataZabora;
  // Today is the boundary: yesterday is emptied, today stays.
  expect([left(dayFromToday(-1)), left(dayFromToday(0))]).toEqual(['', dayFromToday(0)]);
});

const attached = (changes: Partial<OrderCargoState>): OrderCargoState => ({
  ...createEmptyOrderCargo(),
  attachEnabled: true,
  ...changes,
});
const file = new File(['1'], 'УПД.xlsx');
const letter = new File(['1'], 'Заявка.pdf');

// An empty last column means that nothing blocks. The PDF passes because only an Excel file is
// expected to have yielded rows.
test.each([
  ['no file', {}, /^Загрузите файл/],
  ['goods without their number of places', { fileUpd: file }, 'Укажите «Кол-во мест»'],
  ['goods that nobody has dealt out', { fileUpd: file, kolvoMest: '2' }, /^Нажмите «Создать места»/],
  ['a list that could not be read', { attachMode: 'file', fileZayavki: file }, /^Файл не прочитан/],
  ['a file for the manager alone', { attachMode: 'file', fileZayavki: letter }, ''],
] as const)('nothing unseen is ordered in place of attached goods: %s', (_, changes, reason) => {
  const filled = form({ sender: { inn: '5043917281', companyName: '' }, cargo: attached(changes) });
  const route = orderRoute(filled);
  const quote = readCalcQuote({ totalRub: 2600 });
  const said = orderBlockReason({ form: filled, route, chargeableKg: 100, quote, quoting: false });
  // The empty reason is compared exactly, as an empty pattern would match any text.
  expect(said).toEqual(reason ? expect.stringMatching(reason) : '');
  // Price and order must agree: no quote is requested exactly where the goods hold the order back.
  expect(orderQuoteRequest(filled, route, 100) === null).toBe(reason !== '');
});

test('a figure that is no amount holds the order back where it can be seen', () => {
  const priced = (changes: Partial<OrderCargoState>) =>
    orderQuoteRequest(form({ cargo: { ...createEmptyOrderCargo(), ...changes } }), orderRoute(form()), 10)?.places;
  const places = createEmptyOrderCargo().places.map((place) => ({ ...place, weightKg: Number.NaN }));
  const withFile = { attachEnabled: true, attachMode: 'file', fileZayavki: letter } as const;
  expect(priced({ places })).toBeUndefined();
  // The attached file hides the place fields, so the faulty weight is replaced by an unmeasured
  // place of 1 kg.
  expect(priced({ ...withFile, places })).toMatchObject([{ weightKg: 1 }]);
  // The declared value has no such replacement and still stops the request.
  expect(priced({ ...withFile, declaredValueRub: Number.NaN })).toBeUndefined();
});

test('a table part is priced by its rows, as long as it is attached', () => {
  const row = { n: 1, posylka: '', items: [], otskanirvano: false, dataSkanirovaniya: '', perevozka: '' };
  const cargo = attached({ tableRows: [row, row] });
  // Rows are merely counted: two rows give two unmeasured places, even when they are the same
  // object.
  expect(quotedPlaces(cargo)).toMatchObject([{ weightKg: 1, volumeM3: 0.01 }, { weightKg: 1 }]);
  expect(quotedPlaces({ ...cargo, attachEnabled: false })).toEqual(cargo.places);
});

test("the partner's parcels are priced as its file has measured them, each once", () => {
  const size = { lengthMm: 600, widthMm: 500, heightMm: 400 };
  // Five rows make four places, as barcode "1" repeats. 600 × 500 × 400 mm is 0.12 m³, so two
  // places under barcode "2" make 0.24 m³ while the weight stays 4 kg. Without a height the
  // unmeasured size is used.
  const rows = [
    { omniBarcode: '1', weightG: 12_500, ...size },
    { omniBarcode: '1', weightG: 12_500, ...size },
    { omniBarcode: '2', weightG: 4000, placesCount: 2, ...size },
    { clientOrderNo: 'К-3', ...size, heightMm: null },
    { clientOrderNo: 'К-4', weightG: 500 },
  ];
  const cargo = attached({ fivepostRows: rows.map(normalizeFivepostRow) });
  expect(quotedPlaces(cargo)).toMatchObject([
    { weightKg: 12.5, volumeM3: 0.12, lengthCm: 60, widthCm: 50, heightCm: 40 },
    { weightKg: 4, volumeM3: 0.24 },
    { weightKg: 1, volumeM3: 0.01, lengthCm: 20 },
    { weightKg: 0.5, volumeM3: 0.01 },
  ]);
});
