/*
 * Checks that groupSales merges, sorts and sums rows.
 */
import { expect, test } from 'vitest';
import { groupSales } from './salesGroups';

/**
 * Fixed figures keep the sums easy to check: two rows give 20 kg and a volume of 1.
 */
const row = (customer: string, direction: string, transportType: string, paidWeightKg: number) => ({
  customer,
  direction,
  transportType,
  count: 1,
  weightKg: 10,
  volume: 0.5,
  paidWeightKg,
  revenue: 0,
});

test('customers of one way and transport make one group, in the order of the codes', () => {
  const groups = groupSales([
    row('Б', 'MSK_TO_KGD', 'AUTO', 5),
    row('А', 'KGD_TO_MSK', 'FERRY', 7),
    row('А', 'MSK_TO_KGD', 'AUTO', 6),
    row('В', 'KGD_TO_MSK', 'AIR', 8),
  ]);
  expect(groups.map(({ key }) => key)).toEqual(['KGD_TO_MSK:AIR', 'KGD_TO_MSK:FERRY', 'MSK_TO_KGD:AUTO']);
  // The third group holds the two AUTO rows, 5 + 6 = 11 paid kilograms. Its customers keep the
  // order they came in, not that of the alphabet.
  const { rows, ...sums } = groups[2] ?? { rows: [] };
  expect(rows.map(({ customer }) => customer)).toEqual(['Б', 'А']);
  expect(sums).toMatchObject({ count: 2, weightKg: 20, volume: 1, paidWeightKg: 11, revenue: 0 });
});
