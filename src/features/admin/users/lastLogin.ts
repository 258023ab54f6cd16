import { formatDisplayDate, formatDisplayDateFromDate } from '@/lib/dates/format';
import { readInstantMs } from '@/lib/wire/instants';
import { rememberObjects } from '@/lib/wire/remember';
import type { AdminUser } from './usersApi';

const MINUTE_MS = 60_000;
const HOUR_MS = 60 * MINUTE_MS;
const DAY_MS = 24 * HOUR_MS;

export const LAST_LOGIN_7D_MS = 7 * DAY_MS;
export const LAST_LOGIN_30D_MS = 30 * DAY_MS;
/** The mark at a user's row fades over this time. */
const RECENCY_WINDOW_MS = 30 * DAY_MS;
const FAINTEST = 0.12;
const STRONGEST = 0.5;

type Moment = string | null;

/** When the user signed in last; null for never and for a time that cannot be read. */
export const lastLoginMs = rememberObjects((user: AdminUser) => readInstantMs(user.last_login_at));

/** "3 ч назад"; from a week on the local date. */
export function lastLoginText(moment: Moment, now = Date.now()): string {
  if (!moment) return 'никогда';
  const ms = readInstantMs(moment);
  if (ms === null) return formatDisplayDate(moment);
  return ageText(now - ms) ?? formatDisplayDateFromDate(new Date(ms));
}

/** The same for the latest sign-in of a group; from a week on the date in UTC. */
export function lastLoginTextMs(ms: number | null, now = Date.now()): string {
  if (!ms) return 'нет входов';
  return ageText(now - ms) ?? formatDisplayDate(new Date(ms).toISOString());
}

/** Null from a week on. */
function ageText(age: number): string | null {
  if (age < MINUTE_MS) return 'только что';
  if (age < HOUR_MS) return `${Math.floor(age / MINUTE_MS)} мин назад`;
  if (age < DAY_MS) return `${Math.floor(age / HOUR_MS)} ч назад`;
  return age < LAST_LOGIN_7D_MS ? `${Math.floor(age / DAY_MS)} дн назад` : null;
}

/** The strength of the coloured edge of a row: the fresher the last sign-in, the stronger. */
export function recencyOpacity(moment: Moment, now = Date.now()): number {
  const ms = readInstantMs(moment);
  const freshness = ms === null ? 0 : Math.max(0, 1 - (now - ms) / RECENCY_WINDOW_MS);
  return Math.min(STRONGEST, FAINTEST + (STRONGEST - FAINTEST) * freshness);
}
