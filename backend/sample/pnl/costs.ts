/*
 * Builds the rows of a month's costs from three sources: entries in the month's book, expense
 * requests already decided, and the days of the timesheet. The rows are made afresh at each call
 * and nothing is written back. A row gets its place either from a category or through placeOf,
 * which matches the name of a subdivision and falls back to GENERAL. accrualsOf goes the other
 * way, from a place to the daily earnings that salaryRows added up for it.
 */
import { expenseMonth } from '@/lib/expenses/expenseRequest';
import type { StoredExpense } from '../expenses';
import type { DatedEmployee, StaffStore } from '../staff/records';
import type { Store } from '../store';
import { GENERAL } from './directories';
import {
  type CostCategory,
  type CostPlace,
  type CostType,
  type MonthBook,
  type SubdivisionRow,
  samePlace,
} from './records';

/** A cost of a month as the console lists it. */
export interface CostRow extends CostPlace {
  /** By its beginning the console knows what a row is. Those entered by hand have none. */
  id?: string;
  source: 'manual' | 'expense_request' | 'timesheet_salary';
  categoryId: string;
  categoryName: string;
  amount: number;
  comment: string;
  direction: string;
  transportType: string;
  type: CostType;
  requestStatus?: string;
  docNumber?: string;
  docDate?: string;
  period?: string;
  vatRate?: string;
  employeeName?: string;
  vehicleText?: string;
  supplierName?: string;
  supplierInn?: string;
  createdAt?: string;
}

export interface CostSources {
  subdivisions: Store<SubdivisionRow>;
  categories: Store<CostCategory>;
  requests: Store<StoredExpense>;
  staff: StaffStore;
}

/**
 * A request with another status adds nothing to the month.
 */
const DECIDED = new Set(['approved', 'sent', 'paid']);

/** Everything that a month cost, except what was paid straight from the bank. */
export function costRows(month: string, book: MonthBook, sources: CostSources): CostRow[] {
  // The order shows outside: the store numbers its cost operations by position in this list.
  return [...manualRows(book, sources), ...requestRows(month, book, sources), ...salaryRows(month, sources)];
}

function manualRows({ manual }: MonthBook, { categories }: CostSources): CostRow[] {
  // The book keeps just the category's id, so name, place and type are looked up at each reading.
  // An entry whose category is no longer found gives no row.
  return [...manual.values()].flatMap(({ categoryId, ...cost }) => {
    const category = categories.find(categoryId);
    return category ? [{ source: 'manual' as const, ...categoryFields(category), ...cost }] : [];
  });
}

/**
 * The id becomes text because the same field of a row also holds articles of requests and
 * 'timesheet_salary'.
 */
const categoryFields = ({ id, name, department, logisticsStage, type }: CostCategory) => ({
  categoryId: String(id),
  categoryName: name,
  department,
  logisticsStage,
  type,
});

function requestRows(month: string, { requestChanges }: MonthBook, sources: CostSources): CostRow[] {
  const { categories, requests, subdivisions } = sources;
  const known = categories.newestFirst();
  return requests.newestFirst().flatMap((request) => {
    const change = requestChanges.get(request.id);
    if (expenseMonth(request) !== month || !DECIDED.has(request.status) || change?.dropped) return [];
    // The place comes from the request's own department, even where a category was chosen by hand;
    // that one replaces it further down.
    const { department, logisticsStage } = placeOf(request.department, subdivisions);
    const own = { department, logisticsStage };
    // A category set in the book wins. Otherwise article and place must both agree: 'fuel' asked
    // for by «Магистраль» meets category 1, by «Последняя миля Калининград» category 5.
    const category = change?.categoryId
      ? categories.find(change.categoryId)
      : known.find((one) => one.expenseCategoryId === request.categoryId && samePlace(one, own));
    // A category found by article lends the row its type alone, and the row keeps the request's
    // article as its categoryId. One chosen by hand also replaces id, name and place, so its
    // spread has to come after them. Without a category the row is OPEX. A changed amount of 0 or
    // an empty comment still counts, because ?? passes over just null and undefined.
    return {
      id: `request:${request.id}`,
      source: 'expense_request' as const,
      ...own,
      type: category?.type ?? 'OPEX',
      categoryId: request.categoryId,
      categoryName: request.categoryName,
      ...(change?.categoryId && category && categoryFields(category)),
      amount: change?.amount ?? request.amount,
      comment: change?.comment ?? request.comment,
      direction: '',
      transportType: '',
      requestStatus: request.status,
      docNumber: request.docNumber,
      docDate: request.docDate,
      period: month,
      vatRate: request.vatRate,
      employeeName: request.employeeName,
      vehicleText: request.vehicleOrEmployee,
      supplierName: request.supplierName,
      supplierInn: request.supplierInn,
      createdAt: request.createdAt,
    };
  });
}

function salaryRows(month: string, sources: CostSources): CostRow[] {
  const sums = new Map<string, CostPlace & { amount: number }>();
  for (const { employee, amount } of accruals(month, sources.staff)) {
    const place = placeOf(employee.department, sources.subdivisions);
    // The key ends up in the row's id, with 'none' for a missing stage, as in
    // "timesheet:2024-05:SALES:none".
    const key = [place.department, place.logisticsStage ?? 'none'].join(':');
    const sum = sums.get(key) ?? { ...place, amount: 0 };
    sums.set(key, { ...sum, amount: sum.amount + amount });
  }
  // Rounded after adding up: three days of 1000.333 come to 3001, where days rounded one by one
  // would give 3000.99.
  return [...sums].map(([key, { department, logisticsStage, amount }]) => ({
    id: `timesheet:${month}:${key}`,
    source: 'timesheet_salary',
    categoryId: 'timesheet_salary',
    categoryName: 'Зарплата по табелю',
    department,
    logisticsStage,
    amount: Math.round(amount * 100) / 100,
    comment: '',
    direction: '',
    transportType: '',
    type: logisticsStage ? 'COGS' : 'OPEX',
  }));
}

/**
 * One employee's day, with the timesheet's own mark for it.
 */
interface Accrual {
  employee: DatedEmployee;
  day: string;
  amount: number;
  mark: string;
}

/** What each day of the timesheet earned. */
function accruals(month: string, staff: StaffStore): Accrual[] {
  // Keyed by text, because the id cut out of a timesheet key is text too.
  const employees = new Map(staff.paidIn(month).map((employee) => [String(employee.id), employee]));
  return Object.entries(staff.month(month).entries).flatMap(([key, mark]) => {
    const [id = '', day = ''] = key.split('__');
    const employee = employees.get(id);
    // Marks of people who are not among those paid in the month count 0 and drop out, as do days
    // that earned nothing.
    const amount = employee ? staff.earnedOn(employee, day) : 0;
    return employee && amount > 0 ? [{ employee, day, amount, mark }] : [];
  });
}

/** Those behind one row of salaries. */
export function accrualsOf(month: string, place: CostPlace, { staff, subdivisions }: CostSources): Accrual[] {
  // Uses the same placeOf as salaryRows, so these days add up to the row's amount before its
  // rounding.
  return accruals(month, staff).filter(({ employee }) => samePlace(placeOf(employee.department, subdivisions), place));
}

/** People and requests name their subdivision; who heads several counts for the first. */
function placeOf(names: string, subdivisions: Store<SubdivisionRow>): CostPlace {
  // "Склад Москва, Магистраль" therefore counts for the Moscow warehouse. Case does not matter,
  // but the rest of the name must match in full.
  const [name] = names.toLowerCase().split(', ');
  const found = subdivisions.newestFirst().find((subdivision) => subdivision.name.toLowerCase() === name);
  const { department, logisticsStage } = found ?? GENERAL;
  // Picks out the two fields so that a subdivision's id, name and code don't get into the rows
  // this is spread into.
  return { department, logisticsStage };
}
