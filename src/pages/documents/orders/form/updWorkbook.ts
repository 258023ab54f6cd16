import { describePlaceItems } from '@/lib/orders/goodsText';
import type { UpdItem, UpdPlace } from '@/lib/orders/orderRows';
import { cellText, headerText, isExcelFile, readFirstSheet, type SheetRow } from '@/lib/spreadsheets/readFirstSheet';
import { readNumber } from '@/lib/wire/numbers';

/** Deals the goods of a transfer document into so many places. */
export async function parseUpdWorkbookToPlaces(file: File, placeCount: number): Promise<UpdPlace[]> {
  if (!isExcelFile(file)) {
    throw new Error('УПД: поддерживается только Excel (.xlsx, .xls). PDF будет добавлен позже.');
  }
  const sheet = await readFirstSheet(file);
  if (!sheet?.length) throw new Error('Файл пустой или не удалось прочитать');
  return distributeItemsToPlaces(extractUpdItems(sheet), placeCount);
}

// ---------- Head ----------

const HEADER_SEARCH_ROWS = 35;

const isNameHead = (head: string): boolean => head.includes('наименование') && /товар|работ|услуг/.test(head);

/** "Количество", also broken over two lines: "Коли- чество", and in short: "Кол-во", "Кол.". */
const isQuantityHead = (head: string): boolean =>
  /коли.*чество|кол(?:.?во|\.)/.test(head) && !/мест|короб|масс/.test(head);

const isPriceHead = (head: string): boolean =>
  (head.includes('цена') && !head.includes('стоимость')) || (head.includes('тариф') && head.includes('единиц'));

interface UpdHeader {
  row: number;
  nameColumn: number;
  /** -1 when there is none, like the price. */
  quantityColumn: number;
  priceColumn: number;
}

/** Programs lay the form out differently: the row that names most of what is needed is its head. */
export function findUpdHeaderRow(sheet: readonly SheetRow[]): UpdHeader | null {
  let best: UpdHeader | null = null;
  sheet.slice(0, HEADER_SEARCH_ROWS).forEach((cells, row) => {
    const heads = Array.from(cells, headerText);
    const nameColumn = heads.findIndex(isNameHead);
    if (nameColumn < 0) return;
    const quantityColumn = columnBeside(heads, isQuantityHead, nameColumn);
    const priceColumn = columnBeside(heads, isPriceHead, nameColumn);
    const found = { row, nameColumn, quantityColumn, priceColumn };
    if (!best || completeness(found) > completeness(best)) best = found;
  });
  return best;
}

const completeness = ({ quantityColumn, priceColumn }: UpdHeader): number =>
  (quantityColumn < 0 ? 0 : 2) + (priceColumn < 0 ? 0 : 1);

/** The first fitting head behind the name, else the last one before it. */
function columnBeside(heads: readonly string[], fits: (head: string) => boolean, nameColumn: number): number {
  const behind = heads.findIndex((head, column) => column > nameColumn && fits(head));
  return behind < 0 ? heads.findLastIndex(fits) : behind;
}

// ---------- Goods ----------

export function extractUpdItems(sheet: readonly SheetRow[]): UpdItem[] {
  const header = findUpdHeaderRow(sheet);
  if (!header) return [];
  const { row, nameColumn, quantityColumn, priceColumn } = header;
  return sheet.slice(row + 1).flatMap((cells) => {
    if (isTotalRow(cells) || isColumnNumbersRow(cells)) return [];
    const name = cellText(cells[nameColumn]);
    const quantity = readNumber(cells[quantityColumn]);
    const price = readNumber(cells[priceColumn]);
    const isProduct = name && ((quantity ?? 0) > 0 || (price ?? 0) > 0);
    return isProduct ? [{ name, quantity: quantity ?? 1, price: price ?? 0 }] : [];
  });
}

/** Begins with "Итого" or "Всего к оплате". */
export const isTotalRow = (cells: SheetRow): boolean =>
  /^(?:итого|всего)(?!\p{L})/iu.test(cellText(cells.find((cell) => cellText(cell))));

/** "А 1 1а 2 3" below the head. */
const isColumnNumbersRow = (cells: SheetRow): boolean =>
  cells.every((cell) => /^(?:[a-zа-я]|\d{1,2}[a-zа-я]?)?$/i.test(cellText(cell)));

// ---------- Places ----------

/** No order has more; a slip of the finger could ask for a billion. */
const MOST_PLACES = 10_000;

/** Which goods lie in which place nobody knows: they are dealt out at random. */
export function distributeItemsToPlaces(
  items: readonly UpdItem[],
  placeCount: number,
  random: () => number = Math.random,
): UpdPlace[] {
  if (!(placeCount >= 1 && placeCount <= MOST_PLACES)) throw new Error('Укажите корректное количество мест');
  if (items.length === 0) throw new Error('В УПД не найдено строк номенклатуры');
  const held = Array.from({ length: placeCount }, (): UpdItem[] => []);
  items
    .map((item) => ({ item, turn: random() }))
    .sort((one, other) => one.turn - other.turn)
    .forEach(({ item }, position) => {
      held[position % held.length]?.push(item);
    });
  return held.map((goods, index) => ({
    n: index + 1,
    posylka: describePlaceItems(goods, index + 1),
    items: goods,
    otskanirvano: false,
    dataSkanirovaniya: '',
    perevozka: '',
  }));
}
