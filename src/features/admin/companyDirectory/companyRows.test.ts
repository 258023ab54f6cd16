/*
 * Checks the sorting and the e-mail filter on four rows. "Дом" and "дом" tie once case is ignored,
 * so they show that descending reverses ties as well: 1 2 becomes 2 1.
 */
import { expect, test } from 'vitest';
import { sortCompanies, withoutEmail } from './companyRows';

const company = (inn: string, name: string, email = '') => ({ inn, name, email });
const ROWS = [
  company('3', 'ёж'),
  company('1', 'Дом', 'dom@a.example'),
  company('2', 'дом', ' '),
  company('4', 'Жук', 'A@a.example'),
];

test.each([
  ['name', 'asc', '1 2 3 4'],
  ['name', 'desc', '4 3 2 1'],
  ['email', 'asc', '3 2 4 1'],
] as const)('sorted by %s, %s', (column, order, expected) => {
  expect(sortCompanies(ROWS, column, order).map(({ inn }) => inn)).toEqual(expected.split(' '));
});

test('blanks are no e-mail', () => {
  expect(withoutEmail(ROWS).map(({ inn }) => inn)).toEqual(['3', '2']);
});
