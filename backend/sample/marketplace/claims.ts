/*
 * Makes three sample uploads of claims from the lines of the inventories, each with its own column
 * headings. `buildClaims` picks lines with `spread`, and `revisionOf` turns them into file rows
 * with lowered prices and invented details. The details follow from a row's index, so the order of
 * the lines decides them.
 */
import { russianDay, shiftDay } from '../calendar';
import type { ClaimLine, ClaimsRevision, Inventory, InventoryLine } from './records';

/** How an office heads the columns of its claims files. */
interface Headings {
  barcode: string;
  price: string;
  status: string;
  comment: string;
}

/**
 * The three sets name the same four columns differently; the blanks around the old status heading
 * are part of it.
 */
const USUAL: Headings = { barcode: 'ШК', price: 'Цена, руб.', status: 'Статус', comment: 'Комментарий' };
const OLD: Headings = { barcode: 'Баркод', price: 'Цена руб.', status: ' СТАТУС ', comment: 'Описание' };
const FOREIGN: Headings = { barcode: 'Barcode', price: 'Цена, руб', status: 'status', comment: 'Комментарий' };

const KINDS = ['Брак', 'Недостача', 'Подмена'];
const DEFECTS = ['Вскрыта упаковка', 'Нет вложения', 'Бой', 'Следы носки'];
const CENTRES = ['Коледино', 'Электросталь', 'Казань', 'Шушары'];

/** The last one, with 1,200 lines, feeds the summary. */
export function buildClaims(inventories: readonly Inventory[], now: Date): ClaimsRevision[] {
  // Throws on an empty list of inventories, as `reduce` has no starting value. Among equally long
  // ones the first wins.
  const large = inventories.reduce((one, other) => (other.lines.length > one.lines.length ? other : one));
  const others = inventories.filter((inventory) => inventory !== large).flatMap(({ lines }) => lines);
  // 420 and 660 lines, with the 120 unknown ones below, make the 1,200.
  const claimed = [...spread(large.lines, 420), ...spread(others, 660)];
  // Whatever was sent without an inventory.
  const unknown = Array.from({ length: 120 }, (_, index) => ({
    shk: index % 40 === 7 ? '' : `4699000${String(index * 37).padStart(6, '0')}`,
    priceRub: 350 + index * 20,
  }));
  const early = shiftDay(now, -64, 11, 5);
  const later = shiftDay(now, -31, 16, 40);
  const last = shiftDay(now, -3, 9, 25);
  return [
    revisionOf(1, 'Претензии лето.xlsx', early, spread(others, 46), OLD),
    revisionOf(2, 'claims_export.csv', later, spread(others, 75), FOREIGN),
    revisionOf(3, 'Претензии WB.xlsx', last, [...claimed, ...unknown], USUAL),
  ];
}

/** So many of the list, from its beginning to its end. */
function spread<T>(list: readonly T[], count: number): T[] {
  // Four out of ten lines are those at 0, 2, 5 and 7. A list shorter than `count` repeats lines;
  // an empty one gives none.
  return Array.from({ length: count }, (_, index) => list[Math.floor((index * list.length) / count)]).flatMap(
    (entry) => entry ?? [],
  );
}

export function revisionOf(
  id: number,
  sourceFilename: string,
  uploadedAt: Date,
  claimed: readonly Pick<InventoryLine, 'shk' | 'priceRub'>[],
  headings = USUAL,
): ClaimsRevision {
  // Both dates of a row use `index % 5`, so the claim always follows the payment request by seven
  // days.
  const day = (before: number) => russianDay(shiftDay(uploadedAt, -before));
  const lineOf = ({ shk, priceRub: sentFor }: (typeof claimed)[number], index: number): ClaimLine => {
    // The marketplace keeps its commission.
    const priceRub = Math.round(sentFor * 0.85);
    // A line sent for 1000 is claimed at 850, in `priceRub` and in the price column alike. A line
    // without a barcode gets a parcel code instead.
    return {
      shk,
      priceRub,
      columns: {
        ID: 770_000 + id * 10_000 + index,
        Тип: KINDS[index % KINDS.length] ?? '',
        'ID заявки на оплату': 9_100_000 + index * 3,
        'Тип брака': DEFECTS[index % DEFECTS.length] ?? '',
        'Дата заявки на оплату': day(9 + (index % 5)),
        СЦ: CENTRES[index % CENTRES.length] ?? '',
        'Дата претензии': day(2 + (index % 5)),
        [headings.barcode]: shk,
        [headings.price]: priceRub,
        [headings.comment]: index % 4 === 0 ? 'Фото приложены' : '',
        'Отмена удержания': index % 11 === 3 ? 'Да' : '',
        [headings.status]: 'Подтверждено',
      },
      ...(!shk && { parcelCode: `Посылка GA${id}${index}-WB` }),
    };
  };
  return { id, sourceFilename, uploadedAt, lines: claimed.map(lineOf) };
}
