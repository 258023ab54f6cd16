/*
 * Checks the pure helpers for payment terms: how typed days are read, which choices a row offers
 * and how rows are ordered.
 */
import { expect, test } from 'vitest';
import { daysOptions, readDaysToPay, sortTermsRows } from './paymentTerms';

test.each([
  ['', 0],
  ['дней', 0],
  ['400', 365],
  ['-5', 0],
  ['7.9', 7],
  ['до 30 дн.', 30],
])('typed days "%s" are %i', (text, days) => {
  expect(readDaysToPay(text)).toBe(days);
});

test('a term of its own is among the choices', () => {
  expect(daysOptions(10)).toEqual([0, 3, 5, 7, 10, 14, 21, 30, 45, 60, 90]);
});

test('customers without a term come before a term of no days', () => {
  const rows = [
    { inn: '10', customer_name: 'Склад 10', days_to_pay: 0 },
    { inn: '9', customer_name: 'Склад 9' },
  ];
  const order = (column: 'inn' | 'customer_name' | 'days_to_pay' | null) =>
    sortTermsRows(rows, column, 'asc').map(({ inn }) => inn);
  // Without a column the order stays as given. A missing term counts as -1, before 0, and runs of
  // digits compare as numbers, so 9 precedes 10.
  expect([order(null), order('inn'), order('customer_name'), order('days_to_pay')]).toEqual([
    ['10', '9'],
    ['9', '10'],
    ['9', '10'],
    ['9', '10'],
  ]);
});
