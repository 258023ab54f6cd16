import type { SheetData } from 'write-excel-file/universal';

export interface WrittenRow {
  values: readonly unknown[];
  isBold?: boolean;
  /** "#FFF8E6" behind every cell, blank ones included. */
  fill?: string;
  /** Other colours for single cells, by their place. */
  cellFills?: Readonly<Record<number, string>>;
}

export interface WrittenSheet {
  name: string;
  rows: readonly WrittenRow[];
}

/** The bytes of an Excel workbook. The writer loads on first use. */
export async function writeWorkbook(sheets: readonly WrittenSheet[]): Promise<Uint8Array<ArrayBuffer>> {
  const { default: write } = await import('write-excel-file/universal');
  const written = sheets.map(({ name, rows }) => ({ sheet: worksheetName(name), data: rows.map(writerRow) }));
  const file = await write(written).toBlob();
  return new Uint8Array(await file.arrayBuffer());
}

function writerRow({ values, isBold, fill, cellFills }: WrittenRow): SheetData[number] {
  return values.map((value, place) => {
    const backgroundColor = cellFills?.[place] ?? fill;
    return {
      ...writerValue(value),
      ...(isBold && { fontWeight: 'bold' as const }),
      ...(backgroundColor && { backgroundColor }),
    };
  });
}

/** Numbers stay numbers. Everything else is text, also what looks like a formula. */
function writerValue(value: unknown) {
  if (typeof value === 'number' && Number.isFinite(value)) return { value, type: Number };
  const text = typeof value === 'boolean' ? String(value).toUpperCase() : String(value ?? '');
  return { value: text, type: String };
}

/** Excel takes neither these characters nor longer names. */
const worksheetName = (name: string): string => name.replace(/[\\/?*[\]:]/g, '-').slice(0, 31) || 'Лист1';
