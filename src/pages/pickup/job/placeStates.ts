import type { PickedAddress } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { emptyCourierPlace, type OrderPlaceState, placeAtWarehouse } from '@/lib/orders/placeState';
import { BLANK_PICKUP_CONTACT } from '@/lib/pickup/jobData';
import type { PickupContact, PickupJobData } from '@/lib/pickup/records';

// The place blocks of the job form, made of the job's data and written back into it.

export const emptyPickupAddressState = (city: CityKey): OrderPlaceState => emptyCourierPlace(city);

/** Where the cargo goes when nobody says otherwise. */
export const warehouseUnloadPlaceState = (city: CityKey): OrderPlaceState =>
  placeAtWarehouse(emptyCourierPlace(city), city);

interface StoredPlace {
  address: string;
  latitude: number | null;
  longitude: number | null;
}

/** What the block shows as chosen; null when the address has never been found on the map. */
function storedAddress({ address, latitude, longitude }: StoredPlace, city: CityKey): PickedAddress | null {
  if (latitude === null || longitude === null) return null;
  return { label: address, fullAddress: address, point: { lat: latitude, lon: longitude }, city };
}

export function addressStateFromJob(data: PickupJobData, city: CityKey): OrderPlaceState {
  const empty = emptyPickupAddressState(city);
  if (!data.address) return empty;
  const [contact] = data.contacts;
  return {
    ...empty,
    deliveryMode: data.deliveryMode,
    addressKind: data.addressKind,
    pvzRef: data.pvzRef,
    query: data.address,
    addr: storedAddress(data, city),
    phone: contact?.phone ?? '',
    contactName: contact?.name ?? '',
  };
}

/**
 * The form's block knows no pickups at a warehouse and would empty the address of such a job, and where an older job names
 * no pickup point it would show none at all: it gets both as typed ones.
 */
export function shownAddressState(data: PickupJobData, city: CityKey): OrderPlaceState {
  const state = addressStateFromJob(data, city);
  const isTyped = state.deliveryMode === 'point' || (state.query !== '' && !state.pvzRef);
  return isTyped ? { ...state, deliveryMode: 'courier', addressKind: 'custom' } : state;
}

function placeAddress({ deliveryMode, addr, query }: OrderPlaceState): string {
  return (addr?.fullAddress ?? (deliveryMode === 'point' ? '' : query)).trim();
}

/** The job's fields of the address block, and whom it names. */
export function jobAddressFromState(state: OrderPlaceState) {
  const { addr, deliveryMode, addressKind, pvzRef } = state;
  const fields = {
    address: placeAddress(state),
    latitude: addr?.point.lat ?? null,
    longitude: addr?.point.lon ?? null,
    deliveryMode,
    addressKind,
    pvzRef,
  };
  return { fields, phone: state.phone.trim(), contactName: state.contactName.trim() };
}

/**
 * Whoever is met at the address is the first contact. An emptied field takes nothing away from it, and neither does a
 * change of the address alone: the contact may have been corrected in its own row.
 */
export function withPickupAddress(data: PickupJobData, state: OrderPlaceState, before: OrderPlaceState): PickupJobData {
  const { fields, phone, contactName } = jobAddressFromState(state);
  const [first = BLANK_PICKUP_CONTACT, ...others] = data.contacts;
  const met = {
    ...(phone && (state.phone !== before.phone || !first.phone) && { phone }),
    ...(contactName && (state.contactName !== before.contactName || !first.name) && { name: contactName }),
  };
  const contacts = phone || contactName ? [{ ...first, ...met }, ...others] : data.contacts;
  return { ...data, ...fields, contacts };
}

export function unloadPlaceStateFromJob(data: PickupJobData, city: CityKey): OrderPlaceState {
  if (!data.defaultPlaceAddress) return warehouseUnloadPlaceState(city);
  const place = {
    address: data.defaultPlaceAddress,
    latitude: data.defaultPlaceLatitude,
    longitude: data.defaultPlaceLongitude,
  };
  return {
    ...emptyCourierPlace(city),
    deliveryMode: data.defaultPlaceMode,
    addressKind: data.defaultPlaceKind,
    pvzRef: data.defaultPlacePvzRef,
    query: place.address,
    addr: storedAddress(place, city),
  };
}

export function jobUnloadPlaceFromState(state: OrderPlaceState) {
  return {
    defaultPlaceAddress: placeAddress(state),
    defaultPlaceLatitude: state.addr?.point.lat ?? null,
    defaultPlaceLongitude: state.addr?.point.lon ?? null,
    defaultPlaceMode: state.deliveryMode,
    defaultPlaceKind: state.addressKind,
    defaultPlacePvzRef: state.pvzRef,
  };
}

export function withUnloadPlace(data: PickupJobData, state: OrderPlaceState): PickupJobData {
  return { ...data, ...jobUnloadPlaceFromState(state) };
}

/** A contact of the directory takes the first row that nobody has filled in. */
export function withPickedContact(contacts: readonly PickupContact[], picked: PickupContact): PickupContact[] {
  const blank = contacts.findIndex(({ name, phone }) => !name.trim() && !/\d/.test(phone));
  return blank < 0 ? [...contacts, picked] : contacts.with(blank, picked);
}
