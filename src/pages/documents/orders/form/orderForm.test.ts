import { expect, test } from 'vitest';
import { type CalcQuote, readCalcQuote } from '@/lib/calculator/records';
import { dayFromToday } from '@/lib/dates/periods';
import { readPickupPoints } from '@/lib/orders/pickupPoints';
import { emptyCourierPlace, withPickupPoint } from '@/lib/orders/placeState';
import {
  createOrderForm,
  isOrderFormChanged,
  type OrderFormDraft,
  orderBlockReason,
  orderQuoteRequest,
  orderRoute,
  quotedPlaces,
  resumedOrderForm,
  withOrderDirection,
} from './orderForm';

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
const atPoint = withPickupPoint({ ...emptyCourierPlace('moscow'), phone: '+7 (900)' }, point, ADDRESS, 'moscow');

const form = (changes: Partial<OrderFormDraft> = {}): OrderFormDraft => ({ ...createOrderForm(), ...changes });

test('what blocks an order is said one thing after another', () => {
  const quote: CalcQuote | null = readCalcQuote({ totalRub: 2600 });
  const nowhere = emptyCourierPlace('moscow');
  const reason = (changes: Partial<OrderFormDraft>, rest = { chargeableKg: 10, quote, quoting: false }) => {
    const filled = form({ sender: { inn: '5043917281', companyName: '' }, ...changes });
    return orderBlockReason({ form: filled, route: orderRoute(filled), ...rest });
  };
  const nothing = { fromState: nowhere, dataZabora: '', sender: { inn: '', companyName: '' } };
  const noPrice = { chargeableKg: 10, quote: null, quoting: true };
  expect([
    reason(nothing, { ...noPrice, chargeableKg: 0 }),
    reason({ ...nothing, fromState: atPoint }, { ...noPrice, chargeableKg: 0 }),
    reason({ ...nothing, fromState: atPoint }, noPrice),
    reason({ sender: nothing.sender }, noPrice),
    reason({ fromState: { ...nowhere, addressKind: 'custom', addr: { ...ADDRESS, fullAddress: '' } } }, noPrice),
    reason({}, noPrice),
    reason({}, { ...noPrice, quoting: false }),
    reason({}),
  ]).toEqual([
    'Укажите адреса отправки и назначения',
    'Укажите вес или объём груза',
    'Укажите дату забора',
    'Укажите отправителя из справочника',
    'Укажите пункты отправки и назначения',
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
  expect(route.toParty).toEqual({ mode: 'point' });
  expect(route.toPoint.addressType).toBe('warehouse');
  const sentBy = (sender: OrderFormDraft['sender']) => orderRoute(form({ fromState: atPoint, sender })).fromParty;
  const companyName = ' Склад ';
  expect(sentBy({ inn: '50 43917281', companyName })).toMatchObject({
    inn: '5043917281',
    companyName: 'Склад',
    fullName: 'Анна',
  });
  // While the name to another number is being looked up, or is not to be had.
  expect(sentBy({ inn: '5043917281', companyName: '' })).toMatchObject({ inn: '5043917281', companyName: undefined });
  expect(sentBy({ inn: '3906', companyName: '', isFound: true }).companyName).toBe('Шоурум');
  // Half a number is none, and the owner of the point does not step in. The directory also has other countries' numbers.
  expect(sentBy({ inn: '50439', companyName }).inn).toBeUndefined();
  expect(sentBy({ inn: '190417281', companyName, isFound: true }).inn).toBe('190417281');
});

test('the other direction swaps the warehouses, and forgets a place that is not there', () => {
  const start = form();
  const back = withOrderDirection(start, 'kgd_mow');
  expect([back.fromState.addr, back.toState.addr]).toEqual([start.toState.addr, start.fromState.addr]);
  expect(withOrderDirection(form({ fromState: atPoint }), 'mow_kgd').fromState).toBe(atPoint);
  expect(withOrderDirection(form({ fromState: atPoint }), 'kgd_mow').fromState).toEqual(
    emptyCourierPlace('kaliningrad'),
  );
});

test('a form edited back to its start is no draft, and each file counts by itself', () => {
  const start = form({ dataZabora: '2027-01-15' });
  const withFile = (fileUpd: File | null) => ({ ...start, cargo: { ...start.cargo, fileUpd } });
  const [one, same] = [new File(['1'], 'УПД.xlsx'), new File(['1'], 'УПД.xlsx')];
  expect(isOrderFormChanged({ ...start, nomerZayavki: '1' }, start)).toBe(true);
  expect(isOrderFormChanged({ ...start, nomerZayavki: '' }, start)).toBe(false);
  expect(isOrderFormChanged(withFile(one), start)).toBe(true);
  expect(isOrderFormChanged(withFile(same), withFile(one))).toBe(true);
  expect(isOrderFormChanged(withFile(null), start)).toBe(false);
});

test('a form that is gone on with has no pickup on a day that has passed', () => {
  const left = (dataZabora: string) => resumedOrderForm(form({ dataZabora })).dataZabora;
  expect([left(dayFromToday(-1)), left(dayFromToday(0))]).toEqual(['', dayFromToday(0)]);
});

test('a declared value that is no amount holds the order back where it can be seen', () => {
  const route = orderRoute(form());
  const priced = (attachEnabled: boolean) => {
    const cargo = { ...form().cargo, declaredValueRub: Number.NaN, attachEnabled };
    return orderQuoteRequest(form({ cargo }), route, 10)?.declaredValueRub;
  };
  expect([priced(false), priced(true)]).toEqual([undefined, 0]);
});

test('a weight that is no amount does, too', () => {
  const priced = (attachEnabled: boolean) => {
    const cargo = {
      ...form().cargo,
      places: form().cargo.places.map((place) => ({ ...place, weightKg: Number.NaN })),
      attachEnabled,
    };
    return orderQuoteRequest(form({ cargo }), orderRoute(form()), 10)?.places;
  };
  expect([priced(false), priced(true)]).toMatchObject([undefined, [{ weightKg: 1 }]]);
});

test('a table part is priced by its rows, as long as it is attached', () => {
  const { cargo } = form();
  const row = { n: 1, posylka: '', items: [], otskanirvano: false, dataSkanirovaniya: '', perevozka: '' };
  const attached = { ...cargo, attachEnabled: true, tableRows: [row, row] };
  expect(quotedPlaces(attached)).toMatchObject([{ weightKg: 1, volumeM3: 0.01 }, { weightKg: 1 }]);
  expect(quotedPlaces({ ...attached, attachEnabled: false })).toBe(cargo.places);
});
