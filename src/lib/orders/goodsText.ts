import { ruNumber } from '@/lib/format/numbers';
import { readPlainNumber } from '@/lib/wire/numbers';
import type { UpdItem } from './orderRows';

// What a place holds travels as one text: the accounting system has no other field for it.

/** Blanks around it, so that a name may have a middle dot of its own. */
const BETWEEN = ' · ';

function itemText({ name, quantity, price }: UpdItem): string {
  const count = Number.isInteger(quantity) ? String(quantity) : ruNumber(quantity, 3);
  return [name, `${count} шт`, `${ruNumber(price, 2)} ₽`].join(BETWEEN);
}

/** "Кружка · 2 шт · 1 500,5 ₽", or "Место 3 (2 поз.): …; …". */
export function describePlaceItems(items: readonly UpdItem[], placeNumber: number): string {
  const [first] = items;
  if (!first) return `Место ${placeNumber}`;
  if (items.length === 1) return itemText(first);
  return `Место ${placeNumber} (${items.length} поз.): ${items.map(itemText).join('; ')}`;
}

const SEVERAL_ITEMS = /^Место \d+ \(\d+ поз\.\):\s*(\S.*)$/s;
const QUANTITY = /^([\d\s.,]+)шт\.?$/i;
const PRICE = /^([\d\s.,]+)₽$/;
const QUANTITY_AND_PRICE_AT_END = /\s*·[\d\s.,]+шт\.?\s*·[\d\s.,]+₽\s*$/i;

const withoutTail = (name: string): string => name.trim().replace(QUANTITY_AND_PRICE_AT_END, '').trim();

/** Reads `describePlaceItems` back; any other text is one item of that name. */
export function parseGoodsText(text: string): UpdItem[] {
  const goods = text.trim();
  if (!goods) return [];
  const [, list] = SEVERAL_ITEMS.exec(goods) ?? [];
  if (list) return list.split(';').flatMap((part) => parseGoodsText(part).slice(0, 1));

  const parts = goods.split(BETWEEN).map((part) => part.trim());
  const [, quantity] = QUANTITY.exec(parts.at(-2) ?? '') ?? [];
  const [, price] = PRICE.exec(parts.at(-1) ?? '') ?? [];
  const name = withoutTail(parts.slice(0, -2).join(BETWEEN));
  if (quantity === undefined || price === undefined || !name) {
    return [{ name: withoutTail(goods), quantity: 1, price: 0 }];
  }
  return [{ name, quantity: readPlainNumber(quantity) || 1, price: Math.max(0, readPlainNumber(price) ?? 0) }];
}
