/*
 * Keeps the calculator's tariff sets, ring exits and hubs for the console. Prices live in the
 * shared `tariffs` store: saving, init and the workbook import all go through `publish`, which
 * adds a version with a start day, and reading asks `setHistory` which version holds on the
 * current Moscow day. Exits and hubs live in stores made with the router and are overwritten by
 * code instead of versioned. Init has to come first for a set without versions, because saving
 * accepts only sets that are already listed.
 */
import { type Context, Hono } from 'hono';
import type { GeoPoint } from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { CALC_WAREHOUSES } from '@/lib/calculator/warehouses';
import { parseDateOnly } from '@/lib/dates/calendar';
import { moscowDay } from '@/lib/dates/periods';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { DAY } from '../../access';
import type { ConsoleEnv } from '../../consoleToken';
import { ApiError, readBody } from '../../request';
import { distanceKm, readCity } from '../../sample/addresses';
import { builtInExits, type RingExit, TARIFF_HUBS } from '../../sample/ringExits';
import type { Sample } from '../../sample/sample';
import { createStore } from '../../sample/store';
import { STANDARD_TARIFF, type Tariff, tariffAt } from '../../sample/tariff';
import { tariffVersion } from '../../sample/tariffPayload';
import { setHistory, TARIFF_SETS } from '../../sample/tariffSets';

const PATH = '/admin-quarn-calculator';
/**
 * The furthest a point may lie from its city's warehouse. Swapped latitude and longitude fall
 * outside it too.
 */
const AREA_KM = 150;

/** The calculator's prices: every change is a version that holds from a day on. */
export default function calculatorTariffRoutes({ tariffs, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  // Starts with Moscow's exits alone, numbered from 1; Kaliningrad's are added by `seed_kad` or
  // `seed_all`.
  const exits = createStore<RingExit>(() => builtInExits('moscow').map((exit, index) => ({ id: index + 1, ...exit })));
  const hubs = createStore(() => TARIFF_HUBS);

  // Sets without any version are left out, and init relies on that to find what is missing. The
  // latest version may start in the future: with versions from 10 and 11 March, on the 10th the
  // first is active and the second is latest.
  const listSets = () =>
    TARIFF_SETS.flatMap((set) => {
      const { history, active } = setHistory(tariffs, set.code, moscowDay(clock()));
      return history.length > 0 ? [{ ...set, active_version: active, latest_version: history[0] }] : [];
    });
  // Takes a new id each time, so earlier versions stay in the history. The author is the
  // administrator of the current request.
  const publish = (c: Context<ConsoleEnv>, code: keyof Tariff, start: string, payload: object, comment?: string) => {
    const created_by = c.get('administrator').login;
    tariffs.save(tariffVersion({ id: tariffs.nextId(), effective_from: start, created_by, comment }, code, payload));
  };
  /** Known ones keep their ids. Gives how many there were. */
  const loadExits = (city: CityKey) => {
    const built = builtInExits(city);
    // An exit with a known code is overwritten by the built-in one, and exits with other codes
    // stay. `nextId` is asked inside the loop, after the previous save, so that new exits do not
    // share an id.
    for (const exit of built) exits.save({ ...exit, id: idOf(exits.newestFirst(), exit.code) ?? exits.nextId() });
    return built.length;
  };

  routes.get(`${PATH}-tariffs`, (c) => {
    const id = c.req.query('tariff_set_id');
    if (id === undefined) return c.json({ sets: listSets() });
    // The id comes from the query as text, so the known ids are turned into text to compare.
    const set = TARIFF_SETS.find((known) => String(known.id) === id);
    if (!set) throw new ApiError(404, 'Набор тарифов не найден');
    return c.json(setHistory(tariffs, set.code, moscowDay(clock())));
  });

  routes.post(`${PATH}-tariffs`, async (c) => {
    const body = await readBody(c);
    // Here the id must be a JSON number: the text "5" finds nothing. A set without versions is not
    // found either.
    const set = listSets().find(({ id }) => id === body.tariff_set_id);
    if (!set) throw new ApiError(404, 'Набор тарифов не найден');
    if (!isRecord(body.payload)) throw new ApiError(400, 'Нет данных тарифа');
    publish(c, set.code, readStart(body), body.payload, asText(body.comment) || undefined);
    return c.json({ ok: true });
  });

  routes.post(`${PATH}-init`, async (c) => {
    const start = readStart(await readBody(c));
    // Taken before anything is published, since `wasEmpty` has to describe the state before the
    // call.
    const known = listSets().map(({ code }) => code);
    const missing = TARIFF_SETS.filter(({ code }) => !known.includes(code));
    for (const { code } of missing) publish(c, code, start, STANDARD_TARIFF[code], 'Стандартная структура');
    // Read after the missing sets are published, so a freshly added `calc_extras` is already
    // complete. Noon UTC is 15:00 in Moscow, which keeps the moment on the start day in both
    // zones.
    const { services } = tariffAt(tariffs, new Date(`${start}T12:00:00Z`)).calc_extras;
    const deleted = STANDARD_TARIFF.calc_extras.services.filter(
      ({ code }) => !services.some((one) => one.code === code),
    );
    // The services in force go first and unchanged, so their edited prices survive; only codes
    // that are absent are taken from the standard.
    if (deleted.length > 0) publish(c, 'calc_extras', start, { services: [...services, ...deleted] });
    return c.json({ wasEmpty: known.length === 0, sets: listSets().length });
  });

  routes.post(`${PATH}-import`, async (c) => {
    const body = await readBody(c);
    const start = readStart(body);
    // The kind of file is judged by the first characters of its base64 text; what gets loaded is
    // the built-in data.
    const isWorkbook = /^(UEsD|0M8R4K)/.test(asText(body.content_base64));
    if (body.kind === 'pickup_xlsx') {
      if (!isWorkbook) throw new ApiError(400, 'Файл не похож на книгу Excel');
      for (const code of ['pickup_matrix', 'last_mile_matrix'] as const) {
        publish(c, code, start, STANDARD_TARIFF[code], 'Импорт пикап.xlsx');
      }
    } else {
      if (isWorkbook || !asText(body.content_base64)) throw new ApiError(400, 'Файл не похож на Список.MXL');
      loadExits('moscow');
    }
    return c.json({ ok: true });
  });

  routes.get(`${PATH}-ring`, (c) => {
    const city = c.req.query('city');
    const all = exits.oldestFirst();
    return c.json({ exits: city ? all.filter(({ city_code }) => city_code === city) : all });
  });

  routes.post(`${PATH}-ring`, async (c) => {
    const body = await readBody(c);
    if (body.action === 'seed_mkad') return c.json({ count: loadExits('moscow') });
    if (body.action === 'seed_kad') return c.json({ count: loadExits('kaliningrad') });
    if (body.action === 'seed_all') {
      return c.json({ moscow: loadExits('moscow'), kaliningrad: loadExits('kaliningrad') });
    }
    const city_code = readCity(body.city_code);
    const exit = readPlace(body, city_code);
    // Posting a known code edits that exit under its old id; a new code adds one.
    const id = idOf(exits.newestFirst(), exit.code) ?? exits.nextId();
    exits.save({ id, city_code, ...exit, active: true });
    return c.json({ ok: true });
  });

  routes.get(`${PATH}-hubs`, (c) => c.json({ hubs: hubs.oldestFirst() }));

  routes.post(`${PATH}-hubs`, async (c) => {
    const body = await readBody(c);
    const role = readCity(body.role);
    const hub = readPlace(body, role);
    hubs.save({ id: idOf(hubs.newestFirst(), hub.code) ?? hubs.nextId(), role, ...hub });
    return c.json({ ok: true });
  });

  return routes;
}

/**
 * Gives undefined for an unknown code, so that callers can fall back to `nextId`.
 */
function idOf(places: readonly { id: number; code: string }[], code: string): number | undefined {
  return places.find((place) => place.code === code)?.id;
}

function readStart({ effective_from }: WireRecord): string {
  const start = asText(effective_from);
  // The pattern checks the shape and `parseDateOnly` the calendar, so 2026-02-31 is refused.
  if (!DAY.test(start) || !parseDateOnly(start)) throw new ApiError(400, 'Укажите дату, с которой действует версия');
  return start;
}

function readPlace({ code, name, lat, lon }: WireRecord, city: CityKey): GeoPoint & { code: string; name: string } {
  if (!asText(code) || !asText(name)) throw new ApiError(400, 'Укажите код и название');
  if (typeof lat !== 'number' || typeof lon !== 'number') throw new ApiError(400, 'Укажите координаты числами');
  // An empty field comes as 0.
  if (distanceKm({ lat, lon }, CALC_WAREHOUSES[city].point) > AREA_KM) {
    throw new ApiError(400, 'Точка далеко от города: проверьте широту и долготу');
  }
  return { code: asText(code), name: asText(name), lat, lon };
}
