/*
 * Draws one SVG polyline per series over a shared row of dates, with five grid lines and a dot
 * with a tooltip at each value. The measured width of the wrapper sets the horizontal scale, while
 * the height is fixed. `xOf` and `yOf` turn indexes and amounts into coordinates for the lines,
 * dots and labels alike, so everything stays aligned.
 */
import { useElementSize } from '@mantine/hooks';
import type { CSSProperties } from 'react';
import { dayAndMonth } from '@/lib/dates/format';
import { formatWhole } from '@/lib/format/numbers';
import type { StripLineChartData } from '../charts/chartData';
import text from '../dashboardText.module.css';
import styles from './StripDynamicsByDateChart.module.css';

const HEIGHT = 250;
/**
 * Room for the amounts, which end 8 units left of the plot, at x = 48.
 */
const LEFT = 56;
const RIGHT = 14;
const TOP = 12;
/**
 * The zero line lies at 12 + 188 = 200, which leaves 50 units of `HEIGHT` for the dates below it.
 */
const PLOT_HEIGHT = 188;
const GRID = [0, 1, 2, 3, 4];

/** A line of roubles for each of the largest parties. Its labels keep their size, so it is drawn for the width it has. */
export function StripDynamicsByDateChart({ data }: { data: StripLineChartData }) {
  const { ref, width: boxWidth } = useElementSize();
  // The width is 0 until the wrapper has been measured, and then 560 is used. A measured 412.7
  // becomes 412, and 200 is raised to 280.
  const width = Math.max(280, Math.floor(boxWidth) || 560);
  const { dates, series, maxY } = data;
  // A single date would divide by zero, so its step is 0 and its dot sits at the left edge. With
  // width 560 and 8 dates the step is 490 / 7 = 70.
  const step = dates.length > 1 ? (width - LEFT - RIGHT) / (dates.length - 1) : 0;
  const xOf = (index: number) => LEFT + step * index;
  // SVG counts y downwards, hence the inversion: `maxY` lands at 12 and 0 at 200. It relies on
  // `maxY` being above zero.
  const yOf = (value: number) => TOP + PLOT_HEIGHT * (1 - value / maxY);
  // Thins the date labels. For 30 dates it is 5, so indexes 0, 5, 10, 15, 20 and 25 are labelled,
  // and the last one, 29, in addition.
  const everyNth = Math.max(1, Math.ceil(dates.length / 6));
  return (
    <div className={styles.chart}>
      <p className={text.desc}>Динамика по датам (X — даты, Y — сумма, ₽)</p>
      <div ref={ref}>
        <svg viewBox={`0 0 ${width} ${HEIGHT}`} height={HEIGHT} role="img" aria-label="Динамика по датам">
          {GRID.map((line) => {
            // Quarters of the maximum: a `maxY` of 1000 gives 0, 250, 500, 750 and 1000. The label
            // is rounded, but the line is drawn at the exact value.
            const value = (maxY * line) / 4;
            return (
              <g key={line}>
                <line className={styles.grid} x1={LEFT} x2={width - RIGHT} y1={yOf(value)} y2={yOf(value)} />
                <text x={LEFT - 8} y={yOf(value) + 4} textAnchor="end">
                  {formatWhole(Math.round(value))}
                </text>
              </g>
            );
          })}
          {series.map(({ key, name, color, values }) => (
            <g key={key} style={{ '--mark': color } as CSSProperties}>
              <polyline points={values.map((value, index) => `${xOf(index)},${yOf(value)}`).join(' ')} />
              {values.map((value, index) => (
                <circle key={dates[index]} cx={xOf(index)} cy={yOf(value)} r={2.5}>
                  <title>{`${name}: ${formatWhole(Math.round(value), '₽')}`}</title>
                </circle>
              ))}
            </g>
          ))}
          {dates.map(
            (date, index) =>
              (index % everyNth === 0 || index === dates.length - 1) && (
                <text key={date} x={xOf(index)} y={HEIGHT - 18} textAnchor="middle">
                  {dayAndMonth(date)}
                </text>
              ),
          )}
        </svg>
      </div>
    </div>
  );
}
