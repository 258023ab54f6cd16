/*
 * Pins down the calculator's pure rules with worked figures: box presets, volumes, the reading of
 * transport modes and options, and the tax contained in a price. Nothing is shared between the
 * tests, and no server or clock is involved.
 */
import { expect, test } from 'vitest';
import { boxPreset, placeFromBoxPreset, volumeM3FromDims } from './boxes';
import { readCalcOptions } from './records';
import { parseTransportMode, transportModeLabel } from './transportModes';
import { formatVatIncludedLine, vatIncludedAmount } from './vat';

test('a preset replaces the measures and keeps the order of a box', () => {
  const plain = placeFromBoxPreset(boxPreset('M'));
  expect(plain).toEqual({ weightKg: 10, volumeM3: 0.08, lengthCm: 40, widthCm: 40, heightCm: 50, boxRequired: false });
  const large = { weightKg: 25, volumeM3: 0.2, lengthCm: 50, widthCm: 50, heightCm: 80 };
  expect(placeFromBoxPreset(boxPreset('L'), plain)).toEqual({ ...large, boxRequired: false });
  // Only with `boxRequired` set does the box size follow the preset: M becomes L here, while the
  // plain place above gets no `boxSize` at all.
  const boxed = { ...plain, boxRequired: true, boxSize: 'M' } as const;
  expect(placeFromBoxPreset(boxPreset('L'), boxed)).toEqual({ ...large, boxRequired: true, boxSize: 'L' });
});

test('a volume needs all three dimensions', () => {
  expect(volumeM3FromDims(100, 100, 100)).toBe(1);
  expect(volumeM3FromDims(0, 100, 100)).toBe(0);
  // `NaN > 0` is false, so an unreadable dimension gives 0 instead of spreading into the sums.
  expect(volumeM3FromDims(100, Number.NaN, 100)).toBe(0);
});

test.each([
  [' АВИАПЕРЕВОЗКА ', 'air', 'АВИАПЕРЕВОЗКА'],
  ['auto', 'auto', 'Авто'],
  ['паром', 'ferry', 'паром'],
  ['поезд', 'ferry', 'поезд'],
  [null, 'ferry', '—'],
])('transport mode %j', (value, mode, label) => {
  expect(parseTransportMode(value)).toBe(mode);
  expect(transportModeLabel(value)).toBe(label);
});

test('what costs nothing is not offered; a way without any price still is', () => {
  // A price of 0 removes the option, but an absent price does not.
  const mainlineOptions = [{ mode: 'ferry', pricePerKg: 26 }, { mode: 'air', pricePerKg: 0 }, { mode: 'auto' }];
  expect(readCalcOptions({ mainlineOptions })?.mainlineOptions.map(({ mode }) => mode)).toEqual(['ferry', 'auto']);
});

test('prices contain the tax', () => {
  // The tax is taken out of the gross price: 1050 × 5 / 105 = 50. At 20 percent, 1.23 × 20 / 120 =
  // 0.205, which is rounded to 0.21.
  expect(vatIncludedAmount(1050)).toBe(50);
  expect(vatIncludedAmount(1.23, 20)).toBe(0.21);
  expect([0, -5, Number.NaN].map((gross) => vatIncludedAmount(gross))).toEqual([0, 0, 0]);
  expect(vatIncludedAmount(1050, -5)).toBe(0);
  // Number formatting may put no-break spaces between the digits, so all white space is made plain
  // before comparing.
  expect(formatVatIncludedLine(28_350).replace(/\s/g, ' ')).toBe('в том числе НДС 5% 1 350 ₽');
});
