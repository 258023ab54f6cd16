import { reloadViews } from '@/lib/async/changedData';
import { useLatestLoad } from '@/lib/async/latest';
import { failureText } from '@/lib/http/errorTexts';
import { collectLocalExpenseRequests } from '../../expenseCopies';
import { type AdminExpense, fetchAdminExpenseRequests } from './adminExpenseApi';

/** The name of the requests of all staff. */
export const EXPENSE_DATA = 'expenses';

interface ExpenseList {
  requests: readonly AdminExpense[];
  /** Why the browser's copies stand in for the back end's requests. */
  error: string | null;
}

async function loadExpenses(token: string, isSuperAdmin: boolean): Promise<ExpenseList> {
  if (!token || !isSuperAdmin) return { requests: collectLocalExpenseRequests(), error: null };
  try {
    return { requests: await fetchAdminExpenseRequests(token), error: null };
  } catch (failure) {
    const error = failureText(failure, 'Ошибка загрузки заявок на расходы');
    return { requests: collectLocalExpenseRequests(), error };
  }
}

/** The requests of all staff. `reload` ends when the list is there that knows of everything changed so far. */
export function useExpenseList(token: string, isSuperAdmin: boolean) {
  const { data } = useLatestLoad(() => loadExpenses(token, isSuperAdmin), [token, isSuperAdmin], [], EXPENSE_DATA);
  return { list: data, reload: () => reloadViews(EXPENSE_DATA) };
}
