/*
 * Runs each sample through three readers of growing strictness, so a row shows where a looser one
 * still finds a number and a stricter one gives null.
 */
import { expect, test } from 'vitest';
import { readNumber, readPlainNumber, readStrictAmount } from './numbers';

// "1500 50" loses its blank and reads as 150050, but as an amount it fails, since a group after a
// blank needs three digits.
test.each([
  ['1 234,5', 1234.5, 1234.5, 1234.5],
  ['1\u00a0248\u202f560 ₽', 1248560, null, null],
  ['-12.5', -12.5, -12.5, null],
  ['12,5 кг', 12.5, null, null],
  ['1\u00a0234\u202f567.8', 1234567.8, 1234567.8, 1234567.8],
  ['1500 50', 150050, 150050, null],
  ['1.500.000', 1.5, null, null],
  ['1,234,567.50', 1234567.5, 1234567.5, null],
  ['1500-', 1500, null, null],
  ['~5', null, null, null],
  [',', null, null, null],
  ['.5', 0.5, 0.5, 0.5],
  ['1,5E+3', 1500, 1500, null],
  ['100 EUR', 100, null, null],
  ['', null, null, null],
  ['нет', null, null, null],
  [Number.NaN, null, null, null],
  [0, 0, 0, 0],
  [null, null, null, null],
])('reads %j as %j, as a whole %j, as an amount %j', (value, number, plain, strict) => {
  expect(readNumber(value)).toBe(number);
  expect(readPlainNumber(value)).toBe(plain);
  expect(readStrictAmount(value)).toBe(strict);
});
