/*
 * Pins down how dated steps become row states and how the count of done steps becomes a stretch of
 * road. The first test runs a table of step lists through buildTimelineRows; the second checks the
 * numbers of the route line.
 */
import { expect, test } from 'vitest';
import { routeLineUpTo, routeProgress } from './routeLine';
import { buildTimelineRows } from './timelineRows';

/**
 * One date serves for all reached steps, because the states depend on whether a date is there and
 * not on which day it is.
 */
const DAY = '2026-12-10';

test.each([
  [
    'on its way',
    [
      ['Измерена', DAY],
      ['Отправлена', DAY],
      ['Прибыла в KGD', ''],
    ],
    'completed current upcoming',
  ],
  [
    'delivered',
    [
      ['Отправлена', DAY],
      ['Доставлена', DAY],
    ],
    'completed completed',
  ],
  [
    'delivery without a date',
    [
      ['Отправлена', DAY],
      ['Доставлена', ''],
    ],
    'current upcoming',
  ],
  [
    'a gap',
    [
      ['Измерена', DAY],
      ['Консолидация', ''],
      ['Отправлена', DAY],
    ],
    'completed upcoming current',
  ],
  ['nothing yet', [['Измерена', '']], 'upcoming'],
])('steps of a shipment: %s', (_, steps, states) => {
  const rows = buildTimelineRows(steps.map(([label = '', date = '']) => ({ label, date })));
  expect(rows.map(({ status }) => status).join(' ')).toBe(states);
});

test('the road behind the shipment grows with its steps and never ends early or late', () => {
  // One step gives 0.18 + 1/9 * 0.8, about 0.27. Twelve would give 1.25 and are held at 0.98.
  expect([0, 1, 9, 12].map((count) => routeProgress(count).toFixed(2))).toEqual(['0.14', '0.27', '0.98', '0.98']);
  // Half the road ends at x = 83 - 66 * 0.5 = 50, and the whole of it at Kaliningrad.
  const ends = [0.5, 1].map((share) => routeLineUpTo(share).at(-1)?.map(Math.round));
  expect(ends).toEqual([
    [50, 54],
    [17, 61],
  ]);
});
