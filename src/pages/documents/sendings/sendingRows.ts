import { joinRouteLabel } from '@/lib/cargo/places';
import { parcelsOf, sendingVehicle } from '@/lib/sendings/sendingModel';
import { transportKindByVehicle } from '@/lib/transit/transitTime';
import { firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import { deepText, searchPattern } from '@/lib/wire/searchText';

// What a sending says of itself.

const FROM_KEYS = ['ПунктОтправленияГородАэропорт', 'CitySender', 'ГородОтправления'];
const TO_KEYS = ['ПунктНазначенияГородАэропорт', 'CityReceiver', 'ГородНазначения'];

export const sendingNumber = (sending: WireRecord): string => firstText(sending, ['Номер', 'Number', 'number']);
export const sendingDate = (sending: WireRecord): string => firstText(sending, ['Дата', 'Date', 'date']);
export const sendingComment = (sending: WireRecord): string => firstText(sending, ['Комментарий', 'Comment']);

/** "MSK – KGD"; "" when no place is known. */
export const sendingRoute = (sending: WireRecord): string =>
  joinRouteLabel(firstPresent(sending, FROM_KEYS), firstPresent(sending, TO_KEYS));

export const sendingKind = (sending: WireRecord) => transportKindByVehicle(sending, sendingVehicle(sending));

/** What the accounting system calls it before it has a number, and after. */
export const sendingId = (sending: WireRecord): string => firstText(sending, ['ИДОтправления', 'ID', 'Id']);

export interface SendingMeta {
  /**
   * On the screen. A sending keeps it when it gets its number; without an id the day counts, too: where numbers begin anew
   * each year, trips of a long period share them.
   */
  key: string;
  /** Under this the back end keeps the marks of a sending: its number would mean another one next year. */
  rowKey: string;
  row: WireRecord;
}

export const buildSendingMeta = (sendings: readonly WireRecord[]): SendingMeta[] =>
  sendings.map((row, position) => {
    const [id, number] = [sendingId(row), sendingNumber(row)];
    const rowKey = id || number || String(position);
    return { key: id || (number ? `${number} ${sendingDate(row)}` : rowKey), rowKey, row };
  });

/** The parcels in which the typed text occurs, when there are any; else all of them. */
export function parcelsToRender(sending: WireRecord, searchText: string) {
  const parcels = parcelsOf(sending);
  const pattern = searchText.trim() ? searchPattern(searchText) : null;
  const found = pattern ? parcels.filter((parcel) => pattern.test(deepText(parcel, 8))) : [];
  return { parcels: found.length > 0 ? found : parcels, hasParcelSearchMatches: found.length > 0 };
}
