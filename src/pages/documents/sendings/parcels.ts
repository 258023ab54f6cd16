import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';

// What a sending carries: the parcels of many customers, under the accounting system's own field names.

/** The first goods of a parcel stand for all of them. */
export function parcelFirstGoods(parcel: WireRecord): WireRecord {
  const goods = firstPresent(parcel, ['Товары', 'Goods', 'goods']);
  const first: unknown = Array.isArray(goods) ? goods[0] : goods;
  return isRecord(first) ? first : {};
}

const OWN_NAME_KEYS = ['ТМЦ', 'Номенклатура', 'Nomenclature', 'Name'];

/** What is in the parcel; "" when nobody has said it. An empty name of the goods counts as said. */
export function parcelNomenclature(parcel: WireRecord): string {
  const ofGoods = firstPresent(parcelFirstGoods(parcel), [...OWN_NAME_KEYS, 'SKU']);
  return asText(ofGoods ?? firstPresent(parcel, OWN_NAME_KEYS));
}

const CODE_KEYS = ['ТНВЭД', 'TNVED', 'tnved'];

/** The customs code as it was written. */
export function parcelRawTnved(parcel: WireRecord): unknown {
  return firstPresent(parcelFirstGoods(parcel), [...CODE_KEYS, 'HsCode', 'HSCode']) ?? firstPresent(parcel, CODE_KEYS);
}

export const parcelCargoNumber = (parcel: WireRecord): string => asText(parcel.Перевозка);

export const parcelName = (parcel: WireRecord): string => firstText(parcel, ['ПосылкаНаименование', 'Посылка']);
