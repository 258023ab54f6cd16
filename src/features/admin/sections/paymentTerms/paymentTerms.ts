import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';

/** When a customer pays. */
export interface PaymentTerms {
  inn: string;
  customer_name: string;
  /** Calendar days from the invoice, up to 365. */
  days_to_pay: number;
  /** 1 is Monday, 5 is Friday; empty when any working day will do. */
  payment_weekdays: readonly number[];
}

/** 0 stands for no term. */
export const DAYS_TO_PAY_OPTIONS = [0, 3, 5, 7, 14, 21, 30, 45, 60, 90] as const;

export type TermsColumn = 'inn' | 'customer_name' | 'days_to_pay';

/** What a field for days takes of a typed or pasted text: like a field for numbers, no letters. */
export const typedDays = (text: string): string => text.replace(/[^\d.,-]/g, '');

/** The whole number at the start of what was typed, from 0 to 365. */
export function readDaysToPay(text: string): number {
  return clampDays(Number.parseInt(typedDays(text), 10) || 0);
}

export function clampDays(days: number): number {
  return Math.min(365, Math.max(0, days));
}

/** The choices of a row that has these days: its own are always among them. */
export function daysOptions(days: number): number[] {
  return [...new Set([...DAYS_TO_PAY_OPTIONS, clampDays(days)])].sort((one, other) => one - other);
}

interface SortableTerms extends Pick<PaymentTerms, 'inn' | 'customer_name'> {
  /** None without terms. */
  days_to_pay?: number;
}

export function sortTermsRows<Row extends SortableTerms>(
  rows: readonly Row[],
  column: TermsColumn | null,
  order: SortOrder,
): readonly Row[] {
  if (!column) return rows;
  const keyOf = (row: Row) => (column === 'days_to_pay' ? (row.days_to_pay ?? -1) : row[column]);
  return sortBy(rows, keyOf, order, { numericRuns: true });
}
