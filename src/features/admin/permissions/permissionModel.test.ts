/*
 * Checks the rules that tie rights together, from a single switch to the set that is sent. Most
 * cases turn on one pair: the dashboard brings analytics along, so taking analytics away has to
 * take the dashboard first or leave the pair unsettled until saving. The rest covers what an
 * ordinary administrator may change and when a user needs a customer.
 */
import { describe, expect, test } from 'vitest';
import type { Permissions } from '@/lib/accounts/types';
import {
  applySendingsRule,
  defaultUserPermissions,
  FINANCIAL_KEY,
  flipPermission,
  isPermissionLocked,
  mergePermissionsForEditor,
  needsCustomer,
  PERMISSION_KEYS,
  ROLE_PERMISSION_KEYS,
  SECTION_PERMISSION_KEYS,
  SUPERADMIN_PERMISSION_KEYS,
  settlePermissions,
  storedServiceMode,
  togglePermission,
} from './permissionModel';

/**
 * Follows the order of PERMISSION_KEYS, not that of the object, so the lists expected below have
 * to be in that order too.
 */
const onlyOn = (permissions: Permissions) => PERMISSION_KEYS.filter((key) => permissions[key]);

test('every right has its switch, and only one', () => {
  // Both sides are sorted but not freed of duplicates, so a right that stands in two rows fails
  // here just as a missing one does.
  const switches = [...SUPERADMIN_PERMISSION_KEYS, ...ROLE_PERMISSION_KEYS, ...SECTION_PERMISSION_KEYS];
  expect(switches.filter((key) => key !== FINANCIAL_KEY).sort()).toEqual([...PERMISSION_KEYS].sort());
});

test('somebody new starts with analytics because of the dashboard', () => {
  expect(defaultUserPermissions().analytics).toBe(true);
  expect(defaultUserPermissions({ dashboard: false })).toMatchObject({ dashboard: false, analytics: false });
});

test('the dashboard goes with analytics and is locked without them', () => {
  // The dashboard is cleared before the analytics rule runs. Left on, it would make the rule
  // switch analytics straight back on.
  const without = togglePermission({ dashboard: true, analytics: true }, 'analytics');
  expect(without).toEqual({ dashboard: false, analytics: false });
  expect(isPermissionLocked('dashboard', without)).toBe(true);
  expect(isPermissionLocked('home', without)).toBe(false);
  expect(togglePermission(without, 'dashboard')).toEqual({ dashboard: true, analytics: true });
});

test('a preset without analytics has no dashboard once it is saved, whatever else was pressed meanwhile', () => {
  // flipPermission runs no rule, so the second press on another right doesn't bring analytics back
  // while the dashboard is still on.
  const draft = flipPermission(flipPermission(defaultUserPermissions(), 'analytics'), 'home');
  expect(draft).toMatchObject({ analytics: false, dashboard: true, home: false });
  expect(settlePermissions(draft)).toMatchObject({ analytics: false, dashboard: false, home: false });
});

describe('what is saved', () => {
  test('a superadministrator saves what is shown, after the rule', () => {
    // The stored cms_access has no say for a superadministrator, and analytics comes from the rule
    // because the dashboard is on.
    const saved = mergePermissionsForEditor(true, { dashboard: true, wb: true }, { cms_access: true });
    expect(onlyOn(saved)).toEqual(['dashboard', 'analytics', 'wb']);
  });

  test('an ordinary administrator leaves the reserved rights as they are stored', () => {
    const stored = { cms_access: true, home: true };
    // wb is reserved and not stored, so it is dropped; home is a section, so its absence from the
    // edit switches it off although it is stored.
    expect(onlyOn(mergePermissionsForEditor(false, { wb: true, cargo: true }, stored))).toEqual([
      'cms_access',
      'cargo',
    ]);
    // Somebody new has nothing stored: the dashboard stays on without analytics.
    const registered = mergePermissionsForEditor(false, defaultUserPermissions(), {});
    // The rule switches analytics on for the dashboard, then the loop over the reserved rights
    // overwrites it with the stored state, which is off here.
    expect(onlyOn(registered)).toEqual(SECTION_PERMISSION_KEYS);
  });

  test.each([
    [false, true, false],
    [true, false, false],
    [true, true, true],
  ])('who is no superadministrator can only take the sendings away: stored %s, shown %s', (stored, shown, saved) => {
    const merged = mergePermissionsForEditor(false, { doc_sendings: shown }, { doc_sendings: stored });
    expect(merged.doc_sendings).toBe(saved);
  });
});

test('a preset brings the sendings to whoever may have them', () => {
  const preset = { doc_sendings: true, dashboard: true };
  // The second argument is the superadministrator, the third whether the edited user has the
  // sendings already; either is enough to let them through.
  expect(applySendingsRule(preset, true, false)).toMatchObject({ doc_sendings: true, analytics: true });
  expect(applySendingsRule(preset, false, true).doc_sendings).toBe(true);
  expect(applySendingsRule(preset, false, false).doc_sendings).toBe(false);
});

test('the right to the service mode decides over the mark for all customers, where it is stored', () => {
  expect(storedServiceMode({ permissions: {}, access_all_inns: true })).toBe(true);
  // An explicit false is a stored decision and beats the mark; only an absent right lets the mark
  // speak.
  expect(storedServiceMode({ permissions: { service_mode: false }, access_all_inns: true })).toBe(false);
  expect(storedServiceMode({ permissions: { service_mode: true } })).toBe(true);
});

// With the mark for all customers the rights are not looked at. Without it only a pickup-only set
// frees from a customer, and an empty set doesn't count as one.
test.each<[string, Permissions, boolean, boolean]>([
  ['a driver alone', { driver: true }, false, false],
  ['a driver with a section', { driver: true, home: true }, false, true],
  ['somebody in service mode', { service_mode: true, home: true }, false, false],
  ['somebody for all customers', { home: true }, true, false],
  ['somebody without any right', {}, false, true],
])('a customer is needed: %s', (_, permissions, accessAllInns, needed) => {
  expect(needsCustomer(permissions, accessAllInns)).toBe(needed);
});
