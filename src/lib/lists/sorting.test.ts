/*
 * Pins down the order that tables and filter options rely on: numbers by value, texts by Russian
 * rules, equal keys left in place.
 */
import { expect, test } from 'vitest';
import { distinctSorted, sortBy } from './sorting';

test.each([
  ['numbers by value', [10, 9, -1], {}, [-1, 9, 10]],
  [
    'texts the Russian way, whatever their case',
    ['ёж', 'Жук', 'Еда', 'еда', 'ABC'],
    {},
    ['еда', 'Еда', 'ёж', 'Жук', 'ABC'],
  ],
  ['runs of digits as texts', ['Авто 10', 'Авто 9'], {}, ['Авто 10', 'Авто 9']],
  ['runs of digits as numbers on request', ['Авто 10', 'Авто 9'], { numericRuns: true }, ['Авто 9', 'Авто 10']],
  ['a number beside a text as text', ['2', 10], {}, [10, '2']],
])('sorts %s', (_what, keys, options, sorted) => {
  expect(sortBy<string | number>(keys, (key) => key, 'asc', options)).toEqual(sorted);
  // The exact reverse can be expected only because no two keys of a case compare as equal.
  expect(sortBy<string | number>(keys, (key) => key, 'desc', options)).toEqual(sorted.toReversed());
});

test('rows of equal keys keep their order in both directions', () => {
  const rows = ['b1', 'a1', 'b2', 'a2'];
  expect(sortBy(rows, (row) => row.charAt(0))).toEqual(['a1', 'a2', 'b1', 'b2']);
  // The groups swap, but b1 stays before b2; reversing the ascending result would break that.
  expect(sortBy(rows, (row) => row.charAt(0), 'desc')).toEqual(['b1', 'b2', 'a1', 'a2']);
});

test('options come once, without blanks', () => {
  const names = ['Янтарь ', 'ёлка', 'Берег', 'Янтарь', ' ', null, undefined, 7];
  expect(distinctSorted(names)).toEqual(['7', 'Берег', 'ёлка', 'Янтарь']);
  // By character codes ё comes after Я, whereas Russian order puts it near Е.
  expect(distinctSorted(names, 'codes')).toEqual(['7', 'Берег', 'Янтарь', 'ёлка']);
});
