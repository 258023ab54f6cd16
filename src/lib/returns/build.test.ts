/*
 * Builds workbooks from small shipment and packing lists and pins which line each returned parcel
 * gets, and the control numbers, seals, row ids and summaries that follow. The later cases pass a
 * built workbook on to the recompute functions, where the rows now in its sheets decide.
 */
import { expect, test } from 'vitest';
import { column, packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import { buildFixSheet, recomputeItogAndFix, recomputeItogSheet } from './recompute';
import { findSheet, withRows } from './sheets';

// The second list 9 replaces the first, so its sheet shows Y alone, yet B is still found in the
// replaced one. Z is lost with its list, as the list 10 with priority goes before it.
test('a parcel comes from the lists with priority, and also from a list that another one replaces', () => {
  const workbook = workbookOf({
    otpravka: shipment('A', 'B', 'C'),
    ulPrio1: [packingList('10', [{ parcel: 'X' }, { parcel: 'A', name: 'лампа' }])],
    ulPrio2: [
      packingList('9', [{ parcel: 'A' }, { parcel: 'B' }]),
      packingList('9', [{ parcel: 'Y' }]),
      packingList('10', [{ parcel: 'Z' }]),
    ],
  });

  expect(workbook.sheets.map(({ id }) => id)).toEqual(['itog', 'kgd', 'plomby', 'stop', 'ul-9', 'ul-10']);
  expect(column(workbook, 'ul-9', 'parcel')).toEqual(['Y']);
  expect(column(workbook, 'ul-10', 'parcel')).toEqual(['X', 'A']);
  expect(column(workbook, 'ul-10', 'inItog')).toEqual([0, 1]);
  expect(column(workbook, 'itog', 'ul')).toEqual(['10', '9', '']);
  expect(column(workbook, 'itog', 'ulData')).toEqual(['лампа', 'кабель', '']);
  expect(column(workbook, 'itog', 'control')).toEqual(['102A', '92B', 'C']);
  expect(column(workbook, 'itog', 'stop')).toEqual(['OK', 'OK', 'OK']);
  expect(column(workbook, 'itog', 'seal')).toEqual(['S1', 'S2', 'S3']);
  expect([...workbook.itogControlKeys]).toEqual(['102A', '92B', 'C']);
});

test('a parcel of a corrected list and of the old one beside it is taken from the one that has a sheet', () => {
  const workbook = workbookOf({
    otpravka: shipment('A', 'B'),
    ulPrio1: [
      packingList('5', [{ parcel: 'A', weight: 1 }, { parcel: 'B' }]),
      packingList('5', [{ parcel: 'C' }, { parcel: 'A', weight: 7 }, { parcel: 'A', weight: 8 }]),
    ],
  });
  expect(column(workbook, 'itog', 'weight')).toEqual([7, 1]);
  expect(column(workbook, 'itog', 'line')).toEqual(['2', '2']);
  expect(column(workbook, 'ul-5', 'inItog')).toEqual([0, 1, 0]);
});

test('a parcel that a corrected list has moved to another one is taken from there', () => {
  const workbook = workbookOf({
    otpravka: shipment('A', 'B'),
    ulPrio1: [
      packingList('5', [{ parcel: 'A', weight: 1 }, { parcel: 'B' }]),
      packingList('5', [{ parcel: 'B' }]),
      packingList('6', [{ parcel: 'A', weight: 7 }]),
    ],
    ulPrio2: [packingList('4', [{ parcel: 'A', weight: 9 }])],
  });
  expect(column(workbook, 'itog', 'control')).toEqual(['61A', '51B']);
  expect(column(workbook, 'itog', 'weight')).toEqual([7, 1]);
  expect(column(workbook, 'ul-6', 'inItog')).toEqual([1]);
});

test('repeats of a parcel share their control number and have ids of their own', () => {
  const workbook = workbookOf({
    otpravka: shipment('A', 'A', 'B', 'A'),
    ulPrio1: [packingList('5', [{ parcel: 'A' }])],
  });
  expect(column(workbook, 'itog', 'control')).toEqual(['51A', '51A', 'B', '51A']);
  expect(column(workbook, 'itog', '_rowId')).toEqual(['itog:51A', 'itog:51A#1', 'itog:B', 'itog:51A#2']);
  // A has one line, so each repeat takes that line and its first seal again; S2 and S4 do not
  // show.
  expect(column(workbook, 'itog', 'seal')).toEqual(['S1', 'S1', 'S3', 'S1']);
  expect(column(workbook, 'kgd', 'dupCount')).toEqual([3, 3, 1, 3]);
  expect(column(workbook, 'plomby', '_rowId')).toEqual(['plomby:A', 'plomby:A#1', 'plomby:B', 'plomby:A#2']);
});

test('counts cargo places once, and rows without one each', () => {
  const places = ['M1', 'M1', '', ''].map((cargoPlace, index) => ({ parcel: `P${index}`, cargoPlace }));
  const workbook = workbookOf({
    otpravka: shipment('P0', 'P1', 'P2', 'P3', 'lost'),
    ulPrio1: [packingList('5', places)],
  });
  // M1 counts once and the two rows without a place one each, which makes 3; the parcel in no list
  // is counted apart.
  expect(column(workbook, 'itog', 'ulPlaces')).toEqual([3, 3, 3, 3, 1]);
});

// Weight adds 1234.5 and 2, while a text that is no number adds nothing. The last row, without
// parcel and place, repeats the totals and must stay out, or the weight would double.
test('the summary rows add numbers and texts', () => {
  const workbook = workbookOf({
    otpravka: shipment('A', 'B', 'C'),
    ulPrio1: [
      packingList('5', [
        { parcel: 'A', weight: '1 234,5', cost: '1000', volume: 0.4 },
        { parcel: 'B', weight: 2, cost: 0.5, volume: '1,2' },
        { parcel: 'C', weight: 'около 7', cost: '' },
        { parcel: '', cargoPlace: '', weight: 1236.5, cost: 1000.5 },
      ]),
    ],
  });
  const summaryOf = (id: string) => JSON.stringify(findSheet(workbook, id)?.rows[0]).replaceAll('\u00a0', ' ');
  expect(summaryOf('itog')).toContain('"Количество мест 3","weight":"Вес брутто 1 236,5 кг","cost":"Сумма 1 000,50"');
  expect(summaryOf('kgd')).toContain('"parcel":"Количество мест 3"');
  expect(summaryOf('ul-5')).toContain(
    '"weight":"Вес брутто 1 236,5 кг","volume":"Объём 2м³","name":"Количество мест 3"',
  );
});

test('the STOP sheet judges from the first recomputation on', () => {
  const built = workbookOf({
    otpravka: shipment('A', 'B'),
    ulPrio1: [
      packingList('5', [
        { parcel: 'A', name: 'Бутылка пустая' },
        { parcel: 'B', name: ' Документы ' },
      ]),
    ],
  });
  expect(column(built, 'itog', 'stop')).toEqual(['OK', 'STOP']);
  // The build judges by the built-in words and lets the empty bottle pass; the recomputation stops
  // it too.
  expect(column(recomputeItogSheet(built), 'itog', 'stop')).toEqual(['STOP', 'STOP']);
});

test('FIX is sorted by packing list and line, and follows itog', () => {
  const lines = Array.from({ length: 10 }, (_, index) => ({ parcel: `L${index + 1}` }));
  const workbook = workbookOf({
    otpravka: shipment('lost', 'T1', 'L10', 'L2'),
    ulPrio1: [packingList('9', lines), packingList('10', [{ parcel: 'T1' }])],
  });
  const [itog] = workbook.sheets;
  if (!itog) throw new Error('no itog');
  const withFix = { ...workbook, sheets: [...workbook.sheets, buildFixSheet(itog)] };
  expect(column(withFix, 'fix', 'parcel')).toEqual(['L2', 'L10', 'T1', 'lost']);

  // Four rows are the summary and the first three parcels, so L2 drops out of FIX as well.
  const sheets = withFix.sheets.map((sheet) =>
    sheet.id === 'itog' ? { ...sheet, rows: itog.rows.slice(0, 4) } : sheet,
  );
  expect(column(recomputeItogAndFix({ ...withFix, sheets }), 'fix', 'parcel')).toEqual(['L10', 'T1', 'lost']);
});

test('a recomputation lends translations to repeats of a parcel, and to nothing else', () => {
  // The translation goes back to an earlier row too. Rows without a parcel are no repeats of each
  // other, so the last one stays empty.
  const rows = [{ parcel: 'A' }, { parcel: 'A', translate: 'лампа' }, { translate: 'итого' }, {}];
  const workbook = recomputeItogSheet(withRows(workbookOf({}), 'itog', rows));
  expect(column(workbook, 'itog', 'translate')).toEqual(['лампа', 'лампа', 'итого', '']);
});
