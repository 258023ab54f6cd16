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
import { EXPENSE_DATA } from './useExpenseList';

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
        await send().catch((failure) => onError(changeFailureText(failure, failureWords)));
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
        () => sendStatus(adminToken, request.id, status, rejectionReason),
        () => updateLocalExpenseStatus(request.login, request.id, { status, rejectionReason }),
        'Ошибка обновления статуса заявки',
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
async function sendStatus(token: string, uid: string, status: ExpenseStatus, rejectionReason?: string) {
  const change = { uid, status, ...(rejectionReason && { rejection_reason: rejectionReason }) };
  try {
    await patchExpenseRequestStatus(token, change);
  } catch (failure) {
    if (!(failure instanceof ApiError) || failure.status !== 404) throw failure;
    const present = (await readPresent(() => fetchAdminExpenseRequests(token))).find(({ id }) => id === uid);
    if (!present) throw failure;
    await postExpenseWebhook(token, { ...present, status });
    await patchExpenseRequestStatus(token, change);
  }
}
