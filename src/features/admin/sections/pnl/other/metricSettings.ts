/*
 * Holds the list of optional metrics with their texts and usual state, and reads which of them are
 * switched on. The list gives the starting map, and what the browser has stored is laid over it.
 */
import { readStoredJson } from '@/lib/browser/storage';
import { isRecord } from '@/lib/wire/record';

export const METRIC_SETTINGS_KEY = 'quarn_metric_settings';

export const METRIC_SETTINGS = [
  {
    id: 'freeCashFlow',
    title: 'Свободный денежный поток (EBITDA – CAPEX – кредиты)',
    description: 'Показывает, сколько денег остаётся после операционной прибыли, инвестиций и обязательных платежей.',
    defaultEnabled: true,
  },
  {
    id: 'opexRatio',
    title: 'OPEX / Выручка',
    description: 'Доля операционных расходов в выручке.',
    defaultEnabled: true,
  },
  {
    id: 'capexEfficiency',
    title: 'CAPEX / Выручка',
    description: 'Отношение капитальных затрат к выручке.',
    defaultEnabled: false,
  },
  {
    id: 'trendDynamics',
    title: 'Δ к предыдущему периоду',
    description: 'Показывает, как KPI изменился по сравнению с прошлым месяцем.',
    defaultEnabled: true,
  },
  {
    id: 'unitCapex',
    title: 'CAPEX на 1 кг',
    description: 'Распределяет капитальные затраты по объёму перевозок.',
    defaultEnabled: false,
  },
  {
    id: 'marginBridge',
    title: 'Маржинальный мост (Выручка → FCF)',
    description: 'Визуальное представление влияния COGS, OPEX, CAPEX на конечный денежный поток.',
    defaultEnabled: false,
  },
] as const;

/** What was chosen, over the usual choice. Metrics that nobody knows here stay in the map. */
export function readMetricSettings(): Record<string, unknown> {
  const stored = readStoredJson(METRIC_SETTINGS_KEY);
  // The order of the spreads lets a stored choice win: with { capexEfficiency: true } stored, that
  // metric turns on and the other five keep their defaults. Anything stored that is no record is
  // passed over. Stored values are not checked to be booleans, hence `unknown` in the result.
  return {
    ...Object.fromEntries(METRIC_SETTINGS.map(({ id, defaultEnabled }) => [id, defaultEnabled])),
    ...(isRecord(stored) ? stored : {}),
  };
}
