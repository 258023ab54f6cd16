import { parseDateOnly } from '@/lib/dates/calendar';
import { readNumber } from '@/lib/wire/numbers';
import { asText, firstText } from '@/lib/wire/record';
import { rememberTexts } from '@/lib/wire/remember';
import type { Perevozka } from '../perevozka';

const readDayMs = rememberTexts((text) => parseDateOnly(text)?.getTime() ?? null);

/** The calendar day in milliseconds; null when the text holds none. */
export function parseSortDate(value: unknown): number | null {
  const text = asText(value);
  const timeMark = text.indexOf('T');
  return readDayMs(timeMark < 0 ? text : text.slice(0, timeMark));
}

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
    totals.sum += readNumber(row.Sum) ?? 0;
    totals.mest += readNumber(row.Mest) ?? 0;
    totals.pw += readNumber(row.PW) ?? 0;
    totals.w += readNumber(row.W) ?? 0;
    totals.vol += readNumber(row.Value) ?? 0;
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

const AMOUNT_COLUMNS = ['sum', 'mest', 'pw', 'w', 'vol', 'count'] as const;

/** Sorts by an amount, or by the name as it is shown for `customer` and any other column. */
export function sortCustomerGroups(
  groups: readonly CargoCustomerGroup[],
  column: string,
  order: string,
  shownName: (name: string) => string,
): CargoCustomerGroup[] {
  const direction = order === 'asc' ? 1 : -1;
  const amount = AMOUNT_COLUMNS.find((known) => known === column);
  if (amount) return groups.toSorted((one, other) => direction * (one[amount] - other[amount]));
  const { compare } = new Intl.Collator('ru');
  return groups
    .map((group) => ({ group, name: shownName(group.customer).toLowerCase() }))
    .sort((one, other) => direction * compare(one.name, other.name))
    .map(({ group }) => group);
}
