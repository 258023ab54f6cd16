/*
 * Checks both ways of recognising the partner: by spellings of its name, where digits or letters
 * next to it rule a match out, and by the configured tax numbers.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { isFivePostCustomer } from './fivePost';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.resetModules();
});

test.each([
  ['ООО «5 POST»', true],
  ['5-Пост', true],
  ['АО "5–post" Москва', true],
  ['Fivepost', true],
  ['FIVE  POST', true],
  ['Склад 15 пост', false],
  ['5 постоянных клиентов', false],
  ['5 пост2', false],
  ['Пост 5', false],
  ['', false],
])('%j is a name of the partner: %s', (name, isPartner) => {
  expect(isFivePostCustomer('', name)).toBe(isPartner);
});

test('knows the partner by the configured tax numbers, whole ones only', async () => {
  vi.stubEnv('VITE_FIVEPOST_CUSTOMER_INNS', '7700 000000, 7700000001;7700000002 12345');
  // The set of tax numbers is built once, when the module loads, so the stubbed setting takes
  // effect only in a fresh import.
  vi.resetModules();
  const { isFivePostCustomer: isPartner } = await import('./fivePost');
  const known = ['7700000001', ' 77-00000002 ', '12345', '7700', '7700000003', '', undefined].filter((inn) =>
    isPartner(inn, 'ООО «Янтарный берег»'),
  );
  expect(known).toEqual(['7700000001', ' 77-00000002 ']);
});
