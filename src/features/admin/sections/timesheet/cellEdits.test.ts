/*
 * Checks the rules that turn a tap, a choice, a typed text or a key into changes of a day, without
 * rendering anything. Days are built with withEdits and compared as the plain list of values that
 * would be saved, in order. The key tests cover when a key belongs to the cell, to the field in it
 * or to neither.
 */
import { expect, test } from 'vitest';
import { chooseCode, tapDay, typeHours, typeShiftCost } from './cellEdits';
import { readCellKey, readFieldKey } from './gridKeys';
import { BLANK_DAY, type DayChange, type TimesheetDay, withEdits } from './timesheetMonth';

/**
 * Goes through withEdits so that the text is read as in a real month: "7:30" becomes 7.5 hours.
 */
function dayOf(value: string): TimesheetDay {
  const month = withEdits(new Map(), [{ employeeId: 1, date: '2026-03-01', change: { kind: 'value', value } }]);
  return month.get(1)?.days.get('2026-03-01') ?? BLANK_DAY;
}

/** The saves that go out, in their order. */
const saved = (changes: readonly DayChange[]) =>
  changes.map((change) => (change.kind === 'value' ? change.value : change.kind === 'shiftCost' ? change.cost : null));

// Each row has the type, the value before and the writes. A null is a cleared shift cost, which
// has to go out before the new value.
test.each([
  ['hour', '', ['Я']],
  ['hour', '7:30', ['В']],
  ['hour', 'Б', ['Я']],
  ['shift', '', ['Я']],
  ['shift', 'Я', [null, '']],
  ['shift', 'ОТ', ['Я']],
  ['month', 'Я', ['']],
] as const)('a tap on the day of a %s employee, "%s", writes %j', (type, value, written) => {
  expect(saved(tapDay(type, dayOf(value)))).toEqual(written);
});

// "7:30" comes out as "7.5" because the hours are written as a number, not as the old text.
test.each([
  ['hour', '7:30', 'Я', ['7.5']],
  ['hour', 'В', 'Я', ['Я']],
  ['hour', '8', '', ['']],
  ['shift', 'Я', 'В', [null, 'В']],
  ['shift', '', 'Я', ['Я']],
  ['month', 'Я', 'ОТ', ['ОТ']],
  // Entered while the employee was still paid by the hour.
  ['month', '8', 'Я', ['Я']],
] as const)('of a %s employee\'s "%s" the choice "%s" makes %j', (type, value, code, written) => {
  expect(saved(chooseCode(type, dayOf(value), code))).toEqual(written);
});

test.each([
  ['hour', '7:30', null, ['7:30']],
  ['shift', 'Я', 4000.5, ['Я', 4000.5]],
  ['shift', 'Я', null, ['Я']],
] as const)('a second tap brings back a %s employee\'s "%s" that cost %s', (type, value, shiftCost, written) => {
  // The tap gets an empty day together with the one before it. Here the old text returns
  // unchanged, "7:30" and not "7.5", and a cost follows only if there was one.
  const before = { ...dayOf(value), shiftCost };
  expect(saved(tapDay(type, dayOf(''), before))).toEqual(written);
});

test('what is typed into a field', () => {
  // "7," counts as 7, so a number that is half typed is no error.
  const hours = ['', '7,', '7.5', '7:30', '24', '0'].map((text) => saved(typeHours(text))[0]);
  expect(hours).toEqual(['Я', '7', '7.5', '7.5', '24', '0']);
  // No time of a day.
  for (const text of ['75', '-3', '8 ч', '7:', '25:00']) expect(typeHours(text)).toEqual([]);
  // [null] clears the cost and returns to the rate, while [] writes nothing at all.
  const costs = ['', '1500,5', '-1', 'х'].map((text) => saved(typeShiftCost(text)));
  expect(costs).toEqual([[null], [1500.5], [], []]);
});

test('letters are codes, also in lower case; an "О" waits for its second letter', () => {
  const press = (key: string, afterO = false) =>
    readCellKey({ key, altKey: false, ctrlKey: false, metaKey: false }, afterO);
  const codes = ['Я', 'б', 'В', 'п', 'У', 'Delete'].map((key) => press(key));
  expect(codes).toEqual(['Я', 'Б', 'В', 'ПР', 'УВ', ''].map((code) => ({ action: 'choose', code })));
  // "т" alone begins no code; only after an "О" does it complete "ОТ".
  expect([press('о'), press('т'), press('г', true), press('т', true)]).toEqual([
    { action: 'wait' },
    null,
    { action: 'choose', code: 'ОГ' },
    { action: 'choose', code: 'ОТ' },
  ]);
  // With Ctrl held the key is a shortcut and must not write a code.
  expect(readCellKey({ key: 'В', altKey: false, ctrlKey: true, metaKey: false }, false)).toBeNull();
});

test('a field keeps the arrow keys until its caret has no further to go', () => {
  // "7,5" has three characters, so the caret is at its end at 3. A selection from 0 to 3 keeps the
  // arrow, too, although it starts at 0.
  const at = (selectionStart: number, selectionEnd = selectionStart) => ({
    value: '7,5',
    selectionStart,
    selectionEnd,
  });
  expect(readFieldKey('ArrowLeft', at(1))).toBeNull();
  expect(readFieldKey('ArrowLeft', at(0, 3))).toBeNull();
  expect(readFieldKey('ArrowLeft', at(0))).toEqual([0, -1]);
  expect(readFieldKey('ArrowRight', at(2))).toBeNull();
  expect(readFieldKey('ArrowRight', at(3))).toEqual([0, 1]);
  // The pairs are steps in rows and columns. Escape gives [0, 0]: out of the field, but on the
  // same cell.
  expect(['Enter', 'ArrowDown', 'ArrowUp', 'Escape', '8'].map((key) => readFieldKey(key, at(1)))).toEqual([
    [1, 0],
    [1, 0],
    [-1, 0],
    [0, 0],
    null,
  ]);
});
