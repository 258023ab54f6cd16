import { isoDate } from '@/lib/dates/calendar';
import { getDateInfo } from '@/lib/dates/format';
import { readSheetInBackground } from '@/lib/spreadsheets/background';
import { headerText, type SheetRow } from '@/lib/spreadsheets/readFirstSheet';
import { UNREADABLE_TEXT } from '@/lib/spreadsheets/sheetReader';
import { asText } from '@/lib/wire/record';
import type { PackingListRow, ParsedPackingList, ShipmentPair } from './types';

type Bytes = ArrayBuffer | Uint8Array<ArrayBuffer>;
/** Tells a column by its heading in small letters, with "е" for "ё". */
type HeadingTest = (heading: string) => boolean;

const HEADING_ROWS = 20;

const isRowNumber: HeadingTest = (heading) => heading.includes('номер') && heading.includes('п/п');
const isCargoPlace: HeadingTest = (heading) => heading.includes('грузов') && heading.includes('мест');
const isParcel: HeadingTest = (heading) => heading.includes('посыл');
/** What makes a row the heading row, in both kinds of files. */
const HEADING_TESTS = [isRowNumber, isCargoPlace, isParcel];

/** In the usual order of the columns: where a heading is missing, its place counts. */
const PACKING_LIST_TESTS: Record<keyof PackingListRow, HeadingTest> = {
  rowNum: isRowNumber,
  cargoPlace: isCargoPlace,
  parcel: isParcel,
  airport: (heading) => heading.includes('аэропорт'),
  weight: (heading) => heading.includes('вес'),
  volume: (heading) => heading.includes('объем'),
  category: (heading) => heading.includes('категор'),
  name: (heading) => heading.includes('наимен'),
  qty: (heading) => heading.startsWith('кол'),
  cost: (heading) => heading.includes('стоим'),
};

/** The parcels of a shipment list with their cargo places. Fails with a text for the user. */
export async function parseShipmentFile(bytes: Bytes, fileName: string): Promise<ShipmentPair[]> {
  const file = `«${fileName || 'отправка'}»`;
  const grid = await readGrid(bytes, file);
  if (!grid) throw new Error('Файл отправки пуст');
  const headingRow = findHeaderRow(grid, HEADING_TESTS);
  const headings = grid[headingRow];
  if (!headings) {
    throw new Error(`${file}: не найдена строка заголовков (Номер п/п / Грузовое место / Номер посылки)`);
  }

  const placeColumn = findColumn(headings, isCargoPlace);
  const parcelColumn = findColumn(headings, isParcel);
  const pairs: ShipmentPair[] = [];
  for (const row of grid.slice(headingRow + 1)) {
    const pair = { cargoPlace: textOf(row[placeColumn]), parcel: textOf(row[parcelColumn]) };
    if (pair.parcel) pairs.push(pair);
    else if (!pair.cargoPlace && pairs.length > 0) break;
  }
  if (pairs.length === 0) throw new Error(`${file}: нет строк с номером посылки`);
  return pairs;
}

/** A packing list with its number and date. Fails with a text for the user. */
export async function parsePackingListFile(bytes: Bytes, fileName: string): Promise<ParsedPackingList> {
  const file = `«${fileName}»`;
  const grid = await readGrid(bytes, file);
  if (!grid) throw new Error(`${file}: пустой файл`);
  const headingRow = findHeaderRow(grid, HEADING_TESTS);
  const headings = grid[headingRow];
  if (!headings) throw new Error(`${file}: не найдена шапка УЛ`);

  // A date that the file holds as a date is no part of the list's title.
  const titles = grid.slice(0, headingRow).flat().map(asText);
  const ulNumber = ulNumberFromFileName(fileName) ?? firstFound(titles, ulNumberFromHeader);
  if (!ulNumber) throw new Error(`${file}: не удалось определить номер УЛ из имени файла или заголовка`);

  const rows = readPackingListRows(grid.slice(headingRow + 1), headings);
  if (rows.length === 0) throw new Error(`${file}: нет строк данных`);
  return { fileName, ulNumber, ulDate: firstFound(titles, ulDateFromHeader), sheet: { ulNumber, rows } };
}

async function readGrid(bytes: Bytes, file: string): Promise<SheetRow[] | null> {
  try {
    return await readSheetInBackground(bytes);
  } catch (failure) {
    const isDamaged = failure instanceof Error && failure.message === UNREADABLE_TEXT;
    throw isDamaged ? new Error(`${file}: не удалось прочитать файл`) : failure;
  }
}

function readPackingListRows(grid: readonly SheetRow[], headings: SheetRow): PackingListRow[] {
  const columns = Object.fromEntries(
    Object.entries(PACKING_LIST_TESTS).map(([field, test], usualPlace) => {
      const found = findColumn(headings, test);
      return [field, found < 0 ? usualPlace : found];
    }),
  ) as Record<keyof PackingListRow, number>;

  const rows: PackingListRow[] = [];
  for (const cells of grid) {
    const text = (field: keyof PackingListRow) => textOf(cells[columns[field]]);
    const value = (field: keyof PackingListRow) => plainValue(cells[columns[field]]);
    const row = {
      rowNum: text('rowNum'),
      cargoPlace: text('cargoPlace'),
      parcel: text('parcel'),
      airport: text('airport'),
      weight: value('weight'),
      volume: value('volume'),
      category: text('category'),
      name: text('name'),
      qty: value('qty'),
      cost: value('cost'),
    };
    if (row.rowNum || row.cargoPlace || row.parcel) rows.push(row);
    else if (rows.length > 0) break;
  }
  return rows;
}

/** The place of the first row in which every test finds a heading; -1 without one near the top. */
export function findHeaderRow(grid: readonly SheetRow[], tests: readonly HeadingTest[]): number {
  return grid.slice(0, HEADING_ROWS).findIndex((row) => tests.every((test) => findColumn(row, test) >= 0));
}

const findColumn = (row: SheetRow, test: HeadingTest): number => row.findIndex((cell) => test(headerText(cell)));

/** The first long run of digits: four may be a year. */
export function ulNumberFromFileName(fileName: string): string | null {
  const name = fileName.replace(/\.(?:xlsx?|csv)$/i, '');
  return /\d{5,}/.exec(name)?.[0] ?? null;
}

export const ulNumberFromHeader = (text: string): string | null => /№\s*(\d+)/.exec(text)?.[1] ?? null;

/** The date after "от", else the last one. */
export function ulDateFromHeader(text: string): string | null {
  const dated = /(?<![\p{L}\d_])от\s+(\d{2}\.\d{2}\.\d{4})\b/iu.exec(text);
  return dated?.[1] ?? text.match(/\b\d{2}\.\d{2}\.\d{4}\b/g)?.at(-1) ?? null;
}

function firstFound(texts: readonly string[], find: (text: string) => string | null): string | null {
  for (const text of texts) {
    const found = find(text);
    if (found) return found;
  }
  return null;
}

/** Neither the stored workbook nor the writer keeps a date as it is, so it becomes the text that people see. */
const plainValue = (cell: unknown): unknown => (cell instanceof Date ? getDateInfo(isoDate(cell)).text : (cell ?? ''));

const textOf = (cell: unknown): string => asText(plainValue(cell));
