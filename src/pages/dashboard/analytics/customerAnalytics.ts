import type { Perevozka } from '@/lib/cargo/perevozka';
import { deliveryDayMs } from '@/lib/cargo/plannedArrival';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import type { TransportType } from '@/lib/cargo/transport';
import { isoDate, twoDigits } from '@/lib/dates/calendar';
import { isDateInRange } from '@/lib/dates/format';
import { type CalendarMonth, type DateRange, yearMonthKey } from '@/lib/dates/periods';
import { stripCompanyForm } from '@/lib/format/names';
import { distinctSorted } from '@/lib/lists/sorting';
import { paymentStatusKey } from '@/lib/payments/paymentText';
import { readDayMs } from '@/lib/wire/instants';
import type { ChartDayTotals } from '../charts/chartData';
import type { ChartMetric } from '../charts/chartMetrics';

type Rows = readonly Perevozka[];
type Days = readonly ChartDayTotals[];

const percentOf = (part: number, whole: number): number => Math.round((part / (whole || 1)) * 100);
const byLargest =
  <Entry>(value: (entry: Entry) => number) =>
  (one: Entry, other: Entry) =>
    value(other) - value(one);

/** One company under one name, whether or not its legal form is written; "—" for none. */
const customerLabel = (name: string): string => stripCompanyForm(name) || '—';

/** What one customer shipped. */
export interface CustomerTotals {
  /** As written: a company with and without its legal form is two customers here. "" for rows without a customer. */
  name: string;
  count: number;
  /** Shipments that are paid. */
  paid: number;
  sum: number;
  paidWeight: number;
  types: Record<TransportType, number>;
  /** Receipts by calendar month, those of several years together. */
  months: number[];
  /** The latest receipt in milliseconds; null when no date can be read. */
  lastReceived: number | null;
}

function nothingOf(name: string): CustomerTotals {
  const types = { ferry: 0, auto: 0, air: 0 };
  const months = Array.from({ length: 12 }, () => 0);
  return { name, count: 0, paid: 0, sum: 0, paidWeight: 0, types, months, lastReceived: null };
}

/** Added up once for all cards that compare customers, who come as they first appear. */
export function customerTotals(rows: Rows): CustomerTotals[] {
  const customers = new Map<string, CustomerTotals>();
  for (const row of rows) {
    const cargo = cargoFacts(row);
    const totals = customers.get(cargo.customer) ?? nothingOf(cargo.customer);
    if (totals.count === 0) customers.set(cargo.customer, totals);
    totals.count += 1;
    totals.sum += cargo.sum;
    totals.paidWeight += cargo.paidWeight;
    totals.types[cargo.type] += 1;
    if (paymentStatusKey(row.StateBill) === 'paid') totals.paid += 1;
    if (cargo.receivedMs === null) continue;
    totals.lastReceived = Math.max(totals.lastReceived ?? cargo.receivedMs, cargo.receivedMs);
    const month = new Date(cargo.receivedMs).getMonth();
    totals.months[month] = (totals.months[month] ?? 0) + 1;
  }
  return [...customers.values()];
}

type Customers = readonly CustomerTotals[];

/** Without the rows that are nobody's. */
export const withName = (customers: Customers): Customers => customers.filter(({ name }) => name !== '');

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

export function statusFunnel(rows: Rows): FunnelStep[] {
  const counts = new Map<string, number>();
  for (const row of rows) {
    const { status } = cargoFacts(row);
    counts.set(status, (counts.get(status) ?? 0) + 1);
  }
  return FUNNEL.map((step) => ({ ...step, count: counts.get(step.key) ?? 0 }));
}

export interface FunnelCustomer {
  customer: string;
  count: number;
  sum: number;
  items: Perevozka[];
}

/** Whose shipments stand at a step of the funnel, the busiest customer first. */
export function funnelCustomers(rows: Rows, status: string): FunnelCustomer[] {
  const customers = new Map<string, FunnelCustomer>();
  for (const row of rows) {
    const cargo = cargoFacts(row);
    if (cargo.status !== status) continue;
    const customer = customerLabel(cargo.customer);
    const entry: FunnelCustomer = customers.get(customer) ?? { customer, items: [], count: 0, sum: 0 };
    customers.set(customer, entry);
    entry.items.push(row);
    entry.count += 1;
    entry.sum += cargo.sum;
  }
  return [...customers.values()].sort(byLargest(({ count }) => count));
}

export interface ParetoRow {
  name: string;
  value: number;
  /** What this customer and those before it bring, in per cent of all. */
  cumPercent: number;
}

export function paretoByCustomer(customers: Customers): ParetoRow[] {
  const revenue = new Map<string, number>();
  for (const { name, sum } of customers) {
    const label = customerLabel(name);
    revenue.set(label, (revenue.get(label) ?? 0) + sum);
  }
  const total = customers.reduce((all, { sum }) => all + sum, 0);
  let running = 0;
  return [...revenue]
    .map(([name, value]) => ({ name, value }))
    .sort(byLargest(({ value }) => value))
    .map((customer) => {
      running += customer.value;
      return { ...customer, cumPercent: percentOf(running, total) };
    });
}

function dayOf(dateKey: string): Date | null {
  const day = readDayMs(dateKey);
  return day === null ? null : new Date(day);
}

export interface LoadHeatmap {
  cells: { key: string; day: number; count: number; pw: number }[];
  /** Of the busiest day, at least 1. */
  maxCount: number;
}

/** What was received on each day of a month. */
export function loadHeatmap(received: Days, { year, month }: CalendarMonth): LoadHeatmap {
  const days = new Date(year, month, 0).getDate();
  const cells = Array.from({ length: days }, (_, index) => ({
    key: `${yearMonthKey(year, month)}-${twoDigits(index + 1)}`,
    day: index + 1,
    count: 0,
    pw: 0,
  }));
  for (const { dateKey, count, totals } of received) {
    const day = dayOf(dateKey);
    if (day?.getFullYear() !== year || day.getMonth() + 1 !== month) continue;
    const cell = cells[day.getDate() - 1];
    if (!cell) continue;
    // One day may be written in two ways.
    cell.count += count;
    cell.pw += totals.paidWeight;
  }
  return { cells, maxCount: Math.max(1, ...cells.map(({ count }) => count)) };
}

/** The mean of each day and the six before it. Only days with receipts are days here; two say nothing. */
export function movingAverage7(days: Days, metric: ChartMetric): number[] | null {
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
export function repeatCustomers(customers: Customers, previousRows: Rows): RepeatCustomers | null {
  if (previousRows.length === 0) return null;
  const before = new Set(previousRows.map((row) => cargoFacts(row).customer));
  const allList = distinctSorted(customers.map(({ name }) => name));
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

/** When a shipment was handed over, for `dayTotals`; "" when that is unknown. */
export function deliveryDay(row: Perevozka): string {
  const day = deliveryDayMs(row);
  return day === null ? '' : isoDate(new Date(day));
}

/** Receipts, or deliveries, of the period by the day of the week. */
export function weekdayDistribution(days: Days, { dateFrom, dateTo }: DateRange): WeekdayLoad[] {
  const week = WEEKDAYS.map((label) => ({ label, ferry: 0, auto: 0, air: 0, count: 0, pw: 0, percent: 0 }));
  for (const { dateKey, count, types, totals } of days) {
    const day = isDateInRange(dateKey, dateFrom, dateTo) ? dayOf(dateKey) : null;
    const load = day && week[(day.getDay() + 6) % 7];
    if (!load) continue;
    load.ferry += types.ferry;
    load.auto += types.auto;
    load.air += types.air;
    load.count += count;
    load.pw += totals.paidWeight;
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
  if (customers.length === 0) return null;
  return {
    top10: customers.toSorted(byLargest(({ sum }) => sum)).slice(0, 10),
    avgLtv: customers.reduce((total, { sum }) => total + sum, 0) / customers.length,
    totalCustomers: customers.length,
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
  return customers
    .map(({ name, count, paid }) => ({ name, count, paid, unpaid: count - paid, paidRate: percentOf(paid, count) }))
    .sort((one, other) => one.paidRate - other.paidRate);
}

export interface CustomerMargin {
  name: string;
  sum: number;
  /** Roubles for a kilogram of paid weight; 0 without any weight. */
  perKg: number;
}

export function customerMargin(customers: Customers): CustomerMargin[] {
  return customers
    .map(({ name, sum, paidWeight }) => ({ name, sum, perKg: paidWeight > 0 ? sum / paidWeight : 0 }))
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
  const rows = customers
    .map(({ name, months }) => ({ name, months, total: months.reduce((sum, count) => sum + count, 0) }))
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
export function avgCheckTrend(received: Days): MonthAverage[] {
  const months = new Map<string, { count: number; sum: number; pw: number }>();
  for (const { dateKey, count, totals } of received) {
    const day = dayOf(dateKey);
    if (!day) continue;
    const key = yearMonthKey(day.getFullYear(), day.getMonth() + 1);
    const month = months.get(key) ?? { count: 0, sum: 0, pw: 0 };
    months.set(key, month);
    month.count += count;
    month.sum += totals.money;
    month.pw += totals.paidWeight;
  }
  return [...months]
    .map(([month, { count, sum, pw }]) => ({
      month,
      avgSum: Math.round(sum / count),
      avgPw: Math.round(pw / count),
    }))
    .sort((one, other) => (one.month < other.month ? -1 : 1));
}

export interface DeliveryPreference extends Record<TransportType, number> {
  name: string;
  total: number;
}

export function deliveryPreferences(customers: Customers): DeliveryPreference[] {
  return customers
    .map(({ name, types, count }) => ({ name, ...types, total: count }))
    .sort(byLargest(({ total }) => total))
    .slice(0, CUSTOMERS_SHOWN);
}
