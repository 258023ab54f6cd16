import { asText } from '@/lib/wire/record';
import { isUlSheet } from './columns';
import { recomputeItogAndFix, refreshFix } from './recompute';
import { dataRows, withRows } from './sheets';
import { dropSummaryRows, withSheetRows } from './summaryRows';
import type { ReturnsRow, ReturnsSheet, ReturnsWorkbook } from './types';

const keySet = (keys: readonly string[]): Set<string> => new Set(keys.map(asText).filter(Boolean));

/** Deletes rows of itog by their ids, which the rows of FIX have, too. */
export function deleteItogRows(
  workbook: ReturnsWorkbook,
  rowIds: readonly string[],
): { workbook: ReturnsWorkbook; removed: number } {
  const ids = keySet(rowIds);
  const rows = dataRows(workbook, 'itog');
  const kept = rows.filter((row) => !ids.has(asText(row._rowId)));
  const removed = rows.length - kept.length;
  return { workbook: removed ? recomputeItogAndFix(withRows(workbook, 'itog', kept)) : workbook, removed };
}

/** Changed by the user: its source file no longer counts. */
const editedUlSheet = (sheet: ReturnsSheet, rows: readonly ReturnsRow[]): ReturnsSheet => ({
  ...withSheetRows(sheet, rows),
  ulLocallyEdited: true,
  ulDeferred: false,
});

/** Deletes a row of a packing list, or several at once. The marks "В итоге" have to be renewed afterwards. */
export function deleteUlRow(sheet: ReturnsSheet, rowIds: string | readonly string[]): ReturnsSheet {
  const ids = keySet([rowIds].flat());
  const rows = dropSummaryRows(sheet.rows);
  const kept = rows.filter((row) => !ids.has(asText(row._rowId)));
  return isUlSheet(sheet) && kept.length < rows.length ? editedUlSheet(sheet, kept) : sheet;
}

/** Nothing when none of the rows is there. */
function markedRows(
  rows: readonly ReturnsRow[],
  rowIds: readonly string[],
  colour: string | null | undefined,
): ReturnsRow[] | null {
  const ids = keySet(rowIds);
  const isMeant = (row: ReturnsRow) => ids.has(asText(row._rowId));
  if (!rows.some(isMeant)) return null;
  return rows.map((row) => {
    if (!isMeant(row)) return row;
    const { markColor: _, ...plain } = row;
    return colour ? { ...plain, markColor: colour } : plain;
  });
}

/** Colours rows of itog, and so of FIX; without a colour they lose theirs. */
export function markItogRows(
  workbook: ReturnsWorkbook,
  rowIds: readonly string[],
  colour?: string | null,
): ReturnsWorkbook {
  const rows = markedRows(dataRows(workbook, 'itog'), rowIds, colour);
  return rows ? refreshFix(withRows(workbook, 'itog', rows)) : workbook;
}

/** Colours rows of any other sheet. */
export function markSheetRows(sheet: ReturnsSheet, rowIds: readonly string[], colour?: string | null): ReturnsSheet {
  const rows = markedRows(dropSummaryRows(sheet.rows), rowIds, colour);
  if (!rows) return sheet;
  return isUlSheet(sheet) ? editedUlSheet(sheet, rows) : withSheetRows(sheet, rows);
}
