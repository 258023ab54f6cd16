/*
 * Draws the charts of a period from figures that are already read: lines over the months, then
 * bars for stages and directions and a ring for departments. It fetches nothing itself; the props
 * have the shape that readPnlCharts builds, with 0 where a line lacks a month.
 */
import { BarChartCard } from '@/ui/charts/BarChartCard';
import { LineChartCard } from '@/ui/charts/LineChartCard';
import { RingChartCard } from '@/ui/charts/RingChartCard';
import { formatCompactNumber, formatRubPnl } from '../pnlFormat';
import styles from './analytics.module.css';
import type { PnlCharts } from './pnlCharts';

/**
 * Each key must be a field of a month in PnlCharts, since the months are the chart's points. The
 * const assertion keeps 'right' and the keys as literal types instead of plain strings.
 */
const LINES = [
  { key: 'revenue', name: 'Выручка', color: 'var(--q-chart-money)', format: formatRubPnl },
  { key: 'cogs', name: 'COGS', color: 'var(--q-chart-volume)', format: formatRubPnl },
  { key: 'ebitda', name: 'EBITDA', color: 'var(--q-chart-paid-weight)', format: formatRubPnl },
  {
    key: 'netAfterCapex',
    name: 'Вал.прибыль–OPEX–CAPEX',
    color: 'var(--q-party-5)',
    format: formatRubPnl,
    side: 'right',
  },
] as const;

export function PnlDashboardCharts({ months, cogsByStage, byDirection, opexByDept }: PnlCharts) {
  const bars = { tick: formatCompactNumber, format: formatRubPnl };
  return (
    <>
      <LineChartCard
        title="Выручка / COGS / EBITDA"
        points={months}
        x="month"
        lines={LINES}
        ticks={formatCompactNumber}
      />
      <div className={styles.pair}>
        <BarChartCard title="COGS по этапам логистики" layout="rows" bars={cogsByStage} {...bars} />
        <BarChartCard title="EBITDA по направлениям" layout="columns" bars={byDirection} {...bars} />
        <RingChartCard title="Структура OPEX" slices={opexByDept} format={formatRubPnl} />
      </div>
    </>
  );
}
