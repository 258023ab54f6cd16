/*
 * Sends a workbook through saving, JSON and loading, and checks what survives: edited packing
 * lists, exclusions, customs data, seals and their colours. The tests share one workbook and
 * change only copies of it, so a test that altered it in place would upset the others. Most
 * compare the reloaded workbook with the one that was built, which also shows that normalizing a
 * finished sheet again changes nothing.
 */
import { expect, test } from 'vitest';
import { column, packingList, shipment, workbookOf } from '@/testing/returnsWorkbook';
import { mergeTdIntoWorkbook } from './customsMerge';
import { deleteUlRow, markSheetRows } from './editRows';
import { excludeUlFromWorkbook } from './editUlSheets';
import { normalizeReturnsWorkbook } from './normalize';
import { readStoredWorkbook, type SavedWorkbook, serializeReturnsWorkbook } from './savedForm';
import { findSheet } from './sheets';
import type { ReturnsWorkbook } from './types';

/**
 * Parcel X is in list 5 but not in the shipment, so itog gets only A and B, with the control
 * numbers "51A" and "61B".
 */
const workbook = workbookOf({
  otpravka: shipment('A', 'B'),
  ulPrio1: [packingList('5', [{ parcel: 'A' }, { parcel: 'X' }]), packingList('6', [{ parcel: 'B' }])],
});

/** Through the server, which hands the customs data out at the top. */
function reloaded(saved: SavedWorkbook): ReturnsWorkbook {
  // JSON would turn a Set into an empty object, so this trip also proves that the saved form holds
  // plain arrays.
  const { sheets, ...rest } = JSON.parse(JSON.stringify(saved));
  const meta = sheets.find(({ id }: { id: string }) => id === '__workbook_meta__');
  // Reading drops the meta sheet and takes customs data only from the top level, so they have to
  // be lifted out of it here.
  const customs = { tdDraft: meta?.tdDraft ?? null, tdPrepared: meta?.tdPrepared ?? null };
  return normalizeReturnsWorkbook(readStoredWorkbook({ sheets, ...rest, ...customs }));
}

test('packing lists are saved without rows, except those that the user has changed', () => {
  // Deleting the row of A marks list 5 as edited, which is what gets its remaining row saved. List
  // 6 gets new fields but no such mark: its rows are dropped, its other fields stay.
  const edited = workbook.sheets.map((sheet) => {
    if (sheet.id === 'ul-5') return deleteUlRow(sheet, '5-0');
    return sheet.id === 'ul-6' ? { ...sheet, carrierId: 'c1', tdNumber: '10012020/1' } : sheet;
  });
  const again = reloaded(serializeReturnsWorkbook({ ...workbook, sheets: edited }));
  expect(column(again, 'ul-5', 'parcel')).toEqual(['X']);
  expect(findSheet(again, 'ul-5')?.ulLocallyEdited).toBe(true);
  expect(findSheet(again, 'ul-6')).toMatchObject({
    rows: [],
    carrierId: 'c1',
    tdNumber: '10012020/1',
    tdDate: '05.03.2026',
  });
  // Deleting a row of a packing list leaves itog and its control numbers as they were.
  expect(findSheet(again, 'itog')).toEqual(findSheet(workbook, 'itog'));
  expect(again.itogControlKeys).toEqual(workbook.itogControlKeys);
});

test('excluded packing lists stay excluded', () => {
  // Without exclusions the keys are saved as a plain array; with them, as an object that holds
  // both lists. Reading has to accept either shape.
  expect(serializeReturnsWorkbook(workbook).itogControlKeys).toEqual(['51A', '61B']);
  const excluded = excludeUlFromWorkbook(workbook, 'ul-5');
  const saved = serializeReturnsWorkbook(excluded);
  expect(saved.itogControlKeys).toEqual({ keys: ['61B'], excludedUl: ['5'] });
  expect(reloaded(saved).excludedUlNumbers).toEqual(new Set(['5']));
  // An array at the top level wins over the list saved with the keys, and its numbers become
  // texts.
  expect(readStoredWorkbook({ ...saved, excludedUlNumbers: [7] }).excludedUlNumbers).toEqual(new Set(['7']));
  expect(column(excluded, 'itog', 'parcel')).toEqual(['B']);
  expect(column(excluded, 'kgd', 'ul')).toEqual(['', '6']);
});

test('customs data travel in one sheet, which never comes back as a tab', () => {
  const isSaved = (changes: Partial<ReturnsWorkbook>) =>
    serializeReturnsWorkbook({ ...workbook, ...changes }).sheets.some(({ id }) => id === '__workbook_meta__');
  // An empty draft counts as no customs data, so it adds no sheet.
  expect([isSaved({}), isSaved({ tdDraft: {} })]).toEqual([false, false]);

  const prepared = { preparedAt: '2026-03-05', fixRows: [], writeoffs: [], draft: { proforma: { title: 'P' } } };
  const tdDraft = { specification: { title: 'old', fts: '7' }, poruchenie: { 5: { number: '1' } } };
  // The proforma exists only in the prepared draft and the rest only in tdDraft; saving merges the
  // two.
  const again = reloaded(serializeReturnsWorkbook({ ...workbook, tdDraft, tdPrepared: prepared }));
  expect(again.sheets).toHaveLength(workbook.sheets.length);

  const next = { specification: { title: 'new' }, poruchenie: { 5: { date: '05.03.2026' }, 6: { number: '2' } } };
  // The merge goes field by field: the new title replaces the old one, while fts and the number of
  // list 5 stay because the newer draft lacks them.
  const merged = mergeTdIntoWorkbook(again, { ...workbook, tdDraft: next });
  expect(merged.tdDraft).toEqual({
    specification: { title: 'new', fts: '7' },
    proforma: { title: 'P' },
    poruchenie: { 5: { number: '1', date: '05.03.2026' }, 6: { number: '2' } },
  });
  expect(merged.tdPrepared).toEqual({ ...prepared, draft: merged.tdDraft });
});

test('a loaded workbook loses what does not belong: old summary rows, and rows of itog among the seals', () => {
  const load = (seals: object[]) =>
    normalizeReturnsWorkbook({
      ...workbook,
      sheets: workbook.sheets.map((sheet) => {
        // A summary row that can be known only by its texts. It must be replaced by a proper one,
        // as the comparison with the built itog at the end requires.
        const lostMarker = { line: 'Количество мест 9', weight: 'Вес брутто 1,0 кг' };
        if (sheet.id === 'itog') return { ...sheet, rows: [lostMarker, ...sheet.rows.slice(1)] };
        return sheet.id === 'plomby' ? { ...sheet, rows: seals as typeof sheet.rows } : sheet;
      }),
    });
  const itogRow = { _rowId: 'itog:51A', parcel: 'A', seal: 'S9' };
  // The first row is rejected for its "itog:" id and the last for its empty parcel. A null in
  // chars does not make the middle one a row of itog, and its id serves as the cargo place.
  const cleaned = load([itogRow, { parcel: ' B ', id: 'S7', chars: null }, { parcel: '' }]);
  expect(column(cleaned, 'plomby', 'cargoPlace')).toEqual(['S7']);
  // With its only row rejected, the sheet is made anew from itog, hence S1 and S2 and not S9.
  expect(column(load([itogRow]), 'plomby', 'cargoPlace')).toEqual(['S1', 'S2']);
  expect(findSheet(cleaned, 'itog')).toEqual(findSheet(workbook, 'itog'));
});

test('colour marks of the seals survive loading', () => {
  // The id follows from the parcel, so loading gives the row the same id again and copies its
  // colour.
  const sheets = workbook.sheets.map((sheet) =>
    sheet.id === 'plomby' ? markSheetRows(sheet, ['plomby:B'], '#D0E8FF') : sheet,
  );
  const again = reloaded(serializeReturnsWorkbook({ ...workbook, sheets }));
  expect(column(again, 'plomby', 'markColor')).toEqual([undefined, '#D0E8FF']);
});
