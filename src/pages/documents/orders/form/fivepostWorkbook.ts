/*
 * Reads a shipment workbook into rows and turns shipment rows into the places of an order. Parsing
 * takes the first sheet, finds the row of column heads, maps each field to a column and then reads
 * the rows below. It throws an error worded for the user when there is no sheet, no data, no item
 * column or no usable row. Making places is a separate step, which works on full rows that already
 * have a line number and a Russian name field.
 */
import { type FivepostRow, type UpdPlace, wholeCount } from '@/lib/orders/orderRows';
import { cellText, headerText, readFirstSheet, type SheetRow } from '@/lib/spreadsheets/readFirstSheet';
import { readNumber } from '@/lib/wire/numbers';
import { isTotalRow } from './updWorkbook';

/** A row as the workbook has it. */
export type FivepostSheetRow = Omit<FivepostRow, 'lineNo' | 'itemNameRu'>;

/** What the head of a column may contain. */
const FIVEPOST_COLUMN_HEADERS: Record<keyof FivepostSheetRow, readonly string[]> = {
  clientOrderNo: ['номер заказа клиента'],
  partnerOrderNo: ['номер заказа партнера'],
  // The second one ends with a Latin letter.
  teBarcode: ['шк те', 'шк тe'],
  placesCount: ['количество мест'],
  omniBarcode: ['шк omni грузового места', 'шк омни грузового места'],
  itemName: ['артикул вложения', 'название'],
  unitCost: ['стоимость вложения'],
  totalCost: ['стоимость общая'],
  weightG: ['вес заказа физический', 'вес заказа'],
  lengthMm: ['длина грузового места'],
  widthMm: ['ширина грузового места'],
  heightMm: ['высота грузового места'],
};
/**
 * Object.keys is typed as plain strings, so the cast gives the field names back their type.
 */
const FIELDS = Object.keys(FIVEPOST_COLUMN_HEADERS) as (keyof FivepostSheetRow)[];

/**
 * Titles or notes may stand above the heads, but only within this many rows.
 */
const HEADER_SEARCH_ROWS = 20;

export async function parseFivepostFile(file: File): Promise<FivepostSheetRow[]> {
  const sheet = await readFirstSheet(file);
  if (!sheet) throw new Error('Лист Excel не найден');
  return parseFivepostSheet(sheet);
}

export function parseFivepostSheet(sheet: readonly SheetRow[]): FivepostSheetRow[] {
  if (sheet.length === 0) throw new Error('Файл пустой');
  const headerRow = findFivepostHeaderRow(sheet);
  const columns = mapFivepostColumns(sheet[headerRow] ?? []);
  // This is the one column that must be there; a field whose column is absent is read as an empty
  // cell.
  if (columns.itemName === undefined) throw new Error('Не найдена колонка «Артикул вложения (название)»');
  // A skipped row comes back as null, and the empty array in its place makes flatMap leave it out.
  const rows = sheet.slice(headerRow + 1).flatMap((row) => readRow(row, columns) ?? []);
  if (rows.length === 0) throw new Error('В файле не найдено строк отгрузки');
  return rows;
}

function findFivepostHeaderRow(sheet: readonly SheetRow[]): number {
  const found = sheet.slice(0, HEADER_SEARCH_ROWS).findIndex((row) => {
    // Array.from also visits the holes of a sparse row, which map would skip.
    const heads = Array.from(row, headerText).join('|');
    return heads.includes('номер заказа') && heads.includes('артикул');
  });
  // When no row fits, findIndex gives -1 and the first row is tried as the heads. If it has no
  // item column, the caller throws.
  return Math.max(0, found);
}

/**
 * Zero-based column of each field; a field that was not found has no entry.
 */
type Columns = Partial<Record<keyof FivepostSheetRow, number>>;

/** The leftmost head that fits; one column may serve two fields. */
function mapFivepostColumns(header: SheetRow): Columns {
  const heads = Array.from(header, headerText);
  const columns: Columns = {};
  for (const field of FIELDS) {
    // Columns are tried from the left, each against all the texts, so the order of the texts does
    // not matter. With "вес заказа" in column 4 and "вес заказа физический" in column 5, column 4
    // is taken.
    const column = heads.findIndex((head) => FIVEPOST_COLUMN_HEADERS[field].some((text) => head.includes(text)));
    if (column >= 0) columns[field] = column;
  }
  return columns;
}

/** Null for blank rows and for the line of totals. */
function readRow(row: SheetRow, columns: Columns): FivepostSheetRow | null {
  // Index -1 is never a cell, so an absent column gives undefined instead of another field's
  // value.
  const cell = (field: keyof FivepostSheetRow) => row[columns[field] ?? -1];
  const text = (field: keyof FivepostSheetRow) => cellText(cell(field));
  const number = (field: keyof FivepostSheetRow) => readNumber(cell(field));
  const [clientOrderNo, partnerOrderNo, itemName] = [text('clientOrderNo'), text('partnerOrderNo'), text('itemName')];
  // Either order number or the item name is enough to keep a row, unless it is the line of totals.
  if ((!clientOrderNo && !partnerOrderNo && !itemName) || isTotalRow(row)) return null;
  return {
    clientOrderNo,
    partnerOrderNo,
    teBarcode: text('teBarcode'),
    placesCount: wholeCount(number('placesCount')),
    omniBarcode: text('omniBarcode'),
    itemName,
    unitCost: number('unitCost'),
    totalCost: number('totalCost'),
    weightG: number('weightG'),
    lengthMm: number('lengthMm'),
    widthMm: number('widthMm'),
    heightMm: number('heightMm'),
  };
}

/** The parcels as places of the order. */
export function fivepostRowsToPlaces(rows: readonly FivepostRow[]): UpdPlace[] {
  // Each row becomes a place of its own; rows of one parcel are not joined here. A row with
  // barcode "46" and item "Mug" reads "46 · Mug". The unit cost is preferred as the price, and a
  // cost of 0 counts as known, since only null falls through to the next one.
  return rows.map((row, index) => {
    const { omniBarcode, placesCount, unitCost, totalCost, clientOrderNo, partnerOrderNo } = row;
    const name = row.itemNameRu || row.itemName || omniBarcode || `Место ${index + 1}`;
    return {
      n: index + 1,
      posylka: omniBarcode ? `${omniBarcode} · ${name}` : name,
      items: [{ name, quantity: placesCount, price: unitCost ?? totalCost ?? 0 }],
      otskanirvano: false,
      dataSkanirovaniya: '',
      perevozka: clientOrderNo || partnerOrderNo,
    };
  });
}
