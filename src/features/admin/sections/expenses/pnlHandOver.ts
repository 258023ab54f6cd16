/*
 * Links an expense request to the P&L directory: finds the subdivision that its free-text
 * department means, tells whether a category there covers it, and prepares the form for a new
 * category if not. Both answers rest on the same department lookup, so they agree on where an
 * expense belongs.
 */
import { DEFAULT_SUBDIVISIONS, type ExpenseCategory } from '../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../sectionTypes';
import type { AdminExpense } from './adminExpenseApi';

const normalizeLabelText = (text: string): string => text.trim().toLowerCase();

function subdivisionOfDepartment(department: string) {
  // Labels are tried before ids. An id is compared as it stands with lowercased text, so one with
  // capitals would never be found.
  const name = normalizeLabelText(department);
  return (
    DEFAULT_SUBDIVISIONS.find(({ label }) => normalizeLabelText(label) === name) ??
    DEFAULT_SUBDIVISIONS.find(({ id }) => id === name)
  );
}

/** "" for a department that is no subdivision. */
export function subdivisionIdForDepartment(department: string): string {
  return subdivisionOfDepartment(department)?.id ?? '';
}

/** Whether the expense has a category of its subdivision, under which its costs are counted. */
export function isInPnlExpenseCategories(
  { department, categoryId, categoryName }: Pick<AdminExpense, 'department' | 'categoryId' | 'categoryName'>,
  categories: readonly Omit<ExpenseCategory, 'id' | 'type'>[],
): boolean {
  // Undefined for an unknown department; a category that has a department then fails the first
  // comparison, and the stage is not read.
  const subdivision = subdivisionOfDepartment(department);
  const name = normalizeLabelText(categoryName);
  return categories.some(
    (category) =>
      category.department === subdivision?.department &&
      category.logisticsStage === subdivision.logisticsStage &&
      ((categoryId !== '' && category.expenseCategoryId === categoryId) ||
        (name !== '' && normalizeLabelText(category.name) === name)),
  );
}

/** What the form of a new category starts with. */
export function pnlExpensePrefill({ id, categoryId, categoryName, department }: AdminExpense): PnlExpensePrefill {
  // Empty category fields are left out, and an unknown department starts the form at
  // "administration".
  return {
    requestId: id,
    ...(categoryId && { expenseCategoryId: categoryId }),
    ...(categoryName && { categoryName }),
    subdivision: subdivisionIdForDepartment(department) || 'administration',
    type: 'OPEX',
  };
}
