import { isoDate } from '@/lib/dates/calendar';
import { getDateInfo } from '@/lib/dates/format';
import { headerText, type SheetRow } from '@/lib/spreadsheets/readFirstSheet';
import type { TrimmedSheet } from '@/lib/spreadsheets/sheetReader';
import { readPlainNumber } from '@/lib/wire/numbers';
import { asText } from '@/lib/wire/record';
import type { PackingListRow } from './types';

// Offices put titles above a list, totals and signatures below it, and empty lines anywhere.

/** Tells a column by its heading in small letters, with "е" for "ё". */
type HeadingTest = (heading: string) => boolean;
type Field = keyof PackingListRow;

const HEADING_ROWS = 20;

const has =
  (...parts: string[]): HeadingTest =>
  (heading) =>
    parts.every((part) => heading.includes(part));

/** What makes a row the heading row. */
const MAIN_HEADINGS = { rowNum: has('п/п'), cargoPlace: has('грузов', 'мест'), parcel: has('посыл') };

/** In the usual order of the columns. Of several names the first that is there counts. */
const HEADINGS: Record<Field, readonly HeadingTest[]> = {
  rowNum: [MAIN_HEADINGS.rowNum],
  cargoPlace: [MAIN_HEADINGS.cargoPlace],
  parcel: [MAIN_HEADINGS.parcel],
  airport: [has('аэропорт'), has('пункт назнач')],
  weight: [has('вес')],
  volume: [has('объем')],
  category: [has('категор')],
  name: [has('наимен')],
  qty: [(heading) => heading.startsWith('кол')],
  cost: [has('стоим'), has('сумм'), (heading) => /(?<![а-я])цен/.test(heading)],
};

/** What was weighed goes before what was declared; the price of a piece and a weight made of the volume come last. */
const PREFERENCES: readonly HeadingTest[] = [has('факт'), (heading) => !/за ед|объемн/.test(heading), () => true];

/** These a merged cell gives to all its rows. */
const SHARED_FIELDS: readonly Field[] = ['cargoPlace', 'parcel', 'airport', 'category', 'name'];

export interface ListTable {
  /** The lines above the headings. */
  titles: string[];
  rows: PackingListRow[];
}

/** The list on a sheet; null without its headings. */
export function readListTable({ rows: grid, tallCells }: TrimmedSheet): ListTable | null {
  const headingRow = findHeaderRow(grid);
  const [headings, ...body] = headingRow < 0 ? [] : grid.slice(headingRow);
  if (!headings) return null;
  const columns = findColumns(headings, body[0] ?? []);

  for (const { column, firstRow, lastRow } of tallCells) {
    // A logo above the list is none of its cells.
    if (firstRow <= headingRow || !SHARED_FIELDS.some((field) => columns[field] === column)) continue;
    for (const row of grid.slice(firstRow + 1, lastRow + 1)) row[column] = grid[firstRow]?.[column];
  }

  const rows: PackingListRow[] = [];
  let isBehindGap = false;
  for (const cells of body) {
    const row = readRow(cells, columns);
    const isNumbered = readPlainNumber(row.rowNum) !== null;
    if (!row.rowNum && !row.cargoPlace && !row.parcel) {
      const above = rows.at(-1);
      // Further goods of a parcel may have nothing but a name and a quantity.
      if (above && !isBehindGap && row.name && row.qty && !isTotalsOrScale(cells)) {
        const { cargoPlace, parcel, airport } = above;
        rows.push({ ...row, cargoPlace, parcel, airport });
      } else isBehindGap = above !== undefined;
    }
    // Signatures and repeated headings have no digits there.
    else if ((isNumbered || (!isBehindGap && /\d/.test(row.parcel || row.cargoPlace))) && !isTotalsOrScale(cells)) {
      rows.push(row);
      isBehindGap = false;
    }
  }
  // A date that the file holds as a date is no part of a title.
  const titles = grid.slice(0, headingRow).map((cells) => cells.map(asText).filter(Boolean).join(' '));
  return { titles, rows: numberGoods(rows) };
}

/** Further goods of a parcel share its number or have none, but everything else tells them by it: "7", "7/2", "7/3". */
function numberGoods(rows: readonly PackingListRow[]): PackingListRow[] {
  let first: PackingListRow | undefined;
  let count = 1;
  return rows.map((row) => {
    const isFurther = row.parcel && row.parcel === first?.parcel && (!row.rowNum || row.rowNum === first.rowNum);
    if (isFurther) return { ...row, rowNum: `${first?.rowNum}/${++count}` };
    first = row;
    count = 1;
    return row;
  });
}

const mainColumns = (row: SheetRow): number[] =>
  Object.values(MAIN_HEADINGS).map((test) => row.findIndex((cell) => test(headerText(cell))));

/** -1 without one near the top. */
const findHeaderRow = (grid: readonly SheetRow[]): number =>
  grid.slice(0, HEADING_ROWS).findIndex((row) => !mainColumns(row).includes(-1));

/** -1 for a column that the list does not have. */
function findColumns(headings: SheetRow, below: SheetRow): Record<Field, number> {
  const hasTwoLines = mainColumns(headings).every((column) => !textOf(below[column]));
  let group = '';
  // "Вес, кг" may stand over "заявл." and "факт.".
  const texts = headings.map((cell, column) => {
    group = headerText(cell) || group;
    return hasTwoLines ? `${group} ${headerText(below[column])}` : group;
  });

  const fields = Object.keys(HEADINGS) as Field[];
  const found = fields.map((field) => findColumn(texts, HEADINGS[field]));
  const isUsual = found.every((column, place) => column < 0 || column === place);
  return Object.fromEntries(fields.map((field, place) => [field, isUsual ? place : found[place]])) as Record<
    Field,
    number
  >;
}

function findColumn(headings: readonly string[], names: readonly HeadingTest[]): number {
  for (const isPreferred of PREFERENCES) {
    for (const test of names) {
      const column = headings.findIndex((heading) => test(heading) && isPreferred(heading));
      if (column >= 0) return column;
    }
  }
  return -1;
}

function readRow(cells: SheetRow, columns: Record<Field, number>): PackingListRow {
  const text = (field: Field) => textOf(cells[columns[field]]);
  const value = (field: Field) => plainValue(cells[columns[field]]);
  return {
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
}

/** "Итого", or the numbers of the columns in official forms. */
function isTotalsOrScale(cells: SheetRow): boolean {
  const texts = cells.map(textOf).filter(Boolean);
  return (
    texts.some((text) => /^(?:итого|всего)(?!\p{L})/iu.test(text)) ||
    texts.every((text, place) => text === String(place + 1))
  );
}

/** Neither the stored workbook nor the writer keeps a date as it is, so it becomes the text that people see. */
const plainValue = (cell: unknown): unknown => (cell instanceof Date ? getDateInfo(isoDate(cell)).text : (cell ?? ''));

const textOf = (cell: unknown): string => asText(plainValue(cell));
