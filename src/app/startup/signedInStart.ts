import { loadAccountsState } from '@/lib/accounts/accountsStorage';
import type { LazyScreen } from '@/lib/bundles/staleChunks';
import { isConsoleAddress, isNotFoundPath } from '@/lib/shell/paths';
import type { ShellTab } from '@/lib/shell/tabs';
import { readStartTab } from '../AppShellProvider';
import { SignedInShells } from '../frameScreen';
import {
  CargoPage,
  DashboardPage,
  DocumentsPage,
  ExpenseRequestsPage,
  ProfilePage,
  WildberriesPage,
} from '../lazyScreens';

const SECTIONS: Record<ShellTab, Pick<LazyScreen<never>, 'preload'>> = {
  home: DashboardPage,
  dashboard: DashboardPage,
  cargo: CargoPage,
  docs: DocumentsPage,
  expense_requests: ExpenseRequestsPage,
  wildberries: WildberriesPage,
  profile: ProfilePage,
};

/** On a slow line people see a spinner rather than nothing. */
const PATIENCE_MS = 600;

/**
 * Fetches the frame and the section of the first tab side by side: one after the other they would take twice as long, with
 * a placeholder in between. The passwords have to be read, because the cargo list is asked for at the same time.
 */
export async function prepareSignedInStart(): Promise<void> {
  const { accounts } = loadAccountsState();
  if (accounts.length === 0 || isConsoleAddress() || isNotFoundPath()) return;
  const { tab } = readStartTab();
  const screens = [SignedInShells.preload(), SECTIONS[tab].preload()];
  if (tab === 'cargo')
    void import('./firstCargoList').then(({ askFirstCargoList }) => askFirstCargoList()).catch(() => {});
  const patience = new Promise((resolve) => setTimeout(resolve, PATIENCE_MS));
  // A bundle that cannot be had fails again where it is shown, with its own words.
  await Promise.race([Promise.allSettled(screens), patience]);
}
