/*
 * Checks the phone field as a whole: formatting, typing, deleting, and where the cursor lands.
 * Edits go through `editRuPhone`, mostly with the text before and after the keystroke, as a field
 * would report them.
 */
import { expect, test } from 'vitest';
import { editRuPhone, formatRuPhoneInput, isFullPhone } from './phone';

// A leading 8 becomes 7, other first digits get a 7 put before them, and a twelfth digit is cut
// off. Ten digits that begin with 7 lack one at the end.
test.each([
  ['', ''],
  ['нет', ''],
  ['9', '+7 (9'],
  ['8', '+7'],
  ['8999', '+7 (999)'],
  ['89991234567', '+7 (999) 123-45-67'],
  ['9991234567', '+7 (999) 123-45-67'],
  ['+7 (999) 123-45-678', '+7 (999) 123-45-67'],
  ['7991234567', '+7 (991) 234-56-7'],
  ['+375 29 123-45-67', '+375 29 123-45-67'],
])('"%s" is shown as "%s"', (typed, shown) => {
  expect(formatRuPhoneInput(typed)).toBe(shown);
});

test('a number of another country is left alone while it is typed, and counts as a whole one', () => {
  const type = (typed: string) =>
    [...typed].reduce((text, letter) => editRuPhone(text, text + letter, text.length + 1).text, '');
  expect(type('+375 29 123-45-67')).toBe('+375 29 123-45-67');
  expect(type('+79991234567')).toBe('+7 (999) 123-45-67');
  // "+8" still counts as foreign and stays; the 9 after it turns the number into a Russian one.
  expect(type('+89991234567')).toBe('+7 (999) 123-45-67');
  const numbers = [
    '+375 29 123-45-67',
    '+48 22 123 45 67',
    '+7 (999) 123-45-67',
    '+375 29 123',
    '+7 (999) 123',
    '+',
    '',
  ];
  expect(numbers.map(isFullPhone)).toEqual([true, true, true, false, false, false, false]);
});

/** The cursor is the bar. */
function edit(before: string, typed: string, forward = false) {
  const caret = typed.indexOf('|');
  const result = editRuPhone(before, typed.replace('|', ''), caret, forward);
  return `${result.text.slice(0, result.caret)}|${result.text.slice(result.caret)}`;
}

test('Backspace at the end empties the field, digit by digit', () => {
  let text = '+7 (999) 123-45-67';
  const seen: string[] = [];
  // The limit ends the loop should an edit ever get stuck on a separator.
  while (text && seen.length < 20) {
    text = editRuPhone(text, text.slice(0, -1), text.length - 1).text;
    seen.push(text);
  }
  expect(seen).toEqual([
    '+7 (999) 123-45-6',
    '+7 (999) 123-45',
    '+7 (999) 123-4',
    '+7 (999) 123',
    '+7 (999) 12',
    '+7 (999) 1',
    '+7 (999)',
    '+7 (99',
    '+7 (9',
    '+7',
    '',
  ]);
});

// In the first case the digits are unchanged and seven stand before the cursor, so the seventh, 3,
// goes and the cursor moves behind the sixth. Delete removes the eighth, 4, and leaves the cursor
// where it was.
test.each([
  [
    'a separator takes the digit before it along',
    '+7 (999) 123-45-67',
    '+7 (999) 123|45-67',
    false,
    '+7 (999) 12|4-56-7',
  ],
  ['with Delete it is the digit behind it', '+7 (999) 123-45-67', '+7 (999) 123|45-67', true, '+7 (999) 123|-56-7'],
  ['a digit typed in the middle keeps the cursor', '+7 (999) 13', '+7 (999) 12|3', false, '+7 (999) 12|3'],
  ['the first digit gets the country code', '', '9|', false, '+7 (9|'],
  ['a pasted number is no deletion', '+7 (999) 123-45-67', '79991234567|', false, '+7 (999) 123-45-67|'],
])('%s', (_case, before, typed, forward, after) => {
  expect(edit(before, typed, forward)).toBe(after);
});
