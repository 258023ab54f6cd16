import type { BoxSizeKey } from '@/lib/calculator/boxes';
import type { CityKey, Direction, MainlineMode } from '@/lib/calculator/transportModes';
import { moscowDay } from '@/lib/dates/periods';
import type { Store } from './store';

interface MainlineTariff {
  mode?: MainlineMode;
  direction?: Direction;
  /** Roubles per kilogram of charged weight. */
  price_per_kg: number;
  delivery_days: number;
}

export interface DistanceRate {
  /** The band ends here; the last one goes on. */
  max_km: number | null;
  per_km: number;
}

/** Holds up to its weight and its volume. */
export interface CityTier {
  weight_max_kg?: number;
  volume_max_m3?: number;
  /** For a trip within the city. */
  city_fee?: number;
  /** For each kilometre beyond it, where no bands say otherwise. */
  per_km?: number;
  load_minutes?: number;
  overtime_rub_per_hour?: number;
  distance_rates?: readonly DistanceRate[];
}

export interface CityTariff {
  cities: Partial<Record<CityKey, { tiers: readonly CityTier[] }>>;
}

export interface ExtraService {
  code: string;
  label: string;
  description?: string;
  /** Offered unless this is false. */
  enabled?: boolean;
  default_on?: boolean;
  pricing_type: 'fixed' | 'percent_of_declared_value';
  amount_rub?: number;
  percent?: number;
  min_amount_rub?: number;
  max_amount_rub?: number;
}

export interface PalletType {
  code: string;
  label: string;
  length_mm: number;
  width_mm: number;
  /** For each metre of height. */
  price_per_meter_rub: number;
  pallet_price_rub: number;
}

/** All prices, in the parts that are published apart. */
export interface Tariff extends Record<`mainline_${Direction}_${MainlineMode}`, MainlineTariff> {
  /** Fetching from an address. */
  pickup_matrix: CityTariff;
  /** Delivery to an address. */
  last_mile_matrix: CityTariff;
  calc_extras: { services: readonly ExtraService[] };
  /** Of the crates; the work on them is one of the extra services. */
  calc_rigid_packaging: { max_height_m: number; pallet_types: readonly PalletType[] };
  calc_boxes: { sizes: readonly { code: string; label?: string; price_rub: number }[] };
  calc_settings: {
    /** A cubic metre is charged like this many kilograms. */
    volumetric_factor_kg_m3: number;
    mainline_min_chargeable_weight_kg: number;
  };
}

/** One part of the tariff as it is from a day on ("YYYY-MM-DD"), until its next version. */
export type TariffVersion = {
  [Code in keyof Tariff]: {
    id: number;
    code: Code;
    effective_from: string;
    payload: Tariff[Code];
    comment?: string;
    created_by?: string;
  };
}[keyof Tariff];

const TIERS: readonly CityTier[] = [
  { weight_max_kg: 50, volume_max_m3: 0.25, city_fee: 900, load_minutes: 15, overtime_rub_per_hour: 900 },
  { weight_max_kg: 100, volume_max_m3: 0.5, city_fee: 900, load_minutes: 20, overtime_rub_per_hour: 900 },
  { weight_max_kg: 500, volume_max_m3: 2.5, city_fee: 1900, load_minutes: 30, overtime_rub_per_hour: 1200 },
  { weight_max_kg: 1000, volume_max_m3: 5, city_fee: 1900, load_minutes: 40, overtime_rub_per_hour: 1200 },
  { weight_max_kg: 3000, volume_max_m3: 15, city_fee: 4800, load_minutes: 60, overtime_rub_per_hour: 1800 },
  { weight_max_kg: 5000, volume_max_m3: 25, city_fee: 4800, load_minutes: 90, overtime_rub_per_hour: 1800 },
  { weight_max_kg: 20_000, volume_max_m3: 100, city_fee: 4800, load_minutes: 180, overtime_rub_per_hour: 1800 },
];
const BANDS: readonly DistanceRate[] = [30, 60, null].map((max_km) => ({ max_km, per_km: 45 }));

function inBothCities(roads: Pick<CityTier, 'per_km' | 'distance_rates'>): CityTariff {
  const tiers = TIERS.map((tier) => ({ ...tier, ...roads }));
  return { cities: { moscow: { tiers }, kaliningrad: { tiers } } };
}

function pallet(
  length_mm: number,
  width_mm: number,
  price_per_meter_rub: number,
  pallet_price_rub: number,
): PalletType {
  const [code, label] = [`${length_mm}x${width_mm}`, `${length_mm}×${width_mm}`];
  return { code, label, length_mm, width_mm, price_per_meter_rub, pallet_price_rub };
}

const boxOf = (code: BoxSizeKey, price_rub: number) => ({ code, label: code, price_rub });

/** Holds for each part until a version of it is in force; the shipments of the sample were charged by it. */
export const STANDARD_TARIFF: Tariff = {
  pickup_matrix: inBothCities({ per_km: 45, distance_rates: BANDS }),
  last_mile_matrix: inBothCities({ per_km: 45 }),
  // Trucks go back half empty, so the way to Moscow is cheaper.
  mainline_mow_kgd_ferry: { price_per_kg: 26, delivery_days: 16 },
  mainline_mow_kgd_auto: { price_per_kg: 38, delivery_days: 6 },
  mainline_mow_kgd_air: { price_per_kg: 185, delivery_days: 2 },
  mainline_kgd_mow_ferry: { price_per_kg: 21, delivery_days: 16 },
  mainline_kgd_mow_auto: { price_per_kg: 31, delivery_days: 6 },
  mainline_kgd_mow_air: { price_per_kg: 170, delivery_days: 2 },
  calc_extras: {
    services: [
      {
        code: 'insurance',
        label: 'Страхование груза',
        pricing_type: 'percent_of_declared_value',
        percent: 0.3,
        min_amount_rub: 150,
      },
      {
        code: 'rigid_packaging',
        label: 'Жёсткая упаковка',
        description: 'Обрешётка на поддоне, цена по размеру мест',
        pricing_type: 'fixed',
        amount_rub: 1250,
      },
      {
        code: 'loading',
        label: 'Погрузка и разгрузка',
        description: 'Два грузчика у отправителя и получателя',
        pricing_type: 'fixed',
        amount_rub: 1600,
      },
      {
        code: 'return_documents',
        label: 'Возврат документов',
        description: 'Подписанные оригиналы курьером',
        pricing_type: 'fixed',
        amount_rub: 450,
      },
    ],
  },
  calc_rigid_packaging: {
    max_height_m: 1.8,
    pallet_types: [
      pallet(1200, 1000, 2000, 350),
      pallet(1200, 800, 1700, 250),
      pallet(800, 600, 1000, 200),
      pallet(600, 400, 900, 200),
    ],
  },
  calc_boxes: { sizes: [boxOf('XS', 60), boxOf('S', 90), boxOf('M', 140), boxOf('L', 220), boxOf('XL', 380)] },
  calc_settings: { volumetric_factor_kg_m3: 200, mainline_min_chargeable_weight_kg: 20 },
};

/** By the day on which they start; of two that start on one day the later saved one holds. */
export function versionsByStart(versions: Store<TariffVersion>): TariffVersion[] {
  const saved = versions.oldestFirst();
  return saved.sort((a, b) => a.effective_from.localeCompare(b.effective_from));
}

/** The prices of this moment's day in Moscow, by which they are published. */
export function tariffAt(versions: Store<TariffVersion>, moment: Date): Tariff {
  const today = moscowDay(moment);
  const started = versionsByStart(versions).filter((version) => version.effective_from <= today);
  return { ...STANDARD_TARIFF, ...Object.fromEntries(started.map(({ code, payload }) => [code, payload])) };
}

export function mainlineTariff(tariff: Tariff, mode: MainlineMode, direction: Direction): MainlineTariff {
  return tariff[`mainline_${direction}_${mode}`];
}

export function mainlinePrice(tariff: Tariff, mode: MainlineMode, direction: Direction, chargedKg: number): number {
  const { price_per_kg } = mainlineTariff(tariff, mode, direction);
  return Math.round(Math.max(chargedKg, tariff.calc_settings.mainline_min_chargeable_weight_kg) * price_per_kg);
}

export function chargedWeight({ calc_settings }: Tariff, weightKg: number, volumeM3: number): number {
  return Math.round(Math.max(weightKg, volumeM3 * calc_settings.volumetric_factor_kg_m3) * 10) / 10;
}

/** How far a trip within the city leads from the terminal. */
const CITY_KM: Record<CityKey, number> = { moscow: 60, kaliningrad: 12 };

export function courierPrice(
  { cities }: CityTariff,
  city: CityKey,
  distanceKm: number,
  chargedKg: number,
  volumeM3 = 0,
): number {
  const tiers = cities[city]?.tiers ?? [];
  const holds = ({ weight_max_kg = Number.POSITIVE_INFINITY, volume_max_m3 = Number.POSITIVE_INFINITY }: CityTier) =>
    chargedKg <= weight_max_kg && volumeM3 <= volume_max_m3;
  const tier = tiers.find(holds) ?? tiers.at(-1);
  if (!tier) return 0;
  return Math.round((tier.city_fee ?? 0) + roadPrice(tier, Math.ceil(Math.max(0, distanceKm - CITY_KM[city]))));
}

/** Each kilometre at the rate of its band; beyond the last band its rate goes on. */
function roadPrice({ per_km = 0, distance_rates = [] }: CityTier, km: number): number {
  const bands = distance_rates.length > 0 ? distance_rates : [{ max_km: null, per_km }];
  let charged = 0;
  return bands.reduce((sum, { max_km, per_km: rate }, index) => {
    const end = index === bands.length - 1 ? km : Math.min(km, max_km ?? km);
    const length = Math.max(0, end - charged);
    charged += length;
    return sum + length * rate;
  }, 0);
}

/** The crate of one place, on the smallest pallet that holds it. */
export function cratePrice({ calc_rigid_packaging }: Tariff, lengthCm: number, widthCm: number, heightCm: number) {
  const { max_height_m, pallet_types } = calc_rigid_packaging;
  const [short = 0, long = 0] = [lengthCm * 10, widthCm * 10].sort((a, b) => a - b);
  const bySize = [...pallet_types].sort((a, b) => a.length_mm * a.width_mm - b.length_mm * b.width_mm);
  const fits = ({ length_mm, width_mm }: PalletType) =>
    short <= Math.min(length_mm, width_mm) && long <= Math.max(length_mm, width_mm);
  const type = bySize.find(fits) ?? bySize.at(-1);
  const heightM = Math.min(heightCm / 100, max_height_m);
  return type ? Math.round(type.pallet_price_rub + type.price_per_meter_rub * heightM) : 0;
}

export function extraPrice(service: ExtraService, declaredRub: number): number {
  if (service.pricing_type === 'fixed') return service.amount_rub ?? 0;
  const share = Math.round((declaredRub * (service.percent ?? 0)) / 100);
  return Math.min(Math.max(service.min_amount_rub ?? 0, share), service.max_amount_rub ?? Number.POSITIVE_INFINITY);
}

export function boxPrice({ calc_boxes }: Tariff, size: BoxSizeKey): number {
  return calc_boxes.sizes.find((box) => box.code === size)?.price_rub ?? 0;
}

export function directionOf(from: CityKey): Direction {
  return from === 'moscow' ? 'mow_kgd' : 'kgd_mow';
}
