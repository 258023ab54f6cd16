/*
 * Pins down how a line is searched, how a row gets its key and what is asked of the back end for a
 * returned group.
 */
import { expect, test } from 'vitest';
import { FIRST_WB_VIEW } from '../wbTabs';
import { wbLinesQuery, wbRowKey, wbRowMatchesSearch } from './lineRules';

// '12 34' matches once blanks are dropped, '12-34' by its digits 1234. '2-34' leaves only three
// digits, one short of the least, though 234 does occur in the box number.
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
  // A blank document counts as none, and the batch is cut to 12.
  const group = { documentNumber: '  ', batchId: '12.7' };
  const filters = { ...FIRST_WB_VIEW.filters, q: ' ваза ' };
  expect(wbRowKey('returned', group)).toBe('["",12]');
  expect(wbLinesQuery('returned', group, filters)).toEqual({ view: 'detail', gDoc: '', gBatch: '12', q: 'ваза' });
  expect(wbLinesQuery('returned', {}, FIRST_WB_VIEW.filters)).toEqual({ view: 'detail', gDoc: '', gBatch: '' });
});

test('what only begins like a number names neither a batch nor a claims file', () => {
  expect(wbRowKey('returned', { documentNumber: '7', batchId: '12-А' })).toBe('["7",null]');
  // Zero, negatives and text that is not wholly a number give null, so such rows cannot be opened.
  const keys = [0, -1, 'x', '5-А', '5'].map((revisionId) => wbRowKey('claims', { revisionId }));
  expect(keys).toEqual([null, null, null, null, '5']);
});
