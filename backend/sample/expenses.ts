import type { ExpenseRequest, ExpenseStatus } from '@/lib/expenses/expenseRequest';
import { dayText, shiftDay } from './calendar';

/** With the files that came with it, by their ids. */
export interface StoredExpense extends ExpenseRequest {
  files: Readonly<Record<string, string>>;
}

/** What departments spend on; some only for one kind of transport. */
export const EXPENSE_CATEGORIES = [
  { id: 'fuel', name: 'Топливо', transport: 'auto' },
  { id: 'tyres', name: 'Шины и ремонт', transport: 'auto' },
  { id: 'port', name: 'Портовые сборы', transport: 'ferry' },
  { id: 'agent', name: 'Услуги парома', transport: 'ferry' },
  { id: 'office', name: 'Хозяйственные расходы', transport: '' },
  { id: 'trip', name: 'Командировка', transport: '' },
] as const;

/** Has no budget of its own. */
export const CLOSED_DEPARTMENT = 'Архив';

const SAMPLES: readonly (readonly [ExpenseStatus, string, string, number, string])[] = [
  ['draft', 'fuel', 'Склад Москва', 4200, ''],
  ['pending_approval', 'tyres', 'Склад Москва', 18_600, 'Два колеса для Е421КА 77'],
  ['approved', 'port', 'Склад Калининград', 52_000, ''],
  ['rejected', 'trip', 'Администрация', 31_500, 'Обучение водителей'],
  ['sent', 'office', 'Администрация', 2780.5, ''],
  ['paid', 'agent', 'Склад Калининград', 96_400, ''],
];

export function buildExpenses(now: Date): StoredExpense[] {
  return SAMPLES.map(([status, categoryId, department, amount, comment], place) => {
    const day = shiftDay(now, place * -6 - 1);
    const hasFiles = status === 'approved';
    const files: Record<string, string> = hasFiles ? { 'file-1': 'data:text/plain;base64,0KHRh9GR0YI=' } : {};
    return {
      id: `expense-sample-${place + 1}`,
      login: 'staff@quarn.example',
      createdAt: day.toISOString(),
      docNumber: place % 2 === 0 ? `РС-${140 + place}` : '',
      docDate: dayText(day),
      period: dayText(day).slice(0, 7),
      department,
      categoryId,
      categoryName: EXPENSE_CATEGORIES.find(({ id }) => id === categoryId)?.name ?? '',
      amount,
      vatRate: place % 2 === 0 ? '22' : '',
      comment,
      vehicleOrEmployee: place < 2 ? 'Е421КА 77' : '',
      transportType: categoryId === 'port' || categoryId === 'agent' ? 'ferry' : 'auto',
      employeeName: place === 3 ? 'Соколова Марина Игоревна' : '',
      supplierName: place === 1 ? 'ООО «Шинный центр»' : '',
      supplierInn: '',
      attachments: hasFiles ? [{ id: 'file-1', fileName: 'счёт порта.pdf' }] : [],
      attachmentNames: status === 'paid' ? ['чек.jpg'] : [],
      status,
      rejectionReason: status === 'rejected' ? 'Нет сметы: приложите программу обучения и стоимость.' : '',
      files,
    };
  });
}
