/*
 * Pins down how loosely written cargo rows are read: numbers, places, statuses, roles, the ferry
 * flag and companies. Most cases are tables of an input and its expected reading, and several run
 * one input through two or more functions, so that their differences stand side by side. The cases
 * share no state and can run in any order.
 */
import { describe, expect, test } from 'vitest';
import {
  canonicalCargoNumber,
  cargoNumberKey,
  formatCargoNumber,
  longCargoNumber,
  normalizeMarketplaceCargoNumber,
  sameCargoNumber,
  splitCargoNumberTokens,
} from './cargoNumber';
import { cargoStatusDisplay, cargoStatusKey, isInfoReceivedStatus, orderRowStatusText } from './cargoStatus';
import { isLastMileSelfPickup, isPickupViaTerminal } from './logistics';
import { companyNameKey, rowMatchesCompany } from './parties';
import { isCargoRow, type Perevozka } from './perevozka';
import { cargoRouteLabel, cityCode } from './places';
import { cargoRoleLabel, matchesRoleFilter, primaryCargoRole, unionCargoRoles } from './roles';
import { cargoTransportType } from './transport';

describe('cargo numbers', () => {
  // The columns treat length differently: the canonical form fills digits up to nine, the long one
  // fills six places after its prefix, and neither cuts a longer number. Blank text and null
  // differ in the key alone, "0" against "". The long form cannot tell either from 000.
  test.each([
    ['0000-12345', '000012345', '12345', '12345', '0000-012345'],
    [' 0000-000123 ', '000000123', '123', '123', '0000-000123'],
    ['123456789012', '123456789012', '123456789012', '123456789012', '0000-123456789012'],
    ['000', '000000000', '0', '0', '0000-000000'],
    ['ABC', 'ABC', 'ABC', 'ABC', '0000-000ABC'],
    ['  ', '', '—', '0', '0000-000000'],
    [null, '', '—', '', '0000-000000'],
    [54321, '000054321', '54321', '54321', '0000-054321'],
  ])('%j is asked for as %j, shown as %j, keyed %j and long %j', (number, canonical, shown, key, long) => {
    expect(canonicalCargoNumber(number)).toBe(canonical);
    expect(formatCargoNumber(number)).toBe(shown);
    expect(cargoNumberKey(number)).toBe(key);
    expect(longCargoNumber(number)).toBe(long);
  });

  // The last pair has twenty digits, beyond what a JavaScript number holds exactly, so these must
  // not be compared as numbers.
  test.each([
    ['000123', '0000-123', true],
    ['12', '12A', true],
    ['A1', 'A2', false],
    ['', null, true],
    ['', '123', false],
    ['46012345678901234567', '46012345678901234568', false],
  ])('%j and %j are the same: %j', (one, other, same) => {
    expect(sameCargoNumber(one, other)).toBe(same);
  });

  // Four digits are too few for a number, and fourteen are cut into nine and five. A missing text
  // still gives one empty token, not an empty list.
  test.each([
    ['Перевозка 0000-012345 и 54321', ['Перевозка ', '#012345', ' и ', '#54321']],
    ['1234', ['1234']],
    ['12345678901234', ['#123456789', '#01234']],
    [undefined, ['']],
  ])('%j is cut into %j', (text, expected) => {
    // The # marks cargo tokens, so one comparison covers both type and value.
    const tokens = splitCargoNumberTokens(text).map(({ type, value }) => (type === 'cargo' ? `#${value}` : value));
    expect(tokens).toEqual(expected);
  });

  // Seven digits are filled up to nine, but ten keep all their zeros, whereas canonicalCargoNumber
  // brings 0000-000123 down to nine.
  test('marketplace numbers lose invisible characters and count their zeros', () => {
    expect(normalizeMarketplaceCargoNumber('\ufeff 00\u200b12-345\u00a0')).toBe('000012345');
    expect(normalizeMarketplaceCargoNumber('0000012345')).toBe('0000012345');
    expect(normalizeMarketplaceCargoNumber(' нет ')).toBe('нет');
  });
});

describe('places', () => {
  // Streets and districts are often named after towns of the other region, so the town has to win:
  // Московский проспект in Калининград is KGD. A town without a code keeps its name even if its
  // street or district resembles a coded one, and Клинцы must not pass for Клин.
  test.each([
    ['WH_KGD', 'KGD'],
    ['Московская   область', 'MSK'],
    ['Калининград, Московский проспект, 5', 'KGD'],
    ['Москва, Балтийская ул., 5', 'MSK'],
    ['Химки, ул. Черняховского', 'MSK'],
    ['Московская обл., г. Щёлково', 'MSK'],
    ['г. Советск, ул. Чехова', 'KGD'],
    ['Гурьевский р-н, пос. Невское', 'KGD'],
    ['Софьино, Клинский проезд', 'MSK'],
    ['Мытищинский район', 'MSK'],
    ['д. Ивакино, Химкинский р-н', 'MSK'],
    ['Орехово-Зуевский г.о.', 'MSK'],
    ['Люберецкий муниципальный округ', 'MSK'],
    ['Светловский городской округ', 'KGD'],
    ['Тула, Одинцовский проезд', 'Тула, Одинцовский проезд'],
    ['Тверь, ул. Московская', 'Тверь, ул. Московская'],
    ['Санкт-Петербург, Пушкинский район', 'Санкт-Петербург, Пушкинский район'],
    ['Томск', 'Томск'],
    ['Клинцы, Советский район', 'Клинцы, Советский район'],
    [' Тверь ', 'Тверь'],
    ['Королев', 'Королев'],
    [undefined, ''],
  ])('%j has the code %j', (place, code) => {
    expect(cityCode(place)).toBe(code);
  });

  // Direction outranks the cities, which say the opposite in the first row. A single known end
  // stands without a dash.
  test.each<[Perevozka, string]>([
    [{ Direction: 'kgd_to_msk', CitySender: 'Москва', CityReceiver: 'Калининград' }, 'KGD – MSK'],
    [{ CitySender: 'Химки', CityReceiver: 'Тверь' }, 'MSK – Тверь'],
    [{ CityReceiver: 'Гурьевск' }, 'KGD'],
    [{}, '—'],
  ])('%j runs %j', (row, label) => {
    expect(cargoRouteLabel(row)).toBe(label);
  });

  test('terminals count only between Moscow and Kaliningrad, each at its own end', () => {
    const points = { PZV_Sender: 'Терминал Москва (Софьино)', PZV_Receiver: 'ТЕРМИНАЛ КАЛИНИНГРАД' };
    // The same two points serve all three rows. They fit only this direction: on the way back each
    // terminal stands at the wrong end, and from Тверь the matching receiver alone is not enough.
    const there = { ...points, CitySender: 'Москва', CityReceiver: 'Калининград' };
    const back = { ...points, CitySender: 'Калининград', CityReceiver: 'Москва' };
    const elsewhere = { ...points, CitySender: 'Тверь', CityReceiver: 'Калининград' };
    expect([there, back, elsewhere].map(isLastMileSelfPickup)).toEqual([true, false, false]);
    expect([there, back, elsewhere].map(isPickupViaTerminal)).toEqual([true, false, false]);
  });
});

// Display and key are separate readings: Отправлена в аэропорт and Улетела are shown differently
// but share in_transit. A status without a key of its own gives "all".
test.each([
  ['Поставлена на доставку в месте прибытия', 'На доставке', 'delivering'],
  ['Отправлена в аэропорт', 'Отправлена', 'in_transit'],
  ['Улетела', 'В пути', 'in_transit'],
  ['Груз готов к выдаче', 'Груз готов к выдаче', 'ready'],
  ['Доставлена', 'Доставлена', 'delivered'],
  ['Получена на складе', 'Получена на складе', 'all'],
  [null, '-', 'all'],
])('status %j is shown as %j under the key %j', (status, shown, key) => {
  expect(cargoStatusDisplay(status)).toBe(shown);
  expect(cargoStatusKey(status)).toBe(key);
});

test('announced shipments are told from received ones', () => {
  expect(['Получена  Информация', 'Получена на складе', null].map(isInfoReceivedStatus)).toEqual([true, false, false]);
});

// An empty State is passed over for the comment, of which only the part before the comma counts.
test.each([
  [{ Статус: ' Принята ' }, 'Принята'],
  [{ State: '', Комментарий: 'Ожидает обработки, звонить' }, 'Ожидает обработки'],
  [{ _pendingOrder: true }, 'Ожидает обработки'],
  [{}, '—'],
  [null, '—'],
])('order %j reads %j', (order, text) => {
  expect(orderRowStatusText(order)).toBe(text);
});

// Customer absorbs the other roles: the second row no longer passes as sender or receiver.
test.each<[Perevozka, string, string[]]>([
  [{ _roles: ['Sender', 'Receiver'] }, 'Отправитель · Получатель', ['all', 'sender', 'receiver']],
  [{ _roles: ['Sender', 'Receiver', 'Customer'] }, 'Заказчик', ['all', 'customer']],
  [{ _role: 'Receiver' }, 'Получатель', ['all', 'receiver']],
  [{}, '', ['all']],
])('%j is labelled %j and passes %j', (row, label, filters) => {
  expect(cargoRoleLabel(row)).toBe(label);
  expect(['all', 'customer', 'sender', 'receiver'].filter((filter) => matchesRoleFilter(row, filter))).toEqual(filters);
});

// The union keeps the order of first appearance without repeats; the leading role goes by rank, so
// Sender wins from second place.
test('roles of two rows are united and the strongest leads', () => {
  const roles = unionCargoRoles({ _role: 'Receiver' }, { _roles: ['Sender', 'Receiver'] });
  expect(roles).toEqual(['Receiver', 'Sender']);
  expect(primaryCargoRole(roles)).toBe('Sender');
});

test('only the four spellings of the ferry flag mean a ferry', () => {
  const flags = [true, 'true', '1', 1, 'да', 'True', 0, undefined];
  expect(flags.map((AK) => cargoTransportType({ AK })).join(' ')).toBe('ferry ferry ferry ferry auto auto auto auto');
});

// Either a matching INN or a matching name is enough, and blanks in the INN do not count. With
// neither given every row passes, except a missing one.
test.each([
  ['7701234567', 'Другая компания', true],
  ['390 612 3456', '', true],
  ['5000000000', 'Балтик Трейд ООО', true],
  ['5000000000', '', false],
  ['', 'Чужая', false],
  ['', '', true],
])('a row matches the company %j %j: %j', (inn, name, matches) => {
  const row = { ЗаказчикИНН: '7701234567', SenderINN: '3906123456', Заказчик: 'ООО «Балтик Трейд»' };
  expect(rowMatchesCompany(row, inn, name)).toBe(matches);
  expect(rowMatchesCompany(null, inn, name)).toBe(false);
});

// Ипотека begins with the letters of the legal form ИП and must stay whole.
test('a legal form goes from one end each, not from inside a word', () => {
  expect(companyNameKey(' ООО "Ипотека и К" ')).toBe('ипотека и к');
});

// A weight of zero counts as said, a blank number does not.
test('a record is a shipment when it says anything of one', () => {
  expect([{ W: 0 }, { Number: ' ' }, { Name: 'x' }, ['Number'], null].map(isCargoRow)).toEqual([
    true,
    false,
    false,
    false,
    false,
  ]);
});
