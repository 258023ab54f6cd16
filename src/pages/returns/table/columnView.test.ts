/*
 * Checks the functions behind a sheet's columns on small plain rows, without drawing a table:
 * filter values, filtering, the turn of the sort and cell colours.
 */
import { expect, test } from 'vitest';
import { ITOG_COLUMNS, STOP_SHEET_COLUMNS } from '@/lib/returns/columns';
import { applyColumnFilters, columnFilterValues, nextSortState, sheetCellFill } from './columnView';

const COST = { key: 'cost', label: 'Стоимость' };

test('a filter lists every value once and lets only chosen ones through, never the line of totals', () => {
  const rows = [
    { _isSummary: true, cost: 'Сумма 12' },
    { cost: 'б10' },
    { cost: ' б9 ' },
    { cost: '' },
    { cost: null },
    { cost: true },
    { cost: 'б9' },
  ];
  // Spaces are trimmed, so both б9 cells are one entry, as are the empty text and null. Runs of
  // digits compare as numbers, which puts 9 before 10.
  expect(columnFilterValues(rows, COST, 'itog')).toEqual(['(Пусто)', 'б9', 'б10', 'TRUE']);
  const passing = (chosen: string[]) => applyColumnFilters(rows, [COST], new Map([['cost', new Set(chosen)]]), 'itog');
  expect(passing(['б9', '(Пусто)'])).toEqual([rows[2], rows[3], rows[4], rows[6]]);
  // An empty set lets nothing through, unlike a column without an entry.
  expect(passing([])).toEqual([]);
  // The row without a mode is listed as an exact match.
  const [, matchMode] = STOP_SHEET_COLUMNS;
  expect(matchMode && columnFilterValues([{}, { matchMode: 'partial' }], matchMode, 'stop')).toEqual([
    'Точное совпадение',
    'Частичное совпадение',
  ]);
});

test('a second press turns the order, another column starts anew', () => {
  const first = nextSortState(null, 'ul');
  const second = nextSortState(first, 'ul');
  expect([first.dir, second.dir, nextSortState(second, 'ul').dir, nextSortState(second, 'line').dir]).toEqual([
    'asc',
    'desc',
    'asc',
    'asc',
  ]);
});

test('a mark covers the colours of the flags, and the flags themselves stay plain', () => {
  const fills = (row: object) =>
    new Set(ITOG_COLUMNS.map((column) => sheetCellFill({ id: 'itog' }, { ...row }, column)));
  const latin = { ulData: 'cable', englishOnly: true };
  // Flag columns return undefined before any flag colour is worked out.
  expect(fills(latin)).toEqual(new Set(['#FFF1CC', undefined]));
  // One single colour shows that the mark reaches the flag columns too.
  expect(fills({ ...latin, markColor: '#D0E8FF' })).toEqual(new Set(['#D0E8FF']));
});
