import { lazyWithChunkReload } from '@/lib/bundles/staleChunks';
import { readNumber } from '@/lib/wire/numbers';
import { ChartCard, Legend } from './ChartCard';
import { type Side, wordValue } from './lineValues';

const LineDrawing = lazyWithChunkReload(async () => (await import('./drawings')).LineDrawing);

interface LineChartCardProps<Point> {
  title: string;
  points: readonly Point[];
  /** The field that names a point on the axis below. */
  x: keyof Point;
  lines: readonly {
    /** The field with the line's values; where it holds none the line has a gap. */
    key: keyof Point;
    name: string;
    /** A colour token, as in "var(--q-chart-money)". */
    color: string;
    /** Words a value where it is looked at. */
    format: (value: number) => string;
    /** The axis that it is measured on, the left one if left out. */
    side?: Side;
  }[];
  /** Words a value on an axis. */
  ticks: (value: number, side: Side) => string;
}

export function LineChartCard<Point>({ title, points, x, lines, ticks }: LineChartCardProps<Point>) {
  const rows = points.map((point) => ({
    name: String(point[x]),
    values: lines.map(({ key }) => readNumber(point[key])),
  }));
  return (
    <ChartCard
      title={title}
      legend={<Legend entries={lines} />}
      isEmpty={rows.every(({ values }) => values.every((value) => value === null))}
      table={{
        head: ['Период', ...lines.map(({ name }) => name)],
        rows: rows.map(({ name, values }) => [
          name,
          ...lines.map(({ format }, line) => wordValue(values[line], format)),
        ]),
      }}
    >
      <LineDrawing rows={rows} lines={lines} ticks={ticks} />
    </ChartCard>
  );
}
