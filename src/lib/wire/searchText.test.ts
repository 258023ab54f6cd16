/*
 * Puts each pair through `searchPattern` and `comparableText`, which must agree; the dot in "а.б"
 * has to stand for itself, not for any character.
 */
import { expect, test } from 'vitest';
import { comparableText, searchPattern } from './searchText';

test.each([
  ['перекресток', 'ООО «Книжный Перекрёсток»', true],
  ['ПЕРЕКРЁСТОК', 'книжный перекресток', true],
  ['2 964,00', 'Сумма 2\u00a0964,00 ₽', true],
  ['а+б (1)', 'Фирма А+Б (1)', true],
  ['а.б', 'АВБ', false],
])('%s in %s: %s', (typed, text, isFound) => {
  expect(searchPattern(typed).test(text)).toBe(isFound);
  expect(comparableText(text).includes(comparableText(typed))).toBe(isFound);
});
