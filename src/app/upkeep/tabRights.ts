import { hasDocumentPermission, mayOpenExpenses } from '@/lib/accounts/permissionRules';
import type { Permissions } from '@/lib/accounts/types';
import type { ShellTab } from '@/lib/shell/tabs';

/** Without a set of rights every tab is open. */
export function isTabAllowed(tab: ShellTab, rights: Permissions | undefined): boolean {
  if (!rights) return true;
  switch (tab) {
    case 'cargo':
      return rights.cargo === true;
    case 'docs':
      return hasDocumentPermission(rights);
    case 'expense_requests':
      return mayOpenExpenses(rights);
    case 'dashboard':
    case 'home':
      return Boolean(rights.home || rights.dashboard || rights.analytics);
    case 'profile':
    case 'wildberries':
      return true;
  }
}

/** The tab itself when the rights cover it, else the first one that they do. */
export function allowedTab(tab: ShellTab, rights: Permissions): ShellTab {
  const choices: ShellTab[] = [tab, 'dashboard', 'docs', 'cargo', 'expense_requests'];
  return choices.find((choice) => isTabAllowed(choice, rights)) ?? 'profile';
}
