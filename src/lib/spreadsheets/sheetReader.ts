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
export const readFileRows = (file: File): Promise<Rows | null> => readRows(() => file.arrayBuffer());

/** The same from bytes, without the blank margins above and on the left. Dates come as `Date`, empty cells as "". */
export async function readTrimmedRows(bytes: Bytes): Promise<Rows | null> {
  const rows = await readRows(async () => bytes, { cellDates: true }, { defval: '' });
  return rows && withoutMargins(rows);
}

function withoutMargins(rows: Rows): Rows {
  const margins = rows.map((row) => row.findIndex((cell) => cell !== ''));
  const top = margins.findIndex((margin) => margin >= 0);
  if (top < 0) return [];
  const left = margins.reduce(
    (least, margin) => (margin >= 0 ? Math.min(least, margin) : least),
    Number.POSITIVE_INFINITY,
  );
  return rows.slice(top).map((row) => (left ? row.slice(left) : row));
}

async function readRows(
  content: () => Promise<Bytes>,
  parsing: ParsingOptions = {},
  cells: Sheet2JSONOpts = {},
): Promise<Rows | null> {
  // Without it nothing is known about the file, least of all that it is damaged.
  const { read, set_cptable, utils } = await loadReader();
  try {
    const bytes = new Uint8Array(await content());
    if (BINARY_WORKBOOK.every((byte, place) => bytes[place] === byte)) {
      // The oldest of them hold Russian letters in a code page of their own.
      set_cptable(await import('@e965/xlsx/dist/cpexcel.full.mjs'));
    }
    // Some programs state a sheet of a million rows; the cells tell how large it is.
    // Many programs write web pages and call them workbooks: "1,25" and "0000413" are texts there, whatever English makes of them.
    const { SheetNames, Sheets } = read(bytes, { ...parsing, type: 'array', nodim: true, raw: true });
    const sheet = Sheets[SheetNames[0] ?? ''];
    if (!sheet) return null;
    for (const cell of Object.values<CellObject>(sheet)) keepLeadingZeros(cell);
    const { s: first, e: last } = utils.decode_range(sheet['!ref'] ?? 'A1');
    if ((last.r - first.r + 1) * (last.c - first.c + 1) > LARGEST_SHEET) throw new Error('The sheet is too large');
    const rows = utils.sheet_to_json<unknown[]>(sheet, { ...cells, header: 1, blankrows: true });
    return rows.some((row) => row.length > 0) ? rows : [];
  } catch {
    // Damaged or protected; the reader says so in English.
    throw new Error(UNREADABLE_TEXT);
  }
}

/** A barcode or a parcel's number may be kept as a number that only its cell's format shows in full. */
function keepLeadingZeros(cell: CellObject): void {
  if (cell.t === 'n' && cell.w && /^0\d+$/.test(cell.w)) Object.assign(cell, { t: 's', v: cell.w });
}

export const UNREADABLE_TEXT = 'Не удалось прочитать файл';
