import type { Perevozka } from '@/lib/cargo/perevozka';
import { type CargoFacts, cargoFacts } from '@/lib/cargo/rowFacts';
import { TRANSPORT_TYPE_COLORS, TRANSPORT_TYPE_LABELS, type TransportType } from '@/lib/cargo/transport';
import { isoDate } from '@/lib/dates/calendar';
import { formatDate } from '@/lib/dates/format';
import { computeDynamics, type Dynamics } from '@/lib/filters/periodRanges';
import { stripCompanyForm } from '@/lib/format/names';
import { sumOf } from '@/lib/lists/sumOf';
import { readDayMs } from '@/lib/wire/instants';
import { CHART_METRICS, type ChartMetric } from './chartMetrics';

type Rows = readonly Perevozka[];

/** The shipments received on one day. */
export interface ChartDayTotals {
  /** As it is shown. */
  date: string;
  dateKey: string;
  totals: Record<ChartMetric, number>;
  /** How many there were. */
  count: number;
  types: Record<TransportType, number>;
}

const receivedDay = (row: Perevozka): string => cargoFacts(row).receivedDay;

/** The days on which anything was received, or to which `dayOf` puts the rows, the first one first. */
export function dayTotals(rows: Rows, dayOf = receivedDay): ChartDayTotals[] {
  const days = new Map<string, ChartDayTotals>();
  for (const row of rows) {
    const dateKey = dayOf(row);
    if (!dateKey) continue;
    let day = days.get(dateKey);
    if (!day) {
      day = {
        date: formatDate(dateKey),
        dateKey,
        totals: { money: 0, paidWeight: 0, weight: 0, volume: 0, pieces: 0 },
        count: 0,
        types: { ferry: 0, auto: 0, air: 0 },
      };
      days.set(dateKey, day);
    }
    const cargo = cargoFacts(row);
    day.count += 1;
    day.types[cargo.type] += 1;
    day.totals.money += cargo.sum;
    day.totals.paidWeight += cargo.paidWeight;
    day.totals.weight += cargo.weight;
    day.totals.volume += cargo.volume;
    day.totals.pieces += cargo.pieces;
  }
  return [...days.values()].sort((one, other) => (one.dateKey < other.dateKey ? -1 : 1));
}

export function metricTotal(rows: Rows, metric: ChartMetric): number {
  const { of } = CHART_METRICS[metric];
  return sumOf(rows, (row) => of(cargoFacts(row)));
}

export type StripTab = 'type' | 'sender' | 'receiver' | 'customer';

export interface StripDiagramRow {
  /** The party as written, or the transport type. */
  key: string;
  name: string;
  value: number;
  /** Of the whole, in whole per cent. */
  percent: number;
  color: string;
  dynamics?: Dynamics;
}

const PARTY_COLORS = [1, 2, 3, 4, 5, 6, 7, 8, 9].map((number) => `var(--q-party-${number})`);

const KEY_OF: Record<StripTab, (cargo: CargoFacts) => string> = {
  type: (cargo) => cargo.type,
  sender: (cargo) => cargo.sender || '—',
  receiver: (cargo) => cargo.receiver || '—',
  customer: (cargo) => cargo.customer || '—',
};

function sumsByKey(rows: Rows, tab: StripTab, metric: ChartMetric): Map<string, number> {
  const { of } = CHART_METRICS[metric];
  const sums = new Map<string, number>();
  for (const row of rows) {
    const cargo = cargoFacts(row);
    const key = KEY_OF[tab](cargo);
    sums.set(key, (sums.get(key) ?? 0) + of(cargo));
  }
  return sums;
}

/**
 * How a metric spreads over the types of transport or over parties, the largest party first. A party keeps its colour
 * when the metric changes: colours go by first appearance. Without rows to compare with nobody has dynamics.
 */
export function stripDiagram(rows: Rows, previousRows: Rows, tab: StripTab, metric: ChartMetric): StripDiagramRow[] {
  const sums = sumsByKey(rows, tab, metric);
  const before = sumsByKey(previousRows, tab, metric);
  const total = [...sums.values()].reduce((all, sum) => all + sum, 0) || 1;
  const diagramRow = (key: string, name: string, color: string): StripDiagramRow => {
    const value = sums.get(key) ?? 0;
    return {
      key,
      name,
      value,
      color,
      percent: Math.round((value / total) * 100),
      dynamics: computeDynamics(value, before.get(key) ?? 0, previousRows.length > 0),
    };
  };
  if (tab === 'type') {
    const types = ['auto', 'ferry', 'air'] as const;
    return types.map((type) => diagramRow(type, TRANSPORT_TYPE_LABELS[type], TRANSPORT_TYPE_COLORS[type]));
  }
  return [...sums.keys()]
    .map((key, index) => diagramRow(key, stripCompanyForm(key), PARTY_COLORS[index % PARTY_COLORS.length] ?? ''))
    .sort((one, other) => other.value - one.value);
}

export interface StripLineChartData {
  /** "YYYY-MM-DD", in their order. */
  dates: string[];
  series: { key: string; name: string; color: string; values: number[] }[];
  maxY: number;
}

const LINES = 8;

/** Roubles by day of the largest parties, whatever the metric; null when there is nothing to draw. */
export function stripLines(rows: Rows, tab: StripTab, diagram: readonly StripDiagramRow[]): StripLineChartData | null {
  const leading = diagram.slice(0, LINES);
  const sums = new Map(leading.map(({ key }) => [key, new Map<number, number>()]));
  const days = new Set<number>();
  for (const row of rows) {
    const cargo = cargoFacts(row);
    const party = sums.get(KEY_OF[tab](cargo));
    const day = cargo.receivedDay ? cargo.receivedMs : readDayMs(row.DateVr);
    if (!party || day === null) continue;
    days.add(day);
    party.set(day, (party.get(day) ?? 0) + cargo.sum);
  }
  if (days.size === 0) return null;
  const inOrder = [...days].sort((one, other) => one - other);
  const series = leading.map(({ key, name, color }) => ({
    key,
    name,
    color,
    values: inOrder.map((day) => sums.get(key)?.get(day) ?? 0),
  }));
  return {
    dates: inOrder.map((day) => isoDate(new Date(day))),
    series,
    maxY: Math.max(1, ...series.flatMap(({ values }) => values)),
  };
}

export interface Trend {
  direction: 'up' | 'down' | null;
  /** Without a sign. */
  percent: number;
  delta: number;
}

const directionOf = (difference: number): Trend['direction'] =>
  difference > 0 ? 'up' : difference < 0 ? 'down' : null;

/** The whole period against the one before. A change that rounds to nothing keeps its direction. */
export function periodToPeriod(total: number, before: number): Trend | null {
  const delta = total - before;
  if (before === 0) return total > 0 ? { direction: 'up', percent: 100, delta } : null;
  return { direction: directionOf(delta), percent: Math.abs(Math.round((delta / before) * 100)), delta };
}

/** The second half of the days against the first; four days at least, or it says nothing. */
export function halfPeriodTrend(days: readonly ChartDayTotals[], metric: ChartMetric): Trend['direction'] {
  if (days.length < 4) return null;
  const middle = Math.floor(days.length / 2);
  const total = (part: readonly ChartDayTotals[]) => sumOf(part, ({ totals }) => totals[metric]);
  return directionOf(total(days.slice(-middle)) - total(days.slice(0, middle)));
}
