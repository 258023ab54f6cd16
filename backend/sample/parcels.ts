import { serialOf } from './cargoRow';
import { type GoodsItem, goodsOf } from './goods';
import { packageBarcode } from './packages';
import type { Shipment } from './shipments';

/** Places of one shipment that travel as one unit. */
interface Parcel {
  id: string;
  name: string;
  /** The customer's own number of it. */
  consignment: string;
  /** Its part of the shipment's places, from 0 to 1. */
  share: number;
  goods: GoodsItem[];
}

const PLACES_PER_PARCEL = 6;

export function parcelsOf(shipment: Shipment): Parcel[] {
  const { places, sender } = shipment;
  const serial = serialOf(shipment);
  return Array.from({ length: Math.ceil(places / PLACES_PER_PARCEL) }, (_, index) => {
    const first = index * PLACES_PER_PARCEL;
    const last = Math.min(first + PLACES_PER_PARCEL, places);
    return {
      id: packageBarcode(serial, first),
      name: last - first === 1 ? `Место ${last}` : `Места ${first + 1}–${last}`,
      consignment: `${serial}-${index + 1}`,
      share: (last - first) / places,
      goods: goodsOf(sender, serial * 31 + first),
    };
  });
}
