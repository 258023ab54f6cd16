import type { CityKey, MainlineMode } from '@/lib/calculator/transportModes';
import { isoDate } from '@/lib/dates/calendar';
import type { WireRecord } from '@/lib/wire/record';
import { dayNumber, midnightText, shiftDay } from './calendar';
import { ALL_COMPANIES, COMPANIES, type Company } from './companies';
import { createRandom, type Random } from './random';
import type { Stage, StageKey } from './stages';
import { chargedWeight, directionOf, mainlinePrice, STANDARD_TARIFF } from './tariff';
import { type Vehicle, vehicleOf } from './vehicles';

export type BillState = 'Оплачен' | 'Оплачен частично' | 'Не оплачен' | 'Отменен';

export interface Bill {
  number: string;
  state: BillState;
  /** The part of the sum that is paid, from 0 to 1. */
  paidShare: number;
}

export interface Shipment {
  number: string;
  customer: Company;
  sender: Company;
  receiver: Company;
  from: CityKey;
  transport: MainlineMode;
  /** What has happened so far, in time order. */
  stages: readonly Stage[];
  plannedArrival: Date | null;
  places: number;
  weightKg: number;
  volumeM3: number;
  chargedKg: number;
  sum: number;
  /** None until the cargo is measured. */
  bill: Bill | null;
  vehicle: Vehicle | null;
  /** The carrier fetched it from the sender; otherwise it was brought to the terminal. */
  collected: boolean;
  /** The receiver fetches it from the terminal; otherwise it is delivered. */
  selfPickup: boolean;
  /** Fields in which its row differs from the usual one. Undefined takes a field away. */
  row?: WireRecord;
  /** What else differs for somebody who only receives it. */
  receiverRow?: WireRecord;
  /** The full history is shown to the carrier's own requests only. */
  historyForStaffOnly?: boolean;
}

export function stageTime(shipment: Shipment, key: StageKey): Date | null {
  return shipment.stages.find((stage) => stage.key === key)?.at ?? null;
}

export function currentStage(shipment: Shipment): StageKey {
  return shipment.stages.at(-1)?.key ?? 'announced';
}

/** Vehicles leave every so many days, so that each has something to carry. */
const DEPARTURE_DAYS: Record<MainlineMode, number> = { auto: 2, ferry: 3, air: 1 };
const TRANSIT_DAYS: Record<MainlineMode, readonly [number, number]> = { auto: [3, 6], ferry: [11, 17], air: [1, 2] };

interface Road {
  received: Date;
  transport: MainlineMode;
  selfPickup: boolean;
}

/** The whole road of a shipment, planned days included; callers keep what has happened. */
function planStages({ received, transport, selfPickup }: Road, random: Random): Stage[] {
  const period = DEPARTURE_DAYS[transport];
  const departure = period - (dayNumber(received) % period);
  const arrival = departure + random.whole(...TRANSIT_DAYS[transport]);
  const handOver = arrival + random.whole(0, 3);
  const isSameDay = handOver === arrival;
  const at = (days: number, hours: number) => shiftDay(received, days, hours, random.whole(0, 59));
  const stages: Stage[] = [
    { key: 'announced', at: at(-1, 16) },
    { key: 'received', at: received },
    { key: 'measured', at: new Date(received.getTime() + random.whole(20, 150) * 60_000) },
    { key: 'consolidated', at: at(departure - 1, 19) },
    { key: 'loaded', at: at(departure, 9) },
    { key: 'sent', at: at(departure, 20) },
    { key: 'arrived', at: at(arrival, 8) },
    { key: 'delivering', at: isSameDay ? at(arrival, 9) : at(handOver - 1, 15) },
    { key: 'delivered', at: at(handOver, random.whole(10, 18)) },
  ];
  return selfPickup ? stages.filter((stage) => stage.key !== 'delivering') : stages;
}

/** Most of the sample is recent, so that the week a list opens with has something to show. */
function ageInDays(random: Random): number {
  const period = random.next();
  if (period < 0.4) return random.whole(0, 13);
  if (period < 0.7) return random.whole(14, 45);
  const age = random.whole(46, 330);
  // The oldest are of the year before, so that a period can be compared with its own a year ago.
  return age > 280 ? age + 95 : age;
}

/** Each company as many times as its share. */
const PAYING_CUSTOMERS = ALL_COMPANIES.flatMap((company) => Array.from({ length: company.share }, () => company));

const BY_CITY = {
  moscow: ALL_COMPANIES.filter((company) => company.city === 'moscow'),
  kaliningrad: ALL_COMPANIES.filter((company) => company.city === 'kaliningrad'),
};

function parties(customer: Company, random: Random): Pick<Shipment, 'sender' | 'receiver' | 'from'> {
  const candidates = BY_CITY[customer.city === 'moscow' ? 'kaliningrad' : 'moscow'];
  const other = candidates[random.whole(0, candidates.length - 1)] ?? customer;
  const buys = random.chance(customer.city === 'kaliningrad' ? 0.8 : 0.15);
  return buys
    ? { sender: other, receiver: customer, from: other.city }
    : { sender: customer, receiver: other, from: customer.city };
}

function payment(ageDays: number, random: Random): Omit<Bill, 'number'> {
  const luck = random.next();
  if (luck < 0.01) return { state: 'Отменен', paidShare: 0 };
  if (luck < 0.07) return { state: 'Оплачен частично', paidShare: 0.4 };
  return luck < (ageDays > 20 ? 0.9 : 0.4) ? { state: 'Оплачен', paidShare: 1 } : { state: 'Не оплачен', paidShare: 0 };
}

/** About a fiftieth of the sample leaves together; a large sample needs several vehicles for it. */
const SHIPMENTS_PER_VEHICLE = 12;

export function generateShipments(now: Date, count: number): Shipment[] {
  const random = createRandom(39);
  const ages = Array.from({ length: count }, () => ageInDays(random)).sort((a, b) => b - a);
  const slots = Math.max(1, Math.round((count * 0.02) / SHIPMENTS_PER_VEHICLE));
  const lastBill = new Map<Company, { bill: Bill; ageDays: number }>();

  return ages.map((ageDays, index) => {
    const customer = PAYING_CUSTOMERS[random.whole(0, PAYING_CUSTOMERS.length - 1)] ?? COMPANIES.yantar;
    const { sender, receiver, from } = parties(customer, random);
    const luck = random.next();
    const transport = luck < 0.5 ? 'auto' : luck < 0.96 ? 'ferry' : 'air';
    const selfPickup = random.chance(0.35);
    const planned = shiftDay(now, -ageDays, random.whole(9, 16), random.whole(0, 59));
    // Whatever the clock says, today's shipments are already here.
    const received = planned <= now ? planned : shiftDay(now, 0);
    const road = planStages({ received, transport, selfPickup }, random);
    const stages = road.filter((stage) => stage.at <= now);

    const places = random.whole(1, random.chance(0.15) ? 24 : 6);
    const weightKg = Math.round(places * (4 + random.next() * 46) * 10) / 10;
    const volumeM3 = Math.round(places * (0.02 + random.next() * 0.3) * 100) / 100;
    const chargedKg = chargedWeight(STANDARD_TARIFF, weightKg, volumeM3);

    let bill: Bill | null = null;
    if (stages.some((stage) => stage.key === 'measured')) {
      const last = lastBill.get(customer);
      const joins = last && last.ageDays - ageDays <= 2 && random.chance(0.2);
      bill = joins ? last.bill : { number: invoiceNumber(index), ...payment(ageDays, random) };
      // At most two shipments share an invoice.
      if (joins) lastBill.delete(customer);
      else lastBill.set(customer, { bill, ageDays });
    }

    const loaded = stages.find((stage) => stage.key === 'loaded')?.at;
    const arrival = road.find((stage) => stage.key === 'arrived')?.at;
    return {
      number: String(118_000 + index).padStart(9, '0'),
      customer,
      sender,
      receiver,
      from,
      transport,
      stages,
      plannedArrival: arrival ?? null,
      places,
      weightKg,
      volumeM3,
      chargedKg,
      sum: mainlinePrice(STANDARD_TARIFF, transport, directionOf(from), chargedKg),
      bill: isUnbilled(index) ? null : bill,
      vehicle: loaded ? vehicleOf(transport, directionOf(from), dayNumber(loaded), index % slots) : null,
      collected: random.chance(0.4),
      selfPickup,
      row:
        isUnbilled(index) && index % 2 === 0 && stages.at(-1)?.key === 'delivered'
          ? { DDRecipientResponseStatus_APP: 'RecipientResponseStatusSigned' }
          : untidyFields(index, customer, loaded && arrival),
    };
  });
}

export function invoiceNumber(index: number): string {
  return `0000-${String(52_000 + index).padStart(6, '0')}`;
}

/** Now and then a shipment is delivered, and nobody has written its invoice. */
const isUnbilled = (index: number): boolean => index % 23 === 7;

/** Not every row has the arrival date that was planned, and clerks write names as they like. */
function untidyFields(index: number, customer: Company, arrival: Date | undefined): WireRecord | undefined {
  if (customer === COMPANIES.svet && index % 3 === 0) return { Customer: 'Альтаир Свет' };
  if (customer === COMPANIES.apteka && index % 2 === 0) return { Customer: 'Зеленая Аптека ООО' };
  if (index % 13 === 5) return { DateArrival: undefined };
  // Promised late, delivered in time.
  return arrival && index % 5 === 2 ? { DateArrival: midnightText(shiftDay(arrival, 5)) } : undefined;
}

/** The day by which periods find a shipment; announced ones are found by the announcement. */
export function receivedDay(shipment: Shipment): string {
  const at = stageTime(shipment, 'received') ?? stageTime(shipment, 'announced');
  return at ? isoDate(at) : '';
}

export function deliveredDay(shipment: Shipment): string {
  const at = stageTime(shipment, 'delivered');
  return at ? isoDate(at) : '';
}
