import { asText } from '@/lib/wire/record';
import { buildUlSheet } from './build';
import { recomputeItogAndFix } from './recompute';
import { withCells } from './rowKeys';
import { dataRows, findSheet, withRows } from './sheets';
import type { ParsedPackingList, ReturnsSheet, ReturnsWorkbook } from './types';
import { ulNumberOfId } from './ulNumbers';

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

/** Fills a packing list from its file. What the user has set beside the rows stays, the name included. */
export function rebuildUlSheetFromFile(
  previous: ReturnsSheet | undefined,
  list: ParsedPackingList,
  itogControlKeys: ReadonlySet<string>,
): ReturnsSheet {
  if (!previous) return buildUlSheet(list, itogControlKeys);
  const sheet = buildUlSheet({ ...list, ulNumber: ulNumberOfId(previous.id) }, itogControlKeys);
  return {
    ...sheet,
    id: previous.id,
    name: previous.name,
    carrierId: previous.carrierId ?? null,
    tdNumber: previous.tdNumber ?? null,
    tdDate: previous.tdDate ?? sheet.tdDate,
  };
}
