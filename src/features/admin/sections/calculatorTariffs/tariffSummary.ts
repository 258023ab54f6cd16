/*
 * Turns a stored version into short Russian lines and gives sets and dates their readable names.
 * `summarizeTariffVersion` picks a summary by block or code, and each summary reads the payload
 * itself, partly through the readers of the model. Where those readers would fill in defaults for
 * an empty list, the raw rows are read instead, so that an empty part is told as empty. Nothing
 * here changes a payload or keeps state.
 */
import { formatPrice } from '@/lib/calculator/price';
import type { CityKey } from '@/lib/calculator/transportModes';
import { ruNumber } from '@/lib/format/numbers';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import {
  type CityTariffTier,
  DEFAULT_MAX_PACKAGE_HEIGHT_M,
  DEFAULT_SETTINGS,
  type DistanceRate,
  type ExtraService,
  readCalculatorSettings,
  readCityMatrix,
  readExtraServices,
  type TariffSet,
} from './tariffModel';

// The versions of a tariff in plain words, for people who don't know the fields behind them.

const TARIFF_CITY_LABELS: Record<CityKey, string> = { moscow: 'Москва', kaliningrad: 'Калининград' };
const TARIFF_DIRECTION_LABELS: Record<string, string> = {
  mow_kgd: 'Москва → Калининград',
  kgd_mow: 'Калининград → Москва',
};
/**
 * The car is not listed: `summarizeMainlineTariff` says "авто" for whatever is not found here, an
 * empty mode included.
 */
const MODE_WORDS: Record<string, string> = { ferry: 'паром', air: 'авиа' };
const SET_LABELS: Record<string, string> = {
  pickup_matrix: 'Забор (Москва и Калининград)',
  last_mile_matrix: 'Последняя миля',
  calc_extras: 'Дополнительные услуги',
  calc_rigid_packaging: 'Жёсткая упаковка',
  calc_boxes: 'Коробки',
  calc_settings: 'Настройки калькулятора',
};
const MOST_PALLETS = 6;
const MOST_SERVICES = 8;

export function tariffSetLabel({ code, name }: Pick<TariffSet, 'code' | 'name'>): string {
  // The name wins only if it says more than the code; then the known label is tried, and the code
  // is the last resort.
  return name && name !== code ? name : (SET_LABELS[code] ?? code);
}

/**
 * The zone has to match the "Z" in `formatTariffDate`. With a local zone west of UTC, midnight
 * would show as the day before.
 */
const longDate = new Intl.DateTimeFormat('ru-RU', { day: 'numeric', month: 'long', year: 'numeric', timeZone: 'UTC' });

/** "5 марта 2026 г."; a text that begins with no date as it is. */
export function formatTariffDate(text: string): string {
  // Only the start has to look like a date, so a time behind it is ignored.
  const day = /^\d{4}-\d{2}-\d{2}/.exec(text.trim())?.[0];
  // Both in UTC: a day has no time zone.
  const moment = day ? Date.parse(`${day}T00:00:00Z`) : Number.NaN;
  // Text without a date ends here, and so does one that has the form but no meaning, such as
  // "2026-13-01". Both come back untouched.
  return Number.isNaN(moment) ? text : longDate.format(moment);
}

/** What a version holds, a line for each fact. */
export function summarizeTariffVersion(setCode: string, setBlock: string, payload: WireRecord | null): string[] {
  if (!payload) return ['Пустая версия — данных нет'];
  const [code, block] = [setCode.toLowerCase(), setBlock.toLowerCase()];
  // Either match is enough, so a set with an unfamiliar code is still told by its block. The
  // checks run from top to bottom and the first hit decides.
  const isOf = (itsBlock: string, itsCode: string) => block === itsBlock || code === itsCode;
  if (isOf('boxes', 'calc_boxes')) return summarizeBoxes(payload);
  if (isOf('rigid_packaging', 'calc_rigid_packaging')) return summarizeRigidPackaging(payload);
  if (isOf('extras', 'calc_extras')) return summarizeExtras(payload);
  if (isOf('settings', 'calc_settings')) return summarizeSettings(payload);
  if (block === 'mainline' || code.startsWith('mainline_')) {
    // `?? null` treats undefined like null, while 0 counts as filled in. Both figures are needed,
    // as the line names both.
    const isPriced = [payload.price_per_kg, payload.delivery_days].every((value) => (value ?? null) !== null);
    return [isPriced ? summarizeMainlineTariff(payload) : 'Настройки магистрального тарифа сохранены'];
  }
  if (isOf('pickup', 'pickup_matrix') || isOf('last_mile', 'last_mile_matrix')) {
    // The scope or the code can make it the last mile. A block "last_mile" alone gets past the
    // condition above but doesn't set this title.
    return summarizeMatrix(
      payload.scope === 'last_mile' || code === 'last_mile_matrix' ? 'Последняя миля' : 'Забор',
      payload,
    );
  }
  return ['Сохранены настройки тарифа'];
}

/**
 * A price that can't be read shows as 0.
 */
const rub = (value: unknown): string => formatPrice(readNumber(value) ?? 0);
const decimals = (value: number): string => ruNumber(value, 3);
/** Without a blank between the thousands. */
const plain = (value: unknown): string => String(readNumber(value) ?? 0).replace('.', ',');

function summarizeBoxes(payload: WireRecord): string[] {
  // The rows are read directly because `readBoxTariff` would put the default sizes in place of an
  // empty list, and the summary would then show prices that nobody stored.
  const sizes = rowsOf(payload.sizes).map(({ label, price_rub }) => `${asText(label) || '—'}: ${rub(price_rub)}`);
  return sizes.length > 0 ? sizes : ['Коробки: тарифы не заданы'];
}

function summarizeRigidPackaging(payload: WireRecord): string[] {
  // Raw rows again: a version without pallet types should say so, not list the usual ones from
  // `readRigidPackaging`.
  const types = rowsOf(payload.pallet_types);
  if (types.length === 0) return ['Жёсткая упаковка: типы поддонов не заданы'];
  return [
    `Макс. высота упаковки: ${plain(payload.max_height_m ?? DEFAULT_MAX_PACKAGE_HEIGHT_M)} м`,
    `Типов поддонов: ${types.length}`,
    ...types.slice(0, MOST_PALLETS).map(({ label, price_per_meter_rub, pallet_price_rub }) => {
      // Both prices go through `plain`, so 1000 appears as "1000", without the blank that `rub`
      // may put in.
      return `${asText(label) || '—'}: ${plain(price_per_meter_rub)} ₽/м + ${plain(pallet_price_rub)} ₽ поддон`;
    }),
  ];
}

function summarizeExtras(payload: WireRecord): string[] {
  const services = readExtraServices(payload);
  if (services.length === 0) return ['Список дополнительных услуг пуст'];
  // With 10 services this is 2 and the closing line appears; with 8 or fewer it is 0 or negative
  // and the line is left out. The totals still count the whole list.
  const others = services.length - MOST_SERVICES;
  return [
    `Всего услуг: ${services.length}, активных: ${services.filter(({ enabled }) => enabled).length}`,
    ...services.slice(0, MOST_SERVICES).map(summarizeExtraService),
    ...(others > 0 ? [`… и ещё ${others} услуг`] : []),
  ];
}

function summarizeExtraService(service: ExtraService): string {
  const { code, label, enabled, default_on } = service;
  // The two marks are independent: a service that is switched off may still be preselected and
  // then gets both.
  const marks = `${enabled ? '' : ' · выключена'}${default_on ? ' · по умолчанию включена' : ''}`;
  return `${label || code}: ${servicePrice(service)}${marks}`;
}

function servicePrice({ pricing_type, amount_rub, percent, min_amount_rub, max_amount_rub }: ExtraService): string {
  // The bounds belong to the percentage only; a fixed price leaves here without them.
  if (pricing_type === 'fixed') return rub(amount_rub);
  const least = min_amount_rub === undefined ? '' : `, мин. ${rub(min_amount_rub)}`;
  const most = max_amount_rub === undefined ? '' : `, макс. ${rub(max_amount_rub)}`;
  return `${decimals(percent)}% от объявленной стоимости${least}${most}`;
}

function summarizeSettings(payload: WireRecord): string[] {
  const { volumetric_factor_kg_m3, mainline_min_chargeable_weight_kg } = readCalculatorSettings(payload);
  // `readCalculatorSettings` lets a stored 0 through, so `||` swaps it for the usual figure: a
  // factor of 0 is told as 200, a weight of 0 as 20.
  const factor = volumetric_factor_kg_m3 || DEFAULT_SETTINGS.volumetric_factor_kg_m3;
  const least = mainline_min_chargeable_weight_kg || DEFAULT_SETTINGS.mainline_min_chargeable_weight_kg;
  return [
    `Объёмный коэффициент для расчёта веса: ${decimals(factor)} кг/м³`,
    `Минимальный платный вес магистрали: ${decimals(least)} кг`,
  ];
}

function summarizeMainlineTariff({ direction, mode, price_per_kg, delivery_days }: WireRecord): string {
  // A direction without a label is shown as it is stored.
  const way = TARIFF_DIRECTION_LABELS[asText(direction)] ?? asText(direction);
  const modeWord = MODE_WORDS[asText(mode)] ?? 'авто';
  return `${way}, ${modeWord}: ${plain(price_per_kg)} ₽/кг, срок ~${plain(delivery_days)} дн.`;
}

function summarizeMatrix(title: string, payload: WireRecord): string[] {
  // Without a record of cities there is nothing to list by city, so one general line stands for
  // the grid. An empty record goes on and gets a line for each city.
  if (!isRecord(payload.cities)) return [`${title}: тарифная сетка сохранена`];
  const { cities } = readCityMatrix(payload);
  return [
    `${title}:`,
    summarizeCityTariff('moscow', cities.moscow?.tiers ?? []),
    summarizeCityTariff('kaliningrad', cities.kaliningrad?.tiers ?? []),
  ];
}

function summarizeCityTariff(city: CityKey, tiers: readonly CityTariffTier[]): string {
  // The first step supplies the prices, while `describeTariffTiers` takes the limits from the last
  // one. The line thus joins the starting price with the largest load, which relies on the steps
  // being stored from small to large.
  const [first] = tiers;
  if (!first) return `${TARIFF_CITY_LABELS[city]}: тарифы не заданы`;
  const { city_fee, per_km = 0, distance_rates } = first;
  // `readTiers` leaves undefined where there are no bands, so the list is never empty here. With
  // bands the step's own `per_km` isn't shown.
  const roads = distance_rates
    ? `за кольцом по участкам: ${distance_rates.map(describeBand).join('; ')}`
    : `${decimals(per_km)} ₽/км`;
  return `${TARIFF_CITY_LABELS[city]}: ${describeTariffTiers(tiers)} — от ${rub(city_fee)} по городу, ${roads}`;
}

function describeBand({ max_km, per_km }: DistanceRate, band: number, all: readonly DistanceRate[]): string {
  // A band starts where the one before it ends. Ends of 30, 60 and null give "до 30", "свыше
  // 30–60" and "свыше 60"; the first band has none before it, so 0 stands in.
  const before = all[band - 1]?.max_km ?? 0;
  const range = max_km ? (band === 0 ? `до ${max_km}` : `свыше ${before}–${max_km}`) : `свыше ${before}`;
  return `${range} км — ${decimals(per_km)} ₽/км`;
}

export function describeTariffTiers(tiers: readonly CityTariffTier[]): string {
  // The last step sets the upper limits. One that lacks a figure shows a dash for it, as 0 would
  // read as a limit of nothing.
  const last = tiers.at(-1);
  if (!last) return 'нет тарифных ступеней';
  // By the count alone, not by its last digit: "21 ступеней".
  const ending = tiers.length === 1 ? 'ь' : tiers.length < 5 ? 'и' : 'ей';
  const [weight, volume] = [last.weight_max_kg, last.volume_max_m3].map((value) =>
    value === undefined ? '—' : decimals(value),
  );
  return `${tiers.length} ступен${ending} (до ${weight} кг / ${volume} м³)`;
}
