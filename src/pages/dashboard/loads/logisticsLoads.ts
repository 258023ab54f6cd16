/*
 * Splits shipments by how they start and how they end, and adds up count, weights, volume, pieces
 * and money for each part. Every row is first put into one of four ways; the two coarser loads are
 * then joined from those ways instead of going through the rows again. The ways keep their rows,
 * so a selected one can be broken down by customer with `loadCustomers`. `useLogisticsLoads` ties
 * this to the page: it remembers the loads and looks up the selected way by its key.
 */
import { useMemo } from 'react';
import { isLastMileSelfPickup, isPickupViaTerminal } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { sortBy } from '@/lib/lists/sorting';
import { rememberObjects } from '@/lib/wire/remember';

/** What shipments add up to. */
export interface LoadTotals {
  count: number;
  w: number;
  vol: number;
  pw: number;
  mest: number;
  sum: number;
}

export interface LoadBucket extends LoadTotals {
  key: string;
  label: string;
  color: string;
}

/** One of the four ways from door to door. */
export interface LoadWay extends LoadBucket {
  items: Perevozka[];
}

/**
 * The type parameter lets the load of four ways keep `items` in its rows, while the joined loads
 * carry totals only.
 */
export interface LogisticsLoad<Bucket extends LoadBucket = LoadBucket> {
  rows: Bucket[];
  totals: LoadTotals;
}

export interface LoadCustomerGroup extends LoadTotals {
  customer: string;
  items: Perevozka[];
}

const BLUE = 'var(--q-state-all)';
const GREEN = 'var(--q-state-delivered)';
const AMBER = 'var(--q-state-in-transit)';
const VIOLET = 'var(--q-chart-average)';

/**
 * The order is part of the logic: `wayOf` returns a place in this list, and `places` below refers
 * to it. The start adds 0 for terminal-to or 2 for PickUP, the end adds 0 for self-pickup or 1 for
 * delivery, so PickUP with delivery is 2 + 1 = 3, the last entry.
 */
const WAYS = [
  { key: 'terminalToSelfPickup', label: 'terminal-to - самовывоз', color: BLUE },
  { key: 'terminalToDelivery', label: 'terminal-to - доставка', color: VIOLET },
  { key: 'pickupSelfPickup', label: 'PickUP - самовывоз', color: AMBER },
  { key: 'pickupDelivery', label: 'PickUP - доставка', color: GREEN },
];

/** The place among `WAYS`. The two tests look at cities and point names: asked once for each row. */
const wayOf = rememberObjects(
  (row: Perevozka): number => (isPickupViaTerminal(row) ? 0 : 2) + (isLastMileSelfPickup(row) ? 0 : 1),
);

/** Buckets of two ways each. */
const LAST_MILE = [
  { key: 'selfPickup', label: 'Самовывоз', color: BLUE, places: [0, 2] },
  { key: 'delivery', label: 'Доставка', color: GREEN, places: [1, 3] },
];
/**
 * Together the two lists of places must cover 0 to 3 once each, or the buckets no longer add up to
 * the totals.
 */
const FIRST_MILE = [
  { key: 'pickup', label: 'PickUP', color: AMBER, places: [2, 3] },
  { key: 'terminalTo', label: 'terminal-to', color: VIOLET, places: [0, 1] },
];

/**
 * A new object on each call, because `add` writes into its first argument; a shared zero would
 * gather the sums of every caller.
 */
const nothing = (): LoadTotals => ({ count: 0, w: 0, vol: 0, pw: 0, mest: 0, sum: 0 });

/**
 * One shipment as totals with a count of 1, so that counting and summing are the same step.
 */
function loadOf(row: Perevozka): LoadTotals {
  const { weight, volume, paidWeight, pieces, sum } = cargoFacts(row);
  return { count: 1, w: weight, vol: volume, pw: paidWeight, mest: pieces, sum };
}

/**
 * Changes `totals` in place and returns it, which lets it serve as a reducer as well.
 */
function add(totals: LoadTotals, part: LoadTotals): LoadTotals {
  totals.count += part.count;
  totals.w += part.w;
  totals.vol += part.vol;
  totals.pw += part.pw;
  totals.mest += part.mest;
  totals.sum += part.sum;
  return totals;
}

/** How the shipments start and end: brought to the terminal or collected, picked up there or delivered. */
export function logisticsLoads(rows: readonly Perevozka[]) {
  // Each way gets its own `items` array and zeros, so nothing is written back to `WAYS` and a
  // second call starts from nothing.
  const ways = WAYS.map((way): LoadWay => ({ ...way, items: [], ...nothing() }));
  for (const row of rows) {
    const way = ways[wayOf(row)];
    // `wayOf` yields 0 to 3 and each has its way; the test satisfies the type of an indexed read.
    if (!way) continue;
    way.items.push(row);
    add(way, loadOf(row));
  }
  // Summed from the four ways, each of which already holds its rows' figures.
  const totals = ways.reduce(add, nothing());
  // Adds up the ways whose place is listed. With 1, 1, 1 and 2 shipments in the ways, self-pickup
  // takes places 0 and 2 and gets 2, delivery takes 1 and 3 and gets 3. `places` is left out of
  // the result.
  const joined = (buckets: typeof LAST_MILE): LogisticsLoad => ({
    rows: buckets.map(({ places, ...bucket }) => ({
      ...bucket,
      ...ways.filter((_, place) => places.includes(place)).reduce(add, nothing()),
    })),
    totals,
  });
  const pickupByLastMileLoad: LogisticsLoad<LoadWay> = { rows: ways, totals };
  return { lastMileTerminalLoad: joined(LAST_MILE), pickupLogisticsLoad: joined(FIRST_MILE), pickupByLastMileLoad };
}

/** The busiest customers first; of two equal ones the one that pays more, then by name. */
export function loadCustomers(rows: readonly Perevozka[]): LoadCustomerGroup[] {
  const groups = new Map<string, LoadCustomerGroup>();
  for (const row of rows) {
    // `||` also catches an empty name, so all shipments without a customer share one group.
    const customer = cargoFacts(row).customer || 'Без заказчика';
    const group = groups.get(customer) ?? { customer, items: [], ...nothing() };
    groups.set(customer, group);
    group.items.push(row);
    add(group, loadOf(row));
  }
  // Names are sorted first and the numbers afterwards. The second sort is stable, so customers
  // equal in count and sum stay in order of name.
  return sortBy([...groups.values()], ({ customer }) => customer).sort(
    (one, other) => other.count - one.count || other.sum - one.sum,
  );
}

interface LogisticsLoadsOptions {
  enabled: boolean;
  dashboardTotalItems: readonly Perevozka[];
  selectedCombinedLogisticsKey: string | null;
}

/**
 * One array for every render: a new `[]` each time would make the memos below run again.
 */
const NO_ROWS: Perevozka[] = [];

export function useLogisticsLoads(options: LogisticsLoadsOptions) {
  const { enabled, dashboardTotalItems, selectedCombinedLogisticsKey: selected } = options;
  // When switched off, the loads still have all their buckets, with zeros, so callers need no null
  // check.
  const loads = useMemo(() => logisticsLoads(enabled ? dashboardTotalItems : NO_ROWS), [enabled, dashboardTotalItems]);
  // A key that matches no way gives null, the same as no selection. Ways are never dropped for
  // being empty, so a selection outlives a change of period.
  const selectedCombinedLogisticsBucket = loads.pickupByLastMileLoad.rows.find(({ key }) => key === selected) ?? null;
  const items = selectedCombinedLogisticsBucket?.items ?? NO_ROWS;
  const combinedLogisticsCustomerRows = useMemo(() => loadCustomers(items), [items]);
  return { ...loads, selectedCombinedLogisticsBucket, combinedLogisticsCustomerRows };
}
