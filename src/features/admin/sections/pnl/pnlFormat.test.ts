/*
 * Checks rounding and missing amounts, with every kind of space made plain first so that the
 * expected texts can be typed.
 */
import { expect, test } from 'vitest';
import { formatRubPerKg, formatRubPnl } from './pnlFormat';

test('amounts are rounded away from zero, and a missing one is 0', () => {
  const texts = [formatRubPnl(1234.5), formatRubPnl(undefined), formatRubPnl(-0.2), formatRubPerKg(12.4)];
  expect(texts.map((text) => text.replace(/\s/g, ' '))).toEqual(['1 235 ₽', '0 ₽', '0 ₽', '12 ₽/кг']);
});
