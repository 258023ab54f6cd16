/*
 * Checks that a place gets its box whichever way it is turned, and none when a side is 0 or too
 * long.
 */
import { expect, test } from 'vitest';
import { BOX_PRESETS } from '@/lib/calculator/boxes';
import { boxFor } from './orderedBox';

test.each([
  [[80, 60, 60], 'XL'],
  [[60, 80, 60], 'XL'],
  [[80, 50, 50], 'L'],
  [[17, 20, 15], 'XS'],
  [[100, 10, 10], undefined],
  [[0, 60, 60], undefined],
])('a place of %s cm goes into the box %s', ([lengthCm = 0, widthCm = 0, heightCm = 0], size) => {
  expect(boxFor({ lengthCm, widthCm, heightCm })).toBe(size);
});

// `boxFor` takes the first preset that fits, so this fails if an earlier preset could hold a later
// one.
test('each usual size goes into the box of its name', () => {
  expect(BOX_PRESETS.map(boxFor)).toEqual(BOX_PRESETS.map(({ label }) => label));
});
