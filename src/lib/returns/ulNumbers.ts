import { asText } from '@/lib/wire/record';
import { isUlSheet } from './columns';
import { dataRows } from './sheets';
import { dropSummaryRows } from './summaryRows';
import type { ReturnsSheet, ReturnsWorkbook } from './types';

// A packing list has the number of its file in its id, for good, and one in its name, which the user may change.

/** "0071" and "71" name the same packing list. */
export const bareUlNumber = (ulNumber: string): string => ulNumber.replace(/^0+(?=.)/, '');

/** The number in the id: itog and the marks of the rows go by it. Empty for other sheets. */
export function ulNumberOfId(id: string): string {
  return isUlSheet({ id }) ? id.slice('ul-'.length).trim() : '';
}

/** As shown and printed. */
export function ulSheetNumberAndDate(sheet: ReturnsSheet): { ulNumber: string; ulDate: string } {
  return { ulNumber: asText(sheet.name) || ulNumberOfId(sheet.id), ulDate: asText(sheet.tdDate) };
}

export function collectItogUlNumbers(workbook: ReturnsWorkbook): Set<string> {
  return new Set(
    dataRows(workbook, 'itog')
      .map((row) => asText(row.ul))
      .filter(Boolean),
  );
}

/** The packing lists that itog draws on; judged by its control numbers while its rows are not loaded. */
export function ulNumbersInUse(workbook: ReturnsWorkbook): Set<string> {
  const numbers = collectItogUlNumbers(workbook);
  if (numbers.size) return numbers;
  const keys = [...workbook.itogControlKeys];
  return new Set(
    workbook.sheets
      .map((sheet) => ulNumberOfId(sheet.id))
      .filter((number) => number && !workbook.excludedUlNumbers.has(number))
      .filter((number) => keys.some((key) => key.startsWith(number))),
  );
}

/** Whether the packing list with this number in its id is one of those that itog names. */
export const isNamedUl = (idNumber: string, numbers: ReadonlySet<string>): boolean =>
  numbers.has(idNumber) || numbers.has(bareUlNumber(idNumber));

/** Whether the rows are still to be read from the stored file. What the user has emptied counts as read. */
export function isUnreadUl(sheet: ReturnsSheet): boolean {
  if (!isUlSheet(sheet) || sheet.ulLocallyEdited) return false;
  return sheet.ulDeferred === true || dropSummaryRows(sheet.rows).length === 0;
}

/** Whether itog calls this packing list by one of the numbers and it still has to be loaded. */
export const ulSheetNeedsRows = (sheet: ReturnsSheet, numbers: ReadonlySet<string>): boolean =>
  isNamedUl(ulNumberOfId(sheet.id), numbers) && isUnreadUl(sheet);
