/*
 * Checks the account rules as pure functions: plain objects go in and the result is compared, with
 * no storage involved. The cases follow an account from loosely typed rights, through the choice
 * of its active company, to the credentials built from it. The rest covers duplicate companies and
 * the customer read from an answer. The sample companies are shared and no case changes them, so
 * the tests may run in any order.
 */
import { describe, expect, test } from 'vitest';
import {
  authOfAccount,
  customerInnFromRows,
  customerNameFromRows,
  dedupeCompaniesByInn,
  dedupeCompaniesByName,
  normalizeAccount,
  normalizePermissions,
} from './accountRules';
import type { Account } from './types';

const YANTAR = { name: 'Янтарный берег', inn: '3906204178' };
const MEBEL = { name: 'Балтийская мебель', inn: '3907128530' };
const account = (fields: Partial<Account>): Account => ({ id: 'a', login: 'a@b.example', password: 'p', ...fields });

test.each([
  ['the dashboard brings analytics', { dashboard: ' Yes ' }, { dashboard: true, analytics: true }],
  ['it does so against a refusal', { analytics: 0, dashboard: true }, { dashboard: true, analytics: true }],
  ['analytics alone is not the dashboard', { analytics: 1 }, { analytics: true }],
  ['a flag that cannot be read is left out', { cargo: 'perhaps', wb: 2 }, { dashboard: false }],
  ['names of built-in properties are no flags', { cargo: 'constructor' }, { dashboard: false }],
  ['a list is no set of rights', ['cargo'], undefined],
  ['neither is nothing', null, undefined],
])('rights: %s', (_, given, permissions) => {
  // Flags are parsed before the analytics rule runs: { cargo: 'perhaps', wb: 2 } first becomes {}
  // and then { dashboard: false }. A list or null ends as undefined before that rule.
  expect(normalizePermissions(given)).toEqual(permissions);
});

const user = { isRegisteredUser: true };
const both = { customers: [YANTAR, MEBEL] };
// Each row takes another way through normalizeAccount. A restricted user with one company gets it
// even against '1' and 'Чужая'; a listed number takes the list's name; an unlisted one stays if it
// has a name, or if all numbers are allowed, and otherwise gives way to the first company.
test.each([
  [
    'the only company of a portal user',
    { ...user, customers: [YANTAR], activeCustomerInn: '1', customer: 'Чужая' },
    YANTAR,
  ],
  ['the name of the list', { ...both, activeCustomerInn: MEBEL.inn, customer: 'Мебель' }, MEBEL],
  [
    'a named company outside the list',
    { ...both, activeCustomerInn: '1', customer: 'Чужая' },
    { name: 'Чужая', inn: '1' },
  ],
  ['the first for a nameless one outside the list', { ...both, activeCustomerInn: '1' }, YANTAR],
  ['any tax number for whoever may use all', { ...both, activeCustomerInn: '1', accessAllInns: true }, { inn: '1' }],
])('the active company: %s', (_, fields, { inn, name }: { inn: string; name?: string }) => {
  expect(normalizeAccount(account(fields))).toMatchObject({ activeCustomerInn: inn, ...(name && { customer: name }) });
});

test('a name without a tax number is no choice for whoever sees all companies', () => {
  const named = { ...user, customer: 'Чужая' };
  expect(normalizeAccount(account({ ...named, accessAllInns: true })).customer).toBeUndefined();
  expect(normalizeAccount(account(named)).customer).toBe('Чужая');
});

describe('credentials', () => {
  test('an empty active tax number is a choice, an absent one falls back to the first company', () => {
    // The ?? in authOfAccount keeps '' as the choice, and the conditional spread then leaves inn
    // out altogether.
    expect(authOfAccount(account({ ...both, activeCustomerInn: '' }))).toEqual({ login: 'a@b.example', password: 'p' });
    expect(authOfAccount(account({ ...both, ...user }))).toEqual({
      login: 'a@b.example',
      password: 'p',
      inn: YANTAR.inn,
      isRegisteredUser: true,
    });
  });
});

test('of two companies with one tax number the longer name stays, in the place of the first', () => {
  const longer = { ...YANTAR, name: 'ООО «Янтарный берег»' };
  // Setting a key again leaves its place in a Map unchanged, so the 20-character name replaces the
  // 14-character one and still comes before MEBEL.
  expect(dedupeCompaniesByInn([YANTAR, MEBEL, longer])).toEqual([longer, MEBEL]);
});

test('of two companies with one name the one with a tax number stays; nameless ones go', () => {
  const bare = { name: ' янтарный БЕРЕГ', inn: '' };
  // Trimmed and in lower case, bare and YANTAR have the same key. The blank name is dropped
  // although it has a tax number.
  expect(dedupeCompaniesByName([bare, MEBEL, YANTAR, { name: ' ', inn: '1' }])).toEqual([YANTAR, MEBEL]);
});

test('the customer of a cargo answer is the first that is named', () => {
  // The row with INN '1' names no customer and is skipped for both values, so a name is never
  // paired with the number of another row.
  const answer = { items: [{ INN: '1' }, { customer: 'Ткач', Inn: ' 7709341261 ' }, { Customer: 'Другой' }] };
  expect(customerNameFromRows(answer)).toBe('Ткач');
  expect(customerInnFromRows(answer)).toBe('7709341261');
  expect(customerNameFromRows({ error: 'x' })).toBeNull();
});
