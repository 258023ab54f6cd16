import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { type CargoStatusKey, cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { CARGO_STATUS_KEYS } from '@/lib/filters/sharedListFilters';
import { parcelsOf, sendingCargoNumbers } from '@/lib/sendings/sendingModel';
import {
  earliest,
  earliestDeliveryDate,
  earliestStatusDate,
  firstReadyDate,
  hoursBetween,
  inTransitHours,
  sendStartDate,
} from '@/lib/transit/transitTime';
import { firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { rememberObjects } from '@/lib/wire/remember';
import { buildCargoMaps, type CargoMaps, earliestPlanDate } from './cargoMaps';
import { sendingId, sendingNumber } from './sendingRows';

// What a sending says only together with the shipments that it carries.

/** How the table and the cards read a sending. */
export interface SendingGetters {
  getSendingStatusKey: (sending: WireRecord) => CargoStatusKey | 'all';
  /** Null when nobody knows when it left. */
  getSendingTransitHours: (sending: WireRecord) => number | null;
  /** The hours no longer grow. */
  getSendingTransitIsFinal: (sending: WireRecord) => boolean;
  getSendingPlannedArrivalDate: (sending: WireRecord) => Date | null;
  /** False while nobody knows the shipments: what they would tell is missing. */
  isCargoKnown: boolean;
}

const NO_CARGO = buildCargoMaps([]);

/** What a sending says alone. A clock that only a shipment stops would run on for days after its arrival. */
export const GETTERS_WITHOUT_CARGO: SendingGetters = {
  getSendingStatusKey: () => 'all',
  getSendingTransitHours: (sending) => (firstReadyDate(sending) ? inTransitHours(sending) : null),
  getSendingTransitIsFinal: (sending) => firstReadyDate(sending) !== null,
  getSendingPlannedArrivalDate: (sending) => sendingPlannedArrival(sending, NO_CARGO),
  isCargoKnown: false,
};

/** Rows, order and overview ask for the same at every letter of a search: what doesn't move with the clock is remembered. */
export function createSendingGetters(maps: CargoMaps, cargoStateByNumber: CargoNumberMap<string>): SendingGetters {
  const transitOf = rememberObjects((sending: WireRecord): Transit | null => {
    const numbers = sendingCargoNumbers(sending);
    const start = sendStartDate(sending, numbers, maps.departures, cargoNumberKey);
    return start && { start, stop: transitStop(sending, start, numbers, maps) };
  });
  return {
    getSendingStatusKey: rememberObjects((sending) => sendingStatusKey(sending, cargoStateByNumber)),
    getSendingTransitHours: (sending) => {
      const transit = transitOf(sending);
      const stated = inTransitHours(sending, transit?.stop ?? undefined);
      if (stated !== null || !transit) return stated;
      return hoursBetween(transit.start, transit.stop ?? earliestDeliveryDate(sending) ?? new Date());
    },
    getSendingTransitIsFinal: (sending) => Boolean(transitOf(sending)?.stop ?? firstReadyDate(sending)),
    getSendingPlannedArrivalDate: (sending) => sendingPlannedArrival(sending, maps),
    isCargoKnown: true,
  };
}

const STATE_KEYS = ['State', 'state', 'Статус', 'Status', 'StatusName'];

/** That of the shipment that is furthest behind, else its own. */
function sendingStatusKey(sending: WireRecord, cargoStateByNumber: CargoNumberMap<string>): CargoStatusKey | 'all' {
  const states = sendingCargoNumbers(sending).map((number) => lookupByCargoNumber(cargoStateByNumber, number));
  const keys = new Set(states.map(cargoStatusKey));
  return CARGO_STATUS_KEYS.find((key) => keys.has(key)) ?? cargoStatusKey(firstText(sending, STATE_KEYS));
}

// ---------- Time on the road ----------

interface Transit {
  start: Date;
  /** Null while it goes on. */
  stop: Date | null;
}

/** The clock stops when the first shipment was ready, but never before the sending left. */
function transitStop(sending: WireRecord, start: Date, numbers: readonly string[], maps: CargoMaps): Date | null {
  const stops = numbers.map((number) => lookupByCargoNumber(maps.stopDates, number));
  const stop = firstReadyDate(sending) ?? earliest(stops.filter((date) => date && date >= start));
  const status = cargoStatusKey(firstText(sending, STATE_KEYS));
  if (stop || (status !== 'ready' && status !== 'delivered')) return stop;
  return earliestStatusDate(sending) ?? earliestDeliveryDate(sending) ?? start;
}

// ---------- Planned arrival ----------

const PLAN_KEYS = `ДатаПрибытияПлан ДатаДоставкиПлан ПланДатаПрибытия ПлановаяДатаПрибытия ПлановаяДатаДоставки
  DateArrivalPlan DateDeliveryPlan DeliveryDatePlan PlannedDeliveryDate PlanDeliveryDate DateArrival PlanDate DateVrPlan
  DatePrihPlan ПланируемаяДата ДатаПланируемойДоставки ПланДатаДоставки ПлановаяДата PlannedArrivalDate PlannedDate
  DatePlan ПланДата`.split(/\s+/);

/** The earliest that the sending or its parcels name, else that of its shipments. */
function sendingPlannedArrival(sending: WireRecord, { planDates, planDatesBySending }: CargoMaps): Date | null {
  const records = [sending, ...parcelsOf(sending).flatMap((parcel) => [parcel, ...goodsOf(parcel)])];
  const references = [sendingNumber(sending), sendingId(sending)];
  return (
    earliest(records.map((record) => earliestPlanDate(record, PLAN_KEYS))) ??
    earliest(sendingCargoNumbers(sending).map((number) => lookupByCargoNumber(planDates, number))) ??
    earliest(references.map((reference) => lookupByCargoNumber(planDatesBySending, reference)))
  );
}

function goodsOf(parcel: WireRecord): WireRecord[] {
  const goods = firstPresent(parcel, ['Товары', 'Goods', 'goods']);
  return Array.isArray(goods) ? goods.filter(isRecord) : [];
}
