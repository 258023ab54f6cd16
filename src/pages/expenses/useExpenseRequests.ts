import type { AuthRecord } from '@/lib/accounts/types';
import { useLatestLoad } from '@/lib/async/latest';
import { fetchExpenseRequests, sendExpenseRequest } from '@/lib/expenses/expenseApi';
import type { ExpenseRequest } from '@/lib/expenses/expenseRequest';

const NONE: ExpenseRequest[] = [];

/** The own requests, and the one way in which they change. */
export function useExpenseRequests(auth: AuthRecord) {
  const { login, password } = auth;
  const { data, loading, error, reload } = useLatestLoad(async () => {
    const requests = await fetchExpenseRequests({ login, password });
    return requests.sort((one, other) => other.createdAt.localeCompare(one.createdAt));
  }, [login, password]);
  /** Throws what the back end says. */
  const save = async (request: ExpenseRequest) => {
    try {
      await sendExpenseRequest({ login, password }, request);
    } finally {
      // Also after a refusal: somebody may have decided meanwhile, and an old copy must not write over that.
      reload();
    }
  };
  return { requests: data ?? NONE, loading, error, reload, save };
}
