import { useCallback, useEffect, useState } from 'react';
import { useView } from '@/lib/async/changedData';
import { useLatest, useUntilNewest } from '@/lib/async/latest';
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

/** The requests of all staff. */
export function useExpenseList(token: string, isSuperAdmin: boolean) {
  const [list, setList] = useState<ExpenseList | null>(null);
  const begin = useLatest();
  const untilNewest = useUntilNewest();

  /** Ends when the list is there that knows of everything changed so far. */
  const reload = useCallback(() => {
    const isCurrent = begin();
    const loading = loadExpenses(token, isSuperAdmin).then((answer) => {
      if (isCurrent()) setList(answer);
    });
    return untilNewest(loading);
  }, [token, isSuperAdmin, begin, untilNewest]);

  useEffect(() => void reload(), [reload]);
  useView(EXPENSE_DATA, reload);

  return { list, reload };
}
