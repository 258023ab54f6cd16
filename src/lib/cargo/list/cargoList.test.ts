/*
 * Checks the cargo list from filtering to totals: which rows a filter shows and in what order, how
 * dates and vehicle names are brought to one form, and how rows are grouped by customer, sorted
 * and labelled. The filter cases share one small set of rows and name the expected ones by their
 * index there. The remaining tests bring their own data.
 */
import { describe, expect, test } from 'vitest';
import { stripCompanyForm } from '@/lib/format/names';
import type { Perevozka } from '../perevozka';
import { normalizeVehicleNumber } from '../vehicleName';
import { type CargoFilterOptions, filterCargoRows } from './filterCargoRows';
import { cargoTotals, companyLabels, groupCargoByCustomer, parseSortDate, sortCustomerGroups } from './totals';

/**
 * The expected strings below refer to positions in this array, so a new row belongs at the end.
 * The last row is only announced and must not show up in a result.
 */
const ROWS: Perevozka[] = [
  {
    Number: '000012345',
    State: 'В пути',
    StateBill: 'Оплачен',
    Sender: ' ООО Восток ',
    CitySender: 'Москва',
    CityReceiver: 'Калининград',
    AK: true,
    DatePrih: '2026-03-05T00:00:00',
    AutoReg: 'а123вс 77',
    PZV_Receiver: 'Терминал Калининград',
    Packages: [{ Package: '46012345678901', SKUs: [{ SKU: 'Чайник' }] }],
    NumberInvoice: '104512',
  },
  { Number: '0000-54321', State: 'Консолидация', StateBill: 'Отменен', DateVr: '07.03.2026', DatePrih: '04.03.2026' },
  { Number: '777', State: 'Доставлена', CitySender: 'Калининград', CityReceiver: 'Москва', DateVr: '2026-03-06' },
  { Number: '888', State: 'Получена информация', DatePrih: '2026-03-09' },
];

function shown(options: Omit<CargoFilterOptions, 'items'>): string {
  const rows = filterCargoRows({ items: ROWS, ...options });
  // Turns the result into a string of indexes, "120" for instance, which checks choice and order
  // at once. `indexOf` goes by identity, so the filter has to return the same row objects, and one
  // digit per row is enough for up to ten rows.
  return rows.map((row) => ROWS.indexOf(row)).join('');
}

describe('the cargo list shows', () => {
  // In the sorting cases row 0 was received on 5 March, row 1 on the 4th, and row 2 has no receipt
  // date: descending gives 012, ascending 102. A missing order counts as descending, so by
  // `dateVr` the 7th comes before the 6th: 120. Where linked numbers are given, they alone decide
  // about the vehicle, and row 2 passes without naming it.
  test.each<[string, Omit<CargoFilterOptions, 'items'>, string]>([
    ['all but announced shipments', {}, '012'],
    ['a number in its long form', { searchText: '0000-012345' }, '0'],
    ['a number without its zeros', { searchText: ' 12345 ' }, '0'],
    ['several numbers', { searchText: '12345 000054321' }, '01'],
    ['no numbers for a list with commas', { searchText: '12345, 54321' }, ''],
    ['a parcel by its barcode', { searchText: '46012345678901' }, '0'],
    ['an invoice whose number looks like that of a shipment', { searchText: '104512' }, '0'],
    ['a word from the goods', { searchText: 'чайник' }, '0'],
    [
      'a word from elsewhere',
      { searchText: 'ЛАМПА', cargoSearchTextByNumber: new Map([['54321', 'Лампа настольная']]) },
      '1',
    ],
    [
      'a name with "ё" and a no-break blank, typed without',
      { searchText: 'книжный перекресток', cargoSearchTextByNumber: new Map([['54321', 'Книжный\u00a0Перекрёсток']]) },
      '1',
    ],
    ['everything for a blank search', { searchText: '  ' }, '012'],
    ['one status, without states that have none', { statusFilterSet: new Set(['in_transit', 'delivered']) }, '02'],
    ['a sender by the exact name', { senderFilter: 'ООО Восток' }, '0'],
    ['nobody for part of a name', { senderFilter: 'Восток' }, ''],
    ['a payment status', { billStatusFilterSet: new Set(['cancelled']) }, '1'],
    ['a transport type', { typeFilterSet: new Set(['auto']) }, '12'],
    ['a route', { routeFilterSet: new Set(['KGD-MSK']) }, '2'],
    ['both routes without other places', { routeFilterSet: new Set(['KGD-MSK', 'MSK-KGD']) }, '02'],
    ['what is collected', { lastMileFilter: 'self_pickup' }, '0'],
    ['what is delivered', { lastMileFilter: 'delivery' }, '12'],
    ['what was fetched from the sender', { pickupLogisticsFilter: 'pickup' }, '012'],
    ['all vehicles outside service mode', { transportFilter: 'А123ВС77' }, '012'],
    ['a vehicle in service mode', { transportFilter: 'А 123 ВС 77', useServiceRequest: true }, '0'],
    [
      'exactly the shipments known to be on it',
      { transportFilter: 'А123ВС77', useServiceRequest: true, transportLinkedCargoNumbers: new Set(['777']) },
      '2',
    ],
    ['the latest receipt first, undated last', { sortBy: 'datePrih', sortOrder: 'desc' }, '012'],
    ['the earliest receipt first, undated last', { sortBy: 'datePrih', sortOrder: 'asc' }, '102'],
    ['the latest delivery first, undelivered last', { sortBy: 'dateVr' }, '120'],
  ])('%s', (_what, options, indexes) => {
    expect(shown(options)).toBe(indexes);
  });
});

// The day counts as it is written: 23:59 UTC is already 6 March in Moscow, yet the row stays on
// the 5th. With slashes, too, the day comes before the month.
test.each([
  ['2026-03-05T23:59:00Z', '05.03.2026'],
  ['05/03/2026', '05-03-2026'],
])('%j and %j are one day', (one, other) => {
  expect(parseSortDate(one)).toBe(parseSortDate(other));
  expect(parseSortDate(one)).toBe(new Date(2026, 2, 5).getTime());
});

// A container becomes four letters, a blank and seven digits; a licence plate loses its blanks and
// the words before it. Other text is only freed of its label, put in capitals and its blanks
// merged. The last word merely begins like the label "Контейнер" and has to stay whole.
test.each([
  ['msku 1234567', 'MSKU 1234567'],
  ['Контейнер: TGHU-7654321', 'TGHU 7654321'],
  ['а123вс 77', 'А123ВС77'],
  ['Тягач А 123 ВС / 777', 'А123ВС777'],
  ['В456ОР', 'В456ОР'],
  ['Наименование  ТС: Volvo  FH', 'VOLVO FH'],
  ['Контейнеровоз', 'КОНТЕЙНЕРОВОЗ'],
  [null, ''],
])('vehicle %j is %j', (text, name) => {
  expect(normalizeVehicleNumber(text)).toBe(name);
});

describe('customer groups', () => {
  const rows: Perevozka[] = [
    { Customer: 'ООО «Яблоко»', Sum: '1 200,5', Mest: 2 },
    { Customer: ' Берег ', Sum: 900 },
    { customer: 'ООО «Яблоко»', Sum: 'нет', Mest: '1' },
    {},
  ];

  test('add up their rows, in the order in which customers come', () => {
    const groups = groupCargoByCustomer(rows);
    // Both spellings of the customer field lead to one group. Its sum is 1200.5, since "нет" adds
    // nothing, and its pieces are 2 + "1" = 3, added as numbers. A row without a customer goes
    // under the dash.
    expect(groups.map(({ customer, sum, mest, count }) => [customer, sum, mest, count])).toEqual([
      ['ООО «Яблоко»', 1200.5, 3, 2],
      ['Берег', 900, 0, 1],
      ['—', 0, 0, 1],
    ]);
    expect(cargoTotals([])).toEqual({ sum: 0, mest: 0, pw: 0, w: 0, vol: 0, count: 0 });
  });

  // By count, "Берег" and the dash are equal with one row each and keep the order in which they
  // came.
  test.each([
    ['sum', 'desc', 'ООО «Яблоко», Берег, —'],
    ['count', 'asc', 'Берег, —, ООО «Яблоко»'],
    ['customer', 'asc', '—, Берег, ООО «Яблоко»'],
    ['customer', 'desc', 'ООО «Яблоко», Берег, —'],
  ])('sort by %s %s', (column, order, names) => {
    const sorted = sortCustomerGroups(groupCargoByCustomer(rows), column, order, stripCompanyForm);
    expect(sorted.map((group) => group.customer).join(', ')).toBe(names);
  });
});

test('companies that would look alike without their legal form are shown in full', () => {
  const names = ['ООО «Янтарь»', 'Янтарь', 'ООО «Балтика»'];
  // The names are handed over twice because a repeated name is no clash: "Балтика" still loses its
  // legal form. The two others would both read "Янтарь" and so stay as they are.
  expect(names.map(companyLabels([...names, ...names]))).toEqual(['ООО «Янтарь»', 'Янтарь', 'Балтика']);
});
