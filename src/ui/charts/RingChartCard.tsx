import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { formatWhole } from '@/lib/format/numbers';
import { ChartCard, Legend } from './ChartCard';

const RingDrawing = lazyWithChunkReload(async () => (await import('./drawings')).RingDrawing);

const COLORS = [1, 2, 3, 4, 5, 6].map((party) => `var(--q-party-${party})`);

interface RingChartCardProps {
  title: string;
  slices: readonly { name: string; value: number }[];
  /** Words a value where it is looked at. */
  format: (value: number) => string;
}

/** What a whole is made of. Names and shares stand beside the ring, where long ones have room. */
export function RingChartCard({ title, slices, format }: RingChartCardProps) {
  const total = slices.reduce((sum, { value }) => sum + Math.max(value, 0), 0);
  const coloured = slices.map(({ name, value }, place) => ({
    name: `${name} ${formatWhole(total > 0 ? (Math.max(value, 0) / total) * 100 : 0)}%`,
    value,
    color: COLORS[place % COLORS.length] ?? '',
  }));
  return (
    <ChartCard
      title={title}
      legend={<Legend entries={coloured} />}
      isEmpty={total === 0}
      table={{ head: ['Часть', 'Значение'], rows: slices.map(({ name, value }) => [name, format(value)]) }}
    >
      <RingDrawing slices={coloured} format={format} />
    </ChartCard>
  );
}
