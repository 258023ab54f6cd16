/*
 * Runs the number readers, lookups, filters, totals and cards of the documents over small
 * hand-made rows. One pair of shipments, `CARGO`, feeds the lookups, the totals and the cards, so
 * a change to it shifts expected values in several tests. Filter results are written as strings of
 * row positions: "02" means that the first and the third row were left, in that order. The filters
 * must hand back the very row objects, because `places` finds them by identity and would give -1
 * for a copy.
 */
import { describe, expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { buildPaymentByCargoNumber } from '@/lib/payments/shipmentPayments';
import type { WireRecord } from '@/lib/wire/record';
import { findActInvoice } from './actInvoice';
import { filterByActiveCompany } from './activeCompany';
import {
  buildRouteByCargoNumber,
  buildStateByCargoNumber,
  buildSumByCargoNumber,
  buildTransportByCargoNumber,
  lookupByCargoNumber,
} from './cargoLookups';
import { toDocumentDateParam } from './documentDate';
import {
  type FilterActsOptions,
  type FilterInvoicesOptions,
  type FilterOrdersOptions,
  filterActs,
  filterInvoices,
  filterOrders,
} from './documentFilters';
import { documentNumbersEqual, firstCargoNumberOfInvoice, invoiceCargoNumbers, invoiceLines } from './documentNumbers';
import { buildInvoiceCargoCards, groupInvoicesByCustomer, summarizeInvoices } from './documentTotals';

/**
 * The first row has its number in the long form and its amounts as text with a comma. The second
 * has a numeric `number`, no state, no receiving city and a sum of 0. Together they hold 3 places
 * and a weight of 10.5.
 */
const CARGO: Perevozka[] = [
  {
    Number: '0000-045678',
    State: 'В пути',
    CitySender: 'Москва',
    CityReceiver: 'Калининград',
    AutoReg: 'а123вс77',
    Sum: '1 500,00',
    Mest: 2,
    W: '10,5',
    DatePrih: '2026-03-05',
  },
  { number: 777, CitySender: 'Тверь', Sum: 0, Mest: 1 },
];

/** Which rows a filter left, by their place in the list. */
const places = (rows: readonly WireRecord[], left: readonly WireRecord[]) =>
  left.map((row) => rows.indexOf(row)).join('');

// The prefix, leading zeros and a trailing letter don't tell numbers apart; different digits do.
// Two empty numbers are unequal because an empty identity matches nothing.
test.each([
  ['0000-00123', '123', true],
  ['12', '12A', true],
  ['A1', 'A2', false],
  ['', '', false],
])('document numbers %j and %j are equal: %j', (one, other, equal) => {
  expect(documentNumbersEqual(one, other)).toBe(equal);
});

// The time of day is dropped: both ways of writing a day end at midnight. Unreadable input gives
// null.
test.each([
  ['2024-03-05 12:30', '2024-03-05T00:00:00'],
  ['05.03.2024', '2024-03-05T00:00:00'],
  ['not a date', null],
  [null, null],
])('date %j is asked for as %j', (date, parameter) => {
  expect(toDocumentDateParam(date)).toBe(parameter);
});

describe('cargo numbers of a document', () => {
  test('come from its lines, then from its own fields, each spelling once', () => {
    // The line's `Number` repeats the 045678 already taken from `Operation`, so it adds nothing;
    // the date is not taken for a number, and the null line is skipped. `CargoNumber` is spelled
    // without the zero and so stays as a fourth entry: spellings are merged later, by
    // `invoiceCargoKeys`.
    const invoice = {
      List: [
        { Operation: 'Перевозка 0000-045678 от 01.02.2024', Number: '045678' },
        null,
        { Содержание: '11111, 22222' },
      ],
      CargoNumber: '45678',
    };
    expect(invoiceCargoNumbers(invoice)).toEqual(['045678', '11111', '22222', '45678']);
    expect(firstCargoNumberOfInvoice({})).toBeNull();
  });

  test('are no amounts of money or weight', () => {
    // The figures after 45678 are long enough to pass for cargo numbers; the unit behind each
    // rules it out, also across a no-break space.
    const line =
      'Перевозка 45678, вес 12500 кг, объявленная стоимость 150000 руб., страховка 12345,50\u00a0₽, 99999 р.';
    expect(invoiceCargoNumbers({ List: [{ Operation: line }] })).toEqual(['45678']);
    // Units count as whole words: "КГД" starts like "кг" and "Рубцовск" like "руб", yet both
    // numbers stay. A `List` of plain text is read as the `Operation` of a single line.
    expect(invoiceCargoNumbers({ List: 'Перевозки 45678 КГД – МСК, 45679 Рубцовск' })).toEqual(['45678', '45679']);
  });

  test('are looked for in lines of any shape', () => {
    // A null under `List` doesn't end the search; the next key with usable lines is taken.
    expect(invoiceLines({ List: null, Строки: ' Перевозка 12345 ' })).toEqual([{ Operation: 'Перевозка 12345' }]);
    expect(invoiceLines({ Items: { Name: 'x' } })).toEqual([{ Name: 'x' }]);
  });
});

test('shipments are looked up by any form of their number', () => {
  const read = (map: ReadonlyMap<string, unknown>) =>
    ['45678', '0000-045678', '777', '', null].map((number) => lookupByCargoNumber(map, number));
  expect(read(buildStateByCargoNumber(CARGO))).toEqual(['В пути', 'В пути', undefined, undefined, undefined]);
  // `slice(1, 3)` picks the answers for 0000-045678 and 777. With one city known, the route is
  // that city's name alone.
  expect(read(buildRouteByCargoNumber(CARGO)).slice(1, 3)).toEqual(['MSK – KGD', 'Тверь']);
  expect(read(buildTransportByCargoNumber(CARGO)).slice(1, 3)).toEqual(['а123вс77', undefined]);
  // A sum of 0 is looked up as undefined, like a missing one.
  expect(read(buildSumByCargoNumber(CARGO)).slice(1, 3)).toEqual([1500, undefined]);
});

test.each([
  ['a tax number', { activeInn: '39 1' }, '023'],
  ['a tax number and a name', { activeInn: '391', activeCustomerName: 'ООО «Берег»' }, '023'],
  ['a name', { activeCustomerName: 'Берег' }, '02'],
  ['nothing', {}, '0123'],
])('the active company given by %s keeps its documents', (_by, company, kept) => {
  // By tax number a row is dropped when it names a different one, so rows 2 and 3, which name
  // none, stay. By name alone the row has to name the company, be it as the sender, and the empty
  // row goes.
  const rows = [
    { ИННПолучателя: '391', Customer: 'ООО «Берег»' },
    { INN: '772', Customer: 'Чужие' },
    { Sender: 'ООО «Берег»' },
    {},
  ];
  expect(places(rows, filterByActiveCompany(rows, company))).toBe(kept);
});

describe('invoices', () => {
  // The first invoice reaches both shipments through its lines; the second names no shipment but
  // has cities of its own; the third has little more than a date and an EDO status.
  const invoices = [
    {
      Number: 'С-1',
      INN: '39',
      Customer: 'ООО «Берег»',
      Date: '2026-03-05',
      Sum: 100,
      List: [{ Name: 'Груз 0000-000777' }, { Name: 'Груз 45678' }],
    },
    {
      Number: 'С-2',
      INN: '77',
      Date: '04.03.2026',
      Sum: 200,
      StateBill: 'Оплачен',
      CitySender: 'Калининград',
      CityReceiver: 'Москва',
    },
    { Number: 'С-3', Date: '2026-03-06', recipientResponseStatusUPD: 'Sent' },
  ];
  const maps = {
    cargoStateByNumber: buildStateByCargoNumber(CARGO),
    cargoRouteByNumber: buildRouteByCargoNumber(CARGO),
    cargoTransportByNumber: buildTransportByCargoNumber(CARGO),
    cargoPayments: buildPaymentByCargoNumber(CARGO),
  };

  // Some rows rest on less obvious rules. An invoice with no tax number is dropped for the active
  // company, yet counts among those that aren't partners. No shipment has the vehicle "X", so the
  // first invoice gets in through the linked number 45678. "Нет статуса" alone leaves even the
  // invoice with `Sent`. The date rows check order across both ways of writing a day: 04.03.2026
  // comes before 2026-03-05.
  test.each<[string, Omit<FilterInvoicesOptions, 'items'>, string]>([
    ['the active company, without those that name none', { activeInn: '39' }, '0'],
    ['everybody in service mode', { activeInn: '39', useServiceRequest: true }, '012'],
    ['a customer by the exact name', { customerFilter: 'ООО «Берег»' }, '0'],
    ['favourites', { invoiceFavoritesOnly: true, isInvoiceFavorite: (number) => number === 'С-2' }, '1'],
    ['a payment status', { billStatusFilterSet: new Set(['unpaid']) }, '0'],
    ['a route, their own or that of one of the shipments', { routeFilterSet: new Set(['MSK-KGD', 'KGD-MSK']) }, '01'],
    ['the state of one of the shipments', { deliveryStatusFilterSet: new Set(['in_transit']) }, '0'],
    ['the vehicle of the shipment', { transportFilter: 'А 123 ВС 77' }, '0'],
    ['linked shipments', { transportFilter: 'X', transportLinkedCargoNumbers: new Set(['45678']) }, '0'],
    ['a search in any letter case', { searchText: ' БЕРЕГ 2026 ' }, '0'],
    ['a search with signs in it', { searchText: 'с-2' }, '1'],
    ['a sum as it is shown', { searchText: '100,00 ₽' }, '0'],
    ['a day as it is shown', { searchText: '05.03.2026' }, '0'],
    ['an EDO status', { edoStatusFilterSet: new Set(['Неизвестный статус: Sent']) }, '2'],
    ['the lack of an EDO status', { edoStatusFilterSet: new Set(['Нет статуса']) }, '012'],
    ['partners', { edoCounterpartyFilter: 'with', edoPartnerInns: new Set(['77']) }, '1'],
    ['others than partners', { edoCounterpartyFilter: 'without', edoPartnerInns: new Set(['77']) }, '02'],
    ['the earliest first', { sortBy: 'date', sortOrder: 'asc' }, '102'],
    ['the latest first', { sortBy: 'date', sortOrder: 'desc' }, '201'],
  ])('are narrowed to %s', (_what, options, kept) => {
    expect(places(invoices, filterInvoices({ items: invoices, ...maps, ...options }))).toBe(kept);
  });

  test('add up with each shipment counted once', () => {
    // The added invoice has its sum as text and refers to shipment 45678 again. Roubles come to
    // 100 + 200 + 0 + 50 = 350, with `Balance` left aside, while the places stay at 2 + 1 = 3.
    const twice = [...invoices, { Sum: '50', Balance: 20, CargoNumber: '0000-45678' }];
    const totals = { count: 4, mest: 3, pw: 0, w: 10.5, vol: 0 };
    expect(summarizeInvoices(twice, CARGO)).toEqual({ sum: 350, ...totals });
    // Invoices that name no customer share the group "—": 200 + 0 + 50.
    expect(groupInvoicesByCustomer(twice).map(({ customer, sum }) => [customer, sum])).toEqual([
      ['ООО «Берег»', 100],
      ['—', 250],
    ]);
  });

  test('give a card for each shipment of each invoice, the latest first', () => {
    const [transport] = invoices;
    // 45678 is a known shipment, so the contract's 36001 gets no card. The 99999 below is its
    // invoice's sole number and keeps a card with a null `cargo`.
    const storage = { CargoNumber: '045678', List: [{ Name: 'Хранение груза 45678 по договору 36001' }] };
    const cards = buildInvoiceCargoCards([...invoices, storage, { CargoNumber: '99999', Date: '2027-01-03' }], CARGO);
    // The last three cards share the day 2026-03-05: 777 has no `DatePrih` and takes the invoice's
    // date, 45678 brings its own. On equal days the stable sort keeps the order of the invoices
    // and of their numbers.
    expect(cards.map(({ cargoNumber, cargo, invoice }) => [cargoNumber, cargo, invoice])).toMatchObject([
      ['99999', null, {}],
      ['777', CARGO[1], transport],
      ['45678', CARGO[0], transport],
      ['45678', CARGO[0], storage],
    ]);
  });
});

describe('UPD', () => {
  // Both invoices have the same number once the prefix is set aside. The act has no customer or
  // date to decide by, so the first in the list wins.
  const invoices = [{ Number: '0000-12', recipientResponseStatusUPD: 'NotAcceptable' }, { Number: '12' }];
  const acts = [
    { Number: '1', Invoice: '12' },
    { Number: '2', Счёт: '99', INN: '39' },
  ];

  test('take their EDO status from the first invoice of their number', () => {
    expect(acts.map((act) => findActInvoice(act, invoices))).toEqual([invoices[0], null]);
    expect(findActInvoice({}, invoices)).toBeNull();
  });

  test('belong to the invoice of their customer and time, where several have the number', () => {
    const alike = [
      { Number: '7', INN: '1', Date: '2026-01-14' },
      { Number: '0007', INN: '1', Date: '2027-01-12' },
      { Number: '7', INN: '2', Date: '2026-12-30' },
      { Number: '7', Customer: 'ООО «Тис»' },
    ];
    const invoiceOf = (act: WireRecord) => findActInvoice({ Invoice: '7', ...act }, alike);
    // The customer is weighed before the date: `alike[2]` is one day from this act but has another
    // tax number. Of the two left, `alike[1]` is 14 days away and `alike[0]` 349.
    expect(invoiceOf({ INN: '1', Date: '2026-12-29' })).toBe(alike[1]);
    expect(invoiceOf({ INN: '1', Date: '2026-02-01' })).toBe(alike[0]);
    expect(invoiceOf({ INN: '2', Date: '2026-02-01' })).toBe(alike[2]);
    // No invoice has the tax number 3, so the name decides, whatever the company form around it.
    expect(invoiceOf({ INN: '3', Customer: 'Тис', Date: '2026-02-01' })).toBe(alike[3]);
    // A lone invoice of that number is taken even though the tax number differs.
    expect(findActInvoice({ Invoice: '8', INN: '1', Date: '2026-02-01' }, [{ Number: '8', INN: '2' }])).not.toBeNull();
  });

  // Act 0 is matched through the `NotAcceptable` of its invoice, not by a field of its own. Act 1
  // has no invoice, and "Нет статуса" doesn't keep it either.
  test.each<[string, Omit<FilterActsOptions, 'sortedActs'>, string]>([
    ['an EDO status', { edoStatusFilterSet: new Set(['Не принят получателем']) }, '0'],
    ['nothing by the lack of a status', { edoStatusFilterSet: new Set(['Нет статуса']) }, ''],
    ['a search for their invoice', { searchText: '99' }, '1'],
    ['the active company', { activeInn: '39' }, '1'],
  ])('are narrowed to %s', (_what, options, kept) => {
    expect(places(acts, filterActs({ sortedActs: acts, invoices, ...options }))).toBe(kept);
  });
});

describe('orders and sendings', () => {
  const parcel: WireRecord = { Товары: [{ Name: 'Чайник' }] };
  // The parcel contains itself, so gathering an order's text has to stop at some depth, or the
  // searches below would never end.
  parcel.itself = parcel;
  const orders = [
    { ЗаказчикИНН: '39', State: 'В пути', AK: 1, AutoReg: 'а123вс 77', Посылки: [parcel], Date: '2026-03-05' },
    { Отправитель: 'ООО "Берег"', ГородОтправления: 'Калининград', ГородНазначения: 'Москва', Date: '2026-03-04' },
  ];

  // An order without a tax number is dropped when the company is given by number alone, but stays
  // when its sender has the company's name, whatever the quotation marks. The vehicle is stored
  // with a blank and still found without it, since the search text also holds the shown form. With
  // no `sortOrder` the earliest comes first.
  test.each<[string, Omit<FilterOrdersOptions, 'items'>, string]>([
    ['the company by its number', { activeInn: '39' }, '0'],
    ['the company by its name as the sender', { activeInn: '5', activeCustomerName: 'ООО «Берег»' }, '1'],
    ['everybody in service mode', { activeInn: '39', useServiceRequest: true }, '01'],
    ['a transport type', { typeFilterSet: new Set(['ferry']) }, '0'],
    ['a route', { routeFilterSet: new Set(['KGD-MSK']) }, '1'],
    ['a state', { deliveryStatusFilterSet: new Set(['in_transit']) }, '0'],
    ['a vehicle', { transportFilter: 'А123ВС77' }, '0'],
    ['goods deep inside', { searchText: 'чайник' }, '0'],
    ['a vehicle as it is shown', { searchText: 'а123вс77' }, '0'],
    ['the earliest first', { sortBy: 'date' }, '10'],
  ])('are narrowed to %s', (_what, options, kept) => {
    expect(places(orders, filterOrders({ items: orders, ...options }))).toBe(kept);
  });
});
