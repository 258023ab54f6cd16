import type { GeoPoint } from '@/lib/calculator/records';
import type { DriverLocation, PickupSnapshot } from '@/lib/pickup/records';
import { MAP_AREA_ORIGIN } from '@/lib/settings';

/** Metres; a position that may be further off is an area and not a point. */
export const GPS_ACCURACY_LIMIT_M = 200;

/** So old a position still tells where the driver is. */
const FRESH_SECONDS = 420;
/** Clocks of devices differ a little. */
const AHEAD_SECONDS = 30;

const ageInSeconds = (location: DriverLocation, now: Date): number =>
  Math.floor((now.getTime() - Date.parse(location.measured_at)) / 1000);

export interface GpsFixAge {
  fresh: boolean;
  text: string;
}

export function describeGpsFixAge(location: DriverLocation | undefined, now: Date): GpsFixAge {
  if (!location) return { fresh: false, text: 'Нет GPS-позиции' };
  const age = Math.max(0, ageInSeconds(location, now));
  if (Number.isNaN(age)) return { fresh: false, text: 'Время неизвестно' };
  const text =
    age < 60
      ? `${age} с назад`
      : age < 3600
        ? `${Math.floor(age / 60)} мин назад`
        : `${Math.floor(age / 3600)} ч назад`;
  return { fresh: age <= FRESH_SECONDS, text };
}

export function isApproximate({ accuracy }: DriverLocation): boolean {
  return accuracy > GPS_ACCURACY_LIMIT_M;
}

/** The position, when a way can be planned from it. */
export function isFreshGpsFix(location: DriverLocation | undefined, now: Date): DriverLocation | undefined {
  if (!location || location.warning || isApproximate(location)) return undefined;
  const age = (now.getTime() - Date.parse(location.measured_at)) / 1000;
  return age >= -AHEAD_SECONDS && age <= FRESH_SECONDS ? location : undefined;
}

const STOP_MARKS = ['arrive', 'complete', 'problem', 'Прибыл на точку', 'Груз забран', 'Проблема на точке'];

type ReferencePoint =
  { kind: 'gps'; latitude: number; longitude: number } | { kind: 'stop'; address: string; at: string };

/** From where the driver's way goes on: the position, else the stop that was marked last. */
export function routeReferencePoint(
  { locations, events, jobs }: PickupSnapshot,
  routeId: string,
  now: Date,
): ReferencePoint | null {
  const fix = isFreshGpsFix(
    locations.find(({ route_id }) => route_id === routeId),
    now,
  );
  if (fix) return { kind: 'gps', latitude: fix.latitude, longitude: fix.longitude };
  const [last] = events
    .filter(({ route_id, action }) => route_id === routeId && STOP_MARKS.includes(action))
    .sort((one, other) => Date.parse(other.created_at) - Date.parse(one.created_at));
  if (!last) return null;
  const job = jobs.find(({ id, route_id }) => id === last.job_id && route_id === routeId);
  return job?.data.address ? { kind: 'stop', address: job.data.address, at: last.created_at } : null;
}

const METRES_PER_DEGREE = 111_000;

/** The page with the area in which the driver is somewhere; null for a position that is exact enough. */
export function accuracyAreaEmbedUrl(location: DriverLocation): string | null {
  if (!isApproximate(location)) return null;
  const { latitude, longitude, accuracy } = location;
  const high = accuracy / METRES_PER_DEGREE;
  const wide = high / Math.max(0.01, Math.cos((latitude * Math.PI) / 180));
  const box = [
    Math.max(-180, longitude - wide),
    Math.max(-85, latitude - high),
    Math.min(180, longitude + wide),
    Math.min(85, latitude + high),
  ];
  return `${MAP_AREA_ORIGIN}/export/embed.html?${new URLSearchParams({ bbox: box.join(), layer: 'mapnik' })}`;
}

export function pointOf({ latitude, longitude }: DriverLocation): GeoPoint {
  return { lat: latitude, lon: longitude };
}
