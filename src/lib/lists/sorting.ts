import { asText } from '@/lib/wire/record';
import type { SortOrder } from './useTableSort';

export interface SortOptions {
  /** "Авто 9" comes before "Авто 10". */
  numericRuns?: boolean;
  /** Letter case and accents make no difference. */
  lettersOnly?: boolean;
}

// Made on first use and kept: a `localeCompare` that makes its own each time needs a second for 20,000 names.
const collators = new Map<string, Intl.Collator>();

/** Compares two texts. */
export function russianOrder({ numericRuns = false, lettersOnly = false }: SortOptions = {}): Intl.Collator['compare'] {
  const key = `${numericRuns} ${lettersOnly}`;
  const options = { numeric: numericRuns, sensitivity: lettersOnly ? 'base' : 'variant' } as const;
  const collator = collators.get(key) ?? new Intl.Collator('ru', options);
  collators.set(key, collator);
  return collator.compare;
}

/**
 * The rows by their keys: two numbers by value, anything else as Russian texts. Rows of equal keys keep their order in
 * both directions; a number that is none (NaN) equals every other one.
 */
export function sortBy<Row>(
  rows: readonly Row[],
  key: (row: Row) => string | number,
  order: SortOrder = 'asc',
  options?: SortOptions,
): Row[] {
  const direction = order === 'asc' ? 1 : -1;
  const compareTexts = russianOrder(options);
  const compare = (one: string | number, other: string | number) =>
    typeof one === 'number' && typeof other === 'number' ? one - other : compareTexts(String(one), String(other));
  return rows
    .map((row) => ({ row, key: key(row) }))
    .sort((one, other) => direction * compare(one.key, other.key))
    .map(({ row }) => row);
}

/** What a column is sorted by, and how. */
export type ColumnKey<Row> = readonly [key: (row: Row) => string | number, options?: SortOptions];

/** Sorts by one of the keys. By any other column the rows stay as they are: the table sorts by the function that it brings. */
export function sortByColumn<Row>(
  rows: readonly Row[],
  keys: { readonly [column: string]: ColumnKey<Row> | undefined },
  column: string,
  order: SortOrder,
): Row[] {
  const [key, options] = keys[column] ?? [() => 0];
  return sortBy(rows, key, order, options);
}

/** Every text once, without empty ones: names in Russian order, `codes` in that of their characters. */
export function distinctSorted(values: Iterable<unknown>, order: 'ru' | 'codes' = 'ru'): string[] {
  const distinct = new Set<string>();
  for (const value of values) distinct.add(asText(value));
  distinct.delete('');
  return [...distinct].sort(order === 'ru' ? russianOrder() : undefined);
}
