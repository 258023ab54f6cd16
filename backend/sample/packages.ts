import type { Company } from './companies';
import { goodsOf } from './goods';

export interface Package {
  Package: string;
  SKUs: { SKU: string }[];
}

/** The places of a shipment, each with its barcode of 14 digits. `serial` is the cargo number as a number. */
export function goodsPackages(sender: Company, serial: number, places: number): Package[] {
  return Array.from({ length: places }, (_, place) => ({
    Package: packageBarcode(serial, place),
    SKUs: goodsOf(sender, serial * 31 + place).map(({ name }) => ({ SKU: name })),
  }));
}

export function packageBarcode(serial: number, place: number): string {
  return `46${String(serial).padStart(9, '0')}${String(place + 1).padStart(3, '0')}`;
}
