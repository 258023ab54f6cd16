import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { firstText, type WireRecord } from '@/lib/wire/record';
import type { CargoMaps } from './cargoMaps';
import { parcelCargoNumber } from './parcels';

/** By whom the parcels of a sending are put together. */
export type PartyGroup = 'customer' | 'receiver';

const SENDING_KEYS: Record<PartyGroup, readonly string[]> = {
  customer: ['Заказчик', 'Customer', 'customer', 'Контрагент', 'Contractor', 'Organization'],
  receiver: ['Получатель', 'Грузополучатель', 'Receiver', 'receiver', 'Consignee'],
};
const PARCEL_KEYS: Record<PartyGroup, readonly string[]> = {
  customer: ['ЗаказчикНаименование', 'Заказчик', 'Customer', 'customer'],
  receiver: `ПолучательНаименование Получатель ГрузополучательНаименование Грузополучатель Receiver receiver
    Consignee`.split(/\s+/),
};

const partiesOfCargo = ({ customers, receivers }: CargoMaps, group: PartyGroup): CargoNumberMap<string> =>
  group === 'customer' ? customers : receivers;

/** Whom a shipment of the sending belongs to; "" when nobody knows. */
export function cargoPartyName(cargoNumber: string, sending: WireRecord, group: PartyGroup, maps: CargoMaps): string {
  return lookupByCargoNumber(partiesOfCargo(maps, group), cargoNumber) || firstText(sending, SENDING_KEYS[group]);
}

/** The parcel's own party, else that of its shipment, else that of the sending. */
export function parcelPartyName(parcel: WireRecord, sending: WireRecord, group: PartyGroup, maps: CargoMaps): string {
  const own = firstText(parcel, PARCEL_KEYS[group]);
  return own || cargoPartyName(parcelCargoNumber(parcel), sending, group, maps) || '—';
}
