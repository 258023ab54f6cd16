import { reloadViews } from '@/lib/async/changedData';
import { useBusyKeys } from '@/lib/async/useBusyKeys';
import { askUser } from '@/lib/browser/ask';
import type { ExpenseStatus } from '@/lib/expenses/expenseRequest';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { ApiError } from '@/lib/http/request';
import { removeLocalExpenseRequest, updateLocalExpenseStatus } from '../../expenseCopies';
import { readPresent } from '../../mergeEdits';
import { PNL_DATA } from '../../pnl/pnlClient';
import type { ReportError } from '../../sectionTypes';
import {
  type AdminExpense,
  deleteAdminExpenseRequest,
  fetchAdminExpenseRequests,
  patchExpenseRequestStatus,
  postExpenseWebhook,
} from './adminExpenseApi';
import { roubles } from './expenseFilters';
import { EXPENSE_DATA } from './useExpenseList';

const NOT_DECIDED = 'Ошибка обновления статуса заявки';

class ChangedSumError extends Error {}

interface ExpenseStatusActionsOptions {
  adminToken: string;
  onError: ReportError;
}

/** Ends when the changed list is there. Requests that were decided are costs, too. */
async function reload(): Promise<void> {
  void reloadViews(PNL_DATA);
  await reloadViews(EXPENSE_DATA);
}

/**
 * Decisions on requests, and their removal. Whatever the back end says, a copy in the browser changes too, and the list
 * is loaded anew; until then the request can't be pressed again.
 */
export function useExpenseStatusActions({ adminToken, onError }: ExpenseStatusActionsOptions) {
  const { busyKeys, run } = useBusyKeys<string>();

  const change = (id: string, send: () => Promise<void>, changeCopy: () => void, failureWords: string) =>
    run(id, async () => {
      if (adminToken) {
        onError(null);
        try {
          await send();
        } catch (failure) {
          onError(changeFailureText(failure, failureWords));
          if (failure instanceof ChangedSumError) return reload();
        }
      }
      changeCopy();
      await reload();
    });

  return {
    busyRequests: busyKeys,
    /** After a correction: one that began before the changed list is there would bring the old values back. */
    reloadCorrected: ({ id }: AdminExpense) => run(id, reload),
    updateExpenseStatus: (request: AdminExpense, status: ExpenseStatus, rejectionReason?: string) =>
      change(
        request.id,
        () => sendStatus(adminToken, request, status, rejectionReason),
        () => updateLocalExpenseStatus(request.login, request.id, { status, rejectionReason }),
        NOT_DECIDED,
      ),
    deleteExpenseRequest: async ({ id, login }: AdminExpense) => {
      if (!askUser('Удалить заявку? Действие нельзя отменить.')) return;
      await change(
        id,
        () => deleteAdminExpenseRequest(adminToken, id),
        () => removeLocalExpenseRequest(login, id),
        'Ошибка удаления заявки',
      );
    },
  };
}

/** A request that the back end lists and doesn't know is filed first, once. One that it no longer lists was deleted. */
async function sendStatus(
  token: string,
  { id: uid, amount }: AdminExpense,
  status: ExpenseStatus,
  rejectionReason?: string,
) {
  const requests = await readPresent(() => fetchAdminExpenseRequests(token, NOT_DECIDED));
  const present = requests.find(({ id }) => id === uid);
  // A refusal holds for any sum.
  if (present && present.amount !== amount && status !== 'rejected') {
    const sums = `было ${roubles(amount)}, стало ${roubles(present.amount)}`;
    throw new ChangedSumError(`Сумма заявки изменилась: ${sums}. Проверьте её и нажмите снова.`);
  }
  const change = { uid, status, ...(rejectionReason && { rejection_reason: rejectionReason }) };
  try {
    await patchExpenseRequestStatus(token, change);
  } catch (failure) {
    if (!present || !(failure instanceof ApiError) || failure.status !== 404) throw failure;
    await postExpenseWebhook(token, { ...present, status });
    await patchExpenseRequestStatus(token, change);
  }
}
