/*
 * Pins down the rules of the calculator form: when it can be priced, what it asks for next, how a
 * route turns round and what survives saving. The functions are called directly on plain form
 * objects, without rendering anything. Most cases start from createCalcForm or formWithCourier and
 * change one detail. Saving is imitated by a trip through JSON before readCalcForm.
 */
import { expect, test } from 'vitest';
import {
  createCalcForm,
  missingEntry,
  quoteRequest,
  withDirection,
  withFreshAddress,
  withSideInCity,
} from './calcForm';
import { readCalcForm } from './savedCalcForm';

const nobody = { inn: '', companyName: '' };
const lesnaya = {
  label: 'Лесная, 5',
  fullAddress: 'Москва, Лесная, 5',
  point: { lat: 55, lon: 37 },
  city: 'moscow',
} as const;

/**
 * The phone is half typed on purpose: it must stop the order, yet survive a change of route, of
 * mode and a reload.
 */
function formWithCourier() {
  const form = createCalcForm();
  const from = { ...form.from, mode: 'courier', query: lesnaya.fullAddress, addr: lesnaya, phone: '+7 (9' } as const;
  return { ...form, from };
}

test('a new form can be priced at once, one without an address or a weight cannot', () => {
  const form = createCalcForm();
  expect(quoteRequest(form, 16, nobody)).toMatchObject({ from: { sourceId: 'WH_MSK' }, to: { sourceId: 'WH_KGD' } });
  expect(missingEntry(form, 16)).toBe('');
  expect(quoteRequest(form, 0, nobody)).toBeNull();
  expect(missingEntry(form, 0)).toBe('Укажите вес или объём груза');
  expect(missingEntry({ ...form, dataZabora: '' }, 16)).toBe('Укажите дату забора');
  const typing = { ...form, to: { ...form.to, addr: null, query: 'Калининград, ' } };
  expect(quoteRequest(typing, 16, nobody)).toBeNull();
  // Weight and address are both missing here, and the address is named first. The query holds the
  // city alone, which does not count as typed.
  expect(missingEntry(typing, 0)).toBe('Укажите адреса отправки и назначения');
});

// Each row changes the sender's side of the courier form. An untouched side has a chosen address
// and half a number, so the third row needs no change; an empty phone is allowed, and at the
// warehouse the number is not looked at.
test.each([
  ['the city alone', { addr: null, query: 'Москва, ' }, 'Укажите адреса отправки и назначения'],
  ['an address as it was typed', { addr: null, query: 'Москва, Лесная, 5' }, 'Выберите адрес из подсказок'],
  ['half a number', {}, 'Введите номер полностью'],
  ['a number that is none of the courier’s', { mode: 'point' }, ''],
  ['nobody to call', { phone: '' }, ''],
  ['a number of another country', { phone: '+375 29 123-45-67' }, ''],
] as const)('the form says what a courier still needs: %s', (_, side, missing) => {
  const form = formWithCourier();
  expect(missingEntry({ ...form, from: { ...form.from, ...side } }, 16)).toBe(missing);
});

test('the route turns round with its warehouses, and an address starts anew in the other city, but not the contact', () => {
  const entered = formWithCourier();
  // Checks for the same object, not an equal one: choosing the current direction must not cost the
  // addresses.
  expect(withDirection(entered, 'mow_kgd')).toBe(entered);
  const turned = withDirection(formWithCourier(), 'kgd_mow');
  expect(turned.from).toEqual({ mode: 'courier', query: 'Калининград, ', addr: null, phone: '+7 (9', fullName: '' });
  expect(turned.to.addr?.sourceId).toBe('WH_MSK');
  // The sender leaves Moscow for Kaliningrad, so the whole route turns. With 'moscow' below, the
  // direction stays and just that side is cleared.
  expect(withSideInCity(formWithCourier(), 'from', 'kaliningrad')).toEqual(turned);
  expect(withSideInCity(formWithCourier(), 'from', 'moscow')).toMatchObject({
    direction: 'mow_kgd',
    from: { query: 'Москва, ', addr: null, phone: '+7 (9' },
  });
});

test('whom a courier would have met is kept, but not told while the cargo is handed in at the warehouse', () => {
  const entered = formWithCourier();
  const form = { ...entered, from: withFreshAddress(entered.from, 'moscow', 'point') };
  // The phone is still in the form, but the request carries an empty one, because partyOf passes
  // contacts on for a courier alone.
  expect(quoteRequest(form, 16, nobody)?.fromParty).toEqual({ mode: 'point', phone: '', fullName: '' });
  const reloaded = readCalcForm(JSON.parse(JSON.stringify(form)));
  expect(withFreshAddress(reloaded.from, 'moscow', 'courier').phone).toBe('+7 (9');
});

test('a saved form comes back as it was, with a pickup day that is still to come', () => {
  const form = {
    ...formWithCourier(),
    extraCodes: ['insurance'],
    declaredValueRub: 5000,
    mainlineMode: 'air' as const,
  };
  // The pickup day of 2020 has passed and comes back as tomorrow, the day a new form starts with;
  // a day in 2999 is kept.
  expect(readCalcForm(JSON.parse(JSON.stringify({ ...form, dataZabora: '2020-01-01' })))).toEqual(form);
  expect(readCalcForm({ ...form, dataZabora: '2999-01-01' }).dataZabora).toBe('2999-01-01');
  // Closed while another address stood in the search on the map.
  const searching = { ...form, from: { ...form.from, query: 'Полевая, 7' } };
  // The chosen address decides: the search text is dropped and the query is again the full address
  // of addr.
  expect(readCalcForm(searching).from).toEqual(form.from);
  // Input that cannot be read must give the starting route and places and must not throw, even
  // when single fields have the wrong type.
  for (const unreadable of [null, 'x', { places: [null], from: 5, activePresetIdx: ['?'] }]) {
    expect(readCalcForm(unreadable)).toMatchObject({ direction: 'mow_kgd', places: createCalcForm().places });
  }
});
