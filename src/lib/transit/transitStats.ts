import { SLA_DAYS_AIR, SLA_DAYS_AUTO, SLA_DAYS_FERRY } from '@/lib/cargo/deliveryTime';
import type { TransportType } from '@/lib/cargo/transport';
import { toTenths } from '@/lib/format/rounding';

export const TRANSIT_ANALYSIS_TYPES = ['auto', 'ferry', 'air'] as const satisfies TransportType[];

export const TRANSIT_PLAN_DAYS: Record<TransportType, number> = {
  auto: SLA_DAYS_AUTO,
  ferry: SLA_DAYS_FERRY,
  air: SLA_DAYS_AIR,
};

/** What an analysis measures: days on the way and the kind of transport, null where a row does not tell. */
export interface TransitMeasure<Row> {
  daysOf: (row: Row) => number | null;
  typeOf: (row: Row) => TransportType | null;
}

export interface TransitTypeStats {
  type: TransportType;
  count: number;
  /** These four are null for a count of 0. */
  minDays: number | null;
  maxDays: number | null;
  avgDays: number | null;
  medianDays: number | null;
  planDays: number;
}

export interface TransitStatsSummary {
  byType: TransitTypeStats[];
  completedCount: number;
  /** Rows that tell no days or no type. */
  skippedIncomplete: number;
  /** The common scale of the drawings. */
  scaleMaxDays: number;
}

export interface CumulativeTransitBucket {
  day: number;
  percent: number;
  /** What took so many days or fewer. */
  count: number;
}

export interface CumulativeTransitRow {
  type: TransportType;
  total: number;
  buckets: CumulativeTransitBucket[];
}

function averageOneDecimal(values: readonly number[]): number | null {
  return values.length === 0 ? null : toTenths(values.reduce((sum, value) => sum + value, 0) / values.length);
}

function medianOfSorted(values: readonly number[]): number | null {
  const middle = Math.floor(values.length / 2);
  const [before, after] = [values[middle - 1], values[middle]];
  if (after === undefined) return null;
  return values.length % 2 === 1 || before === undefined ? after : toTenths((before + after) / 2);
}

/** The durations of each type, the shortest first. */
function durationsByType<Row>(rows: readonly Row[], { daysOf, typeOf }: TransitMeasure<Row>) {
  const durations: Record<TransportType, number[]> = { auto: [], ferry: [], air: [] };
  for (const row of rows) {
    const type = typeOf(row);
    const days = type && daysOf(row);
    if (type && days !== null) durations[type].push(days);
  }
  for (const type of TRANSIT_ANALYSIS_TYPES) durations[type].sort((one, other) => one - other);
  return durations;
}

export function buildTransitTypeStats<Row>(rows: readonly Row[], measure: TransitMeasure<Row>): TransitStatsSummary {
  const durations = durationsByType(rows, measure);
  const byType = TRANSIT_ANALYSIS_TYPES.map((type): TransitTypeStats => {
    const days = durations[type];
    return {
      type,
      count: days.length,
      minDays: days[0] ?? null,
      maxDays: days.at(-1) ?? null,
      avgDays: averageOneDecimal(days),
      medianDays: medianOfSorted(days),
      planDays: TRANSIT_PLAN_DAYS[type],
    };
  });
  const completedCount = byType.reduce((sum, { count }) => sum + count, 0);
  return {
    byType,
    completedCount,
    skippedIncomplete: rows.length - completedCount,
    scaleMaxDays: Math.max(...byType.flatMap(({ maxDays, planDays }) => [maxDays ?? 0, planDays])),
  };
}

/** How much was done within so many days. A day whose share rounds to the same as the one before is left out. */
export function buildCumulativeTransitBuckets<Row>(
  rows: readonly Row[],
  measure: TransitMeasure<Row>,
): CumulativeTransitRow[] {
  const durations = durationsByType(rows, measure);
  return TRANSIT_ANALYSIS_TYPES.map((type) => {
    const days = durations[type];
    const buckets: CumulativeTransitBucket[] = [];
    let shown = 0;
    let count = 0;
    for (let day = 1; day <= Math.ceil(days.at(-1) ?? 0); day += 1) {
      while (count < days.length && (days[count] ?? 0) <= day) count += 1;
      const percent = Math.round((count / days.length) * 100);
      if (percent === shown) continue;
      buckets.push({ day, percent, count });
      shown = percent;
    }
    return { type, total: days.length, buckets };
  });
}

/** "3.5 д (84 ч)", which may break before the bracket. */
export function formatDaysAndHours(days: number, hours: number): string {
  return `${days}\u00a0д (${Math.round(hours)}\u00a0ч)`;
}

export function formatTransitDays(days: number | null): string {
  return days === null ? '—' : formatDaysAndHours(days, days * 24);
}

/** "+1.3 д (+31 ч)". */
export function formatTransitDelta(delta: number): string {
  // Adding 0 takes the sign from what rounds to nothing.
  const days = toTenths(delta) + 0;
  const signed = (value: number) => `${value > 0 ? '+' : ''}${value}`;
  return `${signed(days)}\u00a0д (${signed(Math.round(days * 24) + 0)}\u00a0ч)`;
}

/** Far beyond any plan: something stood still. */
export function isLongTransit(days: number, type: TransportType): boolean {
  return days > Math.max(3 * TRANSIT_PLAN_DAYS[type], 60);
}
