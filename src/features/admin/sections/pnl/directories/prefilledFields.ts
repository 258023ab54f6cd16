import type { Subdivision } from '../../../pnl/pnlModel';
import type { PnlExpensePrefill } from '../../../sectionTypes';

export interface Article {
  id: string;
  name: string;
}

export interface ExpenseCategoryFields {
  /** The chosen article. */
  expenseCategoryId: string;
  subdivision: string;
  type: string;
}

const plain = (text: string): string => text.trim().toLowerCase();

/** The subdivision that a form keeps: its own as long as it is on offer, else the first one. */
export function offeredSubdivision(id: string, subdivisions: readonly Pick<Subdivision, 'id'>[]): string {
  return (subdivisions.find((one) => one.id === id) ?? subdivisions[0])?.id ?? '';
}

/** The form for a category that somebody's request for expenses lacks. */
export function prefilledFields(
  { expenseCategoryId, categoryName = '', subdivision }: PnlExpensePrefill,
  articles: readonly Article[],
  subdivisions: readonly Pick<Subdivision, 'id'>[],
): ExpenseCategoryFields {
  const article =
    articles.find(({ id }) => id === expenseCategoryId) ??
    articles.find(({ name }) => plain(name) === plain(categoryName));
  return {
    expenseCategoryId: article?.id ?? '',
    subdivision: offeredSubdivision(subdivision, subdivisions),
    type: 'OPEX',
  };
}

export const isSameCategory = (one: ExpenseCategoryFields, other: ExpenseCategoryFields): boolean =>
  one.expenseCategoryId === other.expenseCategoryId && one.subdivision === other.subdivision;

/** The form with `wanted` in the fields that still hold what they were filled with before. */
export function refill(
  form: ExpenseCategoryFields,
  before: ExpenseCategoryFields,
  wanted: ExpenseCategoryFields,
): ExpenseCategoryFields {
  const pick = (field: keyof ExpenseCategoryFields) => (form[field] === before[field] ? wanted : form)[field];
  return { expenseCategoryId: pick('expenseCategoryId'), subdivision: pick('subdivision'), type: pick('type') };
}
