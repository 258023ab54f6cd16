/*
 * Derives sample inventories by arithmetic from their position and id, so lists built for the same
 * moment share numbers and dates. buildInventories picks number, date and size, and inventoryOf
 * fills the lines through lineOf, which other code can also use for a single inventory.
 */
import { shiftDay } from '../calendar';
import { COMPANIES } from '../companies';
import { goodsOf } from '../goods';
import type { Inventory, InventoryLine } from './records';

const COUNT = 130;
/** How many days lie between two. */
const PACE = 2;
/** Sent a week ago, with as many lines as an answer may hold. */
const LARGE = COUNT - 4;
const LARGE_LINES = 15_000;
const FIRST_NUMBER = 2_804_100;

const SELLERS = [COMPANIES.yantar, COMPANIES.parcels, COMPANIES.tkach, COMPANIES.farfor, COMPANIES.korneeva] as const;
const BRANDS = ['Янтарный берег', 'Norrlicht', 'Северный ткач', 'Верба', 'Портовый город'];

/** Oldest first. */
export function buildInventories(now: Date): Inventory[] {
  return Array.from({ length: COUNT }, (_, index) => {
    const number = FIRST_NUMBER + index * 7;
    // The last index, 129, falls on now, and index 0 falls 258 days earlier.
    const createdAt = shiftDay(now, (index + 1 - COUNT) * PACE);
    return inventoryOf(String(number), createdAt, index === LARGE ? LARGE_LINES : 9 + ((index * 5) % 17));
  });
}

export function inventoryOf(id: string, createdAt: Date, lineCount: number): Inventory {
  // An id that is no number gives NaN, so its length seeds the arithmetic instead.
  const seed = Number(id) || id.length;
  return { id, createdAt, lines: Array.from({ length: lineCount }, (_, place) => lineOf(seed, place)) };
}

const LINES_IN_BOX = 4;

/**
 * Four neighbouring lines share a box: for inventory 2804100, place 5 gives box 28041000002 and
 * barcode 46280410000006. The padding has room for 15,000 lines in 3,750 boxes.
 */
function lineOf(inventory: number, place: number): InventoryLine {
  const box = `${inventory}${String(Math.floor(place / LINES_IN_BOX) + 1).padStart(4, '0')}`;
  const line = `${inventory}${String(place + 1).padStart(5, '0')}`;
  const kind = (inventory + place) % SELLERS.length;
  const [goods] = goodsOf(SELLERS[kind] ?? COMPANIES.yantar, inventory + place * 31);
  return {
    rowNumber: place + 1,
    boxNumber: box,
    boxShk: `20${box}`,
    shk: `46${line}`,
    article: `${kind + 1}0${(inventory * 13 + place * 7) % 9000}`,
    brand: BRANDS[kind] ?? '',
    description: goods?.name ?? '',
    priceRub: (goods?.price ?? 0) + (place % 3) * 0.5,
    massKg: (2 + (place % 14)) / 10,
  };
}
