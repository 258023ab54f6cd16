import { expenseMonth } from '@/lib/expenses/expenseRequest';
import { firstNonEmptyText } from '@/lib/wire/record';
import { type ExpenseCopy, readExpenseCopies, rewriteLocalExpenseRequest } from '../../../expenseCopies';
import { type ExpenseEntryRow, LOCAL_REQUEST_ID, readCostRow } from './costRows';
import { mapDepartmentText } from './departmentText';
import type { CostChange } from './manualEntryItems';

const DECIDED = new Set(['approved', 'sent', 'paid']);

/** The requests of a month, "YYYY-MM", that lie in this browser. One damaged list hides all of them. */
export function readLocalExpenseRequests(month: string): ExpenseEntryRow[] {
  const rows = (readExpenseCopies() ?? []).flatMap((copy) => costOf(copy, month));
  // Two logins may hold the same request.
  return [...new Map(rows.map((row) => [row.id, row])).values()];
}

function costOf({ id, record }: ExpenseCopy, month: string): ExpenseEntryRow | [] {
  const row = readCostRow({ ...record, source: 'expense_request' });
  const status = firstNonEmptyText(record, ['status']).toLowerCase();
  const isOfMonth = expenseMonth({ ...row, period: firstNonEmptyText(record, ['period']) }) === month;
  if (!DECIDED.has(status) || !isOfMonth || row.amount === 0) return [];
  return {
    ...row,
    ...mapDepartmentText(row.department),
    id: LOCAL_REQUEST_ID + id,
    categoryId: row.categoryId || id,
    categoryName: row.categoryName || row.categoryId || 'Заявка на расходы',
    amount: Math.abs(row.amount),
    direction: '',
    transportType: '',
    type: '',
    requestStatus: status,
    docDate: row.docDate.slice(0, 10),
    vehicleText: firstNonEmptyText(record, ['vehicleOrEmployee', 'vehicleText']),
  };
}

const copyIdOf = ({ id }: ExpenseEntryRow): string => id.slice(LOCAL_REQUEST_ID.length);

/** Tells whether the request was still there. */
export function saveLocalRequestEdit(row: ExpenseEntryRow, edit: CostChange): boolean {
  const { categoryId, categoryName, amount, comment } = edit;
  // The row's own category may be made up, and must not get into the request.
  const category = categoryId === row.categoryId ? {} : { categoryId, categoryName };
  return rewriteLocalExpenseRequest(copyIdOf(row), (record) => ({ ...record, ...category, amount, comment }));
}

export function removeLocalRequest(row: ExpenseEntryRow): boolean {
  return rewriteLocalExpenseRequest(copyIdOf(row), () => null);
}
