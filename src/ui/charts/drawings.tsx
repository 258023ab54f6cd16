/*
 * Draws lines, bars and rings with Recharts from values that the chart cards have prepared. Each
 * drawing words its own tooltip: tipOf turns the place under the pointer into an index, and the
 * drawing looks it up in the array it has drawn. The lookup therefore holds only while both use
 * the same array in the same order. Axes, grid and margins share constants, and animation is off
 * throughout.
 */
import type { ReactNode } from 'react';
import { Bar, BarChart, CartesianGrid, Line, LineChart, Pie, PieChart, Tooltip, XAxis, YAxis } from 'recharts';
import styles from './charts.module.css';
import { type Format, type Side, wordValue } from './lineValues';

// All that needs the chart library, so that it arrives in one piece and only where something is drawn.

const TICK = { fill: 'var(--q-text-2)', fontSize: 12 };
const LINE = { stroke: 'var(--q-line-strong)' };
const GRID = { stroke: 'var(--q-line)', strokeDasharray: '3 3' };
/**
 * The accessibility layer would make the chart focusable by keyboard, while ChartCard hides the
 * drawing from screen readers and offers a table instead.
 */
const DRAWING = {
  responsive: true,
  className: styles.chart,
  accessibilityLayer: false,
  margin: { top: 8, right: 8, bottom: 0, left: 0 },
} as const;

/**
 * The value is already worded. Names serve as React keys in Tip, so they must differ within one
 * tooltip.
 */
interface TipEntry {
  name: string;
  value: string;
  color: string;
}

interface TipProps {
  title?: string;
  entries: readonly TipEntry[];
}

/** The figures under the pointer, in the order of the legend. */
function Tip({ title, entries }: TipProps) {
  return (
    <div className={styles.tip}>
      {title && <b>{title}</b>}
      {entries.map(({ name, value, color }) => (
        <p key={name}>
          <span className={styles.swatch} style={{ background: color }} />
          {name}: {value}
        </p>
      ))}
    </div>
  );
}

/** A tooltip for what lies under the pointer, given by its place in the list. */
function tipOf(draw: (place: number) => ReactNode) {
  // Place 0 is a valid one, so the index is compared with undefined and null instead of being
  // tested for truth. Number also accepts an index that comes as text: "1" becomes 1.
  return ({ active, activeIndex }: { active?: boolean; activeIndex?: unknown }) =>
    active && activeIndex !== undefined && activeIndex !== null ? draw(Number(activeIndex)) : null;
}

/**
 * Values are matched to lines by position: values[1] belongs to lines[1]. Null is a gap.
 */
interface LineDrawingProps {
  rows: readonly { name: string; values: readonly (number | null)[] }[];
  lines: readonly { name: string; color: string; format: Format; side?: Side }[];
  ticks: (value: number, side: Side) => string;
}

export function LineDrawing({ rows, lines, ticks }: LineDrawingProps) {
  // A line without a side is measured on the left. A side without lines gets no axis.
  const axis = (side: Side) => {
    const measured = lines.filter((line) => (line.side ?? 'left') === side);
    if (measured.length === 0) return null;
    // An axis of one line only says so by its colour.
    const fill = measured.length === 1 ? measured[0]?.color : TICK.fill;
    // The side doubles as the axis id, by which the lines and the grid below find their axis.
    return (
      <YAxis
        yAxisId={side}
        orientation={side}
        width="auto"
        tick={{ ...TICK, fill }}
        tickFormatter={(value: number) => ticks(value, side)}
        axisLine={LINE}
        tickLine={false}
      />
    );
  };
  // Words the values from rows instead of Recharts' payload, which keeps the order of lines and
  // shows a gap as a dash.
  const tip = (place: number) => (
    <Tip
      title={rows[place]?.name}
      entries={lines.map(({ name, color, format }, line) => ({
        name,
        color,
        value: wordValue(rows[place]?.values[line], format),
      }))}
    />
  );
  // The grid must name an axis that exists: the left one if at least one line is on it, else the
  // right one. Each line reads its value by position through a dataKey function; a null interrupts
  // the line, since connecting over nulls is not switched on.
  return (
    <LineChart {...DRAWING} data={[...rows]}>
      <CartesianGrid {...GRID} yAxisId={lines.some(({ side }) => side !== 'right') ? 'left' : 'right'} />
      <XAxis dataKey="name" tick={TICK} axisLine={LINE} tickLine={false} padding={{ left: 16, right: 16 }} />
      {axis('left')}
      {axis('right')}
      <Tooltip content={tipOf(tip)} />
      {lines.map(({ name, color, side = 'left' }, line) => (
        <Line
          key={name}
          yAxisId={side}
          type="monotone"
          dataKey={(row: LineDrawingProps['rows'][number]) => row.values[line]}
          name={name}
          stroke={color}
          strokeWidth={2}
          dot={{ r: 3, fill: color }}
          isAnimationActive={false}
        />
      ))}
    </LineChart>
  );
}

interface BarDrawingProps {
  bars: readonly { name: string; value: number }[];
  layout: 'rows' | 'columns';
  tick: Format;
  format: Format;
}

export function BarDrawing({ bars, layout, tick, format }: BarDrawingProps) {
  // Recharts names the layout after the direction in which the categories run: bars that lie need
  // "vertical". The names then move to the Y axis, the values to the X axis, and the grid lines
  // turn to stay across the bars.
  const lying = layout === 'rows';
  const names = { type: 'category', dataKey: 'name', tick: TICK, axisLine: LINE, tickLine: false } as const;
  const values = { type: 'number', tick: TICK, tickFormatter: tick, axisLine: LINE, tickLine: false } as const;
  const color = 'var(--q-chart-money)';
  const tip = (place: number) => {
    const bar = bars[place];
    // A place beyond the bars gives no tooltip.
    return bar && <Tip entries={[{ name: bar.name, value: format(bar.value), color }]} />;
  };
  return (
    <BarChart {...DRAWING} data={[...bars]} layout={lying ? 'vertical' : 'horizontal'}>
      <CartesianGrid {...GRID} horizontal={!lying} vertical={lying} />
      <XAxis {...(lying ? values : names)} />
      <YAxis {...(lying ? names : values)} width="auto" />
      <Tooltip content={tipOf(tip)} cursor={{ fill: 'var(--q-hover)' }} />
      <Bar dataKey="value" fill={color} maxBarSize={36} radius={3} isAnimationActive={false} />
    </BarChart>
  );
}

interface RingDrawingProps {
  slices: readonly { name: string; value: number; color: string }[];
  format: Format;
}

export function RingDrawing({ slices, format }: RingDrawingProps) {
  // Parts of zero or less cannot be drawn, though they stay in the legend. Colours were given
  // before this filter, so they still match it. Recharts paints a sector by its fill.
  const drawn = slices.filter(({ value }) => value > 0).map((slice) => ({ ...slice, fill: slice.color }));
  const tip = (place: number) => {
    // Looks in drawn, not in slices: for values -50, 100, 300 place 0 is the part of 100.
    const slice = drawn[place];
    return slice && <Tip entries={[{ ...slice, value: format(slice.value) }]} />;
  };
  // From 90 to -270 degrees is one full turn, clockwise from the top.
  return (
    <PieChart {...DRAWING}>
      <Tooltip content={tipOf(tip)} />
      <Pie
        data={drawn}
        dataKey="value"
        innerRadius="55%"
        outerRadius="90%"
        startAngle={90}
        endAngle={-270}
        stroke="var(--q-surface)"
        // Screen readers do not hear of the drawing: the keyboard must not stop at it.
        rootTabIndex={-1}
        isAnimationActive={false}
      />
    </PieChart>
  );
}
