/*
 * Estimates whether a route reaches its stops within their windows and looks for a better order.
 * checkRoute turns the uncancelled jobs into stops with coordinates, runs them through the same
 * simulated drive in the present order and in the one betterOrder finds, and answers with both. If
 * a place is missing, it stops before any driving and names the addresses concerned. The answer
 * also carries a time and a signature of all versions, which requireFreshCheck compares when a
 * proposed order is to be taken over. Times inside the calculation are minutes since midnight of
 * the route's day.
 */
import type { GeoPoint } from '@/lib/calculator/records';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';
import { pickupCityToday } from '@/lib/pickup/cityTime';
import type { PickupRoute } from '@/lib/pickup/records';
import { isPickupJobPending } from '@/lib/pickup/statuses';
import { asText, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../../request';
import { distanceKm, geocodeText } from '../../sample/addresses';
import { stopsOf } from '../../sample/pickup/changes';
import type { StoredJob } from '../../sample/pickup/records';
import { type PickupCommand, seenRoute } from './command';

/** After that the traffic is another one. */
const FRESH_MS = 600_000;
/**
 * Together with the road factor, 40 km in a straight line count as 50 km of road and take 60
 * minutes.
 */
const KM_PER_HOUR = 50;
/** Roads are about a quarter longer than the straight line. */
const ROAD = 1.25;
/**
 * Start times are stored as local clock times. The explicit offset keeps the departure independent
 * of the server's time zone: 09:00 becomes 06:00 UTC in Moscow and 07:00 UTC in Kaliningrad.
 */
const UTC_OFFSET = { moscow: '+03:00', kaliningrad: '+02:00' };

interface Stop {
  job: StoredJob;
  point: GeoPoint;
}

interface Trip {
  start: GeoPoint;
  end: GeoPoint;
  startMinute: number;
  /** When the depot closes and the driver's shift ends. */
  depotTo: number;
  shiftTo: number;
}

/**
 * Reads fixed positions, so the hour needs two digits: '08:30' gives 510, while '8:30' gives NaN.
 * Seconds after the minutes are ignored.
 */
const minuteOf = (time: string): number => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5));

/** The stops one after another, with waiting for the windows and with loading. */
function drive({ start, end, startMinute, depotTo, shiftTo }: Trip, stops: readonly Stop[]) {
  // Position, distance and clock are shared by all legs and moved on by goTo, so the stops must be
  // visited strictly in order.
  let at = start;
  let km = 0;
  let minute = startMinute;
  let waiting = 0;
  let lateStops = 0;
  const goTo = (point: GeoPoint) => {
    const leg = distanceKm(at, point) * ROAD;
    km += leg;
    minute += (leg / KM_PER_HOUR) * 60;
    at = point;
  };
  const visits = stops.map(({ job: { id, data }, point }) => {
    goTo(point);
    const arrival = minute;
    // Arriving at 530 for a window from 540 with 15 minutes of loading means 10 minutes of waiting
    // and departure at 555. A late arrival waits 0 minutes and is only counted; the stop is still
    // served and delays those after it.
    const wait = Math.max(0, minuteOf(data.windowFrom) - arrival);
    if (arrival > minuteOf(data.windowTo)) lateStops += 1;
    waiting += wait;
    minute += wait + (data.serviceMinutes ?? 0);
    return { id, arrival, departure: minute };
  });
  // The way to the depot comes after the last visit and before the totals are read, because
  // distance, finish and the depot and shift delays all include it. It adds no visit.
  goTo(end);
  return {
    km: Math.round(km * 10) / 10,
    minutes: minute - startMinute,
    finish: minute,
    waiting,
    unreachable: 0,
    lateStops,
    depotLate: Math.max(0, minute - depotTo),
    shiftLate: Math.max(0, minute - shiftTo),
    visits,
    ids: stops.map(({ job }) => job.id),
  };
}

/** Swaps two stops that nobody has begun, as long as that helps: first fewer late ones, then a shorter trip. */
function betterOrder(trip: Trip, stops: readonly Stop[]): readonly Stop[] {
  // One late stop outweighs any difference in minutes and kilometres below 10,000. An order with
  // one late stop, 300 minutes and 80 km costs 10,380 and loses to one with none, 400 minutes and
  // 120 km, at 520.
  const cost = (order: readonly Stop[]) => {
    const { lateStops, minutes, km } = drive(trip, order);
    return lateStops * 10_000 + minutes + km;
  };
  // These are places in the list, not jobs. Swaps happen only between them, so a stop that has
  // been begun keeps its place and the list stays valid after each swap.
  const movable = stops.flatMap(({ job }, place) => (isPickupJobPending(job.status) ? [place] : []));
  let best = stops;
  // Goes through all pairs again until a full pass finds nothing better, since one swap can make
  // another worthwhile.
  for (let hasImproved = true; hasImproved; ) {
    hasImproved = false;
    for (const one of movable) {
      for (const other of movable) {
        const order = best.with(one, best[other] as Stop).with(other, best[one] as Stop);
        // A swap has to save more than 0.5, so the cost falls with each accepted one and rounding
        // differences cannot keep the loop going. Swapping a place with itself saves nothing and
        // is skipped here too.
        if (cost(order) >= cost(best) - 0.5) continue;
        best = order;
        hasImproved = true;
      }
    }
  }
  // Array `with` copies, so the given list is unchanged, and the very same array comes back if no
  // swap helped. checkRoute relies on that identity to tell whether there is a proposal.
  return best;
}

/** From place to place with a bend in between, as [latitude, longitude] pairs. */
function roadLines({ start, end }: Trip, stops: readonly Stop[]): [number, number][][] {
  const points = [start, ...stops.map(({ point }) => point), end];
  // The slice starts at the second point, so `index` in the full list is the point before `to`.
  // Two stops give three lines; from [55, 37] to [56, 38] the bend lies at about [55.7, 37.3].
  return points.slice(1).map((to, index) => {
    const from = points[index] ?? to;
    return [
      [from.lat, from.lon],
      [from.lat + (to.lat - from.lat) * 0.7, from.lon + (to.lon - from.lon) * 0.3],
      [to.lat, to.lon],
    ];
  });
}

/**
 * Route 7 in version 3 with jobs 12 (version 1) and 15 (version 2) gives '7:3 12:1 15:2'. A stop
 * added, removed or moved changes the text just as a new version does.
 */
function signatureOf(route: PickupRoute, stops: readonly StoredJob[]): string {
  return [`${route.id}:${route.version}`, ...stops.map(({ id, version }) => `${id}:${version}`)].join(' ');
}

/**
 * Used both for making the signature and for checking it; the two would disagree if one of them
 * counted cancelled stops.
 */
const stopsToVisit = ({ pickup }: PickupCommand, { id }: PickupRoute) =>
  stopsOf(pickup, id).filter(({ status }) => status !== 'cancelled');

/** A proposed order may be taken over only as long as it was made for this very route, not long ago. */
export function requireFreshCheck(command: PickupCommand, route: PickupRoute): void {
  const { sample, fields } = command;
  const age = sample.clock().getTime() - Date.parse(asText(fields.checkedAt));
  const isSame = fields.analysisSignature === signatureOf(route, stopsToVisit(command, route));
  // A missing or unreadable `checkedAt` makes the age NaN. The negated comparison refuses that,
  // whereas `age > FRESH_MS` would let it pass.
  if (!isSame || !(age <= FRESH_MS)) throw new ApiError(409, 'Расчёт устарел. Повторите его через 2ГИС.');
}

function tripOf({ snapshot, city, start_time }: PickupRoute): Trip & { originLabel: string } {
  const { start, depot, driver } = snapshot;
  // The trip ends at the city's warehouse, and starts there too unless the route has a start
  // address that the geocoder finds. Depot and driver come from the route's snapshot; an absent or
  // empty closing time counts as 23:59, that is minute 1439.
  const end = CALC_WAREHOUSES[city].point;
  const other = start?.mode === 'address' ? geocodeText(start.address, city) : null;
  return {
    start: other?.point ?? end,
    end,
    startMinute: minuteOf(start_time),
    depotTo: minuteOf(depot?.data.to || '23:59'),
    shiftTo: minuteOf(driver?.data.to || '23:59'),
    originLabel: `Старт: ${other?.fullAddress ?? depot?.data.address ?? ''}`,
  };
}

/** Without a place for every stop there is nothing to calculate, only what the geocoder said. */
function withoutPlaces(jobs: readonly StoredJob[]): WireRecord {
  return {
    status: 'error',
    message: 'Не все адреса найдены',
    warnings: jobs.map(({ data }) => `Адрес не найден однозначно: ${data.address || data.senderName}`),
    dgisDebug: jobs.map(({ data }) => ({
      service: 'geocode',
      httpStatus: 404,
      responseBody: { meta: { code: 404, error: { message: 'Results not found' } }, query: data.address },
    })),
  };
}

/**
 * Late stops are reported before unconfirmed windows, so the warning appears only when the
 * estimate itself is in time.
 */
function verdict(lateStops: number, windowsConfirmed: boolean): { status: string; message: string } {
  if (lateStops > 0) return { status: 'error', message: 'Водитель не успевает во все окна забора' };
  if (!windowsConfirmed) return { status: 'warning', message: 'Окна забора не подтверждены: оценка неполная' };
  return { status: 'ok', message: 'Маршрут успевает во все окна забора' };
}

export function checkRoute(command: PickupCommand): WireRecord {
  const { sample, fields } = command;
  const route = seenRoute(command);
  const jobs = stopsToVisit(command, route);
  const common = {
    checkedAt: sample.clock().toISOString(),
    departure: new Date(`${route.date}T${route.start_time}:00${UTC_OFFSET[route.city]}`).toISOString(),
    traffic: route.date === pickupCityToday(route.city, sample.clock()) ? 'jam' : 'statistics',
    routeVersion: route.version,
    signature: signatureOf(route, jobs),
    warnings: [],
  };
  const stops = jobs.flatMap((job): Stop[] => {
    // Compared with null, not by truthiness, so a coordinate of 0 still counts as a place.
    const { latitude, longitude } = job.data;
    return latitude !== null && longitude !== null ? [{ job, point: { lat: latitude, lon: longitude } }] : [];
  });
  const { originLabel, ...trip } = tripOf(route);
  if (stops.length < jobs.length) {
    const unknown = jobs.filter(({ data }) => data.latitude === null || data.longitude === null);
    // The spread comes last so that its warnings replace the empty list in `common`.
    return { ...common, originLabel, ...withoutPlaces(unknown) };
  }
  const better = betterOrder(trip, stops);
  // The verdict rests on this drive in the present order; a better proposal does not soften it.
  const current = drive(trip, stops);
  const proposed = drive(trip, better);
  return {
    ...common,
    originLabel,
    ...verdict(current.lateStops, fields.windowsConfirmed === true),
    current,
    proposed,
    // The best order needs no other.
    ...(better !== stops && { ids: proposed.ids }),
    points: [{ id: 'depot', point: trip.end }, ...stops.map(({ job, point }) => ({ id: job.id, point }))],
    currentGeometry: roadLines(trip, stops),
    proposedGeometry: roadLines(trip, better),
  };
}
