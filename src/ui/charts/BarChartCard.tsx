import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { ChartCard } from './ChartCard';

const BarDrawing = lazyWithChunkReload(async () => (await import('./drawings')).BarDrawing);

interface BarChartCardProps {
  title: string;
  bars: readonly { name: string; value: number }[];
  /** Bars that lie one below the other, or stand side by side. */
  layout: 'rows' | 'columns';
  /** Words a value on the axis. */
  tick: (value: number) => string;
  /** Words a value where it is looked at. */
  format: (value: number) => string;
}

export function BarChartCard({ title, bars, layout, tick, format }: BarChartCardProps) {
  return (
    <ChartCard
      title={title}
      isEmpty={bars.length === 0}
      table={{ head: ['Показатель', 'Значение'], rows: bars.map(({ name, value }) => [name, format(value)]) }}
    >
      <BarDrawing bars={bars} layout={layout} tick={tick} format={format} />
    </ChartCard>
  );
}
