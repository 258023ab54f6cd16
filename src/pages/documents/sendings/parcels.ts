import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';

// What a sending carries: the parcels of many customers, under the accounting system's own field names.

/** One empty record where the parcel lists none: it may say itself what is in it. */
export function parcelGoods(parcel: WireRecord): WireRecord[] {
  const goods = firstPresent(parcel, ['Товары', 'Goods', 'goods']);
  const all = (Array.isArray(goods) ? goods : [goods]).filter(isRecord);
  return all.length > 0 ? all : [{}];
}

const OWN_NAME_KEYS = ['ТМЦ', 'Номенклатура', 'Nomenclature', 'Name'];

/** What these goods of the parcel are; "" when nobody has said it. An empty name of the goods counts as said. */
export function parcelNomenclature(parcel: WireRecord, goods: WireRecord): string {
  const ofGoods = firstPresent(goods, [...OWN_NAME_KEYS, 'SKU']);
  return asText(ofGoods ?? firstPresent(parcel, OWN_NAME_KEYS));
}

const CODE_KEYS = ['ТНВЭД', 'TNVED', 'tnved'];

/** Their customs code as it was written. */
export function parcelRawTnved(parcel: WireRecord, goods: WireRecord): unknown {
  return firstPresent(goods, [...CODE_KEYS, 'HsCode', 'HSCode']) ?? firstPresent(parcel, CODE_KEYS);
}

export const parcelCargoNumber = (parcel: WireRecord): string => asText(parcel.Перевозка);

export const parcelName = (parcel: WireRecord): string => firstText(parcel, ['ПосылкаНаименование', 'Посылка']);
