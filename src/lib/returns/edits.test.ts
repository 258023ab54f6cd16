/*
 * Checks the edits of a returns workbook: deleting and colouring rows, STOP words, rebuilding itog
 * from KGD!, and filling a packing list from its file. Most tests start from one shared workbook,
 * apply an edit and compare whole columns, often in a second sheet that has to follow. The edits
 * return new workbooks, so the shared one serves test after test.
 */
import { expect, test } from 'vitest';
import { column, packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import { dropKgdDuplicates, findParcelInUlSheets, parcelsAdded, rebuildItogFromKgd } from './editKgd';
import { deleteItogRows, markItogRows, markSheetRows } from './editRows';
import {
  addStopWordToSheet,
  countItogStopRows,
  deleteStopRow,
  globalStopWordId,
  removeItogStopRows,
  setStopRowMatchMode,
} from './editStopWords';
import { rebuildUlSheetFromFile } from './editUlSheets';
import { buildFixSheet } from './recompute';
import { dataRows, findSheet, withRows } from './sheets';
import type { ReturnsWorkbook } from './types';

function withFix(workbook: ReturnsWorkbook): ReturnsWorkbook {
  const itog = findSheet(workbook, 'itog');
  return itog ? { ...workbook, sheets: [...workbook.sheets, buildFixSheet(itog)] } : workbook;
}

const workbook = withFix(
  workbookOf({
    otpravka: shipment('C', 'A', 'A', 'B'),
    ulPrio1: [
      packingList('5', [{ parcel: 'A' }, { parcel: 'B', name: 'стеклянная бутылка' }, { parcel: 'C', name: 'lamp' }]),
    ],
  }),
);

test('a deleted row takes nothing along, not even another scan of its parcel, and everything else is renewed', () => {
  // The spaces around the id are trimmed before comparing.
  const { workbook: changed, removed } = deleteItogRows(workbook, [' itog:51A ']);
  expect(removed).toBe(1);
  expect(column(changed, 'itog', 'parcel')).toEqual(['C', 'A', 'B']);
  expect(column(changed, 'itog', 'num')).toEqual([1, 2, 3]);
  // Parcel A is still marked, because its second scan "itog:51A#1" is left.
  expect(column(changed, 'ul-5', 'inItog')).toEqual([1, 1, 1]);

  const { workbook: without } = deleteItogRows(changed, ['itog:51A#1']);
  expect(column(without, 'fix', 'parcel')).toEqual(['B', 'C']);
  expect(column(without, 'ul-5', 'inItog')).toEqual([0, 1, 1]);
  // A blank id is dropped, so it cannot match rows that have no id.
  expect(deleteItogRows(workbook, ['unknown', ' '])).toEqual({ workbook, removed: 0 });
});

test('colour marks show in itog and FIX, and go again', () => {
  const marked = markItogRows(workbook, ['itog:52B'], '#FFF1CC');
  expect(column(marked, 'itog', 'markColor')).toEqual([undefined, undefined, undefined, '#FFF1CC']);
  expect(column(marked, 'fix', 'markColor')).toEqual([undefined, undefined, '#FFF1CC', undefined]);
  // Without a colour the mark is taken off, which leads back to the workbook of the start.
  expect(markItogRows(marked, ['itog:52B'], null)).toEqual(workbook);

  const list = findSheet(workbook, 'ul-5');
  if (!list) throw new Error('no packing list');
  expect(markSheetRows(list, ['5-1'], '#FFF1CC').ulLocallyEdited).toBe(true);
  // Nothing was marked: the file still counts.
  expect(markSheetRows(list, ['5-9'], '#FFF1CC')).toBe(list);
});

test('STOP words change the verdicts, and STOP rows go together', () => {
  // Refused because the trimmed word is already on the STOP sheet.
  expect(addStopWordToSheet(workbook, ' пакет ').added).toBe(false);
  // A blank result falls back to "STOP".
  const { workbook: added } = addStopWordToSheet(workbook, ' LAMP ', ' ');
  const entry = dataRows(added, 'stop').at(-1);
  expect(entry).toMatchObject({ word: 'LAMP', result: 'STOP', matchMode: 'exact' });
  // The STOP here is the bottle, by an entry the sheet had before. An exact "LAMP" does not catch
  // "lamp" in the first row.
  expect(column(added, 'itog', 'stop')).toEqual(['OK', 'OK', 'OK', 'STOP']);

  // A partial match ignores the case, so now C is stopped, too. The id is read from the entry, as
  // it is made of the time and a random part.
  const partial = setStopRowMatchMode(added, String(entry?._rowId), 'partial');
  expect(column(partial, 'fix', 'stop')).toEqual(['OK', 'OK', 'STOP', 'STOP']);
  expect(countItogStopRows(partial)).toBe(2);
  const { workbook: cleared, removed } = removeItogStopRows(partial);
  expect(removed).toBe(2);
  expect(column(cleared, 'fix', 'parcel')).toEqual(['A', 'A']);

  // A verdict of yesterday does not delete a row that is fine today.
  const withoutBottle = deleteStopRow(partial, ['stop-4', String(entry?._rowId)]);
  // Puts the rows with their old STOP verdicts beside a STOP sheet that no longer has the two
  // entries.
  const stale = withRows(withoutBottle, 'itog', dataRows(partial, 'itog'));
  // Counting believes the verdict written in a row, while removing renews the verdicts first and
  // so finds nothing to delete.
  expect(countItogStopRows(stale)).toBe(2);
  expect(removeItogStopRows(stale).removed).toBe(0);
});

test('only entries from the server have a global id', () => {
  const ids = ['stop-global-12', ' stop-global-12 ', 'stop-global-0', 'stop-global-1a', 'stop-12'];
  // Zero fails the test for a positive id; "1a" and the missing "global" fail the pattern, which
  // gives NaN and then null.
  expect(ids.map(globalStopWordId)).toEqual([12, 12, null, null, null]);
});

test('KGD! keeps every parcel once, and rows without one', () => {
  // These rows have no list or line, so the parcel alone tells repeats, and " A " equals "A" once
  // trimmed.
  const rows = ['A', 'B', ' A ', ''].map((parcel) => ({ parcel }));
  const changed = dropKgdDuplicates(withRows(workbook, 'kgd', rows));
  expect(column(changed, 'kgd', 'parcel')).toEqual(['A', 'B', '']);
  expect(column(changed, 'kgd', 'num')).toEqual([1, 2, 3]);
  // Repeats are counted after the duplicates are gone, hence 1; a row without a parcel has 0.
  expect(column(changed, 'kgd', 'dupCount')).toEqual([1, 1, 0]);
});

test('itog is made anew from KGD!, with what only the old rows know', () => {
  const translated = dataRows(workbook, 'itog').map((row) => ({ ...row, translate: `${row.ulData} по-русски` }));
  const old = [
    ...translated,
    { parcel: 'gone', ulData: 'зонт', translate: 'зонтик', weight: 3, seal: 'S8', markColor: '#D0E8FF' },
  ];
  // The links to list 4 are wrong on purpose: no such list is loaded, so the search goes on to
  // list 5.
  const kgd = ['B', 'gone', 'A', '', 'new'].map((parcel) => ({ parcel, ul: '4', line: '8' }));
  const changed = rebuildItogFromKgd(withRows(withRows(workbook, 'itog', old), 'kgd', kgd));

  // "gone" and "new" lose their links, as no list has them. The row without a parcel is left alone
  // and keeps its 4.
  expect(column(changed, 'kgd', 'ul')).toEqual(['5', '', '5', '4', '']);
  // The row without a parcel makes no row of itog. With no list and line, the control number is
  // just the parcel.
  expect(column(changed, 'itog', 'control')).toEqual(['52B', 'gone', '51A', 'new']);
  expect(column(changed, 'itog', 'ulData')).toEqual(['стеклянная бутылка', 'зонт', 'кабель', '']);
  expect(column(changed, 'itog', 'translate')).toEqual([
    'стеклянная бутылка по-русски',
    'зонтик',
    'кабель по-русски',
    '',
  ]);
  // "gone" has no line in a list, so its weight 3 comes from the old row; "new" has neither source
  // and stays empty.
  expect(column(changed, 'itog', 'weight')).toEqual([1, 3, 1, '']);
  expect(column(changed, 'itog', 'markColor')).toEqual([undefined, '#D0E8FF', undefined, undefined]);
  // A was scanned twice but stands once in KGD!, so it takes the first of its seals, S2.
  expect(column(changed, 'itog', 'seal')).toEqual(['S4', 'S8', 'S2', '']);
  expect(column(changed, 'fix', 'parcel')).toEqual(['A', 'B', 'gone', 'new']);
});

test('a parcel with two goods keeps both, whatever is made of KGD!, and each has its own translation', () => {
  const goods = [
    { parcel: 'A', name: 'spoon', weight: 1 },
    { parcel: 'A', name: 'box', weight: 2 },
  ];
  const built = workbookOf({ otpravka: shipment('A', 'B', 'A', 'A'), ulPrio1: [packingList('5', goods)] });
  const names = new Map<unknown, string>([['spoon', 'ложка']]);
  const translated = dataRows(built, 'itog').map((row) => ({ ...row, translate: names.get(row.ulData) ?? '' }));
  const changed = rebuildItogFromKgd(dropKgdDuplicates(withRows(built, 'itog', translated)));
  for (const each of [built, changed]) {
    // Only three rows are compared: the built itog has four, the one without duplicates three. B
    // is in no list, hence the empty text.
    expect(column(each, 'itog', 'ulData').slice(0, 3)).toEqual(['spoon', '', 'box']);
    expect(column(each, 'itog', 'weight').slice(0, 3)).toEqual([1, '', 2]);
    expect(column(each, 'itog', 'seal').slice(0, 3)).toEqual(['S1', 'S2', 'S3']);
  }
  // The third scan of A finds both goods used and starts again with the first.
  expect(column(built, 'itog', 'ulData')[3]).toBe('spoon');
  // Translations go by the description, not the parcel, so "box" does not get the word for
  // "spoon".
  expect(column(changed, 'itog', 'translate')).toEqual(['ложка', '', '']);
  expect(column(rebuildItogFromKgd(built), 'itog', 'ulData')).toEqual(['spoon', '', 'box', 'spoon']);
});

test('parcels that would come back are counted by their rows', () => {
  const { workbook: shorter } = deleteItogRows(workbook, ['itog:51A', 'itog:52B']);
  // The shorter itog has C and one A, but KGD! still has C, A, A, B. The first A uses up the known
  // one, so the second A and B count as added.
  expect(parcelsAdded(shorter, rebuildItogFromKgd(shorter))).toEqual(['A', 'B']);
  expect(parcelsAdded(workbook, rebuildItogFromKgd(workbook))).toEqual([]);
});

test('a parcel is looked for in its own packing list first', () => {
  const lists = [packingList('5', [{ parcel: 'A' }]), packingList('6', [{ parcel: 'X' }, { parcel: 'A' }])];
  const two = workbookOf({ ulPrio1: lists });
  expect(findParcelInUlSheets(two, 'A', '6')).toMatchObject({ ulNumber: '6', rowNum: '2' });
  // List 7 is not loaded, so the first list with the parcel answers.
  expect(findParcelInUlSheets(two, 'A', '7')).toMatchObject({ ulNumber: '5', rowNum: '1' });
  expect(findParcelInUlSheets(two, 'B', '')).toBeNull();
});

test('a parcel whose leading zeros the server has dropped is still in itog', () => {
  const previous = { id: 'ul-5', name: '5', columns: [], rows: [], ulDeferred: true };
  const list = packingList('5', [{ parcel: '0000412' }, { parcel: '0000413' }]);
  const filled = { ...workbook, sheets: [rebuildUlSheetFromFile(previous, list, new Set(['51412', '520000413']))] };
  expect(column(filled, 'ul-5', 'parcel')).toEqual(['412', '0000413']);
  expect(column(filled, 'ul-5', 'inItog')).toEqual([1, 1]);
});

test('a packing list filled from its file keeps its name, carrier and date', () => {
  const previous = {
    id: 'ul-5',
    name: '5/2',
    columns: [],
    rows: [],
    ulDeferred: true,
    carrierId: 'c1',
    tdDate: '01.02.2026',
  };
  // The file calls itself "005", but the number comes from the id of the sheet it fills. Otherwise
  // the key "51A" would not match.
  const filled = rebuildUlSheetFromFile(previous, packingList('005', [{ parcel: 'A' }]), new Set(['51A']));
  expect(filled).toMatchObject({ id: 'ul-5', name: '5/2', carrierId: 'c1', tdNumber: null, tdDate: '01.02.2026' });
  expect(filled.ulDeferred).toBeFalsy();
  expect(filled.rows[1]).toMatchObject({ mark: '5', inItog: 1 });
});
