/*
 * Brings books, directories, staff and expense requests together in one PnlStore. A month's book
 * is opened at its first use and kept, so what is entered there stays for later readings. Costs
 * are derived anew from the book, the requests and the timesheet, and operations puts them in one
 * shape with bank lines, sales and credits, ready for figures.ts to add up. The functions after
 * createPnlStore build the credits and turn rows into operations.
 */
import { expenseMonth } from '@/lib/expenses/expenseRequest';
import type { StoredExpense } from '../expenses';
import type { StaffStore } from '../staff/records';
import { createStore, type Store } from '../store';
import { customerSales, openBook, statementLines, type Trade } from './books';
import { accrualsOf, type CostRow, type CostSources, costRows } from './costs';
import { COST_CATEGORIES, INCOME_CATEGORIES, SUBDIVISIONS } from './directories';
import { dayIn, monthBefore, monthsAgo, monthsBetween, monthText, ODD_MONTHS, passedShare } from './months';
import {
  type CostCategory,
  type CostPlace,
  type CreditRow,
  type CustomerSales,
  type IncomeCategoryRow,
  type MonthBook,
  type Operation,
  type StatementLine,
  type SubdivisionRow,
  samePlace,
} from './records';

/** The carrier's profit and loss. Months are "YYYY-MM". */
export interface PnlStore {
  readonly subdivisions: Store<SubdivisionRow>;
  readonly categories: Store<CostCategory>;
  readonly incomeCategories: Store<IncomeCategoryRow>;
  readonly credits: Store<CreditRow>;
  /** What was entered for a month; to be changed in place. */
  book: (month: string) => MonthBook;
  /** What a month cost, by hand, by requests and by salaries. */
  costs: (month: string) => CostRow[];
  /** Whether the category has any in some month. */
  hasCosts: (category: CostCategory) => boolean;
  /** Everything that came and went in a month. */
  operations: (month: string) => Operation[];
  /** What the shipments of a month come to, saved or not. */
  customerSales: (month: string) => CustomerSales[];
  /** What an uploaded statement of the month holds. */
  statementLines: (month: string) => StatementLine[];
  /**
   * The single days behind a salary row of that place.
   */
  accruals: (month: string, place: CostPlace) => ReturnType<typeof accrualsOf>;
}

interface PnlSources {
  /**
   * Fixed when the store is made: months ago, the current month and "today" are all reckoned from
   * it.
   */
  now: Date;
  /**
   * Multiplies the credit payments below, and goes to the books as part of the trade.
   */
  size: number;
  staff: StaffStore;
  requests: Store<StoredExpense>;
}

export function createPnlStore({ now, size, staff, requests }: PnlSources): PnlStore {
  const trade: Trade = { now, size };
  const subdivisions = createStore(() => SUBDIVISIONS);
  const categories = createStore(() => COST_CATEGORIES);
  const credits = createStore(() => buildCredits(trade));
  const sources: CostSources = { subdivisions, categories, requests, staff };
  const books = new Map<string, MonthBook>();
  // Has to hand out the same object each time, because entries are made in its maps directly.
  // Opening the book again would lose them.
  const book = (month: string): MonthBook => {
    const opened = books.get(month) ?? openBook(month, trade);
    books.set(month, opened);
    return opened;
  };
  // In the month of withoutAnything just the costs entered by hand count; requests and salaries
  // are held back.
  const costs = (month: string) =>
    monthsAgo(month, now) === ODD_MONTHS.withoutAnything
      ? costRows(month, book(month), sources).filter(({ source }) => source === 'manual')
      : costRows(month, book(month), sources);
  return {
    subdivisions,
    categories,
    incomeCategories: createStore(() => INCOME_CATEGORIES),
    credits,
    book,
    costs,
    hasCosts(category) {
      const opened = monthsBetween(`${now.getFullYear() - 1}-01`, monthText(now));
      // Starts from January of last year; in March 2025 that makes 15 months. Opened books and
      // months of requests are added because they can lie outside that range, and the set keeps a
      // month from being worked through twice.
      const months = new Set([...opened, ...books.keys(), ...requests.oldestFirst().map(expenseMonth)]);
      // The numeric id finds manual rows and requests whose category was chosen by hand. Other
      // requests carry their article, which several categories may share, so the place has to
      // agree as well, just as in requestRows.
      return [...months].flatMap(costs).some(
        ({ categoryId, ...place }) =>
          categoryId === String(category.id) ||
          // A request names its own article.
          (categoryId === category.expenseCategoryId && samePlace(place, category)),
      );
    },
    // Cost ids come from the position in the list, so removing a cost renumbers those after it;
    // don't keep such an id for later. Sales, and costs without a document date, are dated the
    // 28th, or today if the current month has not got that far. Credits belong to the month that
    // their date begins with.
    operations: (month) => [
      ...book(month).bank,
      ...salesOperations(month, book(month), now),
      ...costs(month).map((cost, place) => costOperation(cost, `cost-${month}-${place + 1}`, dayIn(month, 28, now))),
      ...credits
        .newestFirst()
        .filter(({ date }) => date.startsWith(month))
        .map(creditOperation),
    ],
    customerSales: (month) => customerSales(month, trade),
    statementLines: (month) => statementLines(month, trade),
    accruals: (month, place) => accrualsOf(month, place, sources),
  };
}

/** Payments of each month, stored as what they are: money gone. */
function buildCredits({ now, size }: Trade): CreditRow[] {
  // 24 months, the oldest first: place 0 is 23 months back, place 23 the current one.
  const months = Array.from({ length: 24 }, (_, place) => monthBefore(monthText(now), 23 - place));
  // passedShare is 0 before January of last year, so fewer than 24 can be left. In March 2025 the
  // nine months of 2023 go, and then the one without anything, which leaves 14.
  const open = months.filter(
    (month) => passedShare(month, now) > 0 && monthsAgo(month, now) !== ODD_MONTHS.withoutAnything,
  );
  // Two ids for a month, 1 and 2 for the first, 3 and 4 for the next, so none repeats. Places are
  // counted after the filtering and leave no gaps. dayIn keeps payments of the current month from
  // being dated after today.
  return open.flatMap((month, place) => [
    {
      id: place * 2 + 1,
      date: dayIn(month, 10, now),
      type: 'CREDIT' as const,
      counterparty: 'АО «Банк Залив»',
      purpose: 'Оплата по договору № 39-К',
      amount: -185_000 * size,
    },
    {
      id: place * 2 + 2,
      date: dayIn(month, 20, now),
      type: 'LEASING' as const,
      counterparty: 'ООО «Лизинг Балтика»',
      purpose: place % 3 === 0 ? null : 'Тягачи, ежемесячный платёж',
      amount: -142_500 * size,
    },
  ]);
}

/**
 * One operation for each row of sales. Its id is made of month, direction and transport, so it is
 * unique as long as the book has one row for such a pair. "2024-05" reads "05.2024" in the
 * purpose.
 */
function salesOperations(month: string, { sales }: MonthBook, now: Date): Operation[] {
  return sales.map(({ direction, transportType, revenue }) => ({
    id: `sales-${month}-${direction}-${transportType}`,
    date: dayIn(month, 28, now),
    counterparty: 'Заказчики',
    purpose: `Перевозки за ${month.slice(5)}.${month.slice(0, 4)}`,
    category: 'Перевозки',
    amount: revenue,
    operationType: 'REVENUE',
    department: 'SALES',
    logisticsStage: null,
    direction,
    transportType,
  }));
}

/**
 * The fallbacks use || because a row may hold "" where it has nothing to say. An empty direction
 * must become null: that is how figuresOfMonth knows a common cost, to be shared out under a
 * filter. A document's own date goes before the given one.
 */
function costOperation(cost: CostRow, id: string, date: string): Operation {
  return {
    id,
    date: cost.docDate || date,
    counterparty: cost.supplierName || (cost.source === 'timesheet_salary' ? 'Сотрудники' : 'Ввод вручную'),
    purpose: cost.comment || cost.categoryName,
    category: cost.categoryName,
    amount: cost.amount,
    operationType: cost.type,
    department: cost.department,
    logisticsStage: cost.logisticsStage,
    direction: cost.direction || null,
    transportType: cost.transportType || null,
  };
}

/**
 * The amount loses its minus, as an operation's type tells which way the money went.
 * BELOW_EBITDA_TRANSIT keeps these payments out of COGS, OPEX and EBITDA. With no direction, they
 * too are shared out under a filter.
 */
function creditOperation({ id, date, counterparty, purpose, amount }: CreditRow): Operation {
  return {
    id: `credit-${id}`,
    date,
    counterparty,
    purpose: purpose ?? 'Платёж по договору',
    category: 'Кредиты и лизинг',
    amount: Math.abs(amount),
    operationType: 'BELOW_EBITDA_TRANSIT',
    department: 'DIRECTION',
    logisticsStage: null,
    direction: null,
    transportType: null,
  };
}
