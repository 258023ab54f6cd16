import type { BoxSizeKey } from '@/lib/calculator/boxes';
import type { CityKey, Direction, MainlineMode } from '@/lib/calculator/transportModes';
import { moscowDay } from './calendar';
import type { Store } from './store';

interface MainlineTariff {
  /** Roubles per kilogram of charged weight. */
  price_per_kg: number;
  delivery_days: number;
}

interface CityTier {
  /** The last step has none. */
  weight_max_kg?: number;
  /** For a trip within the city. */
  city_fee: number;
  /** For each kilometre beyond it. */
  per_km: number;
}

export interface CityTariff {
  cities: Record<CityKey, { tiers: readonly CityTier[] }>;
}

interface ExtraService {
  code: string;
  label: string;
  description?: string;
  /** Offered unless this is false. */
  enabled?: boolean;
  pricing_type: 'fixed' | 'percent_of_declared_value';
  amount_rub?: number;
  percent?: number;
  min_amount_rub?: number;
}

/** All prices, in the parts that are published apart. */
export interface Tariff extends Record<`mainline_${Direction}_${MainlineMode}`, MainlineTariff> {
  /** Fetching from an address. */
  pickup_matrix: CityTariff;
  /** Delivery to an address. */
  last_mile_matrix: CityTariff;
  calc_extras: { services: readonly ExtraService[] };
  calc_boxes: { sizes: readonly { code: BoxSizeKey; price_rub: number }[] };
  calc_settings: {
    /** A cubic metre is charged like this many kilograms. */
    volumetric_factor_kg_m3: number;
    mainline_min_chargeable_weight_kg: number;
  };
}

/** One part of the tariff as it is from a day on ("YYYY-MM-DD"), until its next version. */
export type TariffVersion = {
  [Code in keyof Tariff]: { id: number; code: Code; effective_from: string; payload: Tariff[Code] };
}[keyof Tariff];

const TIERS: readonly CityTier[] = [
  { weight_max_kg: 100, city_fee: 900, per_km: 45 },
  { weight_max_kg: 1000, city_fee: 1900, per_km: 45 },
  { city_fee: 4800, per_km: 45 },
];
const CITY_TARIFF: CityTariff = { cities: { moscow: { tiers: TIERS }, kaliningrad: { tiers: TIERS } } };

/** Holds for each part until a version of it is in force; the shipments of the sample were charged by it. */
export const STANDARD_TARIFF: Tariff = {
  pickup_matrix: CITY_TARIFF,
  last_mile_matrix: CITY_TARIFF,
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
        description: '0,3 % объявленной стоимости',
        pricing_type: 'percent_of_declared_value',
        percent: 0.3,
        min_amount_rub: 150,
      },
      {
        code: 'rigid_packaging',
        label: 'Жёсткая упаковка',
        description: 'Обрешётка на поддоне',
        pricing_type: 'fixed',
        amount_rub: 1900,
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
  calc_boxes: {
    sizes: [
      { code: 'XS', price_rub: 60 },
      { code: 'S', price_rub: 90 },
      { code: 'M', price_rub: 140 },
      { code: 'L', price_rub: 220 },
      { code: 'XL', price_rub: 380 },
    ],
  },
  calc_settings: { volumetric_factor_kg_m3: 200, mainline_min_chargeable_weight_kg: 20 },
};

/** The prices of this moment's day in Moscow, by which they are published. */
export function tariffAt(versions: Store<TariffVersion>, moment: Date): Tariff {
  const today = moscowDay(moment);
  const started = versions
    .newestFirst()
    .reverse()
    .filter((version) => version.effective_from <= today)
    .sort((a, b) => a.effective_from.localeCompare(b.effective_from));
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

export function courierPrice({ cities }: CityTariff, city: CityKey, distanceKm: number, chargedKg: number): number {
  const { tiers } = cities[city];
  const tier = tiers.find(({ weight_max_kg = Number.POSITIVE_INFINITY }) => chargedKg <= weight_max_kg) ?? tiers.at(-1);
  return tier ? tier.city_fee + Math.ceil(Math.max(0, distanceKm - CITY_KM[city])) * tier.per_km : 0;
}

export function extraPrice(service: ExtraService, declaredRub: number): number {
  if (service.pricing_type === 'fixed') return service.amount_rub ?? 0;
  return Math.max(service.min_amount_rub ?? 0, Math.round((declaredRub * (service.percent ?? 0)) / 100));
}

export function boxPrice({ calc_boxes }: Tariff, size: BoxSizeKey): number {
  return calc_boxes.sizes.find((box) => box.code === size)?.price_rub ?? 0;
}

export function directionOf(from: CityKey): Direction {
  return from === 'moscow' ? 'mow_kgd' : 'kgd_mow';
}
