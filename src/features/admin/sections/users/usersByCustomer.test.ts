/*
 * Checks how users are grouped under customer labels, how those labels are named and sorted, and
 * which users and customers lead by their latest sign-in. The users are built through
 * normalizeAdminUser, so the functions get them in the shape the section works with.
 */
import { describe, expect, test } from 'vitest';
import { normalizeAdminUser } from '../../users/userRules';
import { topActiveCustomers, topActiveUsers } from './topActive';
import {
  ALL_CUSTOMERS_LABEL,
  customerLabelWithName,
  groupUsersByCustomer,
  sortCustomerLabels,
} from './usersByCustomer';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
/**
 * Counts back from a fixed moment, so the results do not depend on the day the tests run.
 */
const ago = (ms: number) => new Date(Date.parse('2026-12-15T12:00:00Z') - ms).toISOString();
const YANTAR = { inn: '7701234567', name: 'ООО «Янтарный берег»' };
const MEBEL = { inn: '3907128530', name: 'ООО «Балтийская мебель»' };

let lastId = 0;
function user(fields: Record<string, unknown> = {}) {
  lastId += 1;
  return normalizeAdminUser({ id: lastId, login: `u${lastId}@a.example`, active: true, ...fields });
}
const idsOf = (users: readonly { id: unknown }[]) => users.map(({ id }) => id);

describe('by customer', () => {
  test('a user stands under each customer that fits the search, else under all of the own', () => {
    // The second company comes without a name here; the label takes it from the next user, who has
    // the same inn.
    const several = user({ companies: [YANTAR, { inn: MEBEL.inn }] });
    const own = user({ inn: MEBEL.inn, company_name: MEBEL.name });
    // Service mode outweighs the company listed: this user stands only in the group for all
    // customers.
    const service = user({ companies: [YANTAR], permissions: { service_mode: true } });
    const groups = (text: string) => {
      const found = [...groupUsersByCustomer([several, own, service], text)];
      return found.map(([label, members]) => [label, idsOf(members)]);
    };
    expect(groups('')).toEqual([
      [`${YANTAR.name} (${YANTAR.inn})`, [several.id]],
      // One company, whoever has it without its name.
      [`${MEBEL.name} (${MEBEL.inn})`, [several.id, own.id]],
      [ALL_CUSTOMERS_LABEL, [service.id]],
    ]);
    // The first user fits through one company and leaves the other group; the second fits through
    // none and keeps the own one.
    expect(groups('янтар')).toEqual([
      [`${YANTAR.name} (${YANTAR.inn})`, [several.id]],
      [`${MEBEL.name} (${MEBEL.inn})`, [own.id]],
      [ALL_CUSTOMERS_LABEL, [service.id]],
    ]);
    // Found by the login.
    expect(groups('@a.example')).toEqual(groups(''));
  });

  test('the directory names the groups by their tax numbers', () => {
    const names = new Map([[MEBEL.inn, 'Мебель']]);
    expect(customerLabelWithName(MEBEL.inn, names)).toBe(`Мебель (${MEBEL.inn})`);
    expect(customerLabelWithName(`Старое (${MEBEL.inn})`, names)).toBe(`Мебель (${MEBEL.inn})`);
    // Nine digits are too few for a tax number, so the label stays although the map knows it.
    expect(customerLabelWithName('390712853', new Map([['390712853', 'Короткий']]))).toBe('390712853');
    expect(sortCustomerLabels(['Эталон', ALL_CUSTOMERS_LABEL, 'Азимут'])).toEqual([
      'Азимут',
      'Эталон',
      ALL_CUSTOMERS_LABEL,
    ]);
  });
});

test('the latest sign-ins come first, those switched off never', () => {
  const early = user({ last_login_at: ago(DAY), companies: [YANTAR, MEBEL] });
  const late = user({ last_login_at: ago(HOUR), companies: [MEBEL], company_name: MEBEL.name });
  const never = user();
  // Has the newest sign-in of all, and still must not appear.
  const off = user({ active: false, last_login_at: ago(0) });
  expect(topActiveUsers([never, early, off, late])).toEqual([late, early, never]);
  // Two users share the first customer, and the later of their sign-ins counts for it.
  expect(topActiveCustomers([never, early, off, late])).toEqual([
    { customer: MEBEL.name, last_login_at: late.last_login_at, users_count: 2 },
    { customer: YANTAR.name, last_login_at: early.last_login_at, users_count: 1 },
    { customer: 'Без заказчика', last_login_at: null, users_count: 1 },
  ]);
});
