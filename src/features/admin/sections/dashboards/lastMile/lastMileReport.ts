import { isLastMileSelfPickup } from '@/lib/cargo/logistics';
import type { Perevozka } from '@/lib/cargo/perevozka';
import { type DateRange, getMonthRange, yearMonthKey } from '@/lib/dates/periods';
import { toHundredths } from '@/lib/format/rounding';
import { fetchAdminPerevozki } from '@/lib/lists/cargoLists';
import { sumOf } from '@/lib/lists/sumOf';
import { parseAmount } from '@/lib/payments/amounts';
import { firstPresent, firstText } from '@/lib/wire/record';
import { extractLastMileInfo, type LastMileInfo } from '../../../lastMileInfo';
import { fetchCompanyTimesheet } from '../payroll/payrollApi';
import { buildDailyAccrualIndex, type DailyAccrualIndex } from '../payroll/payrollMath';
import { resolveDeliveryTimes, utcDateKey } from './deliveryTimes';

/** Stands in the records for a text that nobody wrote. */
export const NO_TEXT = '—';

/** One shipment brought to its receiver. */
export interface LastMileTrip {
  cargoNumber: string;
  receiver: string;
  /** Both as ISO texts in UTC. */
  scheduledAt: string | null;
  deliveredAt: string | null;
  /** Paid weight, kg. */
  pw: number;
  /** kg */
  weight: number;
  /** m³ */
  volume: number;
  places: number;
}

export type TripTotals = Pick<LastMileTrip, 'pw' | 'weight' | 'volume' | 'places'> & { tripCount: number };

/** What one driver brought with one vehicle on one day. */
export interface LastMileVehicleDay extends LastMileInfo {
  /** "YYYY-MM-DD" */
  date: string;
  /** The plate, else the driver. */
  vehicleKey: string;
  /** "HH:MM", from the first delivery to the last. */
  firstAt: string | null;
  lastAt: string | null;
  workMinutes: number | null;
  trips: readonly LastMileTrip[];
  totals: TripTotals;
}

export interface LastMileReport extends DateRange {
  /** Newest first; of one day the largest paid weight. */
  rows: readonly LastMileVehicleDay[];
  summary: { vehicleDays: number; tripCount: number; pw: number; volume: number };
}

/** Knows a vehicle-day among all others. */
export const vehicleDayKey = ({
  date,
  vehicleKey,
  driver,
}: Pick<LastMileVehicleDay, 'date' | 'vehicleKey' | 'driver'>) => [date, vehicleKey, driver].join('|');

/** Shipments that a courier brought within these days, both included. One issued in the month may be delivered after it. */
export function buildLastMileVehicleDays(
  shipments: readonly Perevozka[],
  dateFrom: string,
  dateTo: string,
): LastMileReport {
  const groups = new Map<string, { vehicle: Vehicle; trips: LastMileTrip[] }>();
  for (const shipment of shipments) {
    // The cheap question first: vehicle and driver are looked for under dozens of names.
    if (isLastMileSelfPickup(shipment)) continue;
    const info = extractLastMileInfo(shipment);
    if (!info.driver && !info.autoReg) continue;
    const { scheduledAt, deliveredAt } = resolveDeliveryTimes(shipment);
    const at = deliveredAt ?? scheduledAt;
    if (at === null) continue;
    const date = utcDateKey(at);
    if (date < dateFrom || date > dateTo) continue;
    const vehicle = vehicleOf(date, info);
    const key = vehicleDayKey(vehicle);
    const group = groups.get(key) ?? { vehicle, trips: [] };
    groups.set(key, group);
    group.trips.push(tripOf(shipment, isoOf(scheduledAt), isoOf(deliveredAt)));
  }
  const rows = [...groups.values()]
    .map(({ vehicle, trips }) => ({ ...vehicle, ...workingSpan(vehicle.date, trips), trips, totals: totalsOf(trips) }))
    .sort((one, other) => other.date.localeCompare(one.date) || other.totals.pw - one.totals.pw);
  const sum = (value: (totals: TripTotals) => number) => sumOf(rows, ({ totals }) => value(totals));
  return {
    dateFrom,
    dateTo,
    rows,
    summary: {
      vehicleDays: rows.length,
      tripCount: sum(({ tripCount }) => tripCount),
      pw: toHundredths(sum(({ pw }) => pw)),
      volume: Math.round(sum(({ volume }) => volume) * 1000) / 1000,
    },
  };
}

type Vehicle = LastMileInfo & Pick<LastMileVehicleDay, 'date' | 'vehicleKey'>;

function vehicleOf(date: string, { autoReg, autoType, driver, driverTel }: LastMileInfo): Vehicle {
  return {
    date,
    vehicleKey: autoReg || driver || NO_TEXT,
    autoReg: autoReg || NO_TEXT,
    autoType: autoType || NO_TEXT,
    driver: driver || NO_TEXT,
    driverTel: driverTel || NO_TEXT,
  };
}

const isoOf = (ms: number | null): string | null => (ms === null ? null : new Date(ms).toISOString());

function tripOf(row: Perevozka, scheduledAt: string | null, deliveredAt: string | null): LastMileTrip {
  return {
    cargoNumber: firstText(row, ['Number', 'number']) || NO_TEXT,
    receiver: firstText(row, ['Receiver', 'receiver']) || NO_TEXT,
    scheduledAt,
    deliveredAt,
    pw: parseAmount(firstPresent(row, ['PW', 'pw'])),
    weight: parseAmount(firstPresent(row, ['W', 'w'])),
    volume: parseAmount(firstPresent(row, ['Value', 'value'])),
    places: parseAmount(firstPresent(row, ['Mest', 'mest'])),
  };
}

function totalsOf(trips: readonly LastMileTrip[]): TripTotals {
  return {
    tripCount: trips.length,
    pw: sumOf(trips, ({ pw }) => pw),
    weight: sumOf(trips, ({ weight }) => weight),
    volume: sumOf(trips, ({ volume }) => volume),
    places: sumOf(trips, ({ places }) => places),
  };
}

/** A delivery may have been scheduled days before: only times of the day itself count. */
function workingSpan(date: string, trips: readonly LastMileTrip[]) {
  const onDay = (...moments: (string | null)[]) => moments.find((at) => at?.startsWith(date)) ?? '';
  const starts = trips.map(({ scheduledAt, deliveredAt }) => onDay(scheduledAt, deliveredAt)).sort();
  const ends = trips.map(({ scheduledAt, deliveredAt }) => onDay(deliveredAt, scheduledAt)).sort();
  // In order also where all was delivered before the time that was planned.
  const [first = '', last = ''] = [starts[0], ends.at(-1)].sort();
  const [firstAt, lastAt] = [timeOf(first), timeOf(last)];
  const workMinutes = firstAt && lastAt ? Math.round((Date.parse(last) - Date.parse(first)) / 60_000) : null;
  return { firstAt, lastAt, workMinutes };
}

const timeOf = (iso: string): string | null => (hasTime(iso) ? iso.slice(11, 16) : null);

/** Midnight is what a date without a time reads as. */
export const hasTime = (iso: string): boolean => !iso.endsWith('T00:00:00.000Z');

export interface LastMileMonth {
  report: LastMileReport;
  index: DailyAccrualIndex;
}

export async function buildLastMileReport(adminToken: string, year: number, month: number): Promise<LastMileMonth> {
  const range = getMonthRange(year, month);
  const [shipments, timesheet] = await Promise.all([
    fetchAdminPerevozki(adminToken, range, { dateField: 'vr' }),
    fetchCompanyTimesheet(adminToken, yearMonthKey(year, month), 'Ошибка загрузки табеля'),
  ]);
  return {
    report: buildLastMileVehicleDays(shipments, range.dateFrom, range.dateTo),
    index: buildDailyAccrualIndex(timesheet),
  };
}
