import { cargoNumberKey } from '@/lib/cargo/cargoNumber';
import { type CargoStatusKey, cargoStatusKey } from '@/lib/cargo/cargoStatus';
import { type CargoNumberMap, lookupByCargoNumber } from '@/lib/documents/cargoLookups';
import { parcelsOf, sendingAllNumbers, sendingCargoNumbers, sendingVehicle } from '@/lib/sendings/sendingModel';
import {
  earliest,
  earliestDeliveryDate,
  earliestStatusDate,
  hoursBetween,
  inTransitHours,
  sendStartDate,
} from '@/lib/transit/transitTime';
import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { buildCargoMaps, type CargoMaps, earliestPlanDate } from './cargoMaps';
import { sendingNumber } from './sendingRows';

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
  getSendingTransitHours: inTransitHours,
  getSendingTransitIsFinal: (sending) => asText(sending.first_ready_at_metric) !== '',
  getSendingPlannedArrivalDate: (sending) => sendingPlannedArrival(sending, NO_CARGO),
  isCargoKnown: false,
};

export function createSendingGetters(
  /** Those in view: all sendings of one vehicle are timed together. */
  sendings: readonly WireRecord[],
  maps: CargoMaps,
  cargoStateByNumber: CargoNumberMap<string>,
): SendingGetters {
  const freightOf = freightByVehicle(sendings, maps, cargoStateByNumber);
  const transitOf = (sending: WireRecord): Transit | null => {
    const { departures, stops } = freightOf(sending);
    const start = sendStartDate(sending, departures, maps.departures, cargoNumberKey);
    return start && { start, ...sendingTransitWindow(sending, start, stops) };
  };
  return {
    getSendingStatusKey: (sending) => sendingStatusKey(sending, cargoStateByNumber),
    getSendingTransitHours: (sending) => {
      const stated = inTransitHours(sending);
      if (stated !== null) return stated;
      const transit = transitOf(sending);
      return transit && hoursBetween(transit.start, transit.end);
    },
    getSendingTransitIsFinal: (sending) =>
      asText(sending.first_ready_at_metric) !== '' || (transitOf(sending)?.frozen ?? false),
    getSendingPlannedArrivalDate: (sending) => sendingPlannedArrival(sending, maps),
    isCargoKnown: true,
  };
}

// ---------- Status ----------

const STATE_KEYS = ['State', 'state', 'Статус', 'Status', 'StatusName'];
const CARGO_KEYS = ['НомерПеревозки', 'Перевозка', 'CargoNumber', 'NumberPerevozki'];

/** The state of its shipment, else its own. */
function sendingStatusKey(sending: WireRecord, cargoStateByNumber: CargoNumberMap<string>): CargoStatusKey | 'all' {
  const number = firstPresent(sending, CARGO_KEYS) ?? parcelsOf(sending)[0]?.Перевозка;
  return cargoStatusKey(lookupByCargoNumber(cargoStateByNumber, number) ?? firstText(sending, STATE_KEYS));
}

// ---------- Time on the road ----------

interface Transit {
  start: Date;
  end: Date;
  frozen: boolean;
}

/** The clock stops when the first shipment was ready, but never before the sending left. */
function sendingTransitWindow(sending: WireRecord, start: Date, stops: readonly Date[]): Omit<Transit, 'start'> {
  const stop = stops.find((date) => date >= start);
  const status = cargoStatusKey(firstText(sending, STATE_KEYS));
  if (stop || status === 'ready' || status === 'delivered') {
    return { frozen: true, end: stop ?? earliestStatusDate(sending) ?? earliestDeliveryDate(sending) ?? start };
  }
  return { frozen: false, end: earliestDeliveryDate(sending) ?? new Date() };
}

/** What a vehicle has carried, as far as its clock needs to know. */
interface Freight {
  /** The number of the shipment that left first. */
  departures: readonly string[];
  /** When shipments were ready or delivered, the earliest first. */
  stops: readonly Date[];
}

/** Worked out once for each vehicle: one may have made a hundred trips with a thousand shipments. */
function freightByVehicle(
  sendings: readonly WireRecord[],
  maps: CargoMaps,
  cargoStateByNumber: CargoNumberMap<string>,
): (sending: WireRecord) => Freight {
  let numbers: Map<string, Set<string>> | null = null;
  const known = new Map<string, Freight>();
  return (sending) => {
    const vehicle = sendingVehicle(sending);
    const own = sendingCargoNumbers(sending);
    if (!vehicle) return freightOfNumbers(own, maps, cargoStateByNumber);
    numbers ??= buildVehicleCargoNumbers(sendings);
    const carried = numbers.get(vehicle);
    if (!carried?.size) return freightOfNumbers(own, maps, cargoStateByNumber);
    const freight = known.get(vehicle) ?? freightOfNumbers([...carried], maps, cargoStateByNumber);
    known.set(vehicle, freight);
    return freight;
  };
}

function buildVehicleCargoNumbers(sendings: readonly WireRecord[]): Map<string, Set<string>> {
  const byVehicle = new Map<string, Set<string>>();
  for (const sending of sendings) {
    const vehicle = sendingVehicle(sending);
    const numbers = byVehicle.get(vehicle) ?? new Set();
    for (const number of sendingCargoNumbers(sending)) numbers.add(number);
    byVehicle.set(vehicle, numbers);
  }
  return byVehicle;
}

function freightOfNumbers(
  numbers: readonly string[],
  { departures, stopDates }: CargoMaps,
  cargoStateByNumber: CargoNumberMap<string>,
): Freight {
  const sent = numbers.filter((number) => lookupByCargoNumber(departures, number));
  const [first] = byDate(sent, (number) => lookupByCargoNumber(departures, number));
  const stops = numbers.flatMap((number) => {
    const status = cargoStatusKey(lookupByCargoNumber(cargoStateByNumber, number));
    const hasStopped = status === 'ready' || status === 'delivered';
    return hasStopped ? (lookupByCargoNumber(stopDates, number) ?? []) : [];
  });
  return { departures: first === undefined ? [] : [first], stops: byDate(stops, (date) => date) };
}

function byDate<Item>(items: readonly Item[], dateOf: (item: Item) => Date | undefined): Item[] {
  return [...items].sort((one, other) => Number(dateOf(one)) - Number(dateOf(other)));
}

// ---------- Planned arrival ----------

const PLAN_KEYS = `ДатаПрибытияПлан ДатаДоставкиПлан ПланДатаПрибытия ПлановаяДатаПрибытия ПлановаяДатаДоставки
  DateArrivalPlan DateDeliveryPlan DeliveryDatePlan PlannedDeliveryDate PlanDeliveryDate DateArrival PlanDate DateVrPlan
  DatePrihPlan ПланируемаяДата ДатаПланируемойДоставки ПланДатаДоставки ПлановаяДата PlannedArrivalDate PlannedDate
  DatePlan ПланДата`.split(/\s+/);

/** The earliest that the sending or its parcels name, else that of its shipments. */
function sendingPlannedArrival(sending: WireRecord, { planDates, planDatesBySending }: CargoMaps): Date | null {
  const records = [sending, ...parcelsOf(sending).flatMap((parcel) => [parcel, ...goodsOf(parcel)])];
  const references = [sendingNumber(sending), firstText(sending, ['ИДОтправления', 'ID', 'Id'])];
  return (
    earliest(records.map((record) => earliestPlanDate(record, PLAN_KEYS))) ??
    earliest(sendingAllNumbers(sending).map((number) => lookupByCargoNumber(planDates, number))) ??
    earliest(references.map((reference) => lookupByCargoNumber(planDatesBySending, reference)))
  );
}

function goodsOf(parcel: WireRecord): WireRecord[] {
  const goods = firstPresent(parcel, ['Товары', 'Goods', 'goods']);
  return Array.isArray(goods) ? goods.filter(isRecord) : [];
}
