import { expect, test } from 'vitest';
import { FIRST_WB_VIEW } from '../wbTabs';
import { wbLinesQuery, wbRowKey, wbRowMatchesSearch } from './lineRules';

test.each([
  ['12 34', true],
  ['12-34', true],
  ['2-34', false],
  ['ваза синяя', true],
  ['я', true],
  ['x', false],
  ['', true],
])('the search "%s" finds a line: %s', (search, found) => {
  expect(wbRowMatchesSearch({ boxNumber: '001234', description: 'Ваза синяя' }, search)).toBe(found);
});

test('a group without document and batch is asked for as such', () => {
  const group = { documentNumber: '  ', batchId: '12.7' };
  const filters = { ...FIRST_WB_VIEW.filters, q: ' ваза ' };
  expect(wbRowKey('returned', group)).toBe('["",12]');
  expect(wbLinesQuery('returned', group, filters)).toEqual({ view: 'detail', gDoc: '', gBatch: '12', q: 'ваза' });
  expect(wbLinesQuery('returned', {}, FIRST_WB_VIEW.filters)).toEqual({ view: 'detail', gDoc: '', gBatch: '' });
});

test('a claims file without a number of its own does not open', () => {
  expect([0, -1, 'x', '5'].map((revisionId) => wbRowKey('claims', { revisionId }))).toEqual([null, null, null, '5']);
});
