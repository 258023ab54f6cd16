import { DAY_MS } from '@/lib/dates/calendar';
import { toTenths } from '@/lib/format/rounding';
import { FIRST_DAY_MS, readInstantMs } from '@/lib/wire/instants';
import { asText, firstText, isRecord } from '@/lib/wire/record';
import { cargoStatusKey } from './cargoStatus';
import { rowInn } from './parties';
import type { Perevozka } from './perevozka';
import { isKgdToMskRoute } from './places';
import { canonicalStatusLabel, receiptStepLabel } from './statusChain';
import { hasFerryFlag } from './transport';

// Whether a shipment is late is judged five times, each time of something else, so verdicts on one shipment may differ:
// - `computeCargoSla` colours the list and finds what is late in the dispatch summary, with the customers' schedules. It
//   counts from the day after receipt and rounds: a shipment is late a day and a half after its plan;
// - `dashboard/sla/slaStats.ts` counts delivered shipments by the same rule, but by the calendar alone;
// - `slaFromStatusSteps` in `cargo/details/cargoCardFigures.ts` goes by the dated steps in the shipment's card: a step is
//   late to the minute, "В срок" ends half a day later;
// - `ui/cargo/CargoStatusStepsTable.tsx` marks the steps in the dashboards' tables, to the minute, by `cargoDeadlineMs`;
// - `dashboard/cargoSets/cargoFlow.ts` compares the day of hand-over with the planned day of arrival at the terminal.

/** Days from receipt to delivery that the carrier plans. */
export const SLA_DAYS_AUTO = 7;
export const SLA_DAYS_FERRY = 20;
export const SLA_DAYS_AIR = 3;
/** From Kaliningrad to Moscow, whatever the transport. */
const SLA_DAYS_TO_MOSCOW = 60;

export interface CustomerWorkSchedule {
  inn: string;
  customer_name: string;
  /** 1 is Monday, 7 is Sunday. */
  days_of_week: number[];
  /** "HH:MM", like `work_end`. */
  work_start: string;
  work_end: string;
}

/** By the customer's tax number. */
export type WorkSchedules = ReadonlyMap<string, CustomerWorkSchedule>;

export interface SlaResult {
  planDays: number;
  actualDays: number;
  onTime: boolean;
  delayDays: number;
}

export function planDaysForCargo(cargo: Perevozka): number {
  if (isKgdToMskRoute(cargo)) return SLA_DAYS_TO_MOSCOW;
  return hasFerryFlag(cargo) ? SLA_DAYS_FERRY : SLA_DAYS_AUTO;
}

/** Null also for the accounting system's empty dates, which lie in 1901 or before. */
export function readMomentMs(value: unknown): number | null {
  const ms = readInstantMs(value);
  return ms !== null && ms >= FIRST_DAY_MS ? ms : null;
}

const HISTORY_KEYS = ['Statuses', 'statuses', 'Steps', 'steps', 'Статусы', 'stages'];

/** Most rows of a list have none. */
function firstHistory(cargo: Perevozka): unknown[] {
  for (const key of HISTORY_KEYS) {
    const list = cargo[key];
    if (Array.isArray(list) && list.length > 0) return list;
  }
  return [];
}

/** When the terminal took the shipment over, by the row's own history; "" when that does not tell. */
export function statusReceiptDate(cargo: Perevozka): string {
  const history = firstHistory(cargo);
  if (history.length === 0) return '';
  const receipt = receiptStepLabel(cargo);
  for (const entry of history.filter(isRecord)) {
    const date = firstText(entry, ['Date', 'date', 'DatePrih', 'DateVr']);
    const stage = firstText(entry, ['Stage', 'Name', 'Status', 'label']);
    if (readMomentMs(date) !== null && canonicalStatusLabel(stage, cargo) === receipt) return date;
  }
  return '';
}

export function cargoReceiptDate(cargo: Perevozka): string {
  return statusReceiptDate(cargo) || asText(cargo.DatePrih);
}

/** The moment by which the shipment is to be delivered; 0 without a receipt date. */
export function cargoDeadlineMs(cargo: Perevozka): number {
  const received = readMomentMs(cargoReceiptDate(cargo));
  return received === null ? 0 : received + planDaysForCargo(cargo) * DAY_MS;
}

/** Working time between two moments as a share of whole days: nine hours are 0.375. */
export function workingDaysBetween(startMs: number, endMs: number, schedule: CustomerWorkSchedule): number {
  const opens = minutesOfDay(schedule.work_start);
  const closes = minutesOfDay(schedule.work_end);
  if (closes <= opens || endMs <= startMs) return 0;
  let worked = 0;
  const day = new Date(startMs);
  day.setHours(0, 0, 0, 0);
  while (day.getTime() <= endMs) {
    if (schedule.days_of_week.includes(day.getDay() || 7)) {
      const from = Math.max(startMs, new Date(day).setMinutes(opens));
      const to = Math.min(endMs, new Date(day).setMinutes(closes));
      worked += Math.max(0, to - from);
    }
    day.setDate(day.getDate() + 1);
  }
  return worked / DAY_MS;
}

/** Minutes since midnight; a time that cannot be read is 09:00. */
function minutesOfDay(time: string): number {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec(time.trim()) ?? [];
  return hours ? Math.min(Number(hours), 23) * 60 + Math.min(Number(minutes), 59) : 9 * 60;
}

/**
 * Planned against actual time, counted from the day after receipt: in calendar days, or, while the shipment waits for
 * hand-over and the customer's schedule is known, in that schedule's working hours.
 */
export function computeCargoSla(cargo: Perevozka, schedules?: WorkSchedules | null): SlaResult | null {
  const received = readMomentMs(cargoReceiptDate(cargo));
  const end = readMomentMs(cargo.DateVr);
  if (received === null || end === null) return null;
  const start = addDays(received, 1);
  const status = cargoStatusKey(cargo.State);
  const schedule = status === 'ready' || status === 'delivering' ? schedules?.get(rowInn(cargo)) : undefined;
  let planDays = planDaysForCargo(cargo);
  // Minus one for a delivery on the day of receipt.
  let actualDays = Math.round((end - start) / DAY_MS);
  if (schedule) {
    actualDays = toTenths(workingDaysBetween(start, end, schedule));
    planDays = toTenths(workingDaysBetween(start, addDays(start, planDays), schedule));
  }
  return {
    planDays,
    actualDays,
    onTime: actualDays <= planDays,
    delayDays: toTenths(Math.max(0, actualDays - planDays)),
  };
}

/** The same time of day so many calendar days later. */
function addDays(ms: number, days: number): number {
  const moment = new Date(ms);
  return moment.setDate(moment.getDate() + days);
}
