import { expect, test } from 'vitest';
import { column, packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import { dropKgdDuplicates, findParcelInUlSheets, rebuildItogFromKgd } from './editKgd';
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

test('deleting rows by a control number takes the repeats along and renews everything else', () => {
  const { workbook: changed, removed } = deleteItogRows(workbook, [' itog:51A ']);
  expect(removed).toBe(2);
  expect(column(changed, 'itog', 'parcel')).toEqual(['C', 'B']);
  expect(column(changed, 'itog', 'num')).toEqual([1, 2]);
  expect(column(changed, 'fix', 'parcel')).toEqual(['B', 'C']);
  expect(column(changed, 'ul-5', 'inItog')).toEqual([0, 1, 1]);

  expect(column(deleteItogRows(workbook, ['itog:51A#1']).workbook, 'itog', 'parcel')).toEqual(['C', 'A', 'B']);
  expect(deleteItogRows(workbook, ['unknown', ' '])).toEqual({ workbook, removed: 0 });
});

test('colour marks show in itog and FIX, and go again', () => {
  const marked = markItogRows(workbook, ['itog:52B'], '#FFF1CC');
  expect(column(marked, 'itog', 'markColor')).toEqual([undefined, undefined, undefined, '#FFF1CC']);
  expect(column(marked, 'fix', 'markColor')).toEqual([undefined, undefined, '#FFF1CC', undefined]);
  expect(markItogRows(marked, ['itog:52B'], null)).toEqual(workbook);

  const list = findSheet(workbook, 'ul-5');
  if (!list) throw new Error('no packing list');
  expect(markSheetRows(list, ['5-1'], '#FFF1CC').ulLocallyEdited).toBe(true);
  // Nothing was marked: the file still counts.
  expect(markSheetRows(list, ['5-9'], '#FFF1CC')).toBe(list);
});

test('STOP words change the verdicts, and STOP rows go together', () => {
  expect(addStopWordToSheet(workbook, ' пакет ').added).toBe(false);
  const { workbook: added } = addStopWordToSheet(workbook, ' LAMP ', ' ');
  const entry = dataRows(added, 'stop').at(-1);
  expect(entry).toMatchObject({ word: 'LAMP', result: 'STOP', matchMode: 'exact' });
  expect(column(added, 'itog', 'stop')).toEqual(['OK', 'OK', 'OK', 'STOP']);

  const partial = setStopRowMatchMode(added, String(entry?._rowId), 'partial');
  expect(column(partial, 'fix', 'stop')).toEqual(['OK', 'OK', 'STOP', 'STOP']);
  expect(countItogStopRows(partial)).toBe(2);
  const { workbook: cleared, removed } = removeItogStopRows(partial);
  expect(removed).toBe(2);
  expect(column(cleared, 'fix', 'parcel')).toEqual(['A', 'A']);

  // A verdict of yesterday does not delete a row that is fine today.
  const withoutBottle = deleteStopRow(partial, ['stop-4', String(entry?._rowId)]);
  const stale = withRows(withoutBottle, 'itog', dataRows(partial, 'itog'));
  expect(countItogStopRows(stale)).toBe(2);
  expect(removeItogStopRows(stale).removed).toBe(0);
});

test('only entries from the server have a global id', () => {
  const ids = ['stop-global-12', ' stop-global-12 ', 'stop-global-0', 'stop-global-1a', 'stop-12'];
  expect(ids.map(globalStopWordId)).toEqual([12, 12, null, null, null]);
});

test('KGD! keeps every parcel once, and rows without one', () => {
  const rows = ['A', 'B', ' A ', ''].map((parcel) => ({ parcel }));
  const changed = dropKgdDuplicates(withRows(workbook, 'kgd', rows));
  expect(column(changed, 'kgd', 'parcel')).toEqual(['A', 'B', '']);
  expect(column(changed, 'kgd', 'num')).toEqual([1, 2, 3]);
  expect(column(changed, 'kgd', 'dupCount')).toEqual([1, 1, 0]);
});

test('itog is made anew from KGD!, with what only the old rows know', () => {
  const translated = dataRows(workbook, 'itog').map((row) => ({ ...row, translate: `${row.parcel} по-русски` }));
  const old = [
    ...translated,
    { parcel: 'gone', ulData: 'зонт', translate: 'зонтик', weight: 3, seal: 'S8', markColor: '#D0E8FF' },
  ];
  const kgd = ['B', 'gone', 'A', '', 'new'].map((parcel) => ({ parcel, ul: '4', line: '8' }));
  const changed = rebuildItogFromKgd(withRows(withRows(workbook, 'itog', old), 'kgd', kgd));

  expect(column(changed, 'kgd', 'ul')).toEqual(['5', '', '5', '4', '']);
  expect(column(changed, 'itog', 'control')).toEqual(['52B', 'gone', '51A', 'new']);
  expect(column(changed, 'itog', 'ulData')).toEqual(['стеклянная бутылка', 'зонт', 'кабель', '']);
  expect(column(changed, 'itog', 'translate')).toEqual(['B по-русски', 'зонтик', 'A по-русски', '']);
  expect(column(changed, 'itog', 'weight')).toEqual([1, 3, 1, '']);
  expect(column(changed, 'itog', 'markColor')).toEqual([undefined, '#D0E8FF', undefined, undefined]);
  // The last seal of a parcel counts here.
  expect(column(changed, 'itog', 'seal')).toEqual(['S4', 'S8', 'S3', '']);
  expect(column(changed, 'fix', 'parcel')).toEqual(['A', 'B', 'gone', 'new']);
});

test('a parcel is looked for in its own packing list first', () => {
  const lists = [packingList('5', [{ parcel: 'A' }]), packingList('6', [{ parcel: 'X' }, { parcel: 'A' }])];
  const two = workbookOf({ ulPrio1: lists });
  expect(findParcelInUlSheets(two, 'A', '6')).toMatchObject({ ulNumber: '6', rowNum: '2' });
  expect(findParcelInUlSheets(two, 'A', '7')).toMatchObject({ ulNumber: '5', rowNum: '1' });
  expect(findParcelInUlSheets(two, 'B', '')).toBeNull();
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
  const filled = rebuildUlSheetFromFile(previous, packingList('005', [{ parcel: 'A' }]), new Set(['51A']));
  expect(filled).toMatchObject({ id: 'ul-5', name: '5/2', carrierId: 'c1', tdNumber: null, tdDate: '01.02.2026' });
  expect(filled.ulDeferred).toBeFalsy();
  expect(filled.rows[1]).toMatchObject({ mark: '5', inItog: 1 });
});
