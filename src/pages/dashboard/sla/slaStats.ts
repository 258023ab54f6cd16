import { useMemo } from 'react';
import { computeCargoSla, readMomentMs, type SlaResult } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoFacts } from '@/lib/cargo/rowFacts';
import type { TransportType } from '@/lib/cargo/transport';
import { sortBy } from '@/lib/lists/sorting';
import { rememberObjects } from '@/lib/wire/remember';

/** A delivered shipment against its norm. */
export interface JudgedCargo {
  item: Perevozka;
  sla: SlaResult;
}

export interface SlaTypeStats {
  total: number;
  onTime: number;
  percentOnTime: number;
  /** Of the late ones, in whole days. */
  avgDelay: number;
}

export interface SlaStats extends SlaTypeStats {
  minDays: number;
  maxDays: number;
  avgDays: number;
}

/** Deliveries are judged by the calendar, so a verdict stays for as long as its row does. */
const verdictOf = rememberObjects((item: Perevozka) => {
  const sla = computeCargoSla(item);
  return sla && { item, sla };
});

const mean = (values: readonly number[]): number =>
  values.length === 0 ? 0 : Math.round(values.reduce((sum, value) => sum + value, 0) / values.length);

function summarize(judged: readonly JudgedCargo[]): SlaTypeStats {
  const late = judged.filter(({ sla }) => !sla.onTime);
  const onTime = judged.length - late.length;
  return {
    total: judged.length,
    onTime,
    percentOnTime: Math.round((onTime / (judged.length || 1)) * 100),
    avgDelay: mean(late.map(({ sla }) => sla.delayDays)),
  };
}

/** Whether the later half of the deliveries kept the norm more often than the earlier one; four at least. */
function trendOf(judged: readonly JudgedCargo[]): 'up' | 'down' | null {
  if (judged.length < 4) return null;
  const inOrder = sortBy(judged, ({ item }) => readMomentMs(item.DateVr) ?? 0);
  const middle = Math.floor(inOrder.length / 2);
  const before = summarize(inOrder.slice(0, middle)).percentOnTime;
  const after = summarize(inOrder.slice(middle)).percentOnTime;
  return after > before ? 'up' : after < before ? 'down' : null;
}

export interface SlaOfType {
  type: TransportType;
  stats: SlaTypeStats;
  late: JudgedCargo[];
}

const TYPES = ['auto', 'ferry', 'air'] as const;

/** How the deliveries kept their norm, all together and by transport. */
export function slaFigures(delivered: readonly Perevozka[]) {
  const judged = delivered.flatMap((item) => verdictOf(item) ?? []);
  // Handed over on the day of receipt: on time, but no measure of the road.
  const days = judged.map(({ sla }) => sla.actualDays).filter((count) => count >= 0);
  const slaStats: SlaStats = {
    ...summarize(judged),
    minDays: days.reduce((least, count) => Math.min(least, count), days[0] ?? 0),
    maxDays: days.reduce((most, count) => Math.max(most, count), 0),
    avgDays: mean(days),
  };
  const slaByType = TYPES.map((type): SlaOfType => {
    const ofType = judged.filter(({ item }) => cargoFacts(item).type === type);
    return { type, stats: summarize(ofType), late: ofType.filter(({ sla }) => !sla.onTime) };
  });
  return { slaStats, slaByType, slaTrend: trendOf(judged) };
}

export function useSlaStats({ slaMonitorFilteredItems }: { slaMonitorFilteredItems: readonly Perevozka[] }) {
  return useMemo(() => slaFigures(slaMonitorFilteredItems), [slaMonitorFilteredItems]);
}
