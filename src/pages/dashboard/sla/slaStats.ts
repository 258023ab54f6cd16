import { useMemo } from 'react';
import { computeCargoSla, readMomentMs, type SlaResult } from '@/lib/cargo/deliveryTime';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoTransportType, type TransportType } from '@/lib/cargo/transport';
import { rememberObjects } from '@/lib/wire/remember';

/** A delivered shipment against its norm. */
export interface JudgedCargo {
  item: Perevozka;
  sla: SlaResult;
  deliveredMs: number;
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
const verdictOf = rememberObjects((item: Perevozka): JudgedCargo | null => {
  const sla = computeCargoSla(item);
  return sla && { item, sla, deliveredMs: readMomentMs(item.DateVr) ?? 0 };
});

const meanOf = (total: number, count: number): number => Math.round(total / (count || 1));

function summarize(judged: readonly JudgedCargo[]): SlaTypeStats {
  let late = 0;
  let delayDays = 0;
  for (const { sla } of judged) {
    if (sla.onTime) continue;
    late += 1;
    delayDays += sla.delayDays;
  }
  const total = judged.length;
  const onTime = total - late;
  return { total, onTime, percentOnTime: meanOf(onTime * 100, total), avgDelay: meanOf(delayDays, late) };
}

/** Whether the later half of the deliveries kept the norm more often than the earlier one; four at least. */
function trendOf(judged: readonly JudgedCargo[]): 'up' | 'down' | null {
  if (judged.length < 4) return null;
  const inOrder = judged.toSorted((one, other) => one.deliveredMs - other.deliveredMs);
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
  const judged = delivered.map(verdictOf).filter((verdict) => verdict !== null);
  const byType: Record<TransportType, JudgedCargo[]> = { auto: [], ferry: [], air: [] };
  const road = { least: Number.POSITIVE_INFINITY, most: 0, total: 0, count: 0 };
  for (const verdict of judged) {
    byType[cargoTransportType(verdict.item)].push(verdict);
    const { actualDays } = verdict.sla;
    // Handed over on the day of receipt: on time, but no measure of the road.
    if (actualDays < 0) continue;
    road.least = Math.min(road.least, actualDays);
    road.most = Math.max(road.most, actualDays);
    road.total += actualDays;
    road.count += 1;
  }
  const slaStats: SlaStats = {
    ...summarize(judged),
    minDays: road.count > 0 ? road.least : 0,
    maxDays: road.most,
    avgDays: meanOf(road.total, road.count),
  };
  const slaByType = TYPES.map((type): SlaOfType => {
    const late = byType[type].filter(({ sla }) => !sla.onTime);
    return { type, stats: summarize(byType[type]), late };
  });
  return { slaStats, slaByType, slaTrend: trendOf(judged) };
}

export function useSlaStats({ slaMonitorFilteredItems }: { slaMonitorFilteredItems: readonly Perevozka[] }) {
  return useMemo(() => slaFigures(slaMonitorFilteredItems), [slaMonitorFilteredItems]);
}
