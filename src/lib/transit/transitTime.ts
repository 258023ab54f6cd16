import { cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { hasFerryFlag } from '@/lib/cargo/transport';
import { normalizeVehicleNumber } from '@/lib/cargo/vehicleName';
import { isoDate } from '@/lib/dates/calendar';
import { rowCargoNumber } from '@/lib/documents/documentNumbers';
import { toTenths } from '@/lib/format/rounding';
import { readInstantMs } from '@/lib/wire/instants';
import { asText, firstText, type WireRecord } from '@/lib/wire/record';

const SEND_DATE_FIELDS = ['DateOtpr', 'DateSend', 'DateShipment', 'ShipmentDate', 'ДатаОтправки', 'ДатаОтгрузки'];
const SEND_DATE_FALLBACK_FIELDS = [...SEND_DATE_FIELDS, 'DateDoc', 'Date', 'date', 'Дата'];
const STATUS_DATE_FIELDS = `StatusDate DateStatus DateState UpdatedAt updated_at ДатаСтатуса
  ДатаИзменения`.split(/\s+/);
const DELIVERY_DATE_FIELDS = `DatePrih DateVr DateDelivery DeliveryDate ДатаДоставки ДатаПрибытия`.split(' ');
const STATE_FIELDS = ['State', 'state', 'Статус', 'Status', 'StatusName'];

const YEAR_FIRST = /^(\d{4})-(\d{2})-(\d{2})(?:[ T](\d{2})(?::(\d{2}))?(?::(\d{2}))?)?/;
const DAY_FIRST = /^(\d{2})\.(\d{2})\.(\d{4})(?:[ ,T](\d{1,2})(?::(\d{2}))?(?::(\d{2}))?)?/;
const WITH_TIME = /^(?:\d{4}-\d{2}-\d{2}[ T]\d{2}:\d{2}|\d{2}\.\d{2}\.\d{4}[ ,T]\d{1,2}:\d{2})/;

/** Every written time is local, also one with a zone behind it: the accounting system writes its own clock. */
export function parseTransitDateTime(value: unknown): Date | null {
  const text = asText(value);
  const yearFirst = YEAR_FIRST.exec(text);
  const dayFirst = DAY_FIRST.exec(text);
  if (yearFirst) return localMoment(yearFirst.slice(1, 4), yearFirst.slice(4));
  if (dayFirst) return localMoment(dayFirst.slice(1, 4).reverse(), dayFirst.slice(4));
  const ms = readInstantMs(text);
  return ms === null ? null : new Date(ms);
}

function localMoment(date: readonly string[], time: readonly (string | undefined)[]): Date | null {
  const [year = 0, month = 0, day = 0] = date.map(Number);
  const [hours = 0, minutes = 0, seconds = 0] = time.map((part) => Number(part ?? 0));
  const moment = new Date(year, month - 1, day, hours, minutes, seconds);
  // 31 February is no date and 25:00 no time, and an empty date is written as the first day of year 1, 1900 or 1901.
  return moment.getMonth() === month - 1 && hours < 24 && year > 1901 ? moment : null;
}

export function hasTimeOfDay(value: unknown): boolean {
  return WITH_TIME.test(asText(value));
}

const HOUR_MS = 3_600_000;

/** With one decimal; null when the end comes first. */
export function hoursBetween(start: Date, end: Date): number | null {
  const hours = (end.getTime() - start.getTime()) / HOUR_MS;
  return hours >= 0 ? toTenths(hours) : null;
}

export function earliest(dates: readonly (Date | null | undefined)[]): Date | null {
  return dates.reduce<Date | null>((first, date) => (date && (!first || date < first) ? date : first), null);
}

function earliestFieldDate(row: WireRecord, fields: readonly string[], needsTime: boolean): Date | null {
  const values = fields.map((field) => row[field]).filter((value) => !needsTime || hasTimeOfDay(value));
  return earliest(values.map(parseTransitDateTime));
}

/** A date with a time of day says more than an earlier one without. */
const mostExact = (row: WireRecord, fields: readonly string[]): Date | null =>
  earliestFieldDate(row, fields, true) ?? earliestFieldDate(row, fields, false);

export const earliestStatusDate = (row: WireRecord): Date | null => mostExact(row, STATUS_DATE_FIELDS);
export const earliestDeliveryDate = (row: WireRecord): Date | null => mostExact(row, DELIVERY_DATE_FIELDS);

function isInTransitState(state: string): boolean {
  const key = cargoStatusKey(state);
  return key === 'in_transit' || key === 'delivering' || /пути|отправлен|transit|sent/i.test(state);
}

/** When a row says exactly when it left; a row on its way left with its latest status at the latest. */
function exactSendDate(row: WireRecord): Date | null {
  const sent = earliestFieldDate(row, SEND_DATE_FIELDS, true);
  if (sent || !isInTransitState(firstText(row, STATE_FIELDS))) return sent;
  return earliestFieldDate(row, STATUS_DATE_FIELDS, true);
}

/** Makes one key of a cargo number's spellings. */
type CargoKey = (number: string) => string;

/** The start of a sending's way: as measured, its own time, that of its cargo, or the day on its papers. */
export function sendStartDate(
  sending: WireRecord,
  cargoNumbers: readonly string[],
  sendDateByCargo: ReadonlyMap<string, Date>,
  keyOf: CargoKey,
): Date | null {
  const exact = parseTransitDateTime(sending.send_start_at_metric) ?? exactSendDate(sending);
  if (exact) return exact;
  const day = earliestFieldDate(sending, SEND_DATE_FALLBACK_FIELDS, false);
  const ofCargo = cargoNumbers.map((number) => sendDateByCargo.get(keyOf(number)) ?? sendDateByCargo.get(number));
  // What left on an earlier day is the first part of a split shipment, on another truck.
  return earliest(ofCargo.filter((sent) => sent && (!day || isoDate(sent) >= isoDate(day)))) ?? day;
}

/** By the key of the cargo and by its number as written. */
export function earliestSendDateByCargo(rows: readonly WireRecord[], keyOf: CargoKey): Map<string, Date> {
  const dates = new Map<string, Date>();
  for (const row of rows) {
    const number = rowCargoNumber(row);
    const sent = number ? (exactSendDate(row) ?? earliestFieldDate(row, SEND_DATE_FIELDS, false)) : null;
    if (!sent) continue;
    for (const key of new Set([keyOf(number), number])) {
      const known = dates.get(key);
      if (!known || sent < known) dates.set(key, sent);
    }
  }
  return dates;
}

/** When the first shipment was there, as the back end has measured it. */
export const firstReadyDate = (sending: WireRecord): Date | null =>
  parseTransitDateTime(sending.first_ready_at_metric) ?? parseTransitDateTime(sending.first_ready_at);

/** From the start until the cargo was first ready, or until now; without a start what the back end says. */
export function inTransitHours(sending: WireRecord, now = new Date()): number | null {
  const start = parseTransitDateTime(sending.send_start_at_metric);
  if (start) return hoursBetween(start, firstReadyDate(sending) ?? now);
  const text = asText(sending.in_transit_hours);
  const hours = text ? Number(text) : Number.NaN;
  return Number.isFinite(hours) ? toTenths(hours) : null;
}

/** In one piece; without the region, which may be missing. */
const ROAD_PLATE = /[A-ZА-Я]\d{3}[A-ZА-Я]{2}/;

/**
 * A road plate in the name makes a truck, any other name a vessel; "" for no name. Written with blanks, a plate ends the
 * name: elsewhere "АМБЕР 120 от 12.05" has one, too.
 */
export function transportKindByVehicle(row: WireRecord, vehicle: string): 'ferry' | 'auto' | '' {
  if (hasFerryFlag(row)) return 'ferry';
  const name = vehicle.trim().toUpperCase();
  if (!name) return '';
  return ROAD_PLATE.test(name) || ROAD_PLATE.test(normalizeVehicleNumber(name)) ? 'auto' : 'ferry';
}
