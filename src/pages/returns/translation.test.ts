/*
 * Checks which answers count as translations, and how they travel from the collected items into
 * the `itog` and `fix` sheets.
 */
import { expect, test } from 'vitest';
import { buildFixSheet } from '@/lib/returns/recompute';
import { findSheet } from '@/lib/returns/sheets';
import { column, packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import {
  applyItogTranslations,
  collectTranslationItems,
  fillCyrillicTranslations,
  isAcceptableTranslation,
} from './translation';

// "Leuchte" passes without Cyrillic because it differs from the Latin source; "Lamp" fails because
// case is ignored. Text without letters is accepted only unchanged.
test.each([
  ['lamp', 'лампа', true],
  ['lamp', 'Lamp', false],
  ['lamp', 'Leuchte', true],
  ['lamp', ' ', false],
  ['лампа', 'светильник', true],
  ['лампа', 'lamp', false],
  ['12345', '12345', true],
  ['12345', 'номер', false],
])('"%s" as "%s": %s', (source, translation, isAccepted) => {
  expect(isAcceptableTranslation(source, translation)).toBe(isAccepted);
});

test('only texts with Latin letters are sent; answers land in all repeats and in FIX', () => {
  const built = workbookOf({
    otpravka: shipment('A', 'B', 'A', 'C'),
    ulPrio1: [
      packingList('5', [
        { parcel: 'A', name: ' lamp ' },
        { parcel: 'B', name: 'кабель' },
        { parcel: 'C', name: 'cable USB' },
      ]),
    ],
  });
  const itog = findSheet(built, 'itog');
  if (!itog) throw new Error('no itog');
  const workbook = { ...built, sheets: [...built.sheets, buildFixSheet(itog)] };
  expect(collectTranslationItems(itog.rows)).toEqual([
    { rowKey: 'itog:51A', text: 'lamp' },
    { rowKey: 'itog:51A#1', text: 'lamp' },
    { rowKey: 'itog:53C', text: 'cable USB' },
  ]);

  // The repeat `itog:51A#1` has no answer of its own and must take that of `itog:51A`. "CABLE usb"
  // is the source in other case, so that cell stays empty.
  const answers = new Map([
    ['itog:51A', ' лампа '],
    ['itog:53C', 'CABLE usb'],
  ]);
  const translated = applyItogTranslations(workbook, answers);
  expect(column(translated, 'itog', 'translate')).toEqual(['лампа', 'кабель', 'лампа', '']);
  expect(column(translated, 'fix', 'translate')).toEqual(['лампа', 'лампа', 'кабель', '']);

  expect(column(fillCyrillicTranslations(workbook).workbook, 'itog', 'translate')).toEqual(['', 'кабель', '', '']);
  // A second pass finds nothing to fill and must report no change.
  expect(fillCyrillicTranslations(translated)).toEqual({ workbook: translated, changed: false });
});
