import { csvText } from '@/lib/format/csv';
import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';

/** Columns of the files, in their order. What has no heading is not exported. */
const HEADINGS: Readonly<Record<string, string>> = {
  documentNumber: 'Номер документа',
  batchId: 'Партия',
  revisionNumber: 'Ревизия',
  sourceFilename: 'Файл',
  uploadedAt: 'Дата загрузки',
  shk: 'ШК',
  boxId: 'Номер короба',
  inboundBoxShk: 'ШК короба',
  claimRowNumber: 'Номер строки претензии',
  claimPriceRub: 'Цена из претензии',
  inventoryNumber: 'Номер описи',
  inventoryCreatedAt: 'Дата описи',
  inboundRowNumber: 'Номер строки в описи',
  inboundTitle: 'Описание в описи',
  inboundPriceRub: 'Стоимость в описи',
  lvPerevozkaNasha: 'Перевозка QUARN',
  lvDataDostavleno: 'Дата доставлено',
  boxCount: 'Кол-во мест',
  matchedCount: 'Кол-во найдено',
  itemCount: 'Кол-во строк',
  totalPriceRub: 'Общая стоимость',
  totalAmountRub: 'Сумма',
};

type Cell = string | number;

/** Headings first, then a line for each row. */
export function exportedRows(rows: readonly WireRecord[]): Cell[][] {
  const columns = Object.keys(HEADINGS).filter((key) => rows.some((row) => key in row));
  // Amounts come as texts, too; barcodes have to stay texts.
  const cell = (key: string, value: unknown): Cell =>
    (key.endsWith('Rub') ? readNumber(value) : null) ?? (typeof value === 'number' ? value : asText(value));
  return [columns.map((key) => HEADINGS[key] ?? ''), ...rows.map((row) => columns.map((key) => cell(key, row[key])))];
}

/** With the mark by which spreadsheet programs know the letters, and semicolons, as they expect them in Russia. */
export function csvOf(table: readonly Cell[][]): string {
  const quoted = (cell: Cell) =>
    typeof cell === 'number' ? String(cell).replace('.', ',') : `"${csvText(cell).replaceAll('"', '""')}"`;
  return `\ufeff${table.map((cells) => cells.map(quoted).join(';')).join('\r\n')}\r\n`;
}

export async function workbookOf(table: readonly Cell[][]): Promise<ArrayBuffer> {
  const { utils, write } = await import('@e965/xlsx');
  const book = utils.book_new(utils.aoa_to_sheet([...table]), 'Wildberries');
  return write(book, { type: 'array', bookType: 'xlsx' });
}
