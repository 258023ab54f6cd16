/*
 * Fixes the Russian wording in which stored versions are shown: dates, counts of steps, city
 * grids, services and the smaller parts. `summary` runs a payload through `summarizeTariffVersion`
 * and evens out the blanks, so the expected lines can be typed with plain ones. The payloads are
 * mostly incomplete on purpose, because the defaults and the lines for empty parts are what the
 * cases are about.
 */
import { expect, test } from 'vitest';
import { describeTariffTiers, formatTariffDate, summarizeTariffVersion, tariffSetLabel } from './tariffSummary';

/**
 * Number and date formats may put in non-breaking blanks, which look alike but would fail a strict
 * comparison. `\s` matches those too.
 */
const plain = (text: string) => text.replace(/\s/g, ' ');
const summary = (code: string, payload: Record<string, unknown> | null, block = '') =>
  summarizeTariffVersion(code, block, payload).map(plain);

test('a day is the same in every time zone, and a text that is none stays', () => {
  // The time is cut off before the date is formatted, so the zone of the machine that runs the
  // test has no say.
  expect(plain(formatTariffDate('2026-03-05T00:00:00'))).toBe('5 марта 2026 г.');
  expect(formatTariffDate('скоро')).toBe('скоро');
});

test.each([
  [0, 'нет тарифных ступеней'],
  [1, '1 ступень'],
  [3, '3 ступени'],
  [5, '5 ступеней'],
  [21, '21 ступеней'],
])('%i steps', (count, text) => {
  const tiers = Array.from({ length: count }, () => ({ weight_max_kg: 500, volume_max_m3: 2.5 }));
  // Without steps there are no limits to show, so the text has no brackets.
  expect(describeTariffTiers(tiers)).toBe(count ? `${text} (до 500 кг / 2,5 м³)` : text);
});

test('a grid is told by its size, its first price and its way beyond the ring', () => {
  // The last band has no `max_km` at all, which must read like null: "свыше 60 км".
  const bands = [{ max_km: 30, per_km: 45 }, { max_km: 60, per_km: 40 }, { per_km: 35 }];
  const tier = { weight_max_kg: 100, volume_max_m3: 0.5, city_fee: 1900, per_km: 45 };
  // Moscow has bands and Kaliningrad doesn't, so one payload covers both wordings of the way
  // beyond the ring; the `per_km` of Moscow's step is then not shown.
  const cities = { moscow: { tiers: [{ ...tier, distance_rates: bands }] }, kaliningrad: { tiers: [tier] } };
  const size = '1 ступень (до 100 кг / 0,5 м³) — от 1 900 ₽ по городу';
  expect(summary('pickup_matrix', { cities })).toEqual([
    'Забор:',
    `Москва: ${size}, за кольцом по участкам: до 30 км — 45 ₽/км; свыше 30–60 км — 40 ₽/км; свыше 60 км — 35 ₽/км`,
    `Калининград: ${size}, 45 ₽/км`,
  ]);
  // The scope in the payload wins over the block "pickup". As `cities` is a record, though an
  // empty one, both cities still get a line.
  expect(summary('x', { scope: 'last_mile', cities: {} }, 'pickup')).toEqual([
    'Последняя миля:',
    'Москва: тарифы не заданы',
    'Калининград: тарифы не заданы',
  ]);
});

test('of many services eight are told', () => {
  // Services 0 and 1 are switched off, which leaves 8 of 10 active.
  const services = Array.from({ length: 10 }, (_, index) => ({ label: `Услуга ${index}`, enabled: index > 1 }));
  // One service carries both marks, a percentage and a lower bound, to show their order within the
  // line.
  services[0] = Object.assign({}, services[0], {
    default_on: true,
    pricing_type: 'percent_of_declared_value',
    percent: 0.3,
    min_amount_rub: 150,
  });
  const lines = summary('calc_extras', { services });
  expect(lines[0]).toBe('Всего услуг: 10, активных: 8');
  expect(lines[1]).toBe('Услуга 0: 0,3% от объявленной стоимости, мин. 150 ₽ · выключена · по умолчанию включена');
  // One line of totals, 8 services and the closing line make 10.
  expect(lines).toHaveLength(10);
  expect(lines.at(-1)).toBe('… и ещё 2 услуг');
});

// Among the edge cases: a height that is missing shows as 1,8 and a factor of 0 as 200, 1000 has
// no blank between its digits, and a mainline without days gets the general line. A price of 0 is
// still a price and is told.
test.each([
  ['calc_boxes', null, ['Пустая версия — данных нет']],
  ['calc_boxes', { sizes: [{ price_rub: 60 }] }, ['—: 60 ₽']],
  ['calc_rigid_packaging', { max_height_m: 2 }, ['Жёсткая упаковка: типы поддонов не заданы']],
  [
    'calc_rigid_packaging',
    { pallet_types: [{ label: '800×600', price_per_meter_rub: 1000 }] },
    ['Макс. высота упаковки: 1,8 м', 'Типов поддонов: 1', '800×600: 1000 ₽/м + 0 ₽ поддон'],
  ],
  [
    'calc_settings',
    { volumetric_factor_kg_m3: 0, mainline_min_chargeable_weight_kg: 30 },
    ['Объёмный коэффициент для расчёта веса: 200 кг/м³', 'Минимальный платный вес магистрали: 30 кг'],
  ],
  ['mainline_new', { price_per_kg: 26 }, ['Настройки магистрального тарифа сохранены']],
  [
    'mainline_new',
    { direction: 'kgd_mow', mode: 'ferry', price_per_kg: 0, delivery_days: 16 },
    ['Калининград → Москва, паром: 0 ₽/кг, срок ~16 дн.'],
  ],
  ['other', {}, ['Сохранены настройки тарифа']],
])('%s with %j', (code, payload, lines) => {
  expect(summary(code, payload)).toEqual(lines);
});

test('a set goes by its name, unless that is its code', () => {
  // A name that merely repeats the code tells nobody anything, so the known label takes its place;
  // a code without a label stands for itself.
  expect(tariffSetLabel({ code: 'calc_boxes', name: 'calc_boxes' })).toBe('Коробки');
  expect(tariffSetLabel({ code: 'calc_boxes', name: 'Тара' })).toBe('Тара');
  expect(tariffSetLabel({ code: 'mainline_x', name: '' })).toBe('mainline_x');
});
