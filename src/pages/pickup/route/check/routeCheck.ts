import { twoDigits } from '@/lib/dates/calendar';
import type { PickupJob, PickupRoute, PickupSnapshot } from '@/lib/pickup/records';

/** The stops in one order, driven through with waiting and loading. */
export interface RouteVariant {
  km: number;
  minutes: number;
  /** At the warehouse; like all times here in minutes after midnight of the route's day. */
  finish: number;
  waiting: number;
  /** Legs without a road. */
  unreachable: number;
  lateStops: number;
  depotLate: number;
  shiftLate: number;
  visits: { id: string; arrival: number; departure: number }[];
  ids: string[];
}

export type LatLon = [number, number];

/** What the routing service makes of a route. */
export interface RouteCheckResult {
  checkedAt: string;
  status: string;
  message: string;
  originLabel: string;
  departure: string;
  traffic: string;
  warnings?: string[];
  /** Its raw answers, for finding out why there is no forecast. */
  dgisDebug?: { service: string; httpStatus: number; responseBody: unknown }[];
  /** In the order that the route has, and in the one that the back end proposes. */
  current?: RouteVariant;
  proposed?: RouteVariant;
  ids?: string[];
  routeVersion: number;
  signature: string;
  points?: { id: string; point: { lat: number; lon: number } }[];
  currentGeometry?: LatLon[][];
  proposedGeometry?: LatLon[][];
}

/** After so long the roads are others. */
const FRESH_MS = 600_000;

/** Changes with everything that the forecast was made of. */
export function routeCheckSignature(
  route: PickupRoute,
  jobs: readonly PickupJob[],
  { locations, resources }: PickupSnapshot,
): string {
  const position = route.status === 'started' ? locations.find(({ route_id }) => route_id === route.id) : undefined;
  const stops = jobs.map(({ id, version, status, position: place }) => [id, version, status, place]);
  const used = resources.filter(({ id }) => [route.driver_id, route.vehicle_id, route.depot_id].includes(id));
  return JSON.stringify([route, position ?? null, stops, used]);
}

export function isOutOfDate(result: RouteCheckResult, checked: string, now: string, clock: number): boolean {
  return checked !== now || clock - Date.parse(result.checkedAt) > FRESH_MS;
}

/** Other warnings of the answer are not about the service. */
export function isRoutingServiceWarning(text: string): boolean {
  return /2\s?гис|^Адрес не найден однозначно|^Точка далеко от выбранного города|Не удалось подтвердить геометрию/i.test(
    text,
  );
}

export function routingServiceWarnings(warnings: readonly string[] = []): string[] {
  return warnings.filter(isRoutingServiceWarning);
}

/** "2 ч 6 мин", rounded up. */
export function formatDurationMinutes(minutes: number): string {
  const whole = Math.ceil(minutes);
  return `${Math.floor(whole / 60)} ч ${whole % 60} мин`;
}

/** "09:05", past midnight with the days: "01:05 (+1 д.)". */
export function formatClockMinutes(minutes: number): string {
  if (!Number.isFinite(minutes)) return '—';
  const whole = Math.ceil(minutes);
  const time = `${twoDigits(Math.floor(whole / 60) % 24)}:${twoDigits(whole % 60)}`;
  return whole < 1440 ? time : `${time} (+${Math.floor(whole / 1440)} д.)`;
}

/** Lines that can be drawn. */
export function drawableLines(lines: readonly LatLon[][] = []): LatLon[][] {
  const isPair = (point: unknown) => Array.isArray(point) && point.length === 2 && point.every(Number.isFinite);
  return lines.filter((line) => line.length > 1 && line.every(isPair));
}

export interface ComparedPoint {
  at: LatLon;
  label: string;
}

/** The stops with their places in both orders: "Т 2 / П 1". */
export function comparedPoints({ points = [], current, proposed }: RouteCheckResult): ComparedPoint[] {
  return points.flatMap(({ id, point: { lat, lon } }) => {
    if (!Number.isFinite(lat) || !Number.isFinite(lon)) return [];
    const place = current?.ids.indexOf(id) ?? -1;
    const proposedPlace = proposed?.ids.indexOf(id) ?? -1;
    const now = place < 0 ? 'Старт / склад' : `Т ${place + 1}`;
    return { at: [lat, lon], label: proposedPlace < 0 ? now : `${now} / П ${proposedPlace + 1}` };
  });
}
