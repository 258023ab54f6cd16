import type { BoxSizeKey } from '@/lib/calculator/boxes';
import type { CityKey, Direction, MainlineMode } from '@/lib/calculator/transportModes';

/** A cubic metre is charged like this many kilograms. */
export const VOLUMETRIC_FACTOR = 200;
const LEAST_CHARGED_KG = 20;

interface MainlineRate {
  deliveryDays: number;
  /** Roubles per kilogram of charged weight. Trucks go back half empty, so the way to Moscow is cheaper. */
  pricePerKg: Record<Direction, number>;
}

export const MAINLINE: Record<MainlineMode, MainlineRate> = {
  ferry: { deliveryDays: 16, pricePerKg: { mow_kgd: 26, kgd_mow: 21 } },
  auto: { deliveryDays: 6, pricePerKg: { mow_kgd: 38, kgd_mow: 31 } },
  air: { deliveryDays: 2, pricePerKg: { mow_kgd: 185, kgd_mow: 170 } },
};

interface ExtraService {
  code: string;
  label: string;
  description: string;
  price: (declaredRub: number) => number;
}

export const EXTRAS: readonly ExtraService[] = [
  {
    code: 'insurance',
    label: 'Страхование груза',
    description: '0,3 % объявленной стоимости',
    price: (declaredRub) => Math.max(150, Math.round(declaredRub * 0.003)),
  },
  {
    code: 'rigid_packaging',
    label: 'Жёсткая упаковка',
    description: 'Обрешётка на поддоне',
    price: () => 1900,
  },
  {
    code: 'loading',
    label: 'Погрузка и разгрузка',
    description: 'Два грузчика у отправителя и получателя',
    price: () => 1600,
  },
  {
    code: 'return_documents',
    label: 'Возврат документов',
    description: 'Подписанные оригиналы курьером',
    price: () => 450,
  },
];

export const BOX_PRICES: Record<BoxSizeKey, number> = { XS: 60, S: 90, M: 140, L: 220, XL: 380 };

/** Fetching from or delivering to an address: within the city, then by kilometre. */
const CITY_KM: Record<CityKey, number> = { moscow: 60, kaliningrad: 12 };
const PRICE_PER_KM = 45;

export function courierPrice(city: CityKey, distanceKm: number, chargedKg: number): number {
  const inCity = chargedKg <= 100 ? 900 : chargedKg <= 1000 ? 1900 : 4800;
  return inCity + Math.ceil(Math.max(0, distanceKm - CITY_KM[city])) * PRICE_PER_KM;
}

export function directionOf(from: CityKey): Direction {
  return from === 'moscow' ? 'mow_kgd' : 'kgd_mow';
}

export function chargedWeight(weightKg: number, volumeM3: number): number {
  return Math.round(Math.max(weightKg, volumeM3 * VOLUMETRIC_FACTOR) * 10) / 10;
}

export function mainlinePrice(mode: MainlineMode, direction: Direction, chargedKg: number): number {
  return Math.round(Math.max(chargedKg, LEAST_CHARGED_KG) * MAINLINE[mode].pricePerKg[direction]);
}
