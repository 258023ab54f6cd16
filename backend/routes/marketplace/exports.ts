import { readNumber } from '@/lib/wire/numbers';
import { asText, type WireRecord } from '@/lib/wire/record';
import { checksum } from '../../sample/photo';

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
    typeof cell === 'number' ? String(cell).replace('.', ',') : `"${cell.replaceAll('"', '""')}"`;
  return `\ufeff${table.map((cells) => cells.map(quoted).join(';')).join('\r\n')}\r\n`;
}

export function workbookOf(table: readonly Cell[][]): Promise<ArrayBuffer> {
  const cells = (row: readonly Cell[]) =>
    row.map((cell) =>
      typeof cell === 'number'
        ? `<c><v>${cell}</v></c>`
        : `<c t="inlineStr"><is><t xml:space="preserve">${escapeXml(cell)}</t></is></c>`,
    );
  const sheet = table.map((row) => `<row>${cells(row).join('')}</row>`).join('');
  const main = 'http://schemas.openxmlformats.org/spreadsheetml/2006/main';
  const office = 'http://schemas.openxmlformats.org/officeDocument/2006/relationships';
  const packages = 'http://schemas.openxmlformats.org/package/2006';
  const type = 'application/vnd.openxmlformats-officedocument.spreadsheetml';
  return zip({
    '[Content_Types].xml': `<Types xmlns="${packages}/content-types"><Default Extension="rels" ContentType="application/vnd.openxmlformats-package.relationships+xml"/><Override PartName="/xl/workbook.xml" ContentType="${type}.sheet.main+xml"/><Override PartName="/xl/worksheets/sheet1.xml" ContentType="${type}.worksheet+xml"/></Types>`,
    '_rels/.rels': `<Relationships xmlns="${packages}/relationships"><Relationship Id="rId1" Type="${office}/officeDocument" Target="xl/workbook.xml"/></Relationships>`,
    'xl/workbook.xml': `<workbook xmlns="${main}" xmlns:r="${office}"><sheets><sheet name="Wildberries" sheetId="1" r:id="rId1"/></sheets></workbook>`,
    'xl/_rels/workbook.xml.rels': `<Relationships xmlns="${packages}/relationships"><Relationship Id="rId1" Type="${office}/worksheet" Target="worksheets/sheet1.xml"/></Relationships>`,
    'xl/worksheets/sheet1.xml': `<worksheet xmlns="${main}"><sheetData>${sheet}</sheetData></worksheet>`,
  });
}

function escapeXml(text: string): string {
  return text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');
}

/** An archive of texts, uncompressed. */
async function zip(files: Readonly<Record<string, string>>): Promise<ArrayBuffer> {
  const entries: Uint8Array<ArrayBuffer>[] = [];
  const directory: Uint8Array<ArrayBuffer>[] = [];
  let offset = 0;
  for (const [path, text] of Object.entries(files)) {
    const name = new TextEncoder().encode(path);
    const data = new TextEncoder().encode(`<?xml version="1.0" encoding="UTF-8"?>${text}`);
    const facts = [
      // Version, flags, method, time and the first day that the format knows.
      ...[20, 0, 0, 0, 0x21].flatMap((value) => littleEndian(value, 2)),
      ...[checksum(data), data.length, data.length].flatMap((value) => littleEndian(value, 4)),
      ...[name.length, 0].flatMap((value) => littleEndian(value, 2)),
    ];
    const entry = new Uint8Array([...littleEndian(0x04034b50, 4), ...facts]);
    entries.push(entry, name, data);
    directory.push(
      new Uint8Array([
        ...littleEndian(0x02014b50, 4),
        ...littleEndian(20, 2),
        ...facts,
        ...littleEndian(0, 10),
        ...littleEndian(offset, 4),
      ]),
      name,
    );
    offset += entry.length + name.length + data.length;
  }
  const count = littleEndian(Object.keys(files).length, 2);
  const size = directory.reduce((sum, part) => sum + part.length, 0);
  const end = [
    ...littleEndian(0x06054b50, 4),
    ...littleEndian(0, 4),
    ...count,
    ...count,
    ...littleEndian(size, 4),
    ...littleEndian(offset, 4),
    ...littleEndian(0, 2),
  ];
  return new Blob([...entries, ...directory, new Uint8Array(end)]).arrayBuffer();
}

function littleEndian(value: number, length: number): number[] {
  return Array.from({ length }, (_, place) => Math.floor(value / 256 ** place) % 256);
}
