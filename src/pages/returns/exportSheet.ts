import { itogRowFill, SUMMARY_FILL, UL_IN_ITOG_FILL, ulDataFill } from '@/lib/returns/colours';
import { FIX_COLUMNS, isUlSheet } from '@/lib/returns/columns';
import { isUlRowInItog } from '@/lib/returns/rowKeys';
import { dropSummaryRows, isSummaryRow } from '@/lib/returns/summaryRows';
import { itogRowFlags } from '@/lib/returns/textFlags';
import type { ReturnsRow, ReturnsSheet } from '@/lib/returns/types';
import { writeWorkbookInBackground } from '@/lib/spreadsheets/background';
import type { WrittenRow, WrittenSheet } from '@/lib/spreadsheets/writeWorkbook';
import { readPlainNumber } from '@/lib/wire/numbers';

const EXCEL_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** The sheet as an Excel file: all its rows in their own order, whatever the table filters and sorts. */
export async function exportSheetToExcel(sheet: ReturnsSheet): Promise<Blob> {
  const workbook: WrittenSheet[] = [];
  writeSheetToWorksheet(workbook, sheet, { fixColumnsOnly: sheet.id === 'fix' });
  return new Blob([await writeWorkbookInBackground(workbook)], { type: EXCEL_TYPE });
}

/** People add these up, also where an office has typed them as texts. */
const AMOUNTS: ReadonlySet<string> = new Set(['weight', 'volume', 'qty', 'cost']);

/** Adds the sheet to the workbook that is to be written: summary row, headings, data rows. */
export function writeSheetToWorksheet(
  workbook: WrittenSheet[],
  sheet: ReturnsSheet,
  { fixColumnsOnly = false } = {},
): void {
  const columns = fixColumnsOnly ? FIX_COLUMNS : sheet.columns;
  const valuesOf = (row: ReturnsRow) => columns.map(({ key }) => row[key]);
  const summary = sheet.rows.find(isSummaryRow);
  workbook.push({
    name: sheet.name,
    rows: [
      ...(summary ? [{ values: valuesOf(summary), isBold: true, fill: SUMMARY_FILL }] : []),
      { values: columns.map(({ label }) => label) },
      ...dropSummaryRows(sheet.rows).map((row) => ({
        values: columns.map(({ key }) => (AMOUNTS.has(key) ? readPlainNumber(row[key]) : null) ?? row[key]),
        ...rowFills(sheet, row),
      })),
    ],
  });
}

const DESCRIPTION_PLACE = FIX_COLUMNS.findIndex(({ key }) => key === 'ulData');

/** Colour marks of the user stay in the table. */
function rowFills(sheet: ReturnsSheet, row: ReturnsRow): Pick<WrittenRow, 'fill' | 'cellFills'> {
  if (isUlSheet(sheet)) return isUlRowInItog(row) ? { fill: UL_IN_ITOG_FILL } : {};
  if (sheet.id !== 'itog' && sheet.id !== 'fix') return {};
  const flags = itogRowFlags(row);
  const ofDescription = ulDataFill(flags);
  return { fill: itogRowFill(flags), cellFills: ofDescription ? { [DESCRIPTION_PLACE]: ofDescription } : undefined };
}
