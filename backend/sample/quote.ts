/*
 * Prices a calculator request by the tariff in force at the sample's clock, and tells the
 * calculator which main line modes and extras it can offer. A request is first read leniently and
 * measured, then refused if it can't be priced, and only then turned into lines that are added up.
 * Both entry points take their modes and extras from the same helpers, so what is offered and what
 * is priced stay in step.
 */
import { BOX_SIZE_KEYS, type BoxSizeKey } from '@/lib/calculator/boxes';
import {
  type CalcOptions,
  type CalcQuote,
  type CalcQuoteLine,
  type GeoPoint,
  type MainlineOption,
  readGeoPoint,
} from '@/lib/calculator/records';
import {
  type CityKey,
  type Direction,
  directionCities,
  MAINLINE_MODE_LABELS,
  type MainlineMode,
  parseTransportMode,
} from '@/lib/calculator/transportModes';
import { ruNumber } from '@/lib/format/numbers';
import { readNumber } from '@/lib/wire/numbers';
import { isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { ApiError } from '../request';
import { roadKmFromWarehouse } from './addresses';
import { amountText } from './cargoRow';
import type { Sample } from './sample';
import {
  boxPrice,
  type CityTariff,
  chargedWeight,
  courierPrice,
  cratePrice,
  type ExtraService,
  extraPrice,
  mainlinePrice,
  mainlineTariff,
  type Tariff,
  tariffAt,
} from './tariff';

/**
 * Anything but the one known value, a missing one included, counts as mow_kgd; nothing is refused
 * here.
 */
export function readDirection(value: unknown): Direction {
  return value === 'kgd_mow' ? 'kgd_mow' : 'mow_kgd';
}

/** The main line is charged for so many kilograms at least. */
function mainlineWeight({ calc_settings }: Tariff, chargedKg: number): number {
  return Math.max(chargedKg, calc_settings.mainline_min_chargeable_weight_kg);
}

/**
 * Lists all three modes, even one with a price of zero per kilogram, which priceQuote would
 * refuse.
 */
function mainlineOptions(tariff: Tariff, direction: Direction, chargedKg: number): MainlineOption[] {
  return (['ferry', 'auto', 'air'] as const).map((mode) => {
    const { delivery_days, price_per_kg } = mainlineTariff(tariff, mode, direction);
    return {
      mode,
      label: MAINLINE_MODE_LABELS[mode],
      deliveryDays: delivery_days,
      estimatedRub: mainlinePrice(tariff, mode, direction, chargedKg),
      billableWeightKg: mainlineWeight(tariff, chargedKg),
      pricePerKg: price_per_kg,
    };
  });
}

export function calcOptions(sample: Sample, direction: Direction, chargedKg: number): CalcOptions {
  const tariff = tariffAt(sample.tariffs, sample.clock());
  return {
    volumetricFactor: tariff.calc_settings.volumetric_factor_kg_m3,
    mainlineOptions: mainlineOptions(tariff, direction, chargedKg),
    extras: offeredExtras(tariff).map((service) => {
      // The defaults keep "undefined" out of the texts when a service has no percent or
      // description. A service charged by percent shows its share in place of its own description.
      const { code, label, pricing_type, percent = 0, description = '' } = service;
      const share = `${ruNumber(percent, 2)} % объявленной стоимости`;
      return { code, label, description: pricing_type === 'percent_of_declared_value' ? share : description };
    }),
  };
}

function offeredExtras({ calc_extras }: Tariff) {
  // Only an explicit false withdraws a service; one without the flag is offered.
  return calc_extras.services.filter((service) => service.enabled !== false);
}

/**
 * The charged weight sets the prices, while the heaviest single place matters only for a warning.
 */
interface Cargo {
  weightKg: number;
  volumeM3: number;
  chargedKg: number;
  heaviestKg: number;
}

function measure(tariff: Tariff, places: readonly WireRecord[]): Cargo {
  // A weight that can't be read counts as zero, so one bad place doesn't spoil the sum with NaN.
  const weights = places.map((place) => readNumber(place.weightKg) ?? 0);
  const weightKg = weights.reduce((sum, weight) => sum + weight, 0);
  const volumeM3 = places.reduce((sum, place) => sum + (readNumber(place.volumeM3) ?? 0), 0);
  // The leading 0 in the maximum matters without places: Math.max of nothing would be -Infinity.
  return {
    weightKg,
    volumeM3,
    chargedKg: chargedWeight(tariff, weightKg, volumeM3),
    heaviestKg: Math.max(0, ...weights),
  };
}

/** The price of a request of the calculator, by the tariff of this moment. Refuses what no price can be given for. */
export function priceQuote(sample: Sample, request: WireRecord): CalcQuote {
  const tariff = tariffAt(sample.tariffs, sample.clock());
  const direction = readDirection(request.direction);
  const mode = parseTransportMode(request.mainlineMode);
  const cities = directionCities(direction);
  const places = rowsOf(request.places);
  const cargo = measure(tariff, places);
  // A missing or malformed address becomes null here and is refused below with a message to the
  // user.
  const from = isRecord(request.from) ? readGeoPoint(request.from.point) : null;
  const to = isRecord(request.to) ? readGeoPoint(request.to.point) : null;
  if (!from || !to) throw new ApiError(400, 'Укажите адреса отправки и назначения');
  // Comes after the addresses, so a request that lacks both is told about the addresses first.
  if (cargo.chargedKg <= 0) throw new ApiError(400, 'Укажите вес или объём груза');
  // A price of zero per kilogram means that the mode is not on offer in this direction, not that
  // it is free.
  if (mainlineTariff(tariff, mode, direction).price_per_kg === 0) {
    throw new ApiError(400, `${MAINLINE_MODE_LABELS[mode]}: сейчас не возим. Выберите другой способ доставки.`);
  }

  const codes = textsOf(request.extraCodes);
  // Filters the tariff's services rather than the requested codes: unknown or withdrawn codes drop
  // out, a code sent twice is charged once, and the order is the tariff's.
  const extras = offeredExtras(tariff).filter(({ code }) => codes.includes(code));
  const declaredRub = readNumber(request.declaredValueRub) ?? 0;

  // The courier, box and extra helpers return lists, which may be empty, so that a service not
  // needed leaves no line at all.
  const lines = [
    ...courierLine('pickup', 'Забор груза', tariff.pickup_matrix, cargo, {
      city: cities.from,
      point: from,
      party: request.fromParty,
    }),
    mainlineLine(tariff, mode, direction, cargo),
    ...courierLine('delivery', 'Доставка до двери', tariff.last_mile_matrix, cargo, {
      city: cities.to,
      point: to,
      party: request.toParty,
    }),
    ...boxLines(tariff, places),
    ...extraLines(tariff, places, extras, declaredRub),
    informational('tracking', 'Отслеживание и электронные документы'),
  ];
  // The total skips informational lines. The extras are passed to the warnings only when no
  // positive value was declared.
  return {
    direction,
    lines,
    totalRub: lines.reduce((sum, line) => sum + (line.meta.informational ? 0 : line.amountRub), 0),
    deliveryDays: mainlineTariff(tariff, mode, direction).delivery_days,
    tariffBasisFootnote: basisText(tariff, cargo),
    warnings: warnings(mode, cargo, declaredRub > 0 ? [] : extras),
    mainlineOptions: mainlineOptions(tariff, direction, cargo.chargedKg),
    quoteId: `${direction}-${mode}-${cargo.chargedKg}`,
  };
}

function paid(key: string, label: string, amountRub: number): CalcQuoteLine {
  return { key, label, amountRub, meta: { informational: false } };
}

/**
 * The flag, not the zero amount, is what keeps such a line out of the total.
 */
function informational(key: string, label: string): CalcQuoteLine {
  return { key, label, amountRub: 0, meta: { informational: true } };
}

function mainlineLine(tariff: Tariff, mode: MainlineMode, direction: Direction, { chargedKg }: Cargo): CalcQuoteLine {
  // Names the weight after the minimum is applied, so light cargo shows the minimum and not its
  // own weight.
  const label = `${MAINLINE_MODE_LABELS[mode]}, ${amountText(mainlineWeight(tariff, chargedKg), 0)} кг`;
  return paid('mainline', label, mainlinePrice(tariff, mode, direction, chargedKg));
}

interface Address {
  city: CityKey;
  point: GeoPoint;
  party: unknown;
}

/** Cargo that is brought to a terminal, or fetched there, needs no courier. */
function courierLine(
  key: string,
  label: string,
  tariff: CityTariff,
  { chargedKg, volumeM3 }: Cargo,
  { city, point, party }: Address,
): CalcQuoteLine[] {
  // Returns before the distance is worked out, so the coordinates don't matter for a terminal.
  if (isRecord(party) && party.mode === 'point') return [];
  const km = roadKmFromWarehouse(city, point);
  // An address less than 1 km by road from the warehouse gets no courier line; at exactly 1 km it
  // is charged.
  return km < 1 ? [] : [paid(key, label, courierPrice(tariff, city, km, chargedKg, volumeM3))];
}

function boxLines(tariff: Tariff, places: readonly WireRecord[]): CalcQuoteLine[] {
  // Only a real true asks for a box; a text such as "true" does not. All boxes share one line, so
  // two of M and one of L read "M, M, L" with a single sum.
  const sizes = places.filter((place) => place.boxRequired === true).map(boxSize);
  const sum = sizes.reduce((total, size) => total + boxPrice(tariff, size), 0);
  return sizes.length > 0 ? [paid('boxes', `Коробки: ${sizes.join(', ')}`, sum)] : [];
}

function boxSize(place: WireRecord): BoxSizeKey {
  // A missing or unknown size is priced as M. Searching the known keys also gives the result its
  // type without a cast.
  return BOX_SIZE_KEYS.find((size) => size === place.boxSize) ?? 'M';
}

function extraLines(
  tariff: Tariff,
  places: readonly WireRecord[],
  extras: readonly ExtraService[],
  declaredRub: number,
): CalcQuoteLine[] {
  // Of a crate the service is the work; its material goes by the size of each place.
  const materialOf = ({ code }: ExtraService) =>
    code === 'rigid_packaging' ? places.reduce((sum, place) => sum + crateOf(tariff, place), 0) : 0;
  // Only rigid_packaging gets material on top, summed over all places and not just those that
  // asked for a box.
  return extras.map((extra) => paid(extra.code, extra.label, extraPrice(extra, declaredRub) + materialOf(extra)));
}

function crateOf(tariff: Tariff, place: WireRecord): number {
  // A dimension that is missing or can't be read goes into the crate price as zero.
  const size = (name: string) => readNumber(place[name]) ?? 0;
  return cratePrice(tariff, size('lengthCm'), size('widthCm'), size('heightCm'));
}

function basisText(tariff: Tariff, { weightKg, volumeM3, chargedKg }: Cargo): string {
  const volume = `${amountText(volumeM3, 2)} м³`;
  // Volume is named as the basis only if it raised the weight: 100 kg charged as 180 is explained
  // by volume, while 100 charged as 100 is explained by actual weight.
  const basis =
    chargedKg > weightKg
      ? `Тариф по объёму: ${volume} × ${tariff.calc_settings.volumetric_factor_kg_m3} кг = ${amountText(chargedKg, 0)} кг.`
      : `Тариф по фактическому весу: ${amountText(weightKg, 0)} кг, объём ${volume}.`;
  // Asking for the weight of zero kilograms gives the tariff's minimum itself.
  const least = mainlineWeight(tariff, 0);
  return chargedKg < least ? `${basis} Минимальный платный вес — ${least} кг.` : basis;
}

function warnings(
  mode: MainlineMode,
  { chargedKg, heaviestKg }: Cargo,
  extrasWithoutValue: readonly ExtraService[],
): string[] {
  // Both limits are exclusive, so exactly 500 or 300 kg gives no warning. The first looks at
  // single places: two of 300 kg each need no loader, though by air their total of 600 does call
  // for the manager's confirmation.
  return [
    ...extrasWithoutValue
      .filter(({ pricing_type }) => pricing_type === 'percent_of_declared_value')
      .map(({ label }) => `${label}: укажите объявленную стоимость, без неё возмещать нечего.`),
    ...(heaviestKg > 500 ? ['Место тяжелее 500 кг: на адресе понадобится погрузчик.'] : []),
    ...(mode === 'air' && chargedKg > 300 ? ['Авиаперевозку больше 300 кг подтверждает менеджер.'] : []),
  ];
}
