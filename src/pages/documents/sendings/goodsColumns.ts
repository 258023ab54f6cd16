import { asText, type WireRecord } from '@/lib/wire/record';
import type { Column } from '@/ui/tables/columns';
import { parcelGoods, parcelNomenclature } from './parcels';
import { parcelSanctionResults } from './sanctions';

const listed = (texts: Iterable<string>) => Array.from(texts, (text) => text || '—').join('; ');

/** A parcel is one line, since its weight and price are one: the line names all its goods. */
export const GOODS_COLUMNS: readonly Column<WireRecord>[] = [
  {
    key: 'goods',
    title: 'Номенклатура',
    width: 12,
    cell: (parcel) => listed(parcelGoods(parcel).map((goods) => parcelNomenclature(parcel, goods))),
  },
  {
    key: 'code',
    title: 'ТН ВЭД',
    width: 6,
    cell: (parcel) => listed(new Set(parcelSanctionResults(parcel).map(({ tnvedCode }) => tnvedCode))),
  },
  {
    key: 'count',
    title: 'Кол-во',
    width: 4,
    figures: true,
    cell: (parcel) => listed(parcelGoods(parcel).map(({ Количество: count }) => asText(count))),
  },
];

/** Parcels have no id of their own that could be relied on. */
export function parcelKeys(parcels: readonly WireRecord[]): (parcel: WireRecord) => string {
  const keys = new Map(parcels.map((parcel, index) => [parcel, String(index)]));
  return (parcel) => keys.get(parcel) ?? '';
}
