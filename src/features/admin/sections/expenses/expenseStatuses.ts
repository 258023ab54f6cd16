import { expenseStatusBadge, isExpenseStatus } from '@/lib/expenses/expenseRequest';

/** What a status means to those who pay. */
const ACCOUNTING_LABELS = new Map([
  ['approved', 'В банк'],
  ['sent', 'Ожидает оплату'],
]);

export function adminExpenseBadge(status: string, isAccounting: boolean) {
  const badge = expenseStatusBadge(status);
  return { ...badge, label: (isAccounting && ACCOUNTING_LABELS.get(status)) || badge.label };
}

/** In a list of statuses an unknown one is told from the drafts by its code. */
export function adminExpenseStatusLabel(status: string, isAccounting: boolean): string {
  return isExpenseStatus(status) ? adminExpenseBadge(status, isAccounting).label : status;
}

/** The request still waits for a yes or a no. */
export function canBeDecided(status: string): boolean {
  return !['approved', 'rejected', 'paid'].includes(status);
}
