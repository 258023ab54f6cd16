/*
 * Defines the shapes of the tariff and turns loosely typed records from the wire into them, with
 * usual figures where something is missing. `readTariffSet` builds a set from its versions and
 * `withPlanned` fills in those still to come, which `setOnDay` uses to move the set to a later
 * day. The payload that counts is picked by `currentTariffPayload` and handed to the reader for
 * its part. Most readers spread the raw record first and then lay the checked fields over it, so
 * unknown fields survive a round of editing. Dates are compared as text, which works because they
 * are cut to "YYYY-MM-DD".
 */
import { BOX_SIZE_KEYS } from '@/lib/calculator/boxes';
import { type CityKey, type Direction, type MainlineMode, parseTransportMode } from '@/lib/calculator/transportModes';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

// The parts of the calculator's tariff under the wire's field names. Fields that the console doesn't know go back as
// they came.

/** One part of the tariff as it is from a day on. */
export interface TariffVersion {
  id: number;
  /** "YYYY-MM-DD" */
  effective_from: string;
  /**
   * Null when the wire held no record here; `currentTariffPayload` then looks at the latest
   * version.
   */
  payload: WireRecord | null;
  comment: string;
  created_by: string;
}

export interface TariffSet {
  id: number;
  code: string;
  name: string;
  block: string;
  direction: string;
  /** In force today. */
  active_version: TariffVersion | null;
  /** May start in the future. */
  latest_version: TariffVersion | null;
  /** What takes the place of the active version one day, the first to start first. */
  planned: readonly TariffVersion[];
}

export interface DistanceRate {
  /** Null for the last band, which has no end. */
  max_km: number | null;
  per_km: number;
}

/** One step of a city's grid. */
export interface CityTariffTier {
  /**
   * The figures are optional so that an empty field stays apart from a typed 0.
   */
  weight_max_kg?: number;
  volume_max_m3?: number;
  city_fee?: number;
  per_km?: number;
  load_minutes?: number;
  overtime_rub_per_hour?: number;
  distance_rates?: readonly DistanceRate[];
}

export interface CityTariffMatrix {
  scope?: string;
  cities: Partial<Record<CityKey, { tiers: readonly CityTariffTier[] }>>;
}

export interface MainlineTariff {
  mode: MainlineMode;
  direction: Direction;
  price_per_kg: number;
  delivery_days: number;
}

export interface ExtraService {
  code: string;
  label: string;
  enabled: boolean;
  default_on: boolean;
  pricing_type: 'fixed' | 'percent_of_declared_value';
  amount_rub: number;
  percent: number;
  min_amount_rub?: number;
  max_amount_rub?: number;
}

export interface PalletType {
  code: string;
  label: string;
  length_mm: number;
  width_mm: number;
  price_per_meter_rub: number;
  pallet_price_rub: number;
}

export interface RigidPackagingTariff {
  max_height_m: number;
  pallet_types: readonly PalletType[];
}

export interface BoxTariff {
  sizes: readonly { code: string; label: string; price_rub: number }[];
}

export interface CalculatorSettings {
  volumetric_factor_kg_m3: number;
  mainline_min_chargeable_weight_kg: number;
}

const DEFAULT_BOX_PRICE_RUB = 100;
/**
 * Also what `readBoxTariff` returns when no sizes are stored, so the array is shared and must not
 * be changed in place.
 */
export const DEFAULT_BOX_TARIFF: BoxTariff = {
  sizes: BOX_SIZE_KEYS.map((size) => ({ code: size, label: size, price_rub: DEFAULT_BOX_PRICE_RUB })),
};

export const DEFAULT_MAX_PACKAGE_HEIGHT_M = 1.8;
/**
 * `pallet` can be called above its declaration because functions are hoisted. The height is a
 * `const` and has to stand before this line.
 */
export const DEFAULT_RIGID_PACKAGING: RigidPackagingTariff = {
  max_height_m: DEFAULT_MAX_PACKAGE_HEIGHT_M,
  pallet_types: [
    pallet(1200, 1000, 2000, 350),
    pallet(1200, 800, 1700, 250),
    pallet(800, 600, 1000, 200),
    pallet(600, 400, 900, 200),
  ],
};

function pallet(
  length_mm: number,
  width_mm: number,
  price_per_meter_rub: number,
  pallet_price_rub: number,
): PalletType {
  // The code has the letter x and the label the multiplication sign: 1200 and 1000 give
  // "1200x1000" and "1200×1000".
  const [code, label] = [`${length_mm}x${width_mm}`, `${length_mm}×${width_mm}`];
  return { code, label, length_mm, width_mm, price_per_meter_rub, pallet_price_rub };
}

export const DEFAULT_SETTINGS: CalculatorSettings = {
  volumetric_factor_kg_m3: 200,
  mainline_min_chargeable_weight_kg: 20,
};

/** A figure that cannot be 0: where nothing is typed, the usual one holds. */
export const figureOrUsual = (typed: number | undefined, usual: number): number =>
  typed === undefined || typed === 0 ? usual : typed;

/** What the calculator takes today; of a set that has not started yet, what it will take. */
export function currentTariffPayload({ active_version, latest_version }: TariffSet): WireRecord | null {
  // The fallback works on payloads, not on versions: an active version whose payload is null also
  // gives way to the latest one.
  return active_version?.payload ?? latest_version?.payload ?? null;
}

const MODES_IN_CODES = ['air', 'ferry', 'auto'] as const;

export function tariffSetMode({ code }: Pick<TariffSet, 'code'>, payload: WireRecord | null): MainlineMode {
  // A text that names no mode means the ferry, whatever the code says.
  const named = asText(payload?.mode);
  // An empty text counts as no mode and lets the code decide.
  if (named) return parseTransportMode(named);
  const marks = code.toLowerCase();
  // The mode must be a whole part of the code, after an underscore and before another one or the
  // end. So "mainline_air_kgd_mow" is air, while "mainline_airy" falls through to the ferry. Were
  // two modes in one code, the earlier in `MODES_IN_CODES` would win.
  return MODES_IN_CODES.find((mode) => marks.endsWith(`_${mode}`) || marks.includes(`_${mode}_`)) ?? 'ferry';
}

export function tariffSetDirection(
  { code, direction }: Pick<TariffSet, 'code' | 'direction'>,
  payload: WireRecord | null,
): Direction {
  // The payload goes before the set's own field, and a value that is neither direction is skipped,
  // not taken as an answer. Only then does the code decide, with Moscow to Kaliningrad as the last
  // resort.
  const stated = [payload?.direction, direction].find(isDirection);
  return stated ?? (code.toLowerCase().includes('kgd_mow') ? 'kgd_mow' : 'mow_kgd');
}

function isDirection(value: unknown): value is Direction {
  return value === 'mow_kgd' || value === 'kgd_mow';
}

export function readTariffSet(row: WireRecord): TariffSet {
  const latest_version = readTariffVersion(row.latest_version);
  // `withPlanned` decides whether the latest version is still to come. If it is the active one,
  // their days are equal and `planned` stays empty.
  return withPlanned(
    {
      id: readNumber(row.id) ?? 0,
      code: asText(row.code),
      name: asText(row.name),
      block: asText(row.block),
      direction: asText(row.direction),
      active_version: readTariffVersion(row.active_version),
      latest_version,
      planned: [],
    },
    latest_version ? [latest_version] : [],
  );
}

/** Of one day's versions the one that was saved last counts. */
export function withPlanned(set: TariffSet, versions: readonly TariffVersion[]): TariffSet {
  // The empty text sorts before any date, so without an active version each dated version counts
  // as planned.
  const start = set.active_version?.effective_from ?? '';
  // Strictly later, so the active version itself and others of its day drop out. `filter` makes a
  // new array, which is why the sort below leaves the caller's list alone. With equal days the
  // higher id comes last, where `findLast` in `setOnDay` meets it first.
  const planned = versions.filter(({ effective_from }) => effective_from > start);
  return {
    ...set,
    planned: planned.sort((a, b) => a.effective_from.localeCompare(b.effective_from) || a.id - b.id),
  };
}

/** The set as it will be on that day. */
export function setOnDay(set: TariffSet, day: string): TariffSet {
  // Relies on the order made by `withPlanned`. With versions planned for 1 March and 1 April, 10
  // March gives the one of 1 March; a version that starts on the day itself has begun.
  const begun = set.planned.findLast(({ effective_from }) => effective_from <= day);
  // Only `active_version` moves on. `planned` still holds the version that has begun, and the set
  // passed in is not changed.
  return begun ? { ...set, active_version: begun } : set;
}

/**
 * A missing version and a value that is no record both give null, while a record with gaps gives a
 * version with 0 and empty texts.
 */
export function readTariffVersion(value: unknown): TariffVersion | null {
  if (!isRecord(value)) return null;
  return {
    id: readNumber(value.id) ?? 0,
    // With a time behind it, a day would be later than itself.
    effective_from: asText(value.effective_from).replace(/^(\d{4}-\d{2}-\d{2})T.*/, '$1'),
    payload: isRecord(value.payload) ? value.payload : null,
    comment: asText(value.comment),
    created_by: asText(value.created_by),
  };
}

/**
 * For figures that must be there: what can't be read counts as 0.
 */
const amount = (value: unknown): number => readNumber(value) ?? 0;
/**
 * For figures that may be missing: null becomes undefined, which the optional fields expect, and a
 * real 0 stays 0.
 */
const known = (value: unknown): number | undefined => readNumber(value) ?? undefined;

export function readCityMatrix(payload: WireRecord): CityTariffMatrix {
  const cities = Object.entries(isRecord(payload.cities) ? payload.cities : {});
  // The order of the spreads matters: `cities` and `tiers` come after the raw fields and replace
  // them. A city whose grid is no record keeps its key, with the tiers that `rowsOf` finds in it.
  return {
    ...payload,
    cities: Object.fromEntries(
      cities.map(([city, grid]) => [city, { ...(isRecord(grid) && grid), tiers: readTiers(grid) }]),
    ),
  };
}

function readTiers(grid: unknown): CityTariffTier[] {
  return rowsOf(grid, ['tiers']).map((row) => ({
    ...row,
    weight_max_kg: known(row.weight_max_kg),
    volume_max_m3: known(row.volume_max_m3),
    city_fee: known(row.city_fee),
    per_km: known(row.per_km),
    load_minutes: known(row.load_minutes),
    overtime_rub_per_hour: known(row.overtime_rub_per_hour),
    distance_rates: readDistanceRates(row.distance_rates),
  }));
}

function readDistanceRates(value: unknown): DistanceRate[] | undefined {
  // An unreadable `max_km` stays null and so marks a band without an end, whereas an unreadable
  // price becomes 0.
  const rates = rowsOf(value).map((row) => ({ ...row, max_km: readNumber(row.max_km), per_km: amount(row.per_km) }));
  // An empty list becomes undefined, so one check of `distance_rates` tells whether the step has
  // bands or just its `per_km`.
  return rates.length > 0 ? rates : undefined;
}

export function readMainlineTariff(set: TariffSet): MainlineTariff {
  // Mode, direction and figures are read from one payload, so they can't come from two different
  // versions.
  const payload = currentTariffPayload(set);
  return {
    mode: tariffSetMode(set, payload),
    direction: tariffSetDirection(set, payload),
    price_per_kg: amount(payload?.price_per_kg),
    delivery_days: amount(payload?.delivery_days),
  };
}

export function readExtraServices(payload: WireRecord | null): ExtraService[] {
  // The two switches default in opposite ways: a service is enabled unless `enabled` is exactly
  // false, and preselected only if `default_on` is exactly true. An unknown pricing type counts as
  // fixed.
  return rowsOf(payload?.services).map((row) => ({
    ...row,
    code: asText(row.code),
    label: asText(row.label),
    enabled: row.enabled !== false,
    default_on: row.default_on === true,
    pricing_type: row.pricing_type === 'percent_of_declared_value' ? 'percent_of_declared_value' : 'fixed',
    amount_rub: amount(row.amount_rub),
    percent: amount(row.percent),
    min_amount_rub: known(row.min_amount_rub),
    max_amount_rub: known(row.max_amount_rub),
  }));
}

export function readRigidPackaging(payload: WireRecord | null): RigidPackagingTariff {
  if (!payload) return DEFAULT_RIGID_PACKAGING;
  // With `||` a stored height of 0 also gives way to 1.8. For the pallets only a missing list
  // brings the usual ones; an empty array stays empty.
  return {
    max_height_m: readNumber(payload.max_height_m) || DEFAULT_MAX_PACKAGE_HEIGHT_M,
    pallet_types: Array.isArray(payload.pallet_types)
      ? rowsOf(payload.pallet_types).map((row) => ({
          ...row,
          code: asText(row.code),
          label: asText(row.label),
          length_mm: amount(row.length_mm),
          width_mm: amount(row.width_mm),
          price_per_meter_rub: amount(row.price_per_meter_rub),
          pallet_price_rub: amount(row.pallet_price_rub),
        }))
      : DEFAULT_RIGID_PACKAGING.pallet_types,
  };
}

export function readBoxTariff(payload: WireRecord | null): BoxTariff {
  const sizes = rowsOf(payload?.sizes).map((row) => ({
    ...row,
    code: asText(row.code),
    label: asText(row.label),
    price_rub: amount(row.price_rub),
  }));
  // Unlike the pallets, an empty list of sizes is replaced by the defaults.
  return sizes.length > 0 ? { sizes } : DEFAULT_BOX_TARIFF;
}

export function readCalculatorSettings(payload: WireRecord): CalculatorSettings {
  // `??` replaces only what can't be read, so a stored 0 comes through here. Whoever can't use a 0
  // must swap it, as `figureOrUsual` does.
  const { volumetric_factor_kg_m3, mainline_min_chargeable_weight_kg } = DEFAULT_SETTINGS;
  return {
    volumetric_factor_kg_m3: readNumber(payload.volumetric_factor_kg_m3) ?? volumetric_factor_kg_m3,
    mainline_min_chargeable_weight_kg:
      readNumber(payload.mainline_min_chargeable_weight_kg) ?? mainline_min_chargeable_weight_kg,
  };
}
