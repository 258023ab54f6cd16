import { readInBackground } from './background';
import { readFileRows } from './sheetReader';

/** A row as the workbook holds it: numbers stay numbers, empty cells are missing. */
export type SheetRow = readonly unknown[];

/** The rows of a workbook's first sheet, blank ones included; none of a blank sheet, null without a sheet. */
export const readFirstSheet = (file: File): Promise<SheetRow[] | null> =>
  readInBackground('readFileRows', file, readFileRows);

/** Names of files that `readFirstSheet` is meant for. */
export const isExcelFile = ({ name }: Pick<File, 'name'>): boolean => /\.xlsx?$/i.test(name);

/** A cell in one line. */
export const cellText = (cell: unknown): string =>
  String(cell ?? '')
    .replace(/\s+/g, ' ')
    .trim();

/** Heads of columns are compared without capitals and "ё". */
export const headerText = (cell: unknown): string => cellText(cell).toLowerCase().replaceAll('ё', 'е');
