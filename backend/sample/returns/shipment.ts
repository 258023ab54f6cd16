import type { ReturnsSources } from '@/lib/returns/build';
import type { PackingListRow, ParsedPackingList, ShipmentPair } from '@/lib/returns/types';
import { createRandom, type Random } from '../random';
import { RETURNED_GOODS } from './goods';

const AIRPORTS = ['Москва', 'Казань', 'Самара', 'Екатеринбург'] as const;

export interface ShipmentPlan {
  /** Makes the parcels of one shipment differ from those of the others. */
  seed: number;
  parcels: number;
  /** Numbers of its packing lists; the last one only fills what the others lack, where there are several. */
  lists: readonly string[];
  /** "dd.mm.yyyy" */
  day: string;
}

/** The parcels that came back, and the lists in which they once left; a part of those has not come back. */
export function makeShipment({ seed, parcels, lists, day }: ShipmentPlan): ReturnsSources {
  const random = createRandom(seed);
  const perList = Math.ceil((parcels * 1.08) / lists.length);
  const packingLists = lists.map((ulNumber, place): ParsedPackingList => {
    const rows = Array.from({ length: perList }, (_, index) => packingListRow(random, seed, place * perList + index));
    const numbered = rows.map((row, index) => ({ ...row, rowNum: String(index + 1) }));
    return { fileName: `УЛ ${ulNumber}.xlsx`, ulNumber, ulDate: day, sheet: { ulNumber, rows: numbered } };
  });

  const sent = packingLists.flatMap(({ sheet }) => sheet.rows);
  const step = sent.length / (parcels - 2);
  const returned = Array.from({ length: parcels - 2 }, (_, index) => sent[Math.floor(index * step)]?.parcel ?? '');
  // One was scanned twice, one is in no list.
  const codes = [...returned.slice(0, 8), returned[2] ?? '', parcelCode(seed, 99_999), ...returned.slice(8)];
  const otpravka = codes.map((parcel, index): ShipmentPair => {
    return { parcel, cargoPlace: `П-${String(Math.floor(index / 12) + 1).padStart(3, '0')}` };
  });
  const filling = lists.length > 1 ? 1 : 0;
  return {
    otpravka,
    ulPrio1: packingLists.slice(0, lists.length - filling),
    ulPrio2: packingLists.slice(lists.length - filling),
  };
}

const parcelCode = (seed: number, index: number): string =>
  `QR${String(seed).padStart(3, '0')}${String(index).padStart(5, '0')}`;

function packingListRow(random: Random, seed: number, index: number): Omit<PackingListRow, 'rowNum'> {
  const weight = random.whole(5, 400) / 100;
  const cost = random.whole(3, 180) * 50;
  // Some offices type their amounts as texts.
  const asTyped = index % 9 === 4;
  return {
    cargoPlace: index % 17 === 11 ? '' : `К-${String(Math.floor(index / 3) + 1).padStart(4, '0')}`,
    parcel: parcelCode(seed, index + 1),
    airport: random.pick(AIRPORTS),
    weight: asTyped ? String(weight).replace('.', ',') : weight,
    volume: random.whole(1, 60) / 1000,
    category: index % 4 === 3 ? '' : 'Товары',
    name: RETURNED_GOODS[index % RETURNED_GOODS.length] ?? '',
    qty: index % 11 === 5 ? '2 шт' : random.whole(1, 3),
    cost: asTyped ? `${cost.toLocaleString('ru-RU')},50` : cost,
  };
}
