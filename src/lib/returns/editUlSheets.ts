import { asText } from '@/lib/wire/record';
import { buildUlSheet } from './build';
import { isUlSheet } from './columns';
import { recomputeItogAndFix } from './recompute';
import { ulRowControlKey, withCells } from './rowKeys';
import { dataRows, findSheet, withRows } from './sheets';
import type { ParsedPackingList, ReturnsSheet, ReturnsWorkbook } from './types';
import { bareUlNumber, ulNumberOfId } from './ulNumbers';

const isKnownUl = (workbook: ReturnsWorkbook, ulNumber: string): boolean =>
  findSheet(workbook, `ul-${ulNumber}`) !== undefined ||
  dataRows(workbook, 'itog').some((row) => asText(row.ul) === ulNumber);

/** Takes out a packing list with its rows of itog and its links in KGD!. */
export function removeUlFromWorkbook(workbook: ReturnsWorkbook, ulNumber: string): ReturnsWorkbook {
  if (!isKnownUl(workbook, ulNumber)) return workbook;
  const sheets = workbook.sheets.filter((sheet) => sheet.id !== `ul-${ulNumber}`);
  const itogRows = dataRows(workbook, 'itog').filter((row) => asText(row.ul) !== ulNumber);
  const kgdRows = dataRows(workbook, 'kgd').map((row) =>
    asText(row.ul) === ulNumber ? withCells(row, { ul: '', line: '' }) : row,
  );
  return recomputeItogAndFix(withRows(withRows({ ...workbook, sheets }, 'itog', itogRows), 'kgd', kgdRows));
}

/** Takes out a packing list for good: it is not loaded again. */
export function excludeUlFromWorkbook(workbook: ReturnsWorkbook, sheetId: string): ReturnsWorkbook {
  const ulNumber = ulNumberOfId(sheetId);
  if (!ulNumber || !isKnownUl(workbook, ulNumber)) return workbook;
  const excludedUlNumbers = new Set([...workbook.excludedUlNumbers, ulNumber]);
  return removeUlFromWorkbook({ ...workbook, excludedUlNumbers }, ulNumber);
}

/** With what the user has set beside the rows of the sheet that this one replaces, the name included. */
const withSettingsOf = (previous: ReturnsSheet, sheet: ReturnsSheet): ReturnsSheet => ({
  ...sheet,
  name: previous.name,
  carrierId: previous.carrierId ?? null,
  tdNumber: previous.tdNumber ?? null,
  tdDate: previous.tdDate ?? sheet.tdDate,
});

/** For a workbook that was made anew: its packing lists are set as they were in the one before. */
export function withUlSettingsOf(before: ReturnsWorkbook, workbook: ReturnsWorkbook): ReturnsWorkbook {
  const sheets = workbook.sheets.map((sheet) => {
    const previous = isUlSheet(sheet) && findSheet(before, sheet.id);
    return previous ? withSettingsOf(previous, sheet) : sheet;
  });
  return { ...workbook, sheets };
}

/** Fills a packing list from its file. */
export function rebuildUlSheetFromFile(
  previous: ReturnsSheet | undefined,
  list: ParsedPackingList,
  itogControlKeys: ReadonlySet<string>,
): ReturnsSheet {
  if (!previous) return buildUlSheet(list, itogControlKeys);
  const ulNumber = ulNumberOfId(previous.id);
  const rows = list.sheet.rows.map((row) => {
    // Itog may come from the server, which reads the parcel "0000412" of some files as 412.
    const bare = { ...row, rowNum: bareUlNumber(row.rowNum), parcel: bareUlNumber(row.parcel) };
    return itogControlKeys.has(ulRowControlKey(bare, ulNumber)) ? bare : row;
  });
  const sheet = buildUlSheet({ ...list, ulNumber, sheet: { ulNumber, rows } }, itogControlKeys);
  return { ...withSettingsOf(previous, sheet), id: previous.id };
}
