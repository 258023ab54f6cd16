/*
 * Draws two line charts from the same monthly points: payroll against sales, and cost per kilogram
 * against paid weight. In both, the second line is measured on the right-hand axis, so quantities
 * of different size can share a plot. The keys of the lines and the x key name fields of the
 * points.
 */
import { LineChartCard } from '@/ui/charts/LineChartCard';
import styles from './payroll.module.css';
import { formatCostPerKg, formatKilograms, formatRoubles } from './payrollParts';
import type { PayrollChartPoint } from './payrollYear';

/**
 * For axis ticks only, where 1 234 567 becomes "1235k" and 400 becomes "0k"; the lines themselves
 * have full formats.
 */
const thousands = (value: number): string => `${Math.round(value / 1000)}k`;

interface PayrollChartsProps {
  points: readonly PayrollChartPoint[];
}

export function PayrollCharts({ points }: PayrollChartsProps) {
  return (
    <div className={styles.charts}>
      <LineChartCard
        title="ФОТ и продажи по месяцам"
        points={points}
        x="name"
        lines={[
          { key: 'sales', name: 'Продажи', color: 'var(--q-chart-money)', format: formatRoubles },
          { key: 'fot', name: 'ФОТ', color: 'var(--q-chart-weight)', format: formatRoubles, side: 'right' },
        ]}
        ticks={thousands}
      />
      <LineChartCard
        title="Платный вес и стоимость на 1 кг"
        points={points}
        x="name"
        lines={[
          { key: 'paidWeight', name: 'Платный вес', color: 'var(--q-chart-paid-weight)', format: formatKilograms },
          { key: 'costPerKg', name: '1 кг', color: 'var(--q-chart-pieces)', format: formatCostPerKg, side: 'right' },
        ]}
        ticks={(value, side) => (side === 'left' ? thousands(value) : `${value}\u00a0₽`)}
      />
    </div>
  );
}
