/*
 * Checks moveStopBefore on up to four stops written as letters, covering moves both ways and
 * refused ones.
 */
import { expect, test } from 'vitest';
import type { PickupJobStatus } from '@/lib/pickup/records';
import { moveStopBefore } from './stopOrder';

const stops = (statuses: string) =>
  [...statuses].map((letter, place) => ({
    id: 'ABCD'.charAt(place),
    status: (letter === 'p' ? 'pending' : 'arrived') as PickupJobStatus,
  }));

// Moving A onto C takes A out first, leaving BCD, then inserts it at index 2: BCAD. A refusal is
// null, which `?.` turns into undefined.
test.each([
  ['pppp', 'A', 'C', 'BCAD'],
  ['pppp', 'D', 'B', 'ADBC'],
  ['papp', 'C', 'D', 'ABDC'],
  ['papp', 'A', 'C', undefined],
  ['appp', 'B', 'A', undefined],
  ['pppp', 'A', 'A', undefined],
  ['pppp', 'A', 'X', undefined],
])('of %s, %s moved onto %s gives %s', (statuses, moved, target, order) => {
  expect(moveStopBefore(stops(statuses), moved, target)?.join('')).toBe(order);
});
