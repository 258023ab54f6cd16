/*
 * Lists the parts of the tariff for the console, reads the history of one part and builds the
 * versions that the sample starts with. Those versions are made from `STANDARD_TARIFF`, with older
 * values for the parts in `FORMER`, and pass through `tariffVersion` like payloads from the
 * console. A part without versions has an empty history here, while `tariffAt` still prices it by
 * the standard tariff.
 */
import { moscowDay } from '@/lib/dates/periods';
import { SAMPLE_LOGINS } from './logins';
import type { Store } from './store';
import { type ExtraService, STANDARD_TARIFF, type Tariff, type TariffVersion, versionsByStart } from './tariff';
import { tariffVersion } from './tariffPayload';

interface TariffSet {
  id: number;
  code: keyof Tariff;
  name: string;
  block: string;
  /**
   * Set for mainline parts only.
   */
  direction?: string;
}

/** All parts of the tariff. Each is there for the console once it has a version. */
export const TARIFF_SETS: readonly TariffSet[] = [
  { id: 1, code: 'pickup_matrix', name: '', block: 'pickup' },
  { id: 2, code: 'last_mile_matrix', name: '', block: 'last_mile' },
  { id: 3, code: 'mainline_mow_kgd_auto', name: 'Москва – Калининград, авто', block: 'mainline', direction: 'mow_kgd' },
  {
    id: 4,
    code: 'mainline_mow_kgd_ferry',
    name: 'Москва – Калининград, паром',
    block: 'mainline',
    direction: 'mow_kgd',
  },
  { id: 5, code: 'mainline_mow_kgd_air', name: 'Москва – Калининград, авиа', block: 'mainline', direction: 'mow_kgd' },
  { id: 6, code: 'mainline_kgd_mow_auto', name: 'Калининград – Москва, авто', block: 'mainline', direction: 'kgd_mow' },
  {
    id: 7,
    code: 'mainline_kgd_mow_ferry',
    name: 'Калининград – Москва, паром',
    block: 'mainline',
    direction: 'kgd_mow',
  },
  { id: 8, code: 'mainline_kgd_mow_air', name: 'Калининград – Москва, авиа', block: 'mainline', direction: 'kgd_mow' },
  { id: 9, code: 'calc_extras', name: '', block: 'extras' },
  { id: 10, code: 'calc_rigid_packaging', name: '', block: 'rigid_packaging' },
  { id: 11, code: 'calc_boxes', name: '', block: 'boxes' },
  { id: 12, code: 'calc_settings', name: '', block: 'settings' },
];

/** The versions of a set, the one with the latest start first, and which of them is in force. */
export function setHistory(versions: Store<TariffVersion>, code: string, today: string) {
  // Ascending by start, and of equal starts the later saved one comes last; the search below
  // depends on both.
  const history = versionsByStart(versions).filter((version) => version.code === code);
  // The last version that has started, today included. With starts on 1 January, 1 March and 1
  // May, the one of March is active on 10 April. Null when none has started.
  const active = history.findLast(({ effective_from }) => effective_from <= today) ?? null;
  // `reverse` turns the array round in place, so `active` has to be found before it.
  return { history: history.reverse(), active };
}

/**
 * `more` is spread last and so may replace any of the defaults.
 */
function flat(code: string, label: string, amount_rub: number, more: Partial<ExtraService> = {}): ExtraService {
  return { code, label, pricing_type: 'fixed', amount_rub, ...more };
}

/** Offered until the list was cut down to what customers order. */
const FORMER_SERVICES: readonly ExtraService[] = [
  {
    code: 'insurance',
    label: 'Страхование груза',
    pricing_type: 'percent_of_declared_value',
    percent: 0.25,
    min_amount_rub: 100,
  },
  flat('rigid_packaging', 'Жёсткая упаковка', 1100),
  flat('loading', 'Погрузка и разгрузка', 1400),
  flat('return_documents', 'Возврат документов', 400, { default_on: true }),
  flat('film', 'Упаковка в плёнку', 250),
  flat('sealing', 'Опломбирование', 150),
  flat('weighing', 'Контрольное взвешивание', 200),
  flat('night', 'Доставка ночью', 2500, { enabled: false }),
  flat('photo', 'Фото груза на складе', 100),
  flat('thermal', 'Перевозка в тепле', 3200, { enabled: false }),
];

/** What cost something else before the last revision. */
const FORMER: Partial<Record<keyof Tariff, object>> = {
  mainline_mow_kgd_ferry: { price_per_kg: 24, delivery_days: 18 },
  calc_extras: { services: FORMER_SERVICES },
};

/** No air tariff has been published yet, and one price changes tomorrow. */
export function buildTariffVersions(now: Date): TariffVersion[] {
  // At least a year back, so it comes before the revision of 70 days ago on any date.
  const opening = `${now.getFullYear() - 1}-01-01`;
  const inDays = (days: number) => moscowDay(new Date(now.getTime() + days * 86_400_000));
  const created_by = SAMPLE_LOGINS.admin.login;
  // Ten of the twelve parts remain. Those in `FORMER` open with their old values, the others with
  // the standard ones.
  const first = TARIFF_SETS.filter(({ code }) => !code.endsWith('_air')).map(({ code }) => {
    return {
      code,
      effective_from: opening,
      payload: FORMER[code] ?? STANDARD_TARIFF[code],
      comment: 'Первая загрузка',
    };
  });
  // Brings the two former parts up to the standard tariff: the ferry to Kaliningrad goes from 24
  // to 26 roubles per kilogram.
  const revised = TARIFF_SETS.filter(({ code }) => FORMER[code]).map(({ code }) => {
    return { code, effective_from: inDays(-70), payload: STANDARD_TARIFF[code], created_by };
  });
  // Starts tomorrow, so until then the opening price of 31 stays active and this version shows in
  // the history as one to come.
  const planned = {
    code: 'mainline_kgd_mow_auto' as const,
    effective_from: inDays(1),
    payload: { price_per_kg: 33, delivery_days: 6 },
    comment: 'Сезонная надбавка',
    created_by: SAMPLE_LOGINS.manager.login,
  };
  // Ids follow the array: 1 to 10 for the opening versions, 11 and 12 for the revised ones, 13 for
  // the planned one.
  return [...first, ...revised, planned].map(({ code, payload, ...version }, index) =>
    tariffVersion({ id: index + 1, ...version }, code, payload),
  );
}
