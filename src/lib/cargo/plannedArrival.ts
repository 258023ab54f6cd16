/*
 * Estimates when a shipment will arrive. Past deliveries are grouped by route and transport and
 * reduced to a usual number of days, which is added to the dispatch date of a shipment that has no
 * planned date of its own. Learning and estimating share the same key and the same dispatch
 * fields, so a change to either affects both.
 */
import { DAY_MS } from '@/lib/dates/calendar';
import { readDayMs } from '@/lib/wire/instants';
import type { Perevozka } from './perevozka';
import { cityCode } from './places';
import { cargoTransportType } from './transport';

const PLANNED_KEYS = `DateArrivalPlan DateDeliveryPlan DeliveryDatePlan ДатаПрибытияПлан ДатаДоставкиПлан
  ПланДатаПрибытия ПлановаяДатаПрибытия DateArrival PlannedDeliveryDate PlanDeliveryDate ПлановаяДатаДоставки
  ПланДатаДоставки ПлановаяДата PlanDate DateVrPlan DatePrihPlan ДатаПлан PlannedArrivalDate PlannedDate DatePlan
  ПланДата`.split(/\s+/);
/**
 * The order matters: the document and receipt dates count only when no earlier field holds a date.
 */
const DISPATCH_KEYS = `DateOtpr DateSend DateShipment ShipmentDate ДатаОтправки ДатаОтгрузки DateDoc DatePrih Date date
  Дата`.split(/\s+/);
const DELIVERY_KEYS = `DateVr DateDeliveryFact FactDeliveryDate ДатаФактическойДоставки ДатаВручения DateDelivery
  DeliveryDate`.split(/\s+/);

/** The first of the fields that holds a date, in milliseconds at local midnight. */
export function firstDayMs(cargo: Perevozka, keys: readonly string[]): number | null {
  // A field without a readable date is passed over, so it does not hide a later one.
  for (const key of keys) {
    const day = readDayMs(cargo[key]);
    if (day !== null) return day;
  }
  return null;
}

const dispatchDayMs = (cargo: Perevozka): number | null => firstDayMs(cargo, DISPATCH_KEYS);
export const deliveryDayMs = (cargo: Perevozka): number | null => firstDayMs(cargo, DELIVERY_KEYS);

/** Usual days on the road, by route and transport. */
export type TransitDays = ReadonlyMap<string, number>;

/**
 * An unknown city becomes a dash, so such shipments form groups of their own.
 */
function transitKey(cargo: Perevozka): string {
  const [from, to] = [cityCode(cargo.CitySender) || '—', cityCode(cargo.CityReceiver) || '—'];
  return `${from}-${to}|${cargoTransportType(cargo)}`;
}

/** Learns from the five latest deliveries of each route, without the quickest and the slowest. */
export function learnRouteTransitDays(rows: readonly Perevozka[]): TransitDays {
  const transits = new Map<string, { delivered: number; days: number }[]>();
  for (const cargo of rows) {
    const delivered = deliveryDayMs(cargo);
    const sent = delivered === null ? null : dispatchDayMs(cargo);
    if (delivered === null || sent === null) continue;
    // Local midnights can be 23 or 25 hours apart when the clocks change; rounding restores whole
    // days.
    const days = Math.round((delivered - sent) / DAY_MS);
    // Deliveries on the day of dispatch or before it, and those over 120 days, teach nothing.
    if (days < 1 || days > 120) continue;
    const key = transitKey(cargo);
    const known = transits.get(key);
    if (known) known.push({ delivered, days });
    else transits.set(key, [{ delivered, days }]);
  }
  return new Map([...transits].map(([key, all]) => [key, usualDays(all)]));
}

/**
 * The list has at least one entry, as a group starts with its first delivery, so the division is
 * never by zero.
 */
function usualDays(transits: { delivered: number; days: number }[]): number {
  const latest = transits.toSorted((one, other) => other.delivered - one.delivered).slice(0, 5);
  const days = latest.map((transit) => transit.days).sort((one, other) => one - other);
  // Days of 4, 5, 5, 6 and 12 leave 5, 5 and 6, which average to 5. With one or two deliveries
  // nothing is cut: 4 and 7 give 6.
  const usual = days.length >= 3 ? days.slice(1, -1) : days;
  return Math.round(usual.reduce((total, count) => total + count, 0) / usual.length);
}

/** The row's own planned date, else its dispatch plus the usual days of its route; null when neither is known. */
export function estimatePlannedArrival(
  cargo: Perevozka,
  learned: TransitDays,
  plannedKeys: readonly string[] = PLANNED_KEYS,
): Date | null {
  const planned = firstDayMs(cargo, plannedKeys);
  if (planned !== null) return new Date(planned);
  const days = learned.get(transitKey(cargo));
  const sent = days === undefined ? null : dispatchDayMs(cargo);
  if (days === undefined || sent === null) return null;
  const arrival = new Date(sent);
  // Counting in calendar days keeps local midnight across a clock change and rolls over the end of
  // a month.
  arrival.setDate(arrival.getDate() + days);
  return arrival;
}
