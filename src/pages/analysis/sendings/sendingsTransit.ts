/*
 * Derives type, duration and route from raw sending records whose fields go by several names.
 * SENDINGS_MEASURE gives the statistics their days and type, and buildSendingsDrilldown applies
 * the same two rules to list single sendings. A change to either rule therefore moves the counts
 * and the lists together.
 */
import type { RouteKey } from '@/lib/cargo/places';
import { hasFerryFlag, type TransportType } from '@/lib/cargo/transport';
import { matchesRouteFilter, parseRouteKey } from '@/lib/filters/sharedListFilters';
import { sortBy } from '@/lib/lists/sorting';
import type { TransitMeasure } from '@/lib/transit/transitStats';
import { firstReadyDate, inTransitHours, transportKindByVehicle } from '@/lib/transit/transitTime';
import { firstNonEmptyText, firstPresent, firstText, type WireRecord } from '@/lib/wire/record';
import type { Journey } from '@/ui/transit/DrilldownTable';

/**
 * Tried in this order, so a specific sending number wins over a general number, and an id is the
 * last resort. The text spans two lines, hence the split on any run of white space.
 */
const NUMBER_KEYS = `SendingNumber sendingNumber NumberSend NumberSending НомерОтправки НомерОтправления НомерОтпр Номер
  Number number ИДОтправления ID Id id`.split(/\s+/);
const VEHICLE_KEYS = ['АвтомобильCMRНаименование', 'AutoReg', 'AutoType'];
const READY_KEYS = ['first_ready_at_metric', 'first_ready_at'];

/** Null when neither the vehicle nor the ferry flag tells. */
function sendingTransitType(sending: WireRecord): TransportType | null {
  // A vehicle decides alone: if its kind is not recognised the type is null, and the ferry flag is
  // not consulted as a fallback here.
  const vehicle = firstText(sending, VEHICLE_KEYS);
  if (vehicle) return transportKindByVehicle(sending, vehicle) || null;
  return hasFerryFlag(sending) ? 'ferry' : null;
}

/** From the start until the cargo was first ready; null for a sending that is still on its way. */
export function sendingAnalysisHours(sending: WireRecord): number | null {
  // Hours may be present on a sending that is not ready yet, so the ready date is required first.
  const hours = firstReadyDate(sending) ? inTransitHours(sending) : null;
  // A negative duration, with the end before the start, is dropped so that it cannot distort
  // averages; zero is kept.
  return hours !== null && hours >= 0 ? hours : null;
}

/**
 * Rounds to a tenth of a day: 30 hours is 1.25 days, times ten is 12.5, rounded 13, giving 1.3.
 */
const inDays = (hours: number): number => Math.round((hours / 24) * 10) / 10;

function sendingTransitDays(sending: WireRecord): number | null {
  const hours = sendingAnalysisHours(sending);
  return hours === null ? null : inDays(hours);
}

export const SENDINGS_MEASURE: TransitMeasure<WireRecord> = { daysOf: sendingTransitDays, typeOf: sendingTransitType };

export function isSendingOnRoute(sending: WireRecord, route: RouteKey): boolean {
  const from = firstPresent(sending, ['CitySender', 'ГородОтправления', 'ПунктОтправленияГородАэропорт']);
  const to = firstPresent(sending, ['CityReceiver', 'ГородНазначения', 'ПунктНазначенияГородАэропорт']);
  // Either test is enough. The route text prefers the airport fields while the lookup above
  // prefers the plain city fields, so a record whose fields differ can match by one of them alone.
  return matchesRouteFilter(from, to, new Set([route])) || parseRouteKey(sendingRouteText(sending)) === route;
}

function sendingRouteText(sending: WireRecord): string {
  const from = firstText(sending, ['ПунктОтправленияГородАэропорт', 'CitySender', 'ГородОтправления']);
  const to = firstText(sending, ['ПунктНазначенияГородАэропорт', 'CityReceiver', 'ГородНазначения']);
  // One known end still gives a route, with a dash for the other.
  return from || to ? `${from || '—'} – ${to || '—'}` : '—';
}

/** The sendings of one type, the longest on their way first. */
export function buildSendingsDrilldown(sendings: readonly WireRecord[], type: TransportType): Journey[] {
  const journeys = sendings.flatMap((sending, index): Journey[] => {
    const hours = sendingTransitType(sending) === type ? sendingAnalysisHours(sending) : null;
    // Other types, and sendings without a usable duration, yield no row, just as they add nothing
    // to the type's count.
    if (hours === null) return [];
    // The key is the position in the given list, because numbers can be missing or repeated. The
    // hint keeps the unrounded hours, such as 81.7 beside 3.4 days.
    return [
      {
        key: String(index),
        number: firstNonEmptyText(sending, NUMBER_KEYS) || '—',
        who: firstText(sending, VEHICLE_KEYS) || '—',
        start: firstText(sending, ['send_start_at_metric', 'send_start_at']),
        end: firstNonEmptyText(sending, READY_KEYS),
        days: inDays(hours),
        daysHint: `${hours} ч`,
        route: sendingRouteText(sending),
      },
    ];
  });
  // Sorted by number first and by days second, so sendings with equal days stay in number order;
  // this relies on sortBy keeping ties as they were.
  return sortBy(
    sortBy(journeys, ({ number }) => number),
    ({ days }) => days,
    'desc',
  );
}
