/*
 * Builds the cargo section's opening query from the saved accounts and date filter.
 * `askFirstCargoList` settles the accounts, lets `opensWithCargo` judge the active one and passes
 * the query to `askCargoListAhead`. The selected accounts supply the credentials, while the active
 * one alone decides mode and roles.
 */
import { authOfAccount } from '@/lib/accounts/accountRules';
import { settleAccounts } from '@/lib/accounts/accountsState';
import { loadAccountsState } from '@/lib/accounts/accountsStorage';
import { isMarketplaceOnlyUser, isPickupOnlyAccount, isReturnsOnlyAccount } from '@/lib/accounts/permissionRules';
import type { Account } from '@/lib/accounts/types';
import { startsInServiceMode } from '@/lib/accounts/useServiceMode';
import { loadDateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { askCargoListAhead } from '@/lib/lists/cargoLists';
import { allowedTab } from '../upkeep/tabRights';

/** Asks for the shipments that the cargo section will open with, while its bundle is still on the way. */
export function askFirstCargoList(): void {
  const { accounts, activeAccountId, selectedAccountIds } = settleAccounts(loadAccountsState());
  const active = accounts.find(({ id }) => id === activeAccountId);
  if (!active || !opensWithCargo(active)) return;
  // An id without an account becomes `[]`, which `flatMap` drops; the order of selection stays.
  const selected = selectedAccountIds.flatMap((id) => accounts.find((account) => account.id === id) ?? []);
  const period = loadDateFilterState();
  // A role counts as granted unless its flag is exactly `false`, so a missing flag gives `true`.
  askCargoListAhead({
    auths: selected.map(authOfAccount),
    ...resolveDateFilterToRange(period.dateFilter, period),
    useServiceRequest: startsInServiceMode(active),
    roleCustomer: active.roleCustomer !== false,
    roleSender: active.roleSender !== false,
    roleReceiver: active.roleReceiver !== false,
  });
}

function opensWithCargo(account: Account): boolean {
  if (isReturnsOnlyAccount(account) || isPickupOnlyAccount(account) || isMarketplaceOnlyUser(account)) return false;
  // Rights bind registered users only; without any, cargo is open.
  const rights = account.isRegisteredUser ? account.permissions : undefined;
  return !rights || allowedTab('cargo', rights) === 'cargo';
}
