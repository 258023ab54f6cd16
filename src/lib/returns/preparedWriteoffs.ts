import { asText } from '@/lib/wire/record';
import { isUlSheet } from './columns';
import { dataRows } from './sheets';
import type { ReturnsWorkbook, WriteoffSheet } from './types';
import { bareUlNumber, ulNumberOfId, ulSheetNumberAndDate } from './ulNumbers';

// The last preparation knows packing lists by the numbers that people gave them. Two may have had the same one for a
// while, and a list may have got that of one taken out: then the parcels tell whose write-off it is.

/** The write-offs of the last preparation, by the sheets of their packing lists. */
export function preparedWriteoffs(workbook: ReturnsWorkbook): ReadonlyMap<string, WriteoffSheet> {
  const parcels = new Map<string, Set<string>>();
  for (const row of dataRows(workbook, 'itog')) {
    const number = bareUlNumber(asText(row.ul));
    parcels.set(number, (parcels.get(number) ?? new Set()).add(asText(row.parcel)));
  }
  const found = new Map<string, WriteoffSheet>();
  for (const sheet of workbook.sheets.filter(isUlSheet)) {
    const own = parcels.get(bareUlNumber(ulNumberOfId(sheet.id)));
    let most = 0;
    for (const writeoff of workbook.tdPrepared?.writeoffs ?? []) {
      if (writeoff.ulNumber !== ulSheetNumberAndDate(sheet).ulNumber) continue;
      // Without rows in itog there is only the number to go by.
      const shared = own ? writeoff.rows.filter(({ parcel }) => own.has(parcel)).length : 1;
      if (shared > most) found.set(sheet.id, writeoff);
      most = Math.max(most, shared);
    }
  }
  return found;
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
