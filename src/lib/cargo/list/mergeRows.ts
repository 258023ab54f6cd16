import { asText } from '@/lib/wire/record';
import type { Perevozka } from '../perevozka';
import { primaryCargoRole, unionCargoRoles } from '../roles';

const CARGO_DESTINATION_KEYS = new Set(
  `CityReceiver ГородНазначения ПунктНазначенияНаименование ПунктПолученияНаименование ПунктНазначения
  ПунктНазначенияГородАэропорт ПунктДоставки ПунктПолучения ПунктВыдачи ПунктВыдачиНаименование
  АдресДоставки АдресПолучения LMPoint LMAddress DestinationPoint ReceiverPoint Receiver receiver`.split(/\s+/),
);
const DESTINATION_KEY_PATTERN =
  /^(?:(?:cityreceiver|lmpoint|lmaddress|receiverpoint)$|пункт(?:назнач|получ|достав|выдач)|адрес(?:достав|получ)|городназнач|destination)/;

/**
 * Joins two rows of one shipment that was loaded under different roles or accounts. The main row's fields win, except
 * that a role may be shown only the city of the destination: a clearly longer address replaces it.
 */
export function mergeCargoRows(main: Perevozka, other: Perevozka): Perevozka {
  const merged: Perevozka = { ...other };
  for (const key in main) {
    // A field that one role is not shown comes as null and must not wipe what the other role sees.
    if (main[key] !== undefined && main[key] !== null) merged[key] = main[key];
  }
  for (const key in other) {
    const otherText = asText(other[key]);
    if (otherText && other[key] !== merged[key] && isDestinationKey(key)) {
      merged[key] = longerPlace(asText(main[key]), otherText);
    }
  }
  const roles = unionCargoRoles(main, other);
  return roles.length > 0 ? { ...merged, _roles: roles, _role: primaryCargoRole(roles) } : merged;
}

function isDestinationKey(key: string): boolean {
  return CARGO_DESTINATION_KEYS.has(key) || DESTINATION_KEY_PATTERN.test(key.trim().toLowerCase());
}

/** An address adds more than 6 characters to a city; less is another spelling. */
function longerPlace(mainText: string, otherText: string): string {
  return mainText && otherText.length <= mainText.length + 6 ? mainText : otherText;
}

/** The rows with those of the others whose numbers they lack. */
export function unionRowsByNumber(rows: readonly Perevozka[], extraRows: readonly Perevozka[]): readonly Perevozka[] {
  if (extraRows.length === 0) return rows;
  const byNumber = new Map<string, Perevozka>();
  for (const row of rows) byNumber.set(asText(row.Number), row);
  for (const row of extraRows) {
    const number = asText(row.Number);
    if (!byNumber.has(number)) byNumber.set(number, row);
  }
  byNumber.delete('');
  return [...byNumber.values()];
}
