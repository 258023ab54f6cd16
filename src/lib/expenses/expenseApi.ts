import type { AuthRecord } from '@/lib/accounts/types';
import { EXPENSE_REQUESTS_WEBHOOK_PATH } from '@/lib/http/endpoints';
import { requestJson } from '@/lib/http/request';
import { asText, rowsOf } from '@/lib/wire/record';
import { type ExpenseRequest, readExpenseRequest } from './expenseRequest';
import { readSuppliers, type SupplierDirectoryEntry } from './suppliers';

export interface ExpenseCategory {
  id: string;
  name: string;
}

/** What a department can spend on. */
export async function fetchExpenseCategories(
  query: { department?: string; transportType?: string },
  token?: string,
): Promise<ExpenseCategory[]> {
  const failure = 'Не удалось загрузить статьи расходов';
  const answer = await requestJson('/api/expense-request-categories', { query, token, failure });
  return rowsOf(answer).map(({ id, name }) => ({ id: asText(id), name: asText(name) }));
}

/** Whom the carrier pays. */
export async function fetchExpenseSuppliers(auth: AuthRecord): Promise<SupplierDirectoryEntry[]> {
  const { login, password } = auth;
  const failure = 'Не удалось загрузить поставщиков';
  return readSuppliers(
    await requestJson('/api/expense-request-suppliers', { auth, json: { login, password }, failure }),
  );
}

/** The own ones. */
export async function fetchExpenseRequests(auth: AuthRecord): Promise<ExpenseRequest[]> {
  const answer = await requestJson(EXPENSE_REQUESTS_WEBHOOK_PATH, {
    auth,
    failure: 'Не удалось загрузить заявки',
  });
  return rowsOf(answer).map(readExpenseRequest);
}

/** Files the request, or a change of it: the record travels whole. */
export async function sendExpenseRequest(auth: AuthRecord, request: ExpenseRequest): Promise<void> {
  await requestJson(EXPENSE_REQUESTS_WEBHOOK_PATH, { auth, json: request, failure: 'Не удалось сохранить заявку' });
}
