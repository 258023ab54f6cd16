/*
 * Checks the texts made of amounts, company names and plain numbers, above all the inputs that
 * hold no value and the rounding of halves.
 */
import { expect, test } from 'vitest';
import { formatRub } from './money';
import { lowerFirst, stripCompanyForm } from './names';
import { fixedRu, ruNumber } from './numbers';

test.each([
  ['12,5', '12,50 ₽', '13 ₽'],
  ['1 234,50', '1 234,50 ₽', '1 235 ₽'],
  [1000000, '1 000 000,00 ₽', '1 000 000 ₽'],
  ['по договору', 'по договору', 'по договору'],
  ['  ', '-', '-'],
  [null, '-', '-'],
  [0, '0,00 ₽', '0 ₽'],
])('%j is %j, in whole roubles %j', (amount, exact, whole) => {
  // The Russian number format separates with no-break spaces; the expected texts use plain ones.
  const plainBlanks = (text: string) => text.replace(/\s/g, ' ');
  expect(plainBlanks(formatRub(amount))).toBe(exact);
  expect(plainBlanks(formatRub(amount, true))).toBe(whole);
});

// In the second name "ООО" takes the first opening quote along, and the remaining pair matches, so
// its closing quote stays. Letters inside a word are no company form, and a name that would end up
// empty is kept.
test.each([
  ['ООО «Янтарный берег»', 'Янтарный берег'],
  ['ООО «ТД «Янтарь»', 'ТД «Янтарь»'],
  ['Ромашка ООО', 'Ромашка'],
  ['Петров П. П. (ИП)', 'Петров П. П.'],
  ['ип Иванов', 'Иванов'],
  ['Типография «Зооопт»', 'Типография «Зооопт»'],
  ['ООО', 'ООО'],
  [undefined, ''],
])('%j is listed as %j', (name, bare) => {
  expect(stripCompanyForm(name)).toBe(bare);
});

test('the first letter is lowered, nothing is a hyphen', () => {
  expect(['Ёлка Север', ' ', '-'].map(lowerFirst)).toEqual(['ёлка Север', '-', '-']);
});

test.each([
  [1234.5, '1 234,5', '1 234,50'],
  // Halves go away from zero, also where the binary fraction lies below the half.
  [1.005, '1,01', '1,01'],
  [-2.345, '-2,35', '-2,35'],
  [-0.001, '0', '0,00'],
])('%d has at most two decimals as %j and exactly two as %j', (value, atMost, exactly) => {
  expect([ruNumber(value, 2), fixedRu(value, 2)].map((text) => text.replace(/\s/g, ' '))).toEqual([atMost, exactly]);
});
