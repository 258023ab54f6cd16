import type { AuthRecord } from '@/lib/accounts/types';
import { randomUuid } from '@/lib/browser/randomId';
import type { ExpenseCategory } from '@/lib/expenses/expenseApi';
import { BLANK_EXPENSE, type ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { readStrictAmount } from '@/lib/wire/numbers';
import type { ExpenseFieldValues } from '@/ui/expenses/ExpenseFields';

/** A request while it is edited. */
export type ExpenseDraft = ExpenseFieldValues &
  Pick<ExpenseRequest, 'department' | 'employeeName' | 'supplierName' | 'supplierInn'>;

/** Its id and time are made once: a second attempt after a lost answer must not file it twice. */
export function newExpenseRequest({ login }: AuthRecord, fields: Partial<ExpenseRequest>): ExpenseRequest {
  return { ...BLANK_EXPENSE, ...fields, id: randomUuid(), login, createdAt: new Date().toISOString() };
}

/** What a refused request hands on to the next one. Its files stay with it: the back end finds them only there. */
export function fieldsToFileAgain(refused: ExpenseRequest): Partial<ExpenseRequest> {
  const { attachments, attachmentNames, status, rejectionReason } = BLANK_EXPENSE;
  return { ...refused, attachments, attachmentNames, status, rejectionReason };
}

export function draftOf({ amount, ...request }: ExpenseRequest): ExpenseDraft {
  return { ...request, amount: amount ? String(amount).replace('.', ',') : '' };
}

/** Why the draft cannot be kept yet; null when it can. */
export function expenseFault({ categoryId, amount }: ExpenseDraft): string | null {
  if (!categoryId) return 'Выберите статью расхода';
  return (readStrictAmount(amount) ?? 0) > 0 ? null : 'Укажите сумму больше нуля';
}

/** The whole record with what was edited. */
export function withDraft(
  request: ExpenseRequest,
  draft: ExpenseDraft,
  categories: readonly ExpenseCategory[],
): ExpenseRequest {
  const categoryName = categories.find(({ id }) => id === draft.categoryId)?.name ?? request.categoryName;
  return { ...request, ...draft, categoryName, amount: readStrictAmount(draft.amount) ?? 0, status: 'draft' };
}

/** What earlier requests had in a field, for choosing it again. */
export function earlierValues(
  requests: readonly ExpenseRequest[],
  field: 'department' | 'vehicleOrEmployee' | 'employeeName',
): string[] {
  const values = new Set(requests.map((request) => request[field].trim()).filter(Boolean));
  return [...values].sort((one, other) => one.localeCompare(other, 'ru'));
}

/** Every word has to be somewhere in what the card shows. */
export function matchesExpenseSearch(request: ExpenseRequest, search: string): boolean {
  const { docNumber, id, department, categoryName, amount, comment, supplierName, employeeName } = request;
  const text = [docNumber, id, department, categoryName, amount, comment, supplierName, employeeName]
    .concat(request.vehicleOrEmployee)
    .join(' ')
    .toLocaleLowerCase('ru');
  return search
    .toLocaleLowerCase('ru')
    .split(/\s+/)
    .every((word) => text.includes(word));
}
