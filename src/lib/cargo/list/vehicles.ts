/*
 * Collects the vehicle texts of a row from a fixed list of fields and from fields whose names look
 * like a vehicle's.
 */
import { rememberTexts } from '@/lib/wire/remember';
import type { Perevozka } from '../perevozka';
import { normalizeVehicleNumber } from '../vehicleName';

const VEHICLE_KEYS = `AutoReg autoReg LMAutoReg lmAutoReg АвтомобильCMRНаименование Автомобиль Транспорт Transport
  transport AutoType`.split(/\s+/);
const namesVehicle = rememberTexts((field) => /auto|авто|транспорт|машин|cmr/i.test(field));

/** Every vehicle that a row names, in the form of `normalizeVehicleNumber`. */
export function cargoVehicleTexts(row: Perevozka): string[] {
  // AutoReg, for one, is in both lists, so a vehicle may repeat in the result.
  const fields = [...VEHICLE_KEYS, ...Object.keys(row).filter(namesVehicle)];
  return fields.map((field) => normalizeVehicleNumber(row[field])).filter(Boolean);
}
