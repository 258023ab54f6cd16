import type { ExpenseCategory } from '@/lib/expenses/expenseApi';
import type { ExpenseRequest } from '@/lib/expenses/expenseRequest';
import { readStrictAmount } from '@/lib/wire/numbers';
import type { WireRecord } from '@/lib/wire/record';
import type { ExpenseFieldValues } from '@/ui/expenses/ExpenseFields';
import { updateLocalExpenseRequest } from '../../expenseCopies';
import { editsToSave, readPresent } from '../../mergeEdits';
import { type AdminExpense, fetchAdminExpenseRequests, saveAdminExpenseRequest } from './adminExpenseApi';

/** A request while it is corrected. */
export type ExpenseEdit = ExpenseFieldValues &
  Pick<ExpenseRequest, 'department' | 'employeeName' | 'supplierName' | 'supplierInn'>;

export function editOf(request: AdminExpense): ExpenseEdit {
  const { docNumber, period, department, categoryId, amount, vatRate, comment, vehicleOrEmployee } = request;
  const { transportType, employeeName, supplierName, supplierInn } = request;
  return {
    docNumber,
    // The field shows nothing for a date in any other form.
    docDate: normalizeRequestDate(request.docDate) ?? '',
    period,
    department,
    categoryId,
    amount: String(amount).replace('.', ','),
    vatRate,
    comment,
    vehicleOrEmployee,
    transportType,
    employeeName,
    supplierName,
    supplierInn,
  };
}

/** "YYYY-MM-DD" of the ways in which dates of documents have been written; null for anything else. */
export function normalizeRequestDate(text: string): string | null {
  const date = text.trim();
  if (/^\d{4}-\d{2}$/.test(date)) return `${date}-01`;
  const [, day, month, year] = /^(\d{2})\.(\d{2})\.(\d{4})$/.exec(date) ?? [];
  return year ? `${year}-${month}-${day}` : (/^\d{4}-\d{2}-\d{2}/.exec(date)?.[0] ?? null);
}

/** What is sent. An emptied amount is left out: the old one stays. */
export function editBody(uid: string, { amount, docDate, ...edit }: ExpenseEdit) {
  const roubles = readStrictAmount(amount) ?? 0;
  return { uid, ...edit, docDate: normalizeRequestDate(docDate), ...(roubles > 0 && { amount: roubles }) };
}

const NOT_SAVED = 'Ошибка сохранения заявки';

const WORDINGS: Readonly<Record<keyof ExpenseEdit | ExpenseEdit['transportType'], string>> = {
  docNumber: '№ документа',
  docDate: 'Дата документа',
  period: 'Период',
  department: 'Подразделение',
  categoryId: 'Статья расхода',
  amount: 'Сумма (₽)',
  vatRate: 'НДС',
  comment: 'Комментарий',
  vehicleOrEmployee: 'Транспортное средство',
  transportType: 'Тип ТС',
  auto: 'Авто',
  ferry: 'Паром',
  employeeName: 'Сотрудник',
  supplierName: 'Поставщик услуг',
  supplierInn: 'ИНН поставщика',
};

/**
 * Saves what was typed on top of what others have changed of the request since it was opened. Throws what the back end says.
 * False when both have changed the same and the others' values shall stay.
 */
export async function saveExpenseEdit(
  token: string,
  request: AdminExpense,
  edit: ExpenseEdit,
  categories: readonly ExpenseCategory[],
): Promise<boolean> {
  if (!token) throw new Error(NOT_SAVED);
  const bodyOf = (stored: AdminExpense) => editBody(stored.id, editOf(stored));
  const list = await readPresent(() => fetchAdminExpenseRequests(token, NOT_SAVED));
  const present = list.find(({ id }) => id === request.id);
  const opened = bodyOf(request);
  // A colleague may have chosen a category that this department or transport does not have.
  const named = [...categories, ...(present ? [{ id: present.categoryId, name: present.categoryName }] : [])];
  const body = editsToSave({
    opened,
    mine: { ...opened, ...editBody(request.id, edit) },
    present: present && bodyOf(present),
    wordings: { ...WORDINGS, ...Object.fromEntries(named.map(({ id, name }) => [id, name])) },
  });
  if (!body) return false;
  await saveAdminExpenseRequest(token, body);
  return true;
}

/** Puts what was typed into the browser's copy of the request, if there is one. */
export function keepEditInCopy(
  { id, login }: AdminExpense,
  edit: ExpenseEdit,
  categories: readonly ExpenseCategory[],
): boolean {
  const { uid: _uid, docDate, department, categoryId, ...changes } = editBody(id, edit);
  const category = categories.find((one) => one.id === categoryId);
  return updateLocalExpenseRequest(login, id, (record: WireRecord) => ({
    ...record,
    ...changes,
    docDate: docDate ?? '',
    ...(department && { department }),
    ...(category && { categoryId: category.id, categoryName: category.name }),
  }));
}
