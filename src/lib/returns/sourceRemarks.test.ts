/*
 * Checks which remarks the chosen files give rise to, and in what order: unread sheets first, then
 * lists that share a number but no parcel. Only the parts that identify the files are matched, not
 * the whole sentences.
 */
import { expect, test } from 'vitest';
import { packingList } from '@/testing/returnsWorkbook';
import { sourceRemarks } from './sourceRemarks';

const fileOf = (fileName: string, ulNumber: string, parcels: readonly string[], furtherLists: string[] = []) => ({
  ...packingList(
    ulNumber,
    parcels.map((parcel) => ({ parcel })),
  ),
  ...{ fileName, furtherLists, formerUlNumber: null },
});

// Both lists numbered 16 hold parcel E, so the later one counts as a correction. The two numbered
// 15 share nothing and get a remark.
test('lists that would be left out are named, a corrected one is none of them', () => {
  const january = fileOf('январь.xlsx', '15', ['A', 'B']);
  const february = fileOf('февраль.xlsx', '15', ['C'], ['Лист2', 'Лист3']);
  const old = fileOf('старый.xlsx', '16', ['D', 'E']);
  const corrected = fileOf('новый.xlsx', '16', ['E', 'F']);
  const shipment = { fileName: 'Рейс.xlsx', furtherLists: [] };
  expect(sourceRemarks(shipment, [january, old], [])).toEqual([]);
  expect(sourceRemarks(shipment, [january, february, old, corrected], [])).toEqual([
    expect.stringMatching(/^«февраль.xlsx».*«Лист2», «Лист3»/),
    expect.stringMatching(/^«январь.xlsx» и «февраль.xlsx».* 15,/),
  ]);
  // The second group yields to the first: «январь.xlsx» is the one shown.
  expect(sourceRemarks({ ...shipment, furtherLists: ['Лист2'] }, [january], [fileOf('ещё.xls', '15', ['X'])])).toEqual([
    expect.stringMatching(/^«Рейс.xlsx»/),
    expect.stringMatching(/^«ещё.xls» и «январь.xlsx»/),
  ]);
});
