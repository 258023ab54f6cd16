import type { CellObject, ParsingOptions, Sheet2JSONOpts } from '@e965/xlsx';

// Runs beside the page: no limit of its own holds for every workbook that somebody may come up with.

type Rows = unknown[][];
type Bytes = ArrayBuffer | Uint8Array<ArrayBuffer>;

/** How the files of old, binary workbooks begin. */
const BINARY_WORKBOOK = [0xd0, 0xcf, 0x11, 0xe0];

/** Cells between the first and the last one. A single cell in the far corner would take all the memory. */
const LARGEST_SHEET = 20_000_000;

/** A large library, which loads on first use. */
export const loadReader = () => import('@e965/xlsx');

/** The rows of a workbook's first sheet, blank ones included; none of a blank sheet, null without a sheet. */
export async function readFileRows(file: File): Promise<Rows | null> {
  const [first] = await readSheets(() => file.arrayBuffer());
  return first?.rows ?? null;
}

export interface TrimmedSheet {
  name: string;
  rows: Rows;
  /** Cells that reach over several rows. Only the first row has their value. */
  tallCells: readonly TallCell[];
}

interface TallCell {
  column: number;
  firstRow: number;
  lastRow: number;
}

/** All sheets, without the blank margins above and on the left. Dates come as `Date`, empty cells as "". */
export async function readTrimmedSheets(bytes: Bytes): Promise<TrimmedSheet[]> {
  const sheets = await readSheets(async () => bytes, { cellDates: true }, { defval: '' });
  return sheets.map(withoutMargins);
}

function withoutMargins({ name, rows, tallCells }: TrimmedSheet): TrimmedSheet {
  const margins = rows.map((row) => row.findIndex((cell) => cell !== ''));
  const top = margins.findIndex((margin) => margin >= 0);
  if (top < 0) return { name, rows: [], tallCells: [] };
  const left = margins.reduce(
    (least, margin) => (margin >= 0 ? Math.min(least, margin) : least),
    Number.POSITIVE_INFINITY,
  );
  return {
    name,
    rows: rows.slice(top).map((row) => (left ? row.slice(left) : row)),
    tallCells: tallCells.map(({ column, firstRow, lastRow }) => ({
      column: column - left,
      firstRow: firstRow - top,
      lastRow: lastRow - top,
    })),
  };
}

async function readSheets(
  content: () => Promise<Bytes>,
  parsing: ParsingOptions = {},
  cells: Sheet2JSONOpts = {},
): Promise<TrimmedSheet[]> {
  // Without it nothing is known about the file, least of all that it is damaged.
  const { read, set_cptable, utils } = await loadReader();
  try {
    const bytes = inUtf8(new Uint8Array(await content()));
    if (BINARY_WORKBOOK.every((byte, place) => bytes[place] === byte)) {
      // The oldest of them hold Russian letters in a code page of their own.
      set_cptable(await import('@e965/xlsx/dist/cpexcel.full.mjs'));
    }
    // Some programs state a sheet of a million rows; the cells tell how large it is.
    // Many programs write web pages and call them workbooks: "1,25" and "0000413" are texts there, whatever English makes of them.
    const { SheetNames, Sheets } = read(bytes, { ...parsing, type: 'array', nodim: true, raw: true });
    return SheetNames.flatMap((name, place) => {
      const sheet = Sheets[name];
      if (!sheet) return [];
      for (const cell of Object.values<CellObject>(sheet)) keepLeadingZeros(cell);
      const { s: first, e: last } = utils.decode_range(sheet['!ref'] ?? 'A1');
      if ((last.r - first.r + 1) * (last.c - first.c + 1) > LARGEST_SHEET) {
        // What stands behind the first sheet is no reason to refuse it.
        if (place > 0) return [];
        throw new Error('The sheet is too large');
      }
      const rows = utils.sheet_to_json<unknown[]>(sheet, { ...cells, header: 1, blankrows: true });
      const tallCells = (sheet['!merges'] ?? [])
        .filter(({ s, e }) => e.r > s.r)
        .map(({ s, e }) => ({ column: s.c - first.c, firstRow: s.r - first.r, lastRow: e.r - first.r }));
      return { name, rows: rows.some((row) => row.length > 0) ? rows : [], tallCells };
    });
  } catch {
    // Damaged or protected; the reader says so in English.
    throw new Error(UNREADABLE_TEXT);
  }
}

/** Web pages and texts that call themselves workbooks may be in the code page of old Russian programs. */
function inUtf8(bytes: Uint8Array): Uint8Array {
  const isText = bytes.subarray(0, 512).every((byte) => byte > 8);
  if (!isText) return bytes;
  let text: string;
  try {
    text = new TextDecoder('utf-8', { fatal: true }).decode(bytes);
  } catch {
    text = new TextDecoder('windows-1251').decode(bytes);
  }
  // Without the mark the reader takes a plain text for a western one.
  return new TextEncoder().encode(`\uFEFF${text}`);
}

/** A barcode or a parcel's number may be kept as a number that only its cell's format shows in full. */
function keepLeadingZeros(cell: CellObject): void {
  if (cell.t === 'n' && cell.w && /^0\d+$/.test(cell.w)) Object.assign(cell, { t: 's', v: cell.w });
}

export const UNREADABLE_TEXT = 'Не удалось прочитать файл';
