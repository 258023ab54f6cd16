/*
 * Checks the rules behind the upkeep without rendering: which tab a set of rights leads to, and
 * how a portal answer is merged into a saved account. The saved account and the answer name
 * different companies, so the result shows which side won.
 */
import { expect, test } from 'vitest';
import type { Account, Permissions } from '@/lib/accounts/types';
import type { ShellTab } from '@/lib/shell/tabs';
import { mergeRegisteredUser } from './mergeRegisteredUser';
import { allowedTab } from './tabRights';

// When the wanted tab is closed, the order dashboard, docs, cargo, expense_requests decides: with
// cargo alone the search passes the first two and stops at the third. Without a match it ends at
// the profile.
test.each<[ShellTab, Permissions, ShellTab]>([
  ['dashboard', { cargo: true }, 'cargo'],
  ['cargo', { analytics: true }, 'dashboard'],
  ['docs', {}, 'profile'],
  ['cargo', { doc_tariffs: true }, 'docs'],
  ['expense_requests', { supervisor: true }, 'profile'],
  ['cargo', { supervisor: true, quarn: true }, 'expense_requests'],
  ['wildberries', {}, 'wildberries'],
])('from %s with %j to %s', (tab, rights, allowed) => {
  expect(allowedTab(tab, rights)).toBe(allowed);
});

const YANTAR = { name: 'Янтарный берег', inn: '3906204178' };
const MEBEL = { name: 'Балтийская мебель', inn: '3907128530' };
const saved: Account = {
  id: 'a',
  login: 'a',
  password: 'a',
  isRegisteredUser: true,
  customers: [MEBEL],
  customer: MEBEL.name,
  activeCustomerInn: MEBEL.inn,
  permissions: { cargo: true },
  financialAccess: false,
};
/**
 * Has no permissions or financialAccess, so a merge must take both from the saved account.
 */
const user = { inn: YANTAR.inn, companyName: YANTAR.name, accessAllInns: false };

test('a user follows the company that the portal gives; what the answer left out stays', () => {
  expect(mergeRegisteredUser(saved, user)).toMatchObject({
    customers: [YANTAR],
    activeCustomerInn: YANTAR.inn,
    customer: YANTAR.name,
    inCustomerDirectory: false,
    permissions: { cargo: true },
    financialAccess: false,
  });
});

// The answer's false for cargo must replace the saved true, since the fallback is for missing
// values. An account stripped of its companies takes the one in the answer.
test('whoever may work for all companies keeps the chosen one', () => {
  const everywhere = { ...user, accessAllInns: true, permissions: { cargo: false } };
  expect(mergeRegisteredUser(saved, everywhere)).toMatchObject({
    customers: [MEBEL],
    activeCustomerInn: MEBEL.inn,
    permissions: { cargo: false },
  });
  const { customers, customer, activeCustomerInn, ...bare } = saved;
  expect(mergeRegisteredUser(bare, everywhere)).toMatchObject({ customers: [YANTAR], activeCustomerInn: YANTAR.inn });
});
