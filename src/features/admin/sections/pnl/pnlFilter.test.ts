/*
 * Checks how typed months become the days of a query. The rows cover months in reverse order, one
 * month alone in a leap February, a word beside a real month, and no valid month, which gives
 * null.
 */
import { expect, test } from 'vitest';
import { defaultPnlFilter, pnlFilterToQuery } from './pnlFilter';

test.each([
  ['2025-03', '2025-01', { from: '2025-01-01', to: '2025-03-31' }],
  ['2024-02', '', { from: '2024-02-01', to: '2024-02-29' }],
  ['март', '2025-12', { from: '2025-12-01', to: '2025-12-31' }],
  ['', '2025-13', null],
])('from %j to %j', (dateFrom, dateTo, query) => {
  expect(pnlFilterToQuery({ ...defaultPnlFilter(), dateFrom, dateTo })).toEqual(query);
});

test('a direction and a transport are asked for only when one is chosen', () => {
  const filter = { ...defaultPnlFilter(), direction: 'MSK_TO_KGD', transportType: 'AIR' };
  expect(pnlFilterToQuery(filter)).toMatchObject({ direction: 'MSK_TO_KGD', transportType: 'AIR' });
});
