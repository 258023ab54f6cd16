/*
 * Checks the two pure helpers, without sending a request: finding one shipment in differently
 * wrapped answers, and readying a screen's row for the cargo card.
 */
import { expect, test } from 'vitest';
import { extractCargoDetail, prefetchedCargoRow } from './cargoRequests';

const CARGO = { Number: '000012345', error: '' };

test.each([
  ['the record itself', CARGO, CARGO],
  ['the first of a list, in an envelope', [{ Success: true, Data: CARGO }, {}], CARGO],
  ['an envelope whose first members hold none', { Response: [CARGO], Data: {}, result: CARGO }, CARGO],
  ['a refusal', { error: 'Не найдено', data: CARGO }, null],
  ['an empty list', [], null],
  ['a text', 'Not found', null],
])('the shipment in an answer: %s', (_, answer, cargo) => {
  // `toBe` compares identity, so the result must be the very object from the answer, not a copy.
  expect(extractCargoDetail(answer)).toBe(cargo);
});

test('a row from a screen gets its number as text and a role', () => {
  expect(prefetchedCargoRow({ number: 123 }, '9')).toEqual({ number: 123, Number: '123', _role: 'Customer' });
  expect(prefetchedCargoRow({ _role: 'Sender' }, '9')).toEqual({ Number: '9', _role: 'Sender' });
});
