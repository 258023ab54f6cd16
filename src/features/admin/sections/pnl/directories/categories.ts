/*
 * Sorts categories into captioned groups for the tables and carries the calls that read, add and
 * change them. Both groupings hand `groupBy` a key for each category and a way to turn that key
 * back into a caption, so the key has to hold all that the caption needs. The calls that write
 * return nothing: the caller loads the list again to see the result.
 */
import { rowsOf } from '@/lib/wire/record';
import { acceptedAnswer, pnlGet, pnlPatchJson, pnlPostJson } from '../../../pnl/pnlClient';
import {
  DIRECTION_LABELS,
  type ExpenseCategory,
  type IncomeCategory,
  readIncomeCategory,
  type Subdivision,
  TRANSPORT_OPTIONS_WITH_EMPTY,
} from '../../../pnl/pnlModel';

export interface CategoryGroup<Category> {
  key: string;
  caption: string;
  categories: Category[];
}

/** An object lists keys that are whole numbers first, in rising order: so do the groups. */
function groupBy<Category>(
  categories: readonly Category[],
  keyOf: (category: Category) => string,
  captionOf: (key: string) => string,
): CategoryGroup<Category>[] {
  const groups: Record<string, Category[]> = {};
  // Within a group the order of the list is kept.
  for (const category of categories) {
    const key = keyOf(category);
    groups[key] ??= [];
    groups[key].push(category);
  }
  return Object.entries(groups).map(([key, group]) => ({ key, caption: captionOf(key), categories: group }));
}

/** By the subdivision that spends on them. */
export function groupExpenseCategories(
  categories: readonly ExpenseCategory[],
  subdivisions: readonly Subdivision[],
): CategoryGroup<ExpenseCategory>[] {
  // The first subdivision with the same department and stage gets the category: with 12 and 13
  // both at LOGISTICS_MSK and PICKUP the key is '12'. Without a match the key is text such as
  // 'IT::', which is then shown itself when no subdivision has it as id.
  return groupBy(
    categories,
    ({ department, logisticsStage }) =>
      subdivisions.find((one) => one.department === department && one.logisticsStage === logisticsStage)?.id ??
      `${department}::${logisticsStage ?? ''}`,
    (key) => subdivisions.find(({ id }) => id === key)?.name ?? key,
  );
}

/** By direction, and by transport where a category has one. */
export function groupIncomeCategories(categories: readonly IncomeCategory[]): CategoryGroup<IncomeCategory>[] {
  return groupBy(
    categories,
    ({ direction, transportType }) => (transportType ? `${direction}|${transportType}` : direction),
    (key) => {
      // 'MSK_TO_KGD|AUTO' gives direction and transport; 'MSK_TO_KGD' alone leaves `transport`
      // undefined and ends with the direction's name. Values without a label are shown as they
      // are.
      const [direction = '', transport] = key.split('|');
      const name = DIRECTION_LABELS[direction] ?? direction;
      if (!transport) return name;
      return `${name} ${TRANSPORT_OPTIONS_WITH_EMPTY.find(({ value }) => value === transport)?.label ?? transport}`;
    },
  );
}

/** The back end names it after the article. */
export async function addExpenseCategory(
  token: string,
  { department, logisticsStage }: Subdivision,
  category: { expenseCategoryId: string; type: string },
): Promise<void> {
  // The subdivision's id is not sent; department and stage stand for it, the same pair that
  // grouping looks up.
  acceptedAnswer(await pnlPostJson(token, '/api/expense-categories', { ...category, department, logisticsStage }));
}

export async function fetchIncomeCategories(token: string): Promise<IncomeCategory[]> {
  return rowsOf(acceptedAnswer(await pnlGet(token, '/api/income-categories')), []).map(readIncomeCategory);
}

export async function addIncomeCategory(token: string, category: Omit<IncomeCategory, 'id'>): Promise<void> {
  acceptedAnswer(await pnlPostJson(token, '/api/income-categories', category));
}

/** `path` is that of the row. */
export async function changeCategory(token: string, path: string, changes: object): Promise<void> {
  acceptedAnswer(await pnlPatchJson(token, path, changes));
}
