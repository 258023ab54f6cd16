import type { PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { warehousePickedAddress } from '@/lib/calculator/warehouses';
import { EMPTY_PARTY_CONTACT, type PickupPoint, pickupPointAddressText } from './pickupPoints';

/** Where cargo is taken or handed over, as the block of a form holds it. */
export interface OrderPlaceState {
  /** At the carrier's warehouse ("point"), or where a driver goes. */
  deliveryMode: 'courier' | 'point';
  /** For the driver: a pickup point of the customer, or a new address. */
  addressKind: 'pvz' | 'custom';
  pvzRef: string;
  pvzItem: PickupPoint | null;
  /** Null as long as nobody knows its point on the map. */
  addr: PickedAddress | null;
  /** The address as it stands in the field. */
  query: string;
  city: CityKey;
  inn: string;
  companyName: string;
  phone: string;
  contactName: string;
}

export const ADDRESS_NOT_CHOSEN = 'Выберите адрес из подсказок';

/** Whether more than a city stands in the field of an address. */
export const isAddressTyped = (query: string): boolean =>
  /[^\s,]/.test(query.replace(/^\s*(?:Москва|Калининград)/i, ''));

/** A change of the block: the new state, or what makes it of the one before. */
export type PlaceChange = OrderPlaceState | ((old: OrderPlaceState) => OrderPlaceState);

export function changedPlace(old: OrderPlaceState, change: PlaceChange): OrderPlaceState {
  return typeof change === 'function' ? change(old) : change;
}

const NOTHING_CHOSEN = { pvzRef: '', pvzItem: null, addr: null, query: '' };

/** A place where a driver goes, with nothing chosen and nobody to meet. */
export function emptyCourierPlace(city: CityKey, addressKind: OrderPlaceState['addressKind'] = 'pvz'): OrderPlaceState {
  return { deliveryMode: 'courier', addressKind, ...NOTHING_CHOSEN, city, ...EMPTY_PARTY_CONTACT };
}

export function clearPlaceParty(state: OrderPlaceState): OrderPlaceState {
  return { ...state, ...EMPTY_PARTY_CONTACT };
}

/** Who was to be met stays: the driver's address may come back. */
export function placeAtWarehouse(old: OrderPlaceState, city: CityKey): OrderPlaceState {
  const addr = warehousePickedAddress(city);
  return { ...old, ...NOTHING_CHOSEN, deliveryMode: 'point', addressKind: 'pvz', addr, query: addr.fullAddress, city };
}

/** Null: none of the list. */
export function withPickupPoint(
  old: OrderPlaceState,
  point: PickupPoint | null,
  addr: PickedAddress | null,
  city: CityKey,
): OrderPlaceState {
  const place: OrderPlaceState = { ...old, ...NOTHING_CHOSEN, deliveryMode: 'courier', addressKind: 'pvz', city };
  if (!point) return place;
  const query = addr?.fullAddress ?? pickupPointAddressText(point);
  return { ...place, pvzRef: point.Ссылка, pvzItem: point, addr, query };
}
