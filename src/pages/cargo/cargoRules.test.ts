/*
 * Checks the rules of the cargo list that need no page: which shipments a search word finds, how
 * rows are sorted, which company name counts as the active one, and what a shared text tells to
 * whom. Each test feeds small handmade rows to one function and compares the whole result, so an
 * extra or misplaced entry fails as well as a missing one.
 */
import { describe, expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { findInTexts, sendingsSearchTextByNumber } from './sendingsSearchText';
import { cargoShareText } from './shareCargo';
import { type InnerColumn, sortCargoInnerRows } from './sortCargoInnerRows';
import { activeCompanyName } from './useCargoPerevozki';

test('a shipment is found by what its sendings say of themselves and of its own parcels, and by its goods', () => {
  // The three sendings hold the shipment number in different places: on a parcel, on the goods
  // inside a parcel, and on the sending itself.
  const sendings = sendingsSearchTextByNumber([
    {
      Номер: 'А-1',
      Посылки: [
        { Перевозка: '000012345', Товары: { ТМЦ: 'Чайник' } },
        { ЗаказчикНаименование: 'Тис', Товары: [{ Перевозка: '0000-777' }] },
      ],
    },
    { Номер: 'Б-2', НомерПеревозки: '12345', Посылки: [{ Товары: { ТМЦ: 'Ваза' } }] },
    { Номер: 'В-3' },
  ]);
  // Searches two maps at once, both keyed by shipment number, and keeps only the keys. The second
  // map stands for goods known apart from the sendings.
  const find = (word: string) => [...findInTexts(word, [sendings, new Map([['888', 'лампа и чайник']])]).keys()];
  // A sending's own number leads to all its shipments. Keys come out bare: '000012345' becomes
  // '12345' and '0000-777' becomes '777', otherwise the two maps would not meet on one key.
  expect(find('а-1')).toEqual(['12345', '777']);
  // Case and the trailing space do not matter. The kettle lies in the first parcel only, so '777'
  // from the same sending must stay out.
  expect(find('ЧАЙНИК ')).toEqual(['12345', '888']);
  expect(find('тис')).toEqual(['777']);
  // Parcels without a number fall back on that of their sending. '12345' has by now gathered texts
  // from two sendings, and neither may overwrite the other.
  for (const word of ['б-2', 'ваза']) expect(find(word)).toEqual(['12345']);
  // A sending that names no shipment has nothing to lead to, so even its own number finds nothing.
  expect(find('в-3')).toEqual([]);
});

// Each case gives a column and the expected ascending order of the letters; `null` leaves the rows
// as they came.
test.each<[InnerColumn | null, string]>([
  [null, 'a b c d'],
  ['number', 'c a d b'],
  // The accounting system writes dates in both ways; a row without one is the earliest.
  ['datePrih', 'd b a c'],
  ['planDate', 'c d a b'],
  ['sum', 'd b c a'],
])('shipments sorted by %s', (column, order) => {
  // Read as numbers, the sums are 1200.5, 90, 400 and none, which gives d b c a. Compared as text,
  // '1 200,5' would come before 90.
  const rows: Perevozka[] = [
    { W: 'a', Number: '000000200', DatePrih: '02.03.2026', DateArrival: '2026-03-20', Sum: '1 200,5' },
    { W: 'b', Number: '000000900', DatePrih: '2026-02-28', DateArrival: '2026-04-01', Sum: 90 },
    { W: 'c', Number: '000000100', DatePrih: '2026-03-05', Sum: 400 },
    { W: 'd', Number: '000000300', DateArrival: '1900-01-01' },
  ];
  // The letter in `W` is only a label here, to tell the rows apart in the expected strings.
  const letters = (sorted: readonly Perevozka[]) => sorted.map((row) => row.W).join(' ');
  expect(letters(sortCargoInnerRows(rows, column, 'asc', new Map()))).toBe(order);
  // Descending is the full reverse, so the row without a sum moves from first to last.
  if (column === 'sum') expect(letters(sortCargoInnerRows(rows, column, 'desc', new Map()))).toBe('a c b d');
});

describe('the name of the active company', () => {
  // A row in which the company is only the receiver: its customer is somebody else and must not
  // lend its name.
  const stranger: Perevozka = { Customer: 'Чужая', INN: '77', _role: 'Receiver' };
  // The accepted row in the first case has no tax number, and that does not rule it out; in the
  // last case a different one, 78 against 39, does.
  test.each<[string, Perevozka[], string | undefined, string]>([
    ['comes from a row in which it is the customer', [stranger, { Customer: 'Своя', _role: 'Customer' }], '39', 'Своя'],
    ['is never that of a customer whose parcel it receives', [stranger], undefined, ''],
    ['is not that of another tax number', [{ Customer: 'Вторая', INN: '78', _role: 'Customer' }], '39', ''],
  ])('%s', (_rule, rows, inn, name) => {
    expect(activeCompanyName(rows, inn)).toBe(name);
  });
});

describe('the text to share', () => {
  // Holds the awkward values on purpose: a date of year 1, which must show as a dash, and a blank
  // order, which must give no line.
  const cargo: Perevozka = {
    Number: '000012345',
    State: 'Поставлена на доставку',
    DatePrih: '2026-03-05',
    DateVr: '2026-03-09',
    DateArrival: '0001-01-01T00:00:00',
    Customer: 'ООО «Янтарь»',
    CitySender: 'Москва',
    AK: true,
    Mest: 2,
    PW: 12.5,
    Sum: 900,
    StateBill: 'Оплачен',
    W: 11,
    AutoReg: 'А123ВС77',
    Sum_paid: 900,
    Order: ' ',
    Packages: [{ Package: '46' }],
    _role: 'Customer',
  };
  // These nine lines open the text for every reader, whatever the role or rights.
  const always = [
    'Консолидация: 000012345',
    'Статус: На доставке',
    'Приход: чт, 05.03.2026',
    'Доставка: -',
    'Заказчик: Янтарь',
    'Тип перевозки: Паром',
    'Место отправления: MSK',
    'Место получения: -',
    'Мест: 2',
  ];
  // Amounts may contain non-breaking spaces, which look the same in a failed comparison but are
  // not equal to plain ones.
  const plain = (text: string) => text.replaceAll('\u00a0', ' ').split('\n');

  test('tells staff everything', () => {
    expect(plain(cargoShareText(cargo, { useServiceRequest: true, showSums: true }))).toEqual([
      ...always,
      'Плат. вес: 12.5 кг',
      'Стоимость: 900,00 ₽',
      'Статус счета: Оплачен',
      'Вес: 11 кг',
      'CitySender: Москва',
      'AK: true',
      'Транспортное средство: А123ВС77',
      'Sum_paid: 900',
      'Packages: [{"Package":"46"}]',
    ]);
  });

  // The receiver's case has `showSums` on, so the role alone must be enough to hide the money. The
  // customer keeps the payable weight, the receiver does not.
  test.each<[string, Perevozka, boolean, string[]]>([
    ['a receiver', { _role: 'Receiver' }, true, []],
    ['a customer without access to the finances', { _role: 'Customer' }, false, ['Плат. вес: 12.5 кг']],
  ])('tells %s neither money nor vehicle', (_who, role, showSums, weight) => {
    // Adds money under other names and inside a list. The service must keep its name and lose only
    // its sum, so dropping the whole field would fail too.
    const row = { ...cargo, ...role, PickupCost: 900, sum: 900, Services: [{ Name: 'Экспедирование', Sum: 900 }] };
    expect(plain(cargoShareText(row, { useServiceRequest: false, showSums }))).toEqual([
      ...always,
      ...weight,
      'Вес: 11 кг',
      'CitySender: Москва',
      'AK: true',
      'Packages: [{"Package":"46"}]',
      'Services: [{"Name":"Экспедирование"}]',
    ]);
  });
});
