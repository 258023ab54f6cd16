import { sortBy } from '@/lib/lists/sorting';
import { readTypedAmount } from '@/lib/wire/numbers';
import type { ExpenseCategory } from '../../../pnl/pnlModel';
import { type CostPlace, type ExpenseEntryRow, pairKey, rowKeyOf, subdivisionLabel } from './costRows';

/** What is being changed about one row of the saved costs. */
export interface CostEdit {
  /** "YYYY-MM". In another month the same key is another cost. */
  month: string;
  key: string;
  /** The row as it was then. */
  opened: ExpenseEntryRow;
  /** Where the cost is, as a `pairKey`. */
  ownPair: string;
  /** The chosen one. It only narrows the categories; the category says whose cost it is. */
  pair: string;
  categoryId: string;
  /** As typed. */
  amount: string;
  comment: string;
}

export function beginEdit(month: string, row: ExpenseEntryRow, place: CostPlace): CostEdit {
  const ownPair = pairKey(place);
  return {
    month,
    key: rowKeyOf(row),
    opened: row,
    ownPair,
    pair: ownPair,
    categoryId: row.categoryId,
    amount: shownAmount(row),
    comment: row.comment,
  };
}

const shownAmount = ({ amount }: ExpenseEntryRow): string => String(Math.round(amount));

/**
 * In whole roubles; nothing typed is 0, and a text that is no amount NaN. Only a sum that nobody has touched keeps its kopecks.
 */
export const editedAmount = ({ amount, opened }: CostEdit): number =>
  amount === shownAmount(opened) ? opened.amount : Math.round(readTypedAmount(amount, 0));

const categoriesAt = (pair: string, categories: readonly ExpenseCategory[]): ExpenseCategory[] =>
  sortBy(
    categories.filter((category) => pairKey(category) === pair),
    ({ name }) => name,
  );

export function chooseSubdivision(edit: CostEdit, pair: string, categories: readonly ExpenseCategory[]): CostEdit {
  // Back where it is, a cost has its own category again. That of a request is in no list.
  const categoryId = pair === edit.ownPair ? edit.opened.categoryId : categoriesAt(pair, categories)[0]?.id;
  return { ...edit, pair, categoryId: categoryId ?? '' };
}

interface Option {
  value: string;
  label: string;
}

/** Those of the chosen subdivision, and the row's own: a request has an article that is no category. */
export function categoryOptions(
  { pair }: CostEdit,
  row: ExpenseEntryRow,
  categories: readonly ExpenseCategory[],
): Option[] {
  const offered = categoriesAt(pair, categories).map(({ id, name }) => ({ value: id, label: name }));
  const isOffered = !row.categoryId || offered.some(({ value }) => value === row.categoryId);
  const own = { value: row.categoryId, label: row.categoryName || row.categoryId };
  return [{ value: '', label: '— Выберите статью —' }, ...offered, ...(isOffered ? [] : [own])];
}

/** All subdivisions, and the row's own place if none has it any more. */
export function subdivisionOptions(place: CostPlace, names: ReadonlyMap<string, string>): Option[] {
  const all = new Map([[pairKey(place), subdivisionLabel(place, names)], ...names]);
  return sortBy(
    [...all].map(([value, label]) => ({ value, label })),
    ({ label }) => label,
  );
}
