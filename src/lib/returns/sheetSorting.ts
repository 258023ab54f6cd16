import { russianOrder } from '@/lib/lists/sorting';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import type { ReturnsRow } from './types';

export interface SheetSortKey {
  key: string;
  dir: 'asc' | 'desc';
}

export const FIX_SORT_KEYS: readonly SheetSortKey[] = [
  { key: 'ul', dir: 'asc' },
  { key: 'line', dir: 'asc' },
];

const compareTexts = russianOrder({ numericRuns: true, lettersOnly: true });

interface SortValue {
  text: string;
  /** NaN for a text. */
  number: number;
}

function sortValue(value: unknown): SortValue {
  const text = typeof value === 'boolean' ? String(Number(value)) : asText(value);
  const number = readPlainNumber(text) ?? Number.NaN;
  // Parcel codes of twenty digits differ only as texts.
  return { text, number: Math.abs(number) <= Number.MAX_SAFE_INTEGER ? number : Number.NaN };
}

function compare(one: SortValue, other: SortValue): number {
  if (!one.text || !other.text) return Number(!one.text) - Number(!other.text);
  const difference = one.number - other.number;
  return Number.isNaN(difference) ? compareTexts(one.text, other.text) : difference;
}

/** Numbers by value, texts in Russian order, empty values last. */
export function compareSheetValues(one: unknown, other: unknown): number {
  return compare(sortValue(one), sortValue(other));
}

/** By the first key that tells two rows apart; equal rows keep their order. */
export function sortSheetRows(rows: readonly ReturnsRow[], keys: readonly SheetSortKey[]): ReturnsRow[] {
  // Sorting by the last key first leaves the first one in charge, and reads every value once.
  return keys.reduceRight<ReturnsRow[]>(
    (sorted, { key, dir }) => {
      const direction = dir === 'desc' ? -1 : 1;
      return sorted
        .map((row) => ({ row, value: sortValue(row[key]) }))
        .sort((one, other) => direction * compare(one.value, other.value))
        .map(({ row }) => row);
    },
    [...rows],
  );
}
