import type { CityKey } from '@/lib/calculator/transportModes';

/** Days and times of the pickup system are those of the city, whatever the device shows. */
export function pickupCityTimeZone(city: CityKey): string {
  return city === 'moscow' ? 'Europe/Moscow' : 'Europe/Kaliningrad';
}

const formats = new Map<string, Intl.DateTimeFormat>();

/** The parts of a moment in a zone. Midnight is "00": with `hour12: false` it could be "24", after every other time. */
function partsIn(timeZone: string | undefined, moment: Date): Record<string, string> {
  const key = timeZone ?? '';
  let format = formats.get(key);
  if (!format) {
    format = new Intl.DateTimeFormat('ru-RU', {
      timeZone,
      hourCycle: 'h23',
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
      second: '2-digit',
    });
    formats.set(key, format);
  }
  return Object.fromEntries(format.formatToParts(moment).map(({ type, value }) => [type, value]));
}

/** "YYYY-MM-DD" */
export function pickupCityToday(city: CityKey, now = new Date()): string {
  const { year, month, day } = partsIn(pickupCityTimeZone(city), now);
  return `${year}-${month}-${day}`;
}

/** "HH:MM", for comparing with windows and shifts. */
export function pickupCityClock(city: CityKey, now = new Date()): string {
  const { hour, minute } = partsIn(pickupCityTimeZone(city), now);
  return `${hour}:${minute}`;
}

/** "18.03.2026, 09:05" in the zone, or in the device's own; "—" for no moment. */
export function formatCityDateTime(iso: string | null | undefined, timeZone?: string, withSeconds = false): string {
  const moment = new Date(iso ?? '');
  if (Number.isNaN(moment.getTime())) return '—';
  const { day, month, year, hour, minute, second } = partsIn(timeZone, moment);
  return `${day}.${month}.${year}, ${hour}:${minute}${withSeconds ? `:${second}` : ''}`;
}
