/*
 * Reduces a list of sendings to figures: counts by kind, route and status for an overview, and
 * sums for vehicles that made more than one trip. Each sending is read through sendingKind,
 * sendingRoute and the status getter that the caller hands in, so the status shares depend on
 * which shipment states that getter knows. The small formatters turn single numbers into text and
 * show a dash where there is nothing to show. No state is kept between calls.
 */
import { CARGO_STATUS_FILTER_LABELS, type CargoStatusKey } from '@/lib/cargo/cargoStatus';
import type { CargoNumberMap } from '@/lib/documents/cargoLookups';
import { CARGO_STATUS_KEYS } from '@/lib/filters/sharedListFilters';
import { roublesOrDash } from '@/lib/format/money';
import { ruNumber } from '@/lib/format/numbers';
import { distinctSorted } from '@/lib/lists/sorting';
import {
  formatRoundedNumber,
  groupSendingsByVehicle,
  type SendingsTotals,
  sumSendings,
} from '@/lib/sendings/sendingModel';
import type { WireRecord } from '@/lib/wire/record';
import { sendingKind, sendingRoute } from './sendingRows';
import type { SendingGetters } from './sendingRules';

/** "48", "36,5", "1 234,5". */
export const formatTenths = (value: number): string => (Number.isInteger(value) ? String(value) : ruNumber(value, 1));

/**
 * Zero, a negative sum and NaN all fail the comparison and give the dash.
 */
export const formatMoneyOrDash = (roubles: number): string => (roubles > 0 ? roublesOrDash(roubles) : '—');

// ---------- Density ----------

/** Kilograms in a cubic metre; null without a volume. */
export function density(weight: number, volume: number): number | null {
  // A zero volume makes this Infinity or NaN instead of throwing; the next line turns both into
  // null. 500 kilograms in 2.5 cubic metres give 200.
  const value = weight / volume;
  return volume > 0 && Number.isFinite(value) ? value : null;
}

export const formatDensity = (value: number | null): string => (value === null ? '—' : formatRoundedNumber(value));

export type DensityBand = 'good' | 'fair' | 'bad';

/** A truck is best filled with 200 kilograms a cubic metre. */
export function densityBand(value: number | null): DensityBand | undefined {
  // An unknown density has no band, which is not the same as a bad one.
  if (value === null) return undefined;
  // The limits belong to the better band, and the value is judged unrounded: 180 is good, 179.5
  // only fair.
  if (value >= 180 && value <= 220) return 'good';
  return value >= 150 && value <= 260 ? 'fair' : 'bad';
}

// ---------- Overview ----------

export interface SendingsInfographicData {
  ferry: number;
  auto: number;
  air: number;
  routes: { route: string; count: number }[];
  statusBadges: { key: CargoStatusKey; label: string; count: number; percent: number }[];
}

/**
 * Ferry and auto together make up the number of sendings. Routes stand with the most frequent
 * first; equal counts keep the order of distinctSorted, because the sort is stable.
 */
export function buildSendingsInfographic(
  sendings: readonly WireRecord[],
  getSendingStatusKey: SendingGetters['getSendingStatusKey'],
): SendingsInfographicData {
  const routes = countBy(sendings, (sending) => sendingRoute(sending) || '—');
  const statuses = countBy(sendings, getSendingStatusKey);
  // Only listed statuses make up the whole: a sending whose status is 'all' is counted above but
  // has no part in the shares.
  const known = CARGO_STATUS_KEYS.reduce((sum, key) => sum + (statuses.get(key) ?? 0), 0);
  const trucks = sendings.filter((sending) => sendingKind(sending) === 'auto').length;
  return {
    // Whatever names no truck goes by sea.
    ferry: sendings.length - trucks,
    auto: trucks,
    air: 0,
    routes: distinctSorted(routes.keys())
      .map((route) => ({ route, count: routes.get(route) ?? 0 }))
      .sort((one, other) => other.count - one.count),
    statusBadges: CARGO_STATUS_KEYS.flatMap((key) => {
      const count = statuses.get(key);
      // A status that did not occur gets no badge. Past this line the count is at least 1, so
      // known is not zero either.
      if (!count) return [];
      // Rounded to tenths of a percent: 1 of 3 gives 333.3, then 333, then 33.3.
      return { key, label: CARGO_STATUS_FILTER_LABELS[key], count, percent: Math.round((count * 1000) / known) / 10 };
    }),
  };
}

function countBy<Key>(sendings: readonly WireRecord[], keyOf: (sending: WireRecord) => Key): Map<Key, number> {
  const counts = new Map<Key, number>();
  for (const sending of sendings) {
    const key = keyOf(sending);
    counts.set(key, (counts.get(key) ?? 0) + 1);
  }
  return counts;
}

// ---------- Totals ----------

export interface VehicleGroup extends SendingsTotals {
  /**
   * A dash for the trips that name no vehicle; they form one group.
   */
  vehicle: string;
}

/** Vehicles that have gone more than once, and all of those together. */
export function buildVehicleTotals(sendings: readonly WireRecord[], cargoSumByNumber: CargoNumberMap<number>) {
  // Both results come from this list, so the grand total leaves out vehicles with a single trip.
  const repeated = groupSendingsByVehicle(sendings).filter(([, trips]) => trips.length > 1);
  return {
    sendingsRepeatedVehicleTotals: repeated.map(
      ([vehicle, trips]): VehicleGroup => ({ vehicle, ...sumSendings(trips, cargoSumByNumber) }),
    ),
    sendingsVehicleGrandTotals: sumSendings(
      repeated.flatMap(([, trips]) => trips),
      cargoSumByNumber,
    ),
  };
}
