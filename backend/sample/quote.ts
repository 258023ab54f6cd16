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
import { readNumber } from '@/lib/wire/numbers';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { readRecords, readTexts } from '../access';
import { ApiError } from '../request';
import { roadKmFromWarehouse } from './addresses';
import { amountText } from './cargoRow';
import { BOX_PRICES, chargedWeight, courierPrice, EXTRAS, MAINLINE, mainlinePrice, VOLUMETRIC_FACTOR } from './tariff';

export function readDirection(value: unknown): Direction {
  return value === 'kgd_mow' ? 'kgd_mow' : 'mow_kgd';
}

function mainlineOptions(direction: Direction, chargedKg: number): MainlineOption[] {
  return (['ferry', 'auto', 'air'] as const).map((mode) => ({
    mode,
    label: MAINLINE_MODE_LABELS[mode],
    deliveryDays: MAINLINE[mode].deliveryDays,
    estimatedRub: mainlinePrice(mode, direction, chargedKg),
    billableWeightKg: chargedKg,
    pricePerKg: MAINLINE[mode].pricePerKg[direction],
  }));
}

export function calcOptions(direction: Direction, chargedKg: number): CalcOptions {
  return {
    volumetricFactor: VOLUMETRIC_FACTOR,
    mainlineOptions: mainlineOptions(direction, chargedKg),
    extras: EXTRAS.map(({ code, label, description }) => ({ code, label, description })),
  };
}

interface Cargo {
  weightKg: number;
  volumeM3: number;
  chargedKg: number;
  heaviestKg: number;
}

function measure(places: readonly WireRecord[]): Cargo {
  const weights = places.map((place) => readNumber(place.weightKg) ?? 0);
  const weightKg = weights.reduce((sum, weight) => sum + weight, 0);
  const volumeM3 = places.reduce((sum, place) => sum + (readNumber(place.volumeM3) ?? 0), 0);
  return { weightKg, volumeM3, chargedKg: chargedWeight(weightKg, volumeM3), heaviestKg: Math.max(0, ...weights) };
}

/** The price of a request of the calculator. Refuses what no price can be given for. */
export function priceQuote(request: WireRecord): CalcQuote {
  const direction = readDirection(request.direction);
  const mode = parseTransportMode(request.mainlineMode);
  const cities = directionCities(direction);
  const places = readRecords(request.places);
  const cargo = measure(places);
  const from = isRecord(request.from) ? readGeoPoint(request.from.point) : null;
  const to = isRecord(request.to) ? readGeoPoint(request.to.point) : null;
  if (!from || !to) throw new ApiError(400, 'Укажите адреса отправки и назначения');
  if (cargo.chargedKg <= 0) throw new ApiError(400, 'Укажите вес или объём груза');

  const lines = [
    ...courierLine('pickup', 'Забор груза', cities.from, from, request.fromParty, cargo),
    mainlineLine(mode, direction, cargo),
    ...courierLine('delivery', 'Доставка до двери', cities.to, to, request.toParty, cargo),
    ...boxLines(places),
    ...extraLines(readTexts(request.extraCodes), readNumber(request.declaredValueRub) ?? 0),
    informational('tracking', 'Отслеживание и электронные документы'),
  ];
  return {
    direction,
    lines,
    totalRub: lines.reduce((sum, line) => sum + (line.meta.informational ? 0 : line.amountRub), 0),
    deliveryDays: MAINLINE[mode].deliveryDays,
    tariffBasisFootnote: basisText(cargo),
    warnings: warnings(mode, cargo),
    mainlineOptions: mainlineOptions(direction, cargo.chargedKg),
    quoteId: `${direction}-${mode}-${cargo.chargedKg}`,
  };
}

function paid(key: string, label: string, amountRub: number): CalcQuoteLine {
  return { key, label, amountRub, meta: { informational: false } };
}

function informational(key: string, label: string): CalcQuoteLine {
  return { key, label, amountRub: 0, meta: { informational: true } };
}

function mainlineLine(mode: MainlineMode, direction: Direction, { chargedKg }: Cargo): CalcQuoteLine {
  const label = `${MAINLINE_MODE_LABELS[mode]}, ${amountText(chargedKg, 0)} кг`;
  return paid('mainline', label, mainlinePrice(mode, direction, chargedKg));
}

/** Cargo that is brought to a terminal, or fetched there, needs no courier. */
function courierLine(
  key: string,
  label: string,
  city: CityKey,
  point: GeoPoint,
  party: unknown,
  { chargedKg }: Cargo,
): CalcQuoteLine[] {
  if (isRecord(party) && party.mode === 'point') return [];
  const km = roadKmFromWarehouse(city, point);
  return km < 1 ? [] : [paid(key, label, courierPrice(city, km, chargedKg))];
}

function boxLines(places: readonly WireRecord[]): CalcQuoteLine[] {
  const sizes = places.filter((place) => place.boxRequired === true).map(boxSize);
  const sum = sizes.reduce((total, size) => total + BOX_PRICES[size], 0);
  return sizes.length > 0 ? [paid('boxes', `Коробки: ${sizes.join(', ')}`, sum)] : [];
}

function boxSize(place: WireRecord): BoxSizeKey {
  return BOX_SIZE_KEYS.find((size) => size === place.boxSize) ?? 'M';
}

function extraLines(codes: readonly string[], declaredRub: number): CalcQuoteLine[] {
  return EXTRAS.filter((extra) => codes.includes(extra.code)).map(({ code, label, price }) =>
    paid(code, label, price(declaredRub)),
  );
}

function basisText({ weightKg, volumeM3, chargedKg }: Cargo): string {
  const volume = `${amountText(volumeM3, 2)} м³`;
  return chargedKg > weightKg
    ? `Тариф по объёму: ${volume} × ${VOLUMETRIC_FACTOR} кг = ${amountText(chargedKg, 0)} кг.`
    : `Тариф по фактическому весу: ${amountText(weightKg, 0)} кг, объём ${volume}.`;
}

function warnings(mode: MainlineMode, { chargedKg, heaviestKg }: Cargo): string[] {
  return [
    ...(heaviestKg > 500 ? ['Место тяжелее 500 кг: на адресе понадобится погрузчик.'] : []),
    ...(mode === 'air' && chargedKg > 300 ? ['Авиаперевозку больше 300 кг подтверждает менеджер.'] : []),
  ];
}
