import { sortBy } from '@/lib/lists/sorting';

export interface SalesSums {
  weightKg: number;
  volume: number;
  paidWeightKg: number;
  revenue: number;
}

/** What one customer sent in a month in one direction by one kind of transport. */
export interface SalesAutoRow extends SalesSums {
  direction: string;
  transportType: string;
  customer: string;
  /** Shipments. */
  count: number;
}

export interface SalesGroup extends SalesSums {
  key: string;
  direction: string;
  transportType: string;
  count: number;
  /** Its customers. */
  rows: readonly SalesAutoRow[];
}

/** The rows by direction and transport, in the order of their codes. */
export function groupSales(rows: readonly SalesAutoRow[]): SalesGroup[] {
  const groups = new Map<string, SalesAutoRow[]>();
  for (const row of rows) {
    const key = `${row.direction}:${row.transportType}`;
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  const summed = [...groups].map(([key, members]) => ({
    key,
    direction: members[0]?.direction ?? '',
    transportType: members[0]?.transportType ?? '',
    rows: members,
    ...sumSales(members),
  }));
  return sortBy(summed, ({ key }) => key);
}

export function sumSales(rows: readonly (SalesSums & { count: number })[]) {
  const sum = (key: keyof SalesSums | 'count') => rows.reduce((total, row) => total + row[key], 0);
  return {
    count: sum('count'),
    weightKg: sum('weightKg'),
    volume: sum('volume'),
    paidWeightKg: sum('paidWeightKg'),
    revenue: sum('revenue'),
  };
}
