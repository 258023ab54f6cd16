/*
 * Checks the permission rules against tables of rights. The first table runs the account rules in
 * a fixed order through a helper that names the resulting shell; the second calls the two rules
 * that take bare permissions.
 */
import { expect, test } from 'vitest';
import {
  isMarketplaceOnlyUser,
  isPickupOnlyPermissions,
  isReturnsOnlyAccount,
  pickupModeOfAccount,
  pickupProfileViewForPermissions,
} from './permissionRules';
import type { Account, Permissions } from './types';

function shellOf(permissions: Permissions | undefined, isRegisteredUser = true) {
  const account: Account = { id: 'a', login: 'a', password: 'a', isRegisteredUser, permissions };
  // This has to come first: with red_returns and wb both set, isMarketplaceOnlyUser is true as
  // well.
  if (isReturnsOnlyAccount(account)) return 'returns';
  const mode = pickupModeOfAccount(account);
  if (mode) return mode;
  return isMarketplaceOnlyUser(account) ? 'marketplace' : 'full';
}

test.each<[Permissions | undefined, string]>([
  [undefined, 'full'],
  [{}, 'full'],
  [{ red_returns: true, wb: true }, 'returns'],
  [{ red_returns: true, cms_access: true }, 'full'],
  [{ driver: true, service_mode: true }, 'driver'],
  [{ driver: true, dispatcher: true }, 'dispatch'],
  [{ driver: true, cargo: true }, 'full'],
  [{ wb_admin: true, cargo: true }, 'marketplace'],
  [{ wb: true, analytics: true }, 'full'],
])('%j gives the %s shell', (permissions, shell) => {
  expect(shellOf(permissions)).toBe(shell);
  // Rights of an account that is not a registered user count as none, so every row falls through
  // to 'full'.
  expect(shellOf(permissions, false)).toBe('full');
});

test.each<[Permissions | undefined, boolean, string | null]>([
  [undefined, false, null],
  [{}, false, null],
  [{ service_mode: true }, true, null],
  [{ service_mode: true, cargo: true }, true, null],
  [{ driver: true }, true, 'pickupDriver'],
  [{ driver: true, dispatcher: true }, true, 'pickupDispatch'],
  [{ driver: true, doc_acts: true }, false, null],
  [{ red_returns: true }, true, null],
  [{ cms_access: true, accounting: true }, true, null],
  [{ accounting: true, cargo: true }, false, null],
])('%j: needs no company %s, starts on %s', (permissions, needsNoCompany, view) => {
  // service_mode is enough even beside cargo; accounting is not, because cargo remains as a main
  // right once accounting is set aside.
  expect(isPickupOnlyPermissions(permissions)).toBe(needsNoCompany);
  expect(pickupProfileViewForPermissions(permissions)).toBe(view);
});
