import { type CityKey, type Direction, directionCities } from '@/lib/calculator/transportModes';
import { EMPTY_PARTY_CONTACT, pickupPointCity } from '@/lib/orders/pickupPoints';
import { emptyCourierPlace, type OrderPlaceState, placeAtWarehouse } from '@/lib/orders/placeState';

/** Who hands over or receives; only what is known is sent. */
export interface OrderParty {
  mode: OrderPlaceState['deliveryMode'];
  /** Digits. */
  inn?: string;
  companyName?: string;
  fullName?: string;
  phone?: string;
}

/** Where, in the accounting system's words. */
export interface OrderPoint {
  /** Code of a warehouse, reference of a pickup point, or an address; "" when none is chosen. */
  punkt: string;
  addressType: 'warehouse' | 'pvz' | 'custom';
  pvzRef?: string;
}

export function createWarehousePlaceState(city: CityKey): OrderPlaceState {
  return placeAtWarehouse(emptyCourierPlace(city), city);
}

/** The place when its side of the route lies in another city. A driver's address stays as long as it is there. */
export function placeStateForCity(place: OrderPlaceState, city: CityKey): OrderPlaceState {
  if (place.deliveryMode === 'point') return createWarehousePlaceState(city);
  const pointCity = place.pvzItem ? (pickupPointCity(place.pvzItem) ?? city) : city;
  const isThere = place.city === city && pointCity === city && (place.addr?.city ?? city) === city;
  return isThere ? place : emptyCourierPlace(city);
}

export function placesForDirection(
  places: { fromState: OrderPlaceState; toState: OrderPlaceState },
  direction: Direction,
) {
  const { from, to } = directionCities(direction);
  return { fromState: placeStateForCity(places.fromState, from), toState: placeStateForCity(places.toState, to) };
}

function placeContact({ addressKind, pvzItem, addr, ...place }: OrderPlaceState) {
  if (addressKind === 'custom') return addr ? place : EMPTY_PARTY_CONTACT;
  if (!pvzItem) return EMPTY_PARTY_CONTACT;
  const { ВладелецИНН, Наименование, ОтправительПолучательНаименование, КонтактноеЛицо } = pvzItem;
  return {
    inn: ВладелецИНН,
    companyName: Наименование || ОтправительПолучательНаименование,
    contactName: typeof КонтактноеЛицо === 'string' ? КонтактноеЛицо : place.contactName,
    phone: place.phone,
  };
}

export function placePartyContact(place: OrderPlaceState): OrderParty {
  const { inn, companyName, contactName, phone } = placeContact(place);
  return partyOf(place.deliveryMode, { inn, companyName, fullName: contactName, phone });
}

/** The party without what is empty. */
function partyOf(mode: OrderParty['mode'], contact: Required<Omit<OrderParty, 'mode'>>): OrderParty {
  const known = { ...contact, inn: contact.inn.replace(/\D/g, '') };
  const texts = Object.entries(known).map(([field, text]) => [field, text.trim()]);
  return { mode, ...Object.fromEntries(texts.filter(([, text]) => text !== '')) };
}

export function placeOrderPoint({ deliveryMode, addressKind, pvzRef, addr }: OrderPlaceState): OrderPoint {
  if (deliveryMode === 'point') return { punkt: addr?.sourceId || addr?.fullAddress || '', addressType: 'warehouse' };
  if (addressKind === 'pvz' && pvzRef) return { punkt: pvzRef, addressType: 'pvz', pvzRef };
  return { punkt: addr?.fullAddress ?? '', addressType: 'custom' };
}
