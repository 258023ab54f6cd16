import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';

/** Customers and suppliers also have a name, each under its own key. */
export interface CompanyRow {
  /** The tax number. */
  inn: string;
  /** Empty when there is none. */
  email: string;
}

/** The rows as the screen shows them. Letter case doesn't count, and descending is the exact reverse of ascending. */
export function sortCompanies<Row extends CompanyRow>(
  rows: readonly Row[],
  column: keyof Row,
  order: SortOrder,
): readonly Row[] {
  const ascending = sortBy(rows, (row) => String(row[column]).toLowerCase());
  return order === 'asc' ? ascending : ascending.reverse();
}

export function withoutEmail<Row extends CompanyRow>(rows: readonly Row[]): readonly Row[] {
  return rows.filter(({ email }) => !email.trim());
}
