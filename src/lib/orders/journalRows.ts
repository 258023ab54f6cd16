import { joinRouteLabel } from '@/lib/cargo/places';
import { ruNumber } from '@/lib/format/numbers';
import { asText, firstText, type WireRecord } from '@/lib/wire/record';
import { parseGoodsText } from './goodsText';
import type { UpdItem, UpdPlace } from './orderRows';

const FROM_KEYS = ['АдресОтправки', 'ПунктОтправкиНаименование', 'ПунктОтправки', 'ПунктОтправления', 'SenderPoint'];
const TO_KEYS = `АдресНазначения ПунктНазначенияНаименование ПунктНазначения ПунктДоставки DestinationPoint
  ReceiverPoint`.split(/\s+/);

/** Where an order begins or ends, as it was written. */
export function journalRowPoint(order: WireRecord, side: 'from' | 'to'): string {
  return firstText(order, side === 'from' ? FROM_KEYS : TO_KEYS);
}

/** The two cities as the order names them, else the codes of its points; "—" when nothing is known. */
export function journalRouteLabel(order: WireRecord, from: string, to: string): string {
  const [sender, receiver] = [asText(order.CitySender), asText(order.CityReceiver)];
  return sender && receiver ? `${sender} – ${receiver}` : joinRouteLabel(from, to) || '—';
}

export interface GoodsSummary {
  name: string;
  /** Null when unknown, like the others. */
  quantity: number | null;
  /** Of one piece; several items have no common price. */
  price: number | null;
  sum: number | null;
}

/** What a place of an order holds, in one line. */
export function summarizeJournalGoods({ items, posylka }: Pick<UpdPlace, 'items' | 'posylka'>): GoodsSummary {
  const named = items
    .filter(({ name }) => name !== '')
    .map((item) => ({ ...item, quantity: Math.max(0, item.quantity) }));
  const goods = named.length > 0 ? named : parseGoodsText(posylka);
  return goods.length > 0 ? summarizeGoodsItems(goods) : { name: '—', quantity: null, price: null, sum: null };
}

/** To the kopeck. */
export const lineSum = ({ quantity, price }: Pick<UpdItem, 'quantity' | 'price'>): number =>
  Math.round(quantity * price * 100) / 100;

function summarizeGoodsItems(items: readonly UpdItem[]): GoodsSummary {
  const [first] = items;
  if (first && items.length === 1) return { ...first, sum: lineSum(first) };
  const total = (amountOf: (item: UpdItem) => number) => items.reduce((sum, item) => sum + amountOf(item), 0) || null;
  const name = items.map((item) => item.name).join('; ');
  return { name, quantity: total(({ quantity }) => quantity), price: null, sum: total(lineSum) };
}

export function formatOptionalNumber(value: number | null, decimals = 2): string {
  return value === null ? '—' : ruNumber(value, decimals);
}
