/*
 * Pins down the small rules that the returns tables rest on: flags and fills of a description,
 * STOP verdicts, sort order, row ids and the matching of packing list numbers. The tests share no
 * state and call the rules directly with literal values.
 */
import { expect, test } from 'vitest';
import { itogRowFill, ulDataFill } from './colours';
import { assignItogRowIds } from './rowKeys';
import { compareSheetValues, sortSheetRows } from './sheetSorting';
import { stopWordVerdict } from './stopWords';
import { itogRowFlags, itogTextFlags } from './textFlags';
import { bareUlNumber, ulSheetNeedsRows } from './ulNumbers';

// Columns: description, flags that are set, fill of the row, fill of the description cell. Where
// two flags meet, au585 beats englishOnly for the row, and pinkList beats englishOnly for the
// cell. One Latin word among Cyrillic ones, as in "лампа LED", does not make a text englishOnly.
test.each([
  ['Ring AU 585', ['englishOnly', 'au585'], '#D9EAD2', '#FFF1CC'],
  ['кольцо au585', ['au585'], '#D9EAD2', undefined],
  ['цепь Ag  925', ['au585'], '#D9EAD2', undefined],
  [' 12345 ', ['digitsOnly'], undefined, '#D9EAD2'],
  ['Картридж', ['pinkList'], undefined, '#F6DCE6'],
  ['Phone case', ['englishOnly', 'pinkList'], '#FFF1CC', '#F6DCE6'],
  ['Товары\nдля интернет-магазина', ['pinkList'], undefined, '#F6DCE6'],
  ['лампа LED', [], undefined, undefined],
  ['', [], undefined, undefined],
])('flags and fills of "%s"', (text, expected, rowFill, descriptionFill) => {
  const flags = itogTextFlags(text);
  // Object.entries follows the order in which the flags were set on the object, so the expected
  // lists must name them in that order.
  const set = Object.entries(flags).filter(([, isSet]) => isSet);
  expect(set.map(([key]) => key)).toEqual(expected);
  expect(itogRowFill(flags)).toBe(rowFill);
  expect(ulDataFill(flags)).toBe(descriptionFill);
});

test('a row without flags of its own has those of its description', () => {
  // Undefined and null count as no flag, so "cable" decides; a stored false is a value of its own
  // and stays.
  const flagsOf = (englishOnly?: unknown) => itogRowFlags({ ulData: 'cable', englishOnly }).englishOnly;
  expect([flagsOf(), flagsOf(null), flagsOf(false)]).toEqual([true, true, false]);
});

test('the first matching entry gives the verdict', () => {
  // The blank word matches nothing, not even a blank text. "Лампа " is trimmed and meets the exact
  // entry; "лампа" fails it on letter case and falls through to the partial one, which ignores
  // case. That entry's empty result turns into STOP.
  const entries = [
    { word: ' ', matchMode: 'partial', result: 'пусто' },
    { word: 'Лампа', matchMode: 'exact', result: 'проверить' },
    { word: 'ЛАМПА', matchMode: ' Partial ', result: '' },
  ];
  const verdicts = ['Лампа ', 'лампа', 'Настольная лампа', 'кабель', ' '].map((text) => stopWordVerdict(text, entries));
  expect(verdicts).toEqual(['проверить', 'STOP', 'STOP', 'OK', 'OK']);
  // Without entries the built-in words count, letter case included.
  expect(['Документы', 'документы', 'стеклянная бутылка'].map((text) => stopWordVerdict(text, []))).toEqual([
    'STOP',
    'OK',
    'OK',
  ]);
});

test('values of a sheet sort as numbers, then as texts, empty ones last', () => {
  // "1 500,50" is read as 1500.5 and so follows 1400. "ул 9" precedes "УЛ 10" because numbers
  // inside texts count as numbers. The empty text and null tie, and the stable sort leaves them in
  // their input order.
  const values = ['', 'УЛ 10', '1 500,50', '10', 'ул 9', 1400, 9, '1,5', null, true];
  const sorted = [true, '1,5', 9, '10', 1400, '1 500,50', 'ул 9', 'УЛ 10', '', null];
  expect(values.toSorted(compareSheetValues)).toEqual(sorted);
  // Too long for a number: the last digit counts all the same.
  expect(compareSheetValues('12345678901234567892', '12345678901234567891')).toBeGreaterThan(0);

  const rows = [
    { ul: '2', line: '1' },
    { ul: '', line: '5' },
    { ul: '10', line: '1' },
    { ul: '2', line: '12' },
  ];
  const sortedRows = sortSheetRows(rows, [
    { key: 'ul', dir: 'desc' },
    { key: 'line', dir: 'asc' },
  ]);
  // Descending order turns the place of empty values round as well: the row without ul comes
  // first.
  expect(sortedRows.map(({ ul, line }) => `${ul}/${line}`)).toEqual(['/5', '10/1', '2/1', '2/12']);
});

test('itog rows get unique ids, and keep those they have', () => {
  const rows = [
    { _rowId: 'itog-3-AB1', num: 3, parcel: 'AB1', ul: '501', line: '7' },
    { _rowId: 'own', parcel: 'AB1', ul: '501', line: '7' },
    { parcel: 'AB1', ul: '501', line: '7' },
    { _rowId: 'own', parcel: 'B' },
    { _rowId: 'itog:5017AB1#2', control: '5017AB1' },
    {},
  ];
  // The first row trades its legacy id for one made from its control number. The fourth finds
  // "own" taken and falls back on its own key, "itog:B". The fifth finds "#2" taken by the third
  // and, being the fourth row with that control number, moves on to "#3".
  const withIds = assignItogRowIds(rows);
  expect(withIds.map((row) => row._rowId)).toEqual([
    'itog:5017AB1',
    'own',
    'itog:5017AB1#2',
    'itog:B',
    'itog:5017AB1#3',
    'itog:idx:5',
  ]);
  // The comparison is by identity: a second pass must hand back the same row objects, not equal
  // copies.
  expect(assignItogRowIds(withIds).every((row, index) => row === withIds[index])).toBe(true);
});

test('itog finds a packing list by the number of its file, whatever number it was given', () => {
  expect(['0071', '71', '000', ''].map(bareUlNumber)).toEqual(['71', '71', '0', '']);
  // The number in the id and the one in the name differ on purpose; only the id's may match.
  const list = { id: 'ul-0071', name: '72', columns: [], rows: [] };
  const isNeeded = (number: string, changes = {}) => ulSheetNeedsRows({ ...list, ...changes }, new Set([number]));
  expect(['0071', '71', '72'].map((number) => isNeeded(number))).toEqual([true, true, false]);
  expect(isNeeded('71', { rows: [{ parcel: 'A' }] })).toBe(false);
  // Emptied by the user.
  expect(isNeeded('71', { ulLocallyEdited: true })).toBe(false);
});
