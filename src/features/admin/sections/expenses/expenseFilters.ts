import { parseDateOnly } from '@/lib/dates/calendar';
import { formatDisplayDateFromDate } from '@/lib/dates/format';
import { ruNumber } from '@/lib/format/numbers';
import { distinctSorted, sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import type { Employee } from '../../staff/employee';
import type { AdminExpense } from './adminExpenseApi';

type Supplier = Pick<AdminExpense, 'supplierName' | 'supplierInn'>;

/** "ООО «Тракт», ИНН 7743000118", or as much of it as there is. */
export function supplierFilterLabel({ supplierName, supplierInn }: Supplier): string {
  return [supplierName, supplierInn && `ИНН ${supplierInn}`].filter(Boolean).join(', ');
}

export function supplierLabel(supplier: Supplier): string {
  return supplierFilterLabel(supplier) || '—';
}

/** What a request is compared with, for each filter. */
const FILTERED = {
  period: ({ period }) => period,
  department: ({ department }) => department,
  category: ({ categoryName }) => categoryName,
  vehicle: ({ vehicleOrEmployee }) => vehicleOrEmployee,
  employee: ({ employeeName }) => employeeName,
  supplier: supplierFilterLabel,
  status: ({ status }) => status,
} satisfies Record<string, (request: AdminExpense) => string>;

export type ExpenseFilter = keyof typeof FILTERED;
/** An empty one lets everything pass. */
export type ExpenseFilters = Readonly<Record<ExpenseFilter, string>>;

const FILTERS = Object.keys(FILTERED) as ExpenseFilter[];

export const NO_EXPENSE_FILTERS: ExpenseFilters = {
  period: '',
  department: '',
  category: '',
  vehicle: '',
  employee: '',
  supplier: '',
  status: '',
};

export type ExpenseSortColumn =
  'createdAt' | 'docNumber' | 'docDate' | 'period' | 'login' | 'department' | 'categoryName' | 'amount' | 'status';

/** Accounting only sees what has been approved. */
export function requestsToPay(requests: readonly AdminExpense[]): AdminExpense[] {
  return requests.filter(({ status }) => ['approved', 'sent', 'paid'].includes(status));
}

export function filterExpenseRequests(
  requests: readonly AdminExpense[],
  filters: ExpenseFilters,
  sort: { column: ExpenseSortColumn; order: SortOrder },
) {
  const given = FILTERS.filter((filter) => filters[filter]);
  const found = requests.filter((request) => given.every((filter) => FILTERED[filter](request) === filters[filter]));
  return {
    sorted: sortBy(found, (request) => request[sort.column], sort.order),
    totalAmount: found.reduce((sum, { amount }) => sum + amount, 0),
  };
}

/** The choices of each filter. They don't follow the other filters; a chosen one stays when its last request has gone. */
export function expenseFilterOptions(requests: readonly AdminExpense[], filter: ExpenseFilter, chosen = ''): string[] {
  const options = distinctSorted([...requests.map(FILTERED[filter]), chosen], filter === 'status' ? 'codes' : 'ru');
  return filter === 'period' ? options.reverse() : options;
}

const loginKey = (login: string): string => login.trim().toLowerCase();

export function employeeNamesByLogin(employees: readonly Pick<Employee, 'login' | 'full_name'>[]) {
  return new Map(employees.map(({ login, full_name }) => [loginKey(login), full_name || login]));
}

export function displayNameForLogin(names: ReadonlyMap<string, string>, login: string): string {
  // Employees without a login must not lend their names to requests without one.
  return (login && names.get(loginKey(login))) || login || '—';
}

/** Also a month alone is a date: its first day. */
export function formatExpenseDate(text: string): string {
  return formatDisplayDateFromDate(parseDateOnly(/^\d{4}-\d{2}$/.test(text) ? `${text}-01` : text));
}

export function roubles(amount: number): string {
  return `${ruNumber(amount, 3)}\u00a0₽`;
}

/** For a letter or a chat. */
export function expenseAsText(request: AdminExpense, requesterName: string): string {
  const { amount, vatRate } = request;
  return [
    ['№ док.', request.docNumber],
    ['Дата док.', request.docDate],
    ['Период', request.period],
    ['ФИО', requesterName],
    ['Подразделение', request.department],
    ['Статья', request.categoryName],
    ['Сумма', `${ruNumber(amount, 3)} ₽${vatRate && ` (НДС ${vatRate}%)`}`],
    ['Комментарий', request.comment],
    ['ТС', request.vehicleOrEmployee],
    ['Сотрудник', request.employeeName],
    ['Поставщик услуг', supplierLabel(request)],
  ]
    .map(([label, value]) => `${label}: ${value || '—'}`)
    .join('\n');
}
