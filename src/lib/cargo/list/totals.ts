import { stripCompanyForm } from '@/lib/format/names';
import { sortBy } from '@/lib/lists/sorting';
import { parseAmount } from '@/lib/payments/amounts';
import { readDayMs } from '@/lib/wire/instants';
import { firstText } from '@/lib/wire/record';
import type { Perevozka } from '../perevozka';

/** Null for no date, and for an empty one of the accounting system; such shipments come last in every order. */
export const parseSortDate = readDayMs;

export interface CargoTotals {
  sum: number;
  /** Packages. */
  mest: number;
  /** Chargeable weight, kg. */
  pw: number;
  /** Weight, kg. */
  w: number;
  /** Volume, m³. */
  vol: number;
  count: number;
}

export function cargoTotals(rows: readonly Perevozka[]): CargoTotals {
  const totals = { sum: 0, mest: 0, pw: 0, w: 0, vol: 0, count: rows.length };
  for (const row of rows) {
    totals.sum += parseAmount(row.Sum);
    totals.mest += parseAmount(row.Mest);
    totals.pw += parseAmount(row.PW);
    totals.w += parseAmount(row.W);
    totals.vol += parseAmount(row.Value);
  }
  return totals;
}

export interface CargoCustomerGroup extends CargoTotals {
  customer: string;
  items: Perevozka[];
}

/** One group per customer name, in the order in which the names come. */
export function groupCargoByCustomer(rows: readonly Perevozka[]): CargoCustomerGroup[] {
  const groups = new Map<string, Perevozka[]>();
  for (const row of rows) {
    const customer = firstText(row, ['Customer', 'customer']) || '—';
    const group = groups.get(customer);
    if (group) group.push(row);
    else groups.set(customer, [row]);
  }
  return [...groups].map(([customer, items]) => ({ customer, items, ...cargoTotals(items) }));
}

/** Names without their legal form; those that would look alike then are shown in full. */
export function companyLabels(names: Iterable<string>): (name: string) => string {
  const seen = new Set<string>();
  const alike = new Set<string>();
  for (const name of new Set(names)) {
    const bare = stripCompanyForm(name);
    if (seen.has(bare)) alike.add(bare);
    seen.add(bare);
  }
  return (name) => (alike.has(stripCompanyForm(name)) ? name : stripCompanyForm(name));
}

interface CustomerRows extends Partial<CargoTotals> {
  customer: string;
  items: readonly unknown[];
}

const AMOUNT_COLUMNS = ['sum', 'mest', 'pw', 'w', 'vol', 'count'] as const;

/** Sorts by an amount, or by the name as it is shown for `customer` and any other column. Also for groups of documents. */
export function sortCustomerGroups<Group extends CustomerRows>(
  groups: readonly Group[],
  column: string,
  order: string,
  shownName: (name: string) => string,
): Group[] {
  const amount = AMOUNT_COLUMNS.find((known) => known === column);
  const key = (group: Group) => {
    if (!amount) return shownName(group.customer).toLowerCase();
    return amount === 'count' ? group.items.length : (group[amount] ?? 0);
  };
  return sortBy(groups, key, order === 'asc' ? 'asc' : 'desc');
}
