/*
 * Pins down the arithmetic of the charts and the wording of their figures. Small shipments made by
 * `cargo` go through the functions of `chartData`, and plain numbers through the formatters. Most
 * rows share one default day, so a test names a date only where days matter.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { dayTotals, halfPeriodTrend, periodToPeriod, stripDiagram, stripLines } from './chartData';
import { formatMetricDelta, formatMetricTotal } from './chartMetrics';

const cargo = (Sender: string, Sum: number, DatePrih = '2026-03-02T10:00:00'): Perevozka => ({ Sender, Sum, DatePrih });

test('parties are ranked by value and coloured by first appearance', () => {
  // The sums add up to 100, so each value is also its percentage. The blank sender ends up under
  // the dash, and stays behind "Альфа" at an equal 10 because sorting is stable.
  const rows = [cargo('Альфа', 10), cargo('ООО «Бета»', 60), cargo('Бета', 20), cargo(' ', 10)];
  const diagram = stripDiagram(rows, [cargo('ООО «Бета»', 80)], 'sender', 'money');
  expect(diagram.map(({ name, value, percent }) => [name, value, percent])).toEqual([
    ['Бета', 60, 60],
    ['Бета', 20, 20],
    ['Альфа', 10, 10],
    ['—', 10, 10],
  ]);
  // Second colour although first in rank: "Альфа" came earlier in the rows. 60 against 80 is −20,
  // a quarter less.
  expect(diagram[0]).toMatchObject({ color: 'var(--q-party-2)', dynamics: { percent: -25, delta: -20 } });
  // Two companies that differ in their legal form only have a line each.
  const lines = stripLines(rows, 'sender', diagram);
  expect(lines?.series.map(({ values }) => values)).toEqual([[60], [20], [10], [10]]);
  expect(lines?.dates).toEqual(['2026-03-02']);
});

test('every type of transport has its row, and no dynamics without a period to compare with', () => {
  const diagram = stripDiagram([cargo('А', 100)], [], 'type', 'money');
  expect(diagram.map(({ name, percent, dynamics }) => [name, percent, dynamics])).toEqual([
    ['Авто', 100, undefined],
    ['Паром', 0, undefined],
    ['Авиа', 0, undefined],
  ]);
});

test('days without receipts are no days', () => {
  // The later day is given first to prove the sorting, 1 and 2 fall on the same default day and
  // make 3, and the row without a date is left out.
  const days = dayTotals([cargo('А', 5, '2026-03-09'), cargo('А', 1), cargo('А', 2), cargo('А', 7, '')]);
  expect(days.map(({ dateKey, totals }) => [dateKey, totals.money])).toEqual([
    ['2026-03-02', 3],
    ['2026-03-09', 5],
  ]);
});

// Of an odd number of days the middle one counts for neither half: in the first case 0 + 30 stands
// against 10 + 10, hence "up". Three days are too few, however steep the rise.
test.each([
  [[10, 10, 0, 0, 30], 'up'],
  [[10, 10, 5, 5], 'down'],
  [[7, 7, 7, 7, 7], null],
  [[1, 2, 9], null],
])('of %j the second half is set against the first', (sums, trend) => {
  const days = dayTotals(sums.map((sum, index) => cargo('А', sum, `2026-03-0${index + 1}`)));
  expect(halfPeriodTrend(days, 'money')).toBe(trend);
});

test('a change that rounds to nothing keeps its direction', () => {
  // One in a thousand is 0.1%, which rounds to 0, yet the direction comes from the difference
  // itself.
  expect(periodToPeriod(1001, 1000)).toEqual({ direction: 'up', percent: 0, delta: 1 });
  expect(periodToPeriod(500, 0)).toEqual({ direction: 'up', percent: 100, delta: 500 });
  expect(periodToPeriod(0, 0)).toBeNull();
});

test('figures carry their unit, differences their sign', () => {
  // The formatters put a no-break space before the unit; it is made a plain one so that the
  // expected strings stay readable.
  const plain = (text: string) => text.replaceAll('\u00a0', ' ');
  expect(plain(formatMetricTotal('volume', 1234.5))).toBe('1234,50 м³');
  expect(plain(formatMetricTotal('weight', 1234.5))).toBe('1 235 кг');
  // −0.4 rounds to negative zero, which still passes `>= 0` and so gets a plus.
  expect([0, -0.4, 12].map((delta) => plain(formatMetricDelta('paidWeight', delta)))).toEqual([
    '+0 кг',
    '+0 кг',
    '+12 кг',
  ]);
  expect(plain(formatMetricDelta('money', 0))).toBe('0 ₽');
  expect(plain(formatMetricDelta('volume', -0.25))).toBe('−0,25 м³');
});
