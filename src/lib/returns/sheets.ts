import { dropSummaryRows, withSheetRows } from './summaryRows';
import type { ReturnsRow, ReturnsSheet, ReturnsWorkbook } from './types';

export function findSheet(workbook: ReturnsWorkbook, id: string): ReturnsSheet | undefined {
  return workbook.sheets.find((sheet) => sheet.id === id);
}

/** Without the summary row; none when there is no such sheet. */
export function dataRows(workbook: ReturnsWorkbook, id: string): ReturnsRow[] {
  return dropSummaryRows(findSheet(workbook, id)?.rows ?? []);
}

/** Puts new rows into the sheet of this id, under a summary row where it has one. */
export function withRows(workbook: ReturnsWorkbook, id: string, rows: readonly ReturnsRow[]): ReturnsWorkbook {
  return {
    ...workbook,
    sheets: workbook.sheets.map((sheet) => (sheet.id === id ? withSheetRows(sheet, rows) : sheet)),
  };
}
