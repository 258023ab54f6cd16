/*
 * Turns a loosely typed payload into a typed version of one tariff part. The code picks the
 * reader, and the readers share two ways to treat numbers: `amount` for values that must be there,
 * `limit` for those whose absence has a meaning of its own. Where a reader spreads the row, it
 * does so first, so that the values read replace the raw ones.
 */
import { parseTransportMode } from '@/lib/calculator/transportModes';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import type { CityTariff, CityTier, ExtraService, PalletType, Tariff, TariffVersion } from './tariff';

// The console sends whole parts of the tariff. Prices are reckoned from the fields read here; all others are kept.

/** A version of one part. Whatever its payload lacks costs nothing. */
export function tariffVersion(
  version: Omit<TariffVersion, 'code' | 'payload'>,
  code: keyof Tariff,
  payload: object,
): TariffVersion {
  // A shallow copy, so the caller's object gets no new fields; nested rows are still shared with
  // it.
  const row: WireRecord = { ...payload };
  switch (code) {
    case 'pickup_matrix':
    case 'last_mile_matrix':
      return { ...version, code, payload: readCityTariff(row) };
    case 'calc_extras':
      return { ...version, code, payload: { ...row, services: rowsOf(row.services).map(readService) } };
    case 'calc_rigid_packaging': {
      const max_height_m = amount(row.max_height_m);
      return {
        ...version,
        code,
        payload: { ...row, max_height_m, pallet_types: rowsOf(row.pallet_types).map(readPallet) },
      };
    }
    case 'calc_boxes':
      return { ...version, code, payload: { ...row, sizes: rowsOf(row.sizes).map(readBox) } };
    case 'calc_settings': {
      const volumetric_factor_kg_m3 = amount(row.volumetric_factor_kg_m3);
      const mainline_min_chargeable_weight_kg = amount(row.mainline_min_chargeable_weight_kg);
      return { ...version, code, payload: { ...row, volumetric_factor_kg_m3, mainline_min_chargeable_weight_kg } };
    }
    // Only the mainline codes are left here. A new part of another kind needs its own case, or it
    // would be read as a mainline price.
    default:
      return { ...version, code, payload: readMainline(row, code) };
  }
}

/**
 * Missing, unreadable and negative values all become 0, so a price cannot turn into a discount.
 */
const amount = (value: unknown): number => Math.max(0, readNumber(value) ?? 0);
/**
 * Stays undefined when missing, because 0 would mean something else: a tier with `weight_max_kg` 0
 * holds no cargo, one without it holds any weight.
 */
const limit = (value: unknown): number | undefined => readNumber(value) ?? undefined;

/**
 * Cities that are no record give an empty list, for which `courierPrice` returns 0.
 */
function readCityTariff(row: WireRecord): CityTariff {
  const cities = Object.entries(isRecord(row.cities) ? row.cities : {});
  return {
    ...row,
    cities: Object.fromEntries(
      cities.map(([city, grid]) => [
        city,
        { ...(isRecord(grid) && grid), tiers: rowsOf(grid, ['tiers']).map(readTier) },
      ]),
    ),
  };
}

/**
 * An empty list of bands becomes undefined, so that `per_km` prices the road. A band's `max_km`
 * may stay null, which marks it as open-ended.
 */
function readTier(row: WireRecord): CityTier {
  const rates = rowsOf(row.distance_rates);
  return {
    ...row,
    weight_max_kg: limit(row.weight_max_kg),
    volume_max_m3: limit(row.volume_max_m3),
    city_fee: limit(row.city_fee),
    per_km: limit(row.per_km),
    distance_rates: rates.length
      ? rates.map((rate) => ({ ...rate, max_km: readNumber(rate.max_km), per_km: amount(rate.per_km) }))
      : undefined,
  };
}

/** A set stays what its code says: "mainline_mow_kgd_air". */
function readMainline(row: WireRecord, code: string) {
  // Mode and direction come from the code, whatever the payload says: "mainline_kgd_mow_ferry"
  // ends in "ferry" and contains "kgd_mow".
  return {
    mode: parseTransportMode(code.split('_').at(-1)),
    direction: code.includes('kgd_mow') ? ('kgd_mow' as const) : ('mow_kgd' as const),
    price_per_kg: amount(row.price_per_kg),
    delivery_days: amount(row.delivery_days),
  };
}

/**
 * The two flags default in opposite ways: a service is offered unless `enabled` is exactly false,
 * and preselected only if `default_on` is exactly true. An unknown pricing type counts as fixed.
 */
function readService(row: WireRecord): ExtraService {
  return {
    ...row,
    code: asText(row.code),
    label: asText(row.label),
    description: asText(row.description) || undefined,
    enabled: row.enabled !== false,
    default_on: row.default_on === true,
    pricing_type: row.pricing_type === 'percent_of_declared_value' ? 'percent_of_declared_value' : 'fixed',
    amount_rub: limit(row.amount_rub),
    percent: limit(row.percent),
    min_amount_rub: limit(row.min_amount_rub),
    max_amount_rub: limit(row.max_amount_rub),
  };
}

function readPallet(row: WireRecord): PalletType {
  return {
    ...row,
    code: asText(row.code),
    label: asText(row.label),
    length_mm: amount(row.length_mm),
    width_mm: amount(row.width_mm),
    price_per_meter_rub: amount(row.price_per_meter_rub),
    pallet_price_rub: amount(row.pallet_price_rub),
  };
}

function readBox(row: WireRecord) {
  return { ...row, code: asText(row.code), label: asText(row.label), price_rub: amount(row.price_rub) };
}
