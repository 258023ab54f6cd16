import { IconCube, IconCurrencyRubel, IconPackages, IconScale, IconWeight } from '@tabler/icons-react';
import type { CargoFacts } from '@/lib/cargo/rowFacts';
import { formatRub } from '@/lib/format/money';
import { formatWhole } from '@/lib/format/numbers';

/** What the strip, the daily chart and the moving average can show. */
export type ChartMetric = 'money' | 'paidWeight' | 'weight' | 'volume' | 'pieces';

interface MetricInfo {
  name: string;
  Icon: typeof IconWeight;
  unit: string;
  color: string;
  /** Heading of the daily chart. */
  title: string;
  /** In the middle of a sentence, with its unit. */
  inText: string;
  of: (cargo: CargoFacts) => number;
}

export const CHART_METRICS: Record<ChartMetric, MetricInfo> = {
  money: {
    name: 'Рубли',
    Icon: IconCurrencyRubel,
    unit: '₽',
    color: 'var(--q-chart-money)',
    title: 'Динамика в деньгах',
    inText: 'выручка (₽)',
    of: (cargo) => cargo.sum,
  },
  paidWeight: {
    name: 'Платный вес',
    Icon: IconWeight,
    unit: 'кг',
    color: 'var(--q-chart-paid-weight)',
    title: 'Динамика в платном весе',
    inText: 'платный вес (кг)',
    of: (cargo) => cargo.paidWeight,
  },
  weight: {
    name: 'Вес',
    Icon: IconScale,
    unit: 'кг',
    color: 'var(--q-chart-weight)',
    title: 'Динамика по весу',
    inText: 'вес (кг)',
    of: (cargo) => cargo.weight,
  },
  volume: {
    name: 'Объём',
    Icon: IconCube,
    unit: 'м³',
    color: 'var(--q-chart-volume)',
    title: 'Динамика по объёму',
    inText: 'объём (м³)',
    of: (cargo) => cargo.volume,
  },
  pieces: {
    name: 'Места (шт)',
    Icon: IconPackages,
    unit: 'шт',
    color: 'var(--q-chart-pieces)',
    title: 'Динамика по местам (шт)',
    inText: 'места (шт)',
    of: (cargo) => cargo.pieces,
  },
};

/** "12,35 м³", thousands together. */
const cubicMetres = (value: number): string => `${value.toFixed(2).replace('.', ',')}\u00a0м³`;

// `Math.round` first: halves go up here, also below zero, and the number formats would take them away from it.

export function formatMetricTotal(metric: ChartMetric, total: number): string {
  return metric === 'volume' ? cubicMetres(total) : formatWhole(Math.round(total), CHART_METRICS[metric].unit);
}

/** A difference with its sign: "+1 240 кг". Roubles that stayed the same have none. */
export function formatMetricDelta(metric: ChartMetric, delta: number): string {
  if (metric === 'money') return `${delta > 0 ? '+' : ''}${formatRub(Math.round(delta), true)}`;
  if (metric === 'volume') return `${delta >= 0 ? '+' : '−'}${cubicMetres(Math.abs(delta))}`;
  const rounded = Math.round(delta);
  return `${rounded >= 0 ? '+' : ''}${formatWhole(rounded, CHART_METRICS[metric].unit)}`;
}

/** One row of the strip: whole units, cubic metres too. */
export function formatMetricShareValue(metric: ChartMetric, value: number): string {
  return formatWhole(Math.round(value), CHART_METRICS[metric].unit);
}
