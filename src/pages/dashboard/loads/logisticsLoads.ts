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
  items: Perevozka[];
}

export interface LogisticsLoad {
  rows: LoadBucket[];
  totals: LoadTotals;
}

export interface LoadCustomerGroup extends LoadTotals {
  customer: string;
  items: Perevozka[];
}

interface Miles {
  viaTerminal: boolean;
  selfPickup: boolean;
}

/** The two tests look at cities and point names: asked once for each row. */
const miles = rememberObjects(
  (row: Perevozka): Miles => ({ viaTerminal: isPickupViaTerminal(row), selfPickup: isLastMileSelfPickup(row) }),
);

type BucketRule = Pick<LoadBucket, 'key' | 'label' | 'color'> & { takes: (of: Miles) => boolean };

const BLUE = 'var(--q-state-all)';
const GREEN = 'var(--q-state-delivered)';
const AMBER = 'var(--q-state-in-transit)';
const VIOLET = 'var(--q-chart-average)';

const LAST_MILE: BucketRule[] = [
  { key: 'selfPickup', label: 'Самовывоз', color: BLUE, takes: ({ selfPickup }) => selfPickup },
  { key: 'delivery', label: 'Доставка', color: GREEN, takes: ({ selfPickup }) => !selfPickup },
];
const FIRST_MILE: BucketRule[] = [
  { key: 'pickup', label: 'PickUP', color: AMBER, takes: ({ viaTerminal }) => !viaTerminal },
  { key: 'terminalTo', label: 'terminal-to', color: VIOLET, takes: ({ viaTerminal }) => viaTerminal },
];
const BOTH_MILES: BucketRule[] = [
  {
    key: 'terminalToSelfPickup',
    label: 'terminal-to - самовывоз',
    color: BLUE,
    takes: ({ viaTerminal, selfPickup }) => viaTerminal && selfPickup,
  },
  {
    key: 'terminalToDelivery',
    label: 'terminal-to - доставка',
    color: VIOLET,
    takes: ({ viaTerminal, selfPickup }) => viaTerminal && !selfPickup,
  },
  {
    key: 'pickupSelfPickup',
    label: 'PickUP - самовывоз',
    color: AMBER,
    takes: ({ viaTerminal, selfPickup }) => !viaTerminal && selfPickup,
  },
  {
    key: 'pickupDelivery',
    label: 'PickUP - доставка',
    color: GREEN,
    takes: ({ viaTerminal, selfPickup }) => !viaTerminal && !selfPickup,
  },
];

const nothing = (): LoadTotals => ({ count: 0, w: 0, vol: 0, pw: 0, mest: 0, sum: 0 });

function add(totals: LoadTotals, row: Perevozka): void {
  const cargo = cargoFacts(row);
  totals.count += 1;
  totals.w += cargo.weight;
  totals.vol += cargo.volume;
  totals.pw += cargo.paidWeight;
  totals.mest += cargo.pieces;
  totals.sum += cargo.sum;
}

function split(rows: readonly Perevozka[], rules: readonly BucketRule[]): LogisticsLoad {
  const buckets = rules.map(({ key, label, color }): LoadBucket => ({ key, label, color, items: [], ...nothing() }));
  const totals = nothing();
  for (const row of rows) {
    const bucket = buckets[rules.findIndex(({ takes }) => takes(miles(row)))];
    if (!bucket) continue;
    bucket.items.push(row);
    add(bucket, row);
    add(totals, row);
  }
  return { rows: buckets, totals };
}

/** How the shipments start and end: brought to the terminal or collected, picked up there or delivered. */
export const logisticsLoads = (rows: readonly Perevozka[]) => ({
  lastMileTerminalLoad: split(rows, LAST_MILE),
  pickupLogisticsLoad: split(rows, FIRST_MILE),
  pickupByLastMileLoad: split(rows, BOTH_MILES),
});

/** The busiest customers first; of two equal ones the one that pays more, then by name. */
export function loadCustomers(rows: readonly Perevozka[]): LoadCustomerGroup[] {
  const groups = new Map<string, LoadCustomerGroup>();
  for (const row of rows) {
    const customer = cargoFacts(row).customer || 'Без заказчика';
    const group = groups.get(customer) ?? { customer, items: [], ...nothing() };
    groups.set(customer, group);
    group.items.push(row);
    add(group, row);
  }
  return sortBy([...groups.values()], ({ customer }) => customer).sort(
    (one, other) => other.count - one.count || other.sum - one.sum,
  );
}

interface LogisticsLoadsOptions {
  enabled: boolean;
  dashboardTotalItems: readonly Perevozka[];
  selectedCombinedLogisticsKey: string | null;
}

const NO_ROWS: Perevozka[] = [];

export function useLogisticsLoads(options: LogisticsLoadsOptions) {
  const { enabled, dashboardTotalItems, selectedCombinedLogisticsKey: selected } = options;
  const loads = useMemo(() => logisticsLoads(enabled ? dashboardTotalItems : NO_ROWS), [enabled, dashboardTotalItems]);
  const selectedCombinedLogisticsBucket = loads.pickupByLastMileLoad.rows.find(({ key }) => key === selected) ?? null;
  const items = selectedCombinedLogisticsBucket?.items ?? NO_ROWS;
  const combinedLogisticsCustomerRows = useMemo(() => loadCustomers(items), [items]);
  return { ...loads, selectedCombinedLogisticsBucket, combinedLogisticsCustomerRows };
}
