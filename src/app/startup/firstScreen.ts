import { authsOfSelected, settleAccounts } from '@/lib/accounts/accountsState';
import { loadAccountsState } from '@/lib/accounts/accountsStorage';
import { isMarketplaceOnlyUser, isPickupOnlyAccount, isReturnsOnlyAccount } from '@/lib/accounts/permissionRules';
import type { Account, AccountsState } from '@/lib/accounts/types';
import { startsInServiceMode } from '@/lib/accounts/useServiceMode';
import type { LazyScreen } from '@/lib/bundles/staleChunks';
import { loadDateFilterState, resolveDateFilterToRange } from '@/lib/dates/dateFilterState';
import { askCargoListAhead } from '@/lib/lists/cargoLists';
import type { ShellTab } from '@/lib/shell/tabs';
import { readStartTab } from '../AppShellProvider';
import { SignedInShells } from '../frameScreen';
import {
  CargoPage,
  DashboardPage,
  DocumentsPage,
  ExpenseRequestsPage,
  PickupPage,
  ProfilePage,
  QuarnReturnsPage,
  WildberriesPage,
} from '../lazyScreens';
import { allowedTab } from '../upkeep/tabRights';

type Section = Pick<LazyScreen<never>, 'preload'>;

const SECTIONS: Record<ShellTab, Section> = {
  home: DashboardPage,
  dashboard: DashboardPage,
  cargo: CargoPage,
  docs: DocumentsPage,
  expense_requests: ExpenseRequestsPage,
  wildberries: WildberriesPage,
  profile: ProfilePage,
};

/**
 * Fetches what the active account will see first. Frame and section come side by side, for one after the other would take
 * twice as long. The shipments are asked for before both: a busy back end needs longer than all bundles.
 */
export async function prepareFirstScreen(): Promise<void> {
  const state = settleAccounts(loadAccountsState());
  const account = state.accounts.find(({ id }) => id === state.activeAccountId);
  if (!account) return;
  const section = firstSection(account);
  if (section === CargoPage) askForCargo(state, account);
  await Promise.all([SignedInShells.preload(), section.preload()]);
}

function firstSection(account: Account): Section {
  if (isReturnsOnlyAccount(account)) return QuarnReturnsPage;
  if (isPickupOnlyAccount(account)) return PickupPage;
  if (isMarketplaceOnlyUser(account)) return WildberriesPage;
  const { tab } = readStartTab();
  const rights = account.isRegisteredUser ? account.permissions : undefined;
  return SECTIONS[rights ? allowedTab(tab, rights) : tab];
}

/** The same request as the cargo section's own, which then takes over the answer. */
function askForCargo(state: AccountsState, active: Account): void {
  const period = loadDateFilterState();
  askCargoListAhead({
    auths: authsOfSelected(state),
    ...resolveDateFilterToRange(period.dateFilter, period),
    useServiceRequest: startsInServiceMode(active),
    roleCustomer: active.roleCustomer !== false,
    roleSender: active.roleSender !== false,
    roleReceiver: active.roleReceiver !== false,
  });
}
