import type { Permissions } from '@/lib/accounts/types';
import type { ShellTab } from '@/lib/shell/tabs';

const DOCUMENT_RIGHTS = [
  'doc_invoices',
  'doc_acts',
  'doc_orders',
  'doc_sendings',
  'doc_claims',
  'doc_contracts',
  'doc_acts_settlement',
  'doc_tariffs',
] as const;

function isTabAllowed(tab: ShellTab, rights: Permissions): boolean {
  switch (tab) {
    case 'cargo':
      return rights.cargo === true;
    case 'docs':
      return DOCUMENT_RIGHTS.some((right) => rights[right]);
    case 'expense_requests':
      return rights.supervisor === true && rights.quarn === true;
    case 'dashboard':
    case 'home':
      return Boolean(rights.home || rights.dashboard || rights.analytics);
    default:
      return true;
  }
}

/** The tab itself when the rights cover it, else the first one that they do. */
export function allowedTab(tab: ShellTab, rights: Permissions): ShellTab {
  const choices: ShellTab[] = [tab, 'dashboard', 'docs', 'cargo', 'expense_requests'];
  return choices.find((choice) => isTabAllowed(choice, rights)) ?? 'profile';
}
