import { type CargoStatusKey, isInfoReceivedStatus } from '@/lib/cargo/cargoStatus';
import { computeCargoSla, type WorkSchedules } from '@/lib/cargo/deliveryTime';
import { sortCargoByDay } from '@/lib/cargo/list/filterCargoRows';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import { dateOrNone } from '@/lib/dates/format';
import { stripCompanyForm } from '@/lib/format/names';
import { sortBy } from '@/lib/lists/sorting';
import type { SortOrder } from '@/lib/lists/useTableSort';
import { asText } from '@/lib/wire/record';

export type DispatchTileKey = 'total' | 'delivered' | 'transit' | 'ready' | 'delivering';

export interface DispatchTile {
  key: DispatchTileKey;
  title: string;
  color: string;
  /** Null for all of them. */
  status: CargoStatusKey | null;
  /** The latest received first. */
  rows: Perevozka[];
  totals: { sum: number; paidWeight: number; weight: number; volume: number };
}

const TILES = [
  { key: 'total', title: 'Всего в выборке', color: 'var(--q-state-all)', status: null },
  { key: 'delivered', title: 'Доставлено', color: 'var(--q-state-delivered)', status: 'delivered' },
  { key: 'transit', title: 'В пути', color: 'var(--q-state-in-transit)', status: 'in_transit' },
  { key: 'ready', title: 'Готов к выдаче', color: 'var(--q-state-ready)', status: 'ready' },
  { key: 'delivering', title: 'На доставке', color: 'var(--q-state-delivering)', status: 'delivering' },
] as const;

/** The shipments by their state. One in a state of its own counts in the total only. */
export function dispatchTiles(items: readonly Perevozka[]): DispatchTile[] {
  const visible = items.filter((row) => !isInfoReceivedStatus(row.State));
  const tiles = TILES.map(
    (tile): DispatchTile => ({ ...tile, rows: [], totals: { sum: 0, paidWeight: 0, weight: 0, volume: 0 } }),
  );
  const tileOf = new Map(tiles.map((tile) => [tile.status, tile]));
  for (const row of sortCargoByDay(visible, 'DatePrih', 'desc')) {
    const cargo = cargoFacts(row);
    const own = cargo.status === 'all' ? undefined : tileOf.get(cargo.status);
    for (const tile of [tileOf.get(null), own]) {
      if (!tile) continue;
      tile.rows.push(row);
      tile.totals.sum += cargo.sum;
      tile.totals.paidWeight += cargo.paidWeight;
      tile.totals.weight += cargo.weight;
      tile.totals.volume += cargo.volume;
    }
  }
  return tiles;
}

/** Without groups the table shows the beginning of a long list; tiles and groups count all of it. */
export const DISPATCH_ROW_LIMIT = 60;

export type DispatchColumn = 'number' | 'customer' | 'datePrih' | 'pw' | 'sum';

const SORT_KEYS: Record<DispatchColumn, (row: Perevozka) => string | number> = {
  // Digits as one number, then the text. Barcodes outgrow numbers: the collation compares the digits.
  number: (row) => {
    const number = asText(row.Number);
    return `${number.replace(/\D/g, '').replace(/^0+/, '')} ${number}`;
  },
  customer: (row) => dispatchCustomer(row).toLowerCase(),
  datePrih: (row) => cargoFacts(row).receivedMs ?? 0,
  pw: (row) => cargoFacts(row).paidWeight,
  sum: (row) => cargoFacts(row).sum,
};

/** The rows as they come, or by a pressed heading. */
export function sortDispatchRows(
  rows: readonly Perevozka[],
  column: string | null,
  order: SortOrder,
): readonly Perevozka[] {
  const keyOf = column && column in SORT_KEYS ? SORT_KEYS[column as DispatchColumn] : null;
  return keyOf ? sortBy(rows, keyOf, order, { numericRuns: column === 'number' }) : rows;
}

/** One company under one name, with or without its legal form. */
function dispatchCustomer(row: Perevozka): string {
  return stripCompanyForm(cargoFacts(row).customer) || '—';
}

export interface DispatchGroup {
  customer: string;
  rows: Perevozka[];
  paidWeight: number;
  sum: number;
}

/** By the figure that a pressed heading stands for, else in the order in which their first rows stand in the table. */
export function dispatchGroups(
  rows: readonly Perevozka[],
  column: string | null = null,
  order: SortOrder = 'desc',
): DispatchGroup[] {
  const groups = new Map<string, DispatchGroup>();
  for (const row of rows) {
    const customer = dispatchCustomer(row);
    const group = groups.get(customer) ?? { customer, rows: [], paidWeight: 0, sum: 0 };
    groups.set(customer, group);
    group.rows.push(row);
    group.paidWeight += cargoFacts(row).paidWeight;
    group.sum += cargoFacts(row).sum;
  }
  const keyOf = column ? GROUP_FIGURES[column] : undefined;
  return keyOf ? sortBy([...groups.values()], keyOf, order) : [...groups.values()];
}

const GROUP_FIGURES: Readonly<Record<string, (group: DispatchGroup) => number>> = {
  number: ({ rows }) => rows.length,
  pw: ({ paidWeight }) => paidWeight,
  sum: ({ sum }) => sum,
};

/** Cargo that is still on its way is judged as if it were handed over today. */
export function isDispatchRowLate(row: Perevozka, schedules: WorkSchedules, now = new Date()): boolean {
  const verdict = computeCargoSla(row, schedules);
  if (verdict) return !verdict.onTime;
  if (cargoFacts(row).status === 'delivered' || !asText(row.DatePrih) || dateOrNone(row.DateVr)) return false;
  const today = now.toISOString().slice(0, 10);
  return computeCargoSla({ ...row, DateVr: today }, schedules)?.onTime === false;
}
