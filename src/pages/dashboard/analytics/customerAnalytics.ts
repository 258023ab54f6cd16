import type { Perevozka } from '@/lib/cargo/perevozka';
import { deliveryDayMs } from '@/lib/cargo/plannedArrival';
import { type CargoFacts, cargoFacts } from '@/lib/cargo/rowFacts';
import type { TransportType } from '@/lib/cargo/transport';
import { isoDate, twoDigits } from '@/lib/dates/calendar';
import { isDateInRange } from '@/lib/dates/format';
import type { DateRange } from '@/lib/dates/periods';
import { stripCompanyForm } from '@/lib/format/names';
import { distinctSorted } from '@/lib/lists/sorting';
import { paymentStatusKey } from '@/lib/payments/paymentText';
import type { ChartDayTotals } from '../charts/chartData';
import type { ChartMetric } from '../charts/chartMetrics';
import type { CalendarMonth } from '../filters/useDashboardFilters';

type Rows = readonly Perevozka[];

const percentOf = (part: number, whole: number): number => Math.round((part / (whole || 1)) * 100);
const byLargest =
  <Entry>(value: (entry: Entry) => number) =>
  (one: Entry, other: Entry) =>
    value(other) - value(one);

/** One company under one name, whether or not its legal form is written; "—" for none. */
const customerLabel = (cargo: CargoFacts): string => stripCompanyForm(cargo.customer) || '—';

/** Rows by a text of theirs, in the order in which the texts first appear. Rows without it are left out. */
function groupRows(rows: Rows, keyOf: (cargo: CargoFacts) => string): Map<string, Perevozka[]> {
  const groups = new Map<string, Perevozka[]>();
  for (const row of rows) {
    const key = keyOf(cargoFacts(row));
    if (!key) continue;
    const group = groups.get(key);
    if (group) group.push(row);
    else groups.set(key, [row]);
  }
  return groups;
}

/** The rows of each customer by the name as written; what has no customer belongs to nobody. */
export const rowsByCustomer = (rows: Rows): Map<string, Perevozka[]> => groupRows(rows, (cargo) => cargo.customer);
type Customers = ReadonlyMap<string, Rows>;

const totalOf = (rows: Rows, field: 'sum' | 'paidWeight'): number =>
  rows.reduce((total, row) => total + cargoFacts(row)[field], 0);

export interface FunnelStep {
  key: string;
  label: string;
  color: string;
  count: number;
}

/** States that name no later stage count as accepted. */
const FUNNEL = [
  { key: 'all', label: 'Принят', color: 'var(--q-party-7)' },
  { key: 'in_transit', label: 'В пути', color: 'var(--q-state-in-transit)' },
  { key: 'ready', label: 'Готов к выдаче', color: 'var(--q-state-ready)' },
  { key: 'delivering', label: 'На доставке', color: 'var(--q-state-delivering)' },
  { key: 'delivered', label: 'Доставлен', color: 'var(--q-state-delivered)' },
];

export const statusFunnel = (rows: Rows): FunnelStep[] => {
  const groups = groupRows(rows, (cargo) => cargo.status);
  return FUNNEL.map((step) => ({ ...step, count: groups.get(step.key)?.length ?? 0 }));
};

export interface FunnelCustomer {
  customer: string;
  count: number;
  sum: number;
  items: Rows;
}

/** Whose shipments stand at a step of the funnel, the busiest customer first. */
export function funnelCustomers(rows: Rows, status: string): FunnelCustomer[] {
  const groups = groupRows(
    rows.filter((row) => cargoFacts(row).status === status),
    customerLabel,
  );
  return [...groups]
    .map(([customer, items]) => ({ customer, items, count: items.length, sum: totalOf(items, 'sum') }))
    .sort(byLargest(({ count }) => count));
}

export interface ParetoRow {
  name: string;
  value: number;
  /** What this customer and those before it bring, in per cent of all. */
  cumPercent: number;
}

export function paretoByCustomer(rows: Rows): ParetoRow[] {
  const customers = [...groupRows(rows, customerLabel)]
    .map(([name, items]) => ({ name, value: totalOf(items, 'sum') }))
    .sort(byLargest(({ value }) => value));
  const total = customers.reduce((sum, { value }) => sum + value, 0);
  let running = 0;
  return customers.map((customer) => {
    running += customer.value;
    return { ...customer, cumPercent: percentOf(running, total) };
  });
}

export interface LoadHeatmap {
  cells: { key: string; day: number; count: number; pw: number }[];
  /** Of the busiest day, at least 1. */
  maxCount: number;
}

/** What was received on each day of a month. */
export function loadHeatmap(rows: Rows, { year, month }: CalendarMonth): LoadHeatmap {
  const days = new Date(year, month, 0).getDate();
  const cells = Array.from({ length: days }, (_, index) => ({
    key: `${year}-${twoDigits(month)}-${twoDigits(index + 1)}`,
    day: index + 1,
    count: 0,
    pw: 0,
  }));
  for (const row of rows) {
    const { receivedMs, paidWeight } = cargoFacts(row);
    if (receivedMs === null) continue;
    const received = new Date(receivedMs);
    if (received.getFullYear() !== year || received.getMonth() + 1 !== month) continue;
    const cell = cells[received.getDate() - 1];
    if (!cell) continue;
    cell.count += 1;
    cell.pw += paidWeight;
  }
  return { cells, maxCount: Math.max(1, ...cells.map(({ count }) => count)) };
}

/** The mean of each day and the six before it. Only days with receipts are days here; two say nothing. */
export function movingAverage7(days: readonly ChartDayTotals[], metric: ChartMetric): number[] | null {
  if (days.length < 3) return null;
  return days.map((_, index) => {
    const window = days.slice(Math.max(0, index - 6), index + 1);
    return Math.round(window.reduce((sum, day) => sum + day.totals[metric], 0) / window.length);
  });
}

export interface RepeatCustomers {
  repeatPercent: number;
  allList: string[];
  repeatList: string[];
  newList: string[];
}

/** Who shipped in the period to compare with, too. */
export function repeatCustomers(rows: Rows, previousRows: Rows): RepeatCustomers | null {
  if (previousRows.length === 0) return null;
  const before = new Set(previousRows.map((row) => cargoFacts(row).customer));
  const allList = distinctSorted(rows.map((row) => cargoFacts(row).customer));
  const repeatList = allList.filter((name) => before.has(name));
  const newList = allList.filter((name) => !before.has(name));
  return { allList, repeatList, newList, repeatPercent: percentOf(repeatList.length, allList.length) };
}

export interface WeekdayLoad extends Record<TransportType, number> {
  label: string;
  count: number;
  pw: number;
  /** Of the busiest day. */
  percent: number;
}

const WEEKDAYS = ['Пн', 'Вт', 'Ср', 'Чт', 'Пт', 'Сб', 'Вс'];

/** Receipts, or deliveries, of the period by the day of the week. */
export function weekdayDistribution(
  rows: Rows,
  mode: 'received' | 'issued',
  { dateFrom, dateTo }: DateRange,
): WeekdayLoad[] {
  const week = WEEKDAYS.map((label) => ({ label, ferry: 0, auto: 0, air: 0, count: 0, pw: 0, percent: 0 }));
  for (const row of rows) {
    const cargo = cargoFacts(row);
    const dayMs = mode === 'received' ? cargo.receivedMs : deliveryDayMs(row);
    if (dayMs === null) continue;
    const day = new Date(dayMs);
    if (!isDateInRange(mode === 'received' ? cargo.receivedDay : isoDate(day), dateFrom, dateTo)) continue;
    const load = week[(day.getDay() + 6) % 7];
    if (!load) continue;
    load[cargo.type] += 1;
    load.count += 1;
    load.pw += cargo.paidWeight;
  }
  const busiest = Math.max(1, ...week.map(({ count }) => count));
  return week.map((load) => ({ ...load, percent: percentOf(load.count, busiest) }));
}

export interface CustomerLtv {
  top10: { name: string; sum: number; count: number }[];
  avgLtv: number;
  totalCustomers: number;
}

export function customerLtv(customers: Customers): CustomerLtv | null {
  if (customers.size === 0) return null;
  const revenue = [...customers].map(([name, rows]) => ({ name, sum: totalOf(rows, 'sum'), count: rows.length }));
  return {
    top10: revenue.sort(byLargest(({ sum }) => sum)).slice(0, 10),
    avgLtv: revenue.reduce((total, { sum }) => total + sum, 0) / revenue.length,
    totalCustomers: revenue.length,
  };
}

export interface PaymentDiscipline {
  name: string;
  count: number;
  paid: number;
  unpaid: number;
  /** In whole per cent. */
  paidRate: number;
}

/** The share of paid shipments by customer, the worst first. */
export function paymentDiscipline(customers: Customers): PaymentDiscipline[] {
  return [...customers]
    .map(([name, rows]) => {
      const paid = rows.filter((row) => paymentStatusKey(row.StateBill) === 'paid').length;
      return { name, count: rows.length, paid, unpaid: rows.length - paid, paidRate: percentOf(paid, rows.length) };
    })
    .sort((one, other) => one.paidRate - other.paidRate);
}

export interface CustomerMargin {
  name: string;
  sum: number;
  /** Roubles for a kilogram of paid weight; 0 without any weight. */
  perKg: number;
}

export function customerMargin(customers: Customers): CustomerMargin[] {
  return [...customers]
    .map(([name, rows]) => {
      const sum = totalOf(rows, 'sum');
      const paidWeight = totalOf(rows, 'paidWeight');
      return { name, sum, perKg: paidWeight > 0 ? sum / paidWeight : 0 };
    })
    .sort(byLargest(({ sum }) => sum));
}

/** Charts of single customers show so many. */
const CUSTOMERS_SHOWN = 15;

export interface ClientSeasonality {
  rows: { name: string; months: number[]; total: number }[];
  /** Of the busiest month shown, at least 1. */
  maxVal: number;
}

/** Receipts by calendar month, those of several years together. */
export function clientSeasonality(customers: Customers): ClientSeasonality {
  const rows = [...customers]
    .map(([name, items]) => {
      const months = Array.from({ length: 12 }, () => 0);
      let total = 0;
      for (const row of items) {
        const { receivedMs } = cargoFacts(row);
        if (receivedMs === null) continue;
        const month = new Date(receivedMs).getMonth();
        months[month] = (months[month] ?? 0) + 1;
        total += 1;
      }
      return { name, months, total };
    })
    .filter(({ total }) => total > 0)
    .sort(byLargest(({ total }) => total))
    .slice(0, CUSTOMERS_SHOWN);
  return { rows, maxVal: Math.max(1, ...rows.flatMap(({ months }) => months)) };
}

export interface MonthAverage {
  /** "YYYY-MM". */
  month: string;
  avgSum: number;
  avgPw: number;
}

/** Cost and paid weight of the average shipment, month by month. */
export function avgCheckTrend(rows: Rows): MonthAverage[] {
  const months = groupRows(rows, ({ receivedMs }) =>
    receivedMs === null ? '' : isoDate(new Date(receivedMs)).slice(0, 7),
  );
  return [...months]
    .map(([month, items]) => ({
      month,
      avgSum: Math.round(totalOf(items, 'sum') / items.length),
      avgPw: Math.round(totalOf(items, 'paidWeight') / items.length),
    }))
    .sort((one, other) => (one.month < other.month ? -1 : 1));
}

export interface DeliveryPreference extends Record<TransportType, number> {
  name: string;
  total: number;
}

export function deliveryPreferences(customers: Customers): DeliveryPreference[] {
  return [...customers]
    .map(([name, rows]) => {
      const types = { ferry: 0, auto: 0, air: 0 };
      for (const row of rows) types[cargoFacts(row).type] += 1;
      return { name, ...types, total: rows.length };
    })
    .sort(byLargest(({ total }) => total))
    .slice(0, CUSTOMERS_SHOWN);
}
