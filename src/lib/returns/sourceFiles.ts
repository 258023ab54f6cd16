/*
 * Turns the bytes of a chosen file into a shipment list or a packing list. Both parsers go through
 * readList, which has the sheets read in the background, takes the table of the first and keeps
 * only the names of the others that hold rows. Each parser then applies its own checks and throws
 * a text that names the file.
 */
import { readSheetsInBackground } from '@/lib/spreadsheets/background';
import { type TrimmedSheet, UNREADABLE_TEXT } from '@/lib/spreadsheets/sheetReader';
import { type ListTable, readListTable } from './listTable';
import type { PackingListFile, ShipmentFile } from './types';
import { formerUlNumber, readUlDate, readUlNumber } from './ulTitles';

type Bytes = ArrayBuffer | Uint8Array<ArrayBuffer>;

/** The parcels of a shipment list with their cargo places. Fails with a text for the user. */
export async function parseShipmentFile(bytes: Bytes, fileName: string): Promise<ShipmentFile> {
  const file = `«${fileName || 'отправка'}»`;
  const { rows, furtherLists } = await readList(bytes, file, {
    empty: 'Файл отправки пуст',
    noHeadings: `${file}: не найдена строка заголовков (Номер п/п / Грузовое место / Номер посылки)`,
  });
  // Rows with a place alone are dropped; a parcel that occurs twice stays twice.
  const pairs = rows.filter(({ parcel }) => parcel).map(({ cargoPlace, parcel }) => ({ cargoPlace, parcel }));
  if (pairs.length === 0) throw new Error(`${file}: нет строк с номером посылки`);
  return { fileName, furtherLists, pairs };
}

/** A packing list with its number and date. Fails with a text for the user. */
export async function parsePackingListFile(bytes: Bytes, fileName: string): Promise<PackingListFile> {
  const file = `«${fileName}»`;
  const { titles, rows, furtherLists } = await readList(bytes, file, {
    empty: `${file}: пустой файл`,
    noHeadings: `${file}: не найдена шапка УЛ`,
  });
  // Checked before the rows, so a list that lacks both number and rows is reported for its number.
  const ulNumber = readUlNumber(fileName, titles);
  if (!ulNumber) throw new Error(`${file}: не удалось определить номер УЛ из имени файла или заголовка`);
  if (rows.length === 0) throw new Error(`${file}: нет строк данных`);
  return {
    fileName,
    furtherLists,
    ulNumber,
    formerUlNumber: formerUlNumber(fileName, titles),
    ulDate: readUlDate(titles),
    sheet: { ulNumber, rows },
  };
}

/** The list on the first sheet, and the names of further sheets with a list of their own. */
async function readList(
  bytes: Bytes,
  file: string,
  faults: { empty: string; noHeadings: string },
): Promise<ListTable & { furtherLists: string[] }> {
  const [first, ...further] = await readGrids(bytes, file);
  if (!first) throw new Error(faults.empty);
  const table = readListTable(first);
  if (!table) throw new Error(faults.noHeadings);
  // A sheet without headings gives undefined and one with headings only gives 0; both fall out.
  const furtherLists = further.filter((sheet) => readListTable(sheet)?.rows.length).map(({ name }) => name);
  return { ...table, furtherLists };
}

async function readGrids(bytes: Bytes, file: string): Promise<TrimmedSheet[]> {
  try {
    // Without await a rejection would leave the function past the catch below.
    return await readSheetsInBackground(bytes);
  } catch (failure) {
    // Told by its text alone, so the reader's message must arrive here unchanged. Other failures
    // pass through as they are.
    const isDamaged = failure instanceof Error && failure.message === UNREADABLE_TEXT;
    throw isDamaged ? new Error(`${file}: не удалось прочитать файл`) : failure;
  }
}
