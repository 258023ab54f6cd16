import { type CalcPlace, volumeM3FromDims } from '@/lib/calculator/boxes';
import type { FivepostRow } from '@/lib/orders/orderRows';

/** One parcel of the partner's order, with a row for each product in it. */
interface FivepostParcel {
  /** Its barcode; without one its order's number, or its line. */
  code: string;
  head: FivepostRow;
  products: FivepostRow[];
}

/** Rows of the same barcodes and the same client order are one parcel. */
export function groupFivepostRows(rows: readonly FivepostRow[]): FivepostParcel[] {
  const parcels = new Map<string, FivepostParcel>();
  for (const row of rows) {
    const { omniBarcode, teBarcode, clientOrderNo, partnerOrderNo, lineNo } = row;
    const code = omniBarcode || clientOrderNo || partnerOrderNo || `M${lineNo}`;
    const key = JSON.stringify([code, teBarcode, clientOrderNo]);
    const parcel = parcels.get(key);
    if (parcel) parcel.products.push(row);
    else parcels.set(key, { code, head: row, products: [row] });
  }
  return [...parcels.values()];
}

/** What nobody has measured is reckoned as a small box. */
export const UNMEASURED_PLACE: CalcPlace = {
  weightKg: 1,
  volumeM3: 0.01,
  lengthCm: 20,
  widthCm: 20,
  heightCm: 25,
  boxRequired: false,
};

const centimetres = (mm: number | null): number => (mm ?? 0) / 10;

/** The parcels as the price counts them. The size is that of one place, the weight that of the whole parcel. */
export function fivepostPlaces(rows: readonly FivepostRow[]): CalcPlace[] {
  return groupFivepostRows(rows).map(({ head }) => {
    const lengthCm = centimetres(head.lengthMm);
    const widthCm = centimetres(head.widthMm);
    const heightCm = centimetres(head.heightMm);
    const volumeM3 = volumeM3FromDims(lengthCm, widthCm, heightCm);
    return {
      ...UNMEASURED_PLACE,
      ...(head.weightG && { weightKg: head.weightG / 1000 }),
      ...(volumeM3 && { lengthCm, widthCm, heightCm }),
      volumeM3: (volumeM3 || UNMEASURED_PLACE.volumeM3) * head.placesCount,
    };
  });
}
