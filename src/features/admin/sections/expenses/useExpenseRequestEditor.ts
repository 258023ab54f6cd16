import { useState } from 'react';
import { useLatestLoad } from '@/lib/async/latest';
import { useAction } from '@/lib/async/useAction';
import { fetchExpenseCategories } from '@/lib/expenses/expenseApi';
import { failureText } from '@/lib/http/errorTexts';
import type { ReportError } from '../../sectionTypes';
import type { AdminExpense } from './adminExpenseApi';
import { type ExpenseEdit, editOf, keepEditInCopy, saveExpenseEdit } from './saveExpenseEdit';

interface ExpenseEditorOptions {
  adminToken: string;
  onError: ReportError;
  /** Either the back end has the changes now, or a copy in the browser. */
  onSaved: () => void;
}

/** What is typed about a request, and the categories that its department has. */
export function useExpenseRequestEditor(request: AdminExpense, { adminToken, onError, onSaved }: ExpenseEditorOptions) {
  const [typed, setTyped] = useState(() => editOf(request));
  const change = (fields: Partial<ExpenseEdit>) => setTyped((old) => ({ ...old, ...fields }));
  const { busyKey, error, run } = useAction();

  const { department, transportType } = typed;
  const categories = useLatestLoad(
    async () => {
      const query = { ...(department && { department }), transportType };
      return (await fetchExpenseCategories(query)).filter(({ id, name }) => id && name);
    },
    [department, transportType],
    [],
  );
  const { data } = categories;
  // A category that does not fit is replaced only while that holds: after a look at another transport it is back.
  const fitting = [typed, request].find(({ categoryId }) => data?.some(({ id }) => id === categoryId));
  const edit = data ? { ...typed, categoryId: (fitting?.categoryId ?? data[0]?.id) || '' } : typed;

  return {
    edit,
    change,
    /** Until the first list is there, the request's own one. */
    categories: data ?? (request.categoryId ? [{ id: request.categoryId, name: request.categoryName }] : null),
    /** Whether the chosen category fits the department and transport chosen since is not known yet. */
    isCategoryUnsure:
      categories.loading &&
      (data !== null || department !== request.department || transportType !== request.transportType),
    categoriesError: categories.error,
    reloadCategories: categories.reload,
    saving: busyKey !== null,
    error,
    save: () =>
      run(
        'save',
        async () => {
          onError(null);
          try {
            if (!(await saveExpenseEdit(adminToken, request, edit, data ?? []))) return;
          } catch (failure) {
            // What nobody has taken stays in the dialog.
            if (!keepEditInCopy(request, edit, data ?? [])) throw failure;
            if (adminToken) onError(failureText(failure, 'Ошибка сохранения заявки'));
          }
          onSaved();
        },
        'Ошибка сохранения заявки',
      ),
  };
}
