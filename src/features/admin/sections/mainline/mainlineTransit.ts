import type { Perevozka } from '@/lib/cargo/perevozka';
import { cargoRouteLabel, type RouteKey } from '@/lib/cargo/places';
import { cargoTransportType, type TransportType } from '@/lib/cargo/transport';
import { DAY_MS } from '@/lib/dates/calendar';
import { matchesRouteFilter, parseRouteKey } from '@/lib/filters/sharedListFilters';
import { stripCompanyForm } from '@/lib/format/names';
import { sortBy } from '@/lib/lists/sorting';
import type { TransitMeasure } from '@/lib/transit/transitStats';
import { readDayMs, readInstantMs } from '@/lib/wire/instants';
import { asText, firstText } from '@/lib/wire/record';
import type { Journey } from '@/ui/transit/DrilldownTable';

const HANDED_OVER = ['DateVr', 'DateDeliveryFact', 'FactDeliveryDate', 'DateDelivery', 'DeliveryDate'];

/** Null also for the empty dates of the accounting system, which would make a journey of two thousand years. */
const momentOf = (date: string): number | null => (readDayMs(date) === null ? null : readInstantMs(date));

/** Whole days from acceptance to hand-over, the whole way; null without both dates in their order. */
function mainlineTransitDays(row: Perevozka): number | null {
  const start = momentOf(asText(row.DatePrih));
  const end = momentOf(firstText(row, HANDED_OVER));
  if (start === null || end === null) return null;
  const days = Math.round((end - start) / DAY_MS);
  return days >= 0 ? days : null;
}

export const MAINLINE_MEASURE: TransitMeasure<Perevozka> = { daysOf: mainlineTransitDays, typeOf: cargoTransportType };

export function isCargoOnRoute(row: Perevozka, route: RouteKey): boolean {
  return (
    matchesRouteFilter(row.CitySender, row.CityReceiver, new Set([route])) ||
    parseRouteKey(cargoRouteLabel(row)) === route
  );
}

/** The shipments of one type, the longest on their way first. */
export function buildMainlineDrilldown(rows: readonly Perevozka[], type: TransportType): Journey[] {
  const journeys = rows.flatMap((row, index): Journey[] => {
    const days = cargoTransportType(row) === type ? mainlineTransitDays(row) : null;
    if (days === null) return [];
    return [
      {
        key: String(index),
        number: asText(row.Number) || '—',
        who: stripCompanyForm(firstText(row, ['Customer', 'customer'])) || '—',
        start: asText(row.DatePrih),
        end: firstText(row, HANDED_OVER),
        days,
        route: cargoRouteLabel(row),
      },
    ];
  });
  return sortBy(
    sortBy(journeys, ({ number }) => number),
    ({ days }) => days,
    'desc',
  );
}
