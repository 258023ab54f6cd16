/*
 * Checks how shipments are tiled, sorted, grouped and judged late, with small rows built by one
 * helper. The results are compared as lists, so their order counts as much as their figures.
 */
import { expect, test } from 'vitest';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { dispatchGroups, dispatchTiles, isDispatchRowLate, sortDispatchRows } from './dispatchRows';

/**
 * Ten units of paid weight per row make totals easy to count; fields in row override the defaults.
 */
const cargo = (number: string, row: Perevozka = {}): Perevozka => ({ Number: number, State: 'В пути', PW: 10, ...row });

test('a state of its own counts in the total only, announced cargo nowhere', () => {
  const tiles = dispatchTiles([
    cargo('1'),
    cargo('2', { State: 'Консолидация' }),
    cargo('3', { State: 'Получена информация' }),
    cargo('4', { State: 'Доставлена', DatePrih: '2026-03-01' }),
  ]);
  // Cargo 4 leads because it has a receipt date; the dateless 1 and 2 follow.
  expect(tiles.map(({ rows }) => rows.map((row) => row.Number).join(' '))).toEqual(['4 1 2', '4', '1', '', '']);
  expect(tiles[0]?.totals.paidWeight).toBe(30);
});

test('cargo numbers are sorted as numbers, then as texts', () => {
  const sorted = sortDispatchRows(
    ['Б-7', 'А-7', 'без номера', '12'].map((number) => cargo(number)),
    'number',
    'asc',
  );
  // "А-7" gets the key "7 А-7" and "12" gets "12 12", so 7 precedes 12. Without digits the key
  // starts with a space.
  expect(sorted.map((row) => row.Number)).toEqual(['без номера', 'А-7', 'Б-7', '12']);
});

test('one company is one group, whatever its legal form', () => {
  const rows = [cargo('1', { Customer: 'Альфа' }), cargo('2'), cargo('3', { Customer: 'ООО «Альфа»' })];
  expect(dispatchGroups(rows).map(({ customer, paidWeight }) => [customer, paidWeight])).toEqual([
    ['Альфа', 20],
    ['—', 10],
  ]);
});

test('customers stand in the order of the figure that the column shows', () => {
  const rows = Object.entries({ Альфа: [30], Бета: [25, 25], Вега: [28] }).flatMap(([Customer, sums]) =>
    sums.map((Sum) => cargo('1', { Customer, Sum })),
  );
  // Бета leads with 25 + 25 = 50, though neither of its rows exceeds 28.
  expect(dispatchGroups(rows, 'sum', 'desc').map(({ sum }) => sum)).toEqual([50, 30, 28]);
});

test.each([
  ['is on its way beyond its term', { DatePrih: '2026-03-01' }, true],
  ['has an empty date of delivery', { DatePrih: '2026-03-01', DateVr: '0001-01-01T00:00:00' }, true],
  ['is within its term', { DatePrih: '2026-03-12' }, false],
  ['has no receipt date', {}, false],
  ['is delivered, nobody knows when', { DatePrih: '2026-03-01', State: 'Доставлена' }, false],
  ['was delivered late', { DatePrih: '2026-03-01', DateVr: '2026-03-12', State: 'Доставлена' }, true],
])('a shipment that %s', (_, row, late) => {
  // Month 2 is March. Local noon stays on the 15th in UTC, where the day is cut, from UTC-11 to
  // UTC+12.
  expect(isDispatchRowLate(cargo('1', row), new Map(), new Date(2026, 2, 15, 12))).toBe(late);
});
