import { asText } from '@/lib/wire/record';
import { isUlSheet } from './columns';
import { dataRows } from './sheets';
import type { ReturnsWorkbook, WriteoffSheet } from './types';
import { bareUlNumber, ulNumberOfId, ulSheetNumberAndDate } from './ulNumbers';

// The last preparation knows packing lists by the numbers that people gave them. Two may have had the same one for a
// while, and a list may have got that of one taken out: then the parcels tell whose write-off it is.

/** Finds the parcels that itog has of a packing list, by the list's sheet. */
function itogParcels(workbook: ReturnsWorkbook): (sheetId: string) => ReadonlySet<string> {
  const parcels = new Map<string, Set<string>>();
  for (const row of dataRows(workbook, 'itog')) {
    const number = bareUlNumber(asText(row.ul));
    parcels.set(number, (parcels.get(number) ?? new Set()).add(asText(row.parcel)));
  }
  return (sheetId) => parcels.get(bareUlNumber(ulNumberOfId(sheetId))) ?? new Set();
}

/** The write-offs of the last preparation, by the sheets of their packing lists. A list without parcels in itog has none. */
function preparedWriteoffs(workbook: ReturnsWorkbook): ReadonlyMap<string, WriteoffSheet> {
  const parcelsOf = itogParcels(workbook);
  const found = new Map<string, WriteoffSheet>();
  for (const sheet of workbook.sheets.filter(isUlSheet)) {
    const own = parcelsOf(sheet.id);
    let most = 0;
    for (const writeoff of workbook.tdPrepared?.writeoffs ?? []) {
      if (writeoff.ulNumber !== ulSheetNumberAndDate(sheet).ulNumber) continue;
      const shared = writeoff.rows.filter(({ parcel }) => own.has(parcel)).length;
      if (shared > most) found.set(sheet.id, writeoff);
      most = Math.max(most, shared);
    }
  }
  return found;
}

/**
 * Finds what the last preparation knows of a packing list, by the list's sheet: the rows of the parcels that itog still has,
 * and whether these are all of them. Others may have come since.
 */
export function earlierWriteoffRows(workbook: ReturnsWorkbook) {
  const parcelsOf = itogParcels(workbook);
  const prepared = preparedWriteoffs(workbook);
  return (sheetId: string) => {
    const own = parcelsOf(sheetId);
    const rows = prepared.get(sheetId)?.rows.filter(({ parcel }) => own.has(parcel)) ?? [];
    return { rows, isWhole: new Set(rows.map(({ parcel }) => parcel)).size === own.size };
  };
}

/** Gives a packing list the number that is shown and printed. The server finds its papers by the one in the preparation. */
export function withUlNumber(workbook: ReturnsWorkbook, sheetId: string, ulNumber: string): ReturnsWorkbook {
  const sheets = workbook.sheets.map((sheet) => (sheet.id === sheetId ? { ...sheet, name: ulNumber } : sheet));
  const { tdPrepared } = workbook;
  if (!tdPrepared) return { ...workbook, sheets };
  const byList = preparedWriteoffs(workbook);
  const used = new Set(byList.values());
  const writeoffs = tdPrepared.writeoffs
    // A list that was taken out must not be found in its place.
    .filter((writeoff) => writeoff.ulNumber !== ulNumber || used.has(writeoff))
    .map((writeoff) =>
      writeoff === byList.get(sheetId)
        ? { ...writeoff, ulNumber, rows: writeoff.rows.map((row) => ({ ...row, ulNumber })) }
        : writeoff,
    );
  return { ...workbook, sheets, tdPrepared: { ...tdPrepared, writeoffs } };
}
