/*
 * Checks two pure functions without a page or a back end: the text of the exported file and the
 * rule by which a customer counts as registered.
 */
import { expect, test } from 'vitest';
import { normalizeAdminUser } from '../../users/userRules';
import { customersCsv } from './exportCustomersCsv';
import { registeredCustomers } from './registeredCustomers';

/**
 * The defaults leave a customer without an e-mail, so a case names just what it is about.
 */
const customer = (inn: string, email = '', customer_name = 'Дом') => ({ inn, email, customer_name });

test('the file puts quotes only where a value needs them', () => {
  expect(
    customersCsv([customer('1', ' a@b.example '), customer('2', '', 'ООО "Дом; сад"'), customer('3', '', 'Дом\nСад')]),
  ).toBe('ИНН;Наименование;Email\r\n1;Дом;a@b.example\r\n2;"ООО ""Дом; сад""";\r\n3;"Дом\nСад";');
  // A leading @ gets an apostrophe, which keeps a spreadsheet from reading a formula; a phone
  // number that starts with + stays as it is.
  expect(customersCsv([customer('4', '+7 (912) 345-67-89', '@SUM(A1)')])).toContain("4;'@SUM(A1);+7 (912) 345-67-89");
  expect(customersCsv([])).toBe('ИНН;Наименование;Email\r\n');
});

// The fourth case shares tax number 1 with a user and still fails, because its e-mail is blank.
test.each([
  ['by the e-mail, however it is written', customer('9', ' One@A.example'), true],
  ["by a user's own tax number", customer('1', 'other@a.example'), true],
  ["by one of a user's companies", customer('2', 'other@a.example'), true],
  ['not without an e-mail', customer('1', ' '), false],
  ['not by a tax number that both lack', customer('', 'other@a.example'), false],
])('a customer is registered: %s', (_, entry, expected) => {
  // The second user has no tax number of its own, which the last case needs: two empty numbers
  // must not match.
  const users = [
    { id: 1, login: 'one@a.example', inn: '1' },
    { id: 2, login: 'two@a.example', companies: [{ inn: '2', name: 'Дом' }] },
  ];
  expect(registeredCustomers(users.map(normalizeAdminUser))(entry)).toBe(expected);
});
