/*
 * Talks to the admin endpoints of the calculator: it loads tariff sets, their versions, ring exits
 * and hubs, and sends new prices and places. Requests go through `ask`, which joins the path and
 * the wording of failures, and answers are turned into typed values before they leave. Posting a
 * version and importing a file also pass through `changePrices`, which words a failed change in
 * its own way. The list of sets comes first, and a set with something planned is then completed
 * from its history.
 */
import type { CityKey } from '@/lib/calculator/transportModes';
import { readFileAsBase64 } from '@/lib/files/readFile';
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';
import { readTariffSet, readTariffVersion, type TariffSet, type TariffVersion, withPlanned } from './tariffModel';

const PATH = '/api/admin-quarn-calculator';

/**
 * The text built from the status goes along as the second argument, for a body that explains
 * nothing itself.
 */
const failure = (body: unknown, { status }: Pick<Response, 'status'>): string =>
  errorTextFromBody(body, unexplainedText(status));

/**
 * The area becomes the end of the path, so "tariffs" leads to
 * "/api/admin-quarn-calculator-tariffs". `failure` is spread in last, so a request can't replace
 * it.
 */
function ask(token: string, area: string, request: { query?: Record<string, string | number>; json?: object } = {}) {
  return adminRequest(token, `${PATH}-${area}`, { ...request, failure });
}

/** New prices may hold although their answer got lost. */
async function changePrices(token: string, area: string, json: object): Promise<void> {
  // The promise still rejects, only with another text, so callers must handle the failure
  // themselves.
  await ask(token, area, { json }).catch((reason: unknown) => {
    throw new Error(changeFailureText(reason));
  });
}

export async function fetchTariffSets(token: string): Promise<TariffSet[]> {
  const sets = rowsOf(await ask(token, 'tariffs'), ['sets']).map(readTariffSet);
  // The list names the last version only; others may begin before it.
  const complete = async (set: TariffSet) => withPlanned(set, (await fetchTariffHistory(token, set.id)).history);
  // A set without a planned version needs no second request. The histories load side by side, and
  // one that fails rejects the whole list. The order of the sets stays.
  return Promise.all(sets.map((set) => (set.planned.length > 0 ? complete(set) : set)));
}

export interface TariffHistory {
  /** In the back end's order. */
  history: TariffVersion[];
  active: TariffVersion | null;
}

export async function fetchTariffHistory(token: string, setId: number): Promise<TariffHistory> {
  const answer = await ask(token, 'tariffs', { query: { tariff_set_id: setId } });
  // A row that is no record reads as null, and `flatMap` drops it through the empty array.
  return {
    history: rowsOf(answer, ['history']).flatMap((row) => readTariffVersion(row) ?? []),
    active: readTariffVersion(answer.active),
  };
}

export async function postTariffVersion(
  token: string,
  setId: number,
  effectiveFrom: string,
  payload: object,
  comment?: string,
): Promise<void> {
  await changePrices(token, 'tariffs', { tariff_set_id: setId, effective_from: effectiveFrom, payload, comment });
}

/** Adds the sets that are missing. */
export async function initTariffStructure(
  token: string,
  effectiveFrom: string,
): Promise<{ wasEmpty: boolean; sets: number }> {
  const answer = await ask(token, 'init', { json: { effective_from: effectiveFrom } });
  // Only a real `true` counts as empty, and a count that can't be read becomes 0.
  return { wasEmpty: answer.wasEmpty === true, sets: readNumber(answer.sets) ?? 0 };
}

/** The grids of pickup and last mile, or the exits of the Moscow ring. */
export type ImportKind = 'pickup_xlsx' | 'mkad_mxl';

export async function importCalculatorTariffs(
  token: string,
  kind: ImportKind,
  file: File,
  effectiveFrom: string,
): Promise<void> {
  // The file is read before `changePrices` starts, so a file that can't be read is not reported as
  // a price change that failed.
  const content_base64 = await readFileAsBase64(file);
  await changePrices(token, 'import', { kind, content_base64, effective_from: effectiveFrom });
}

/** A named spot; null stands for what was typed and is no number. */
interface NewPlace {
  /**
   * `id` is left out, as a place that is being entered has none here; `Place` adds it.
   */
  code: string;
  name: string;
  lat: number | null;
  lon: number | null;
}

interface Place extends NewPlace {
  id: number;
}

/** Where a road leaves the ring around a city. */
export interface RingExit extends Place {
  active: boolean;
}

export interface TariffHub extends Place {
  role: string;
}

/**
 * Coordinates that can't be read stay null instead of turning into 0, which would be a real spot
 * on the map.
 */
function readPlace(row: WireRecord): Place {
  return {
    id: readNumber(row.id) ?? 0,
    code: asText(row.code),
    name: asText(row.name),
    lat: readNumber(row.lat),
    lon: readNumber(row.lon),
  };
}

export async function fetchRingExits(token: string, city?: CityKey): Promise<RingExit[]> {
  // Without a city the query is undefined, so the request names none.
  const answer = await ask(token, 'ring', { query: city && { city } });
  return rowsOf(answer, ['exits']).map((row) => ({ ...readPlace(row), active: row.active === true }));
}

export type RingSeed = 'seed_kad' | 'seed_mkad' | 'seed_all';

/** Loads the exits that the back end knows; `count` of one ring, the other two of both. */
export async function seedRingExits(
  token: string,
  action: RingSeed,
): Promise<{ count: number; moscow: number; kaliningrad: number }> {
  // The same area takes this `action` and the exits of `saveRingExit`; the body alone tells them
  // apart.
  const { count, moscow, kaliningrad } = await ask(token, 'ring', { json: { action } });
  return {
    count: readNumber(count) ?? 0,
    moscow: readNumber(moscow) ?? 0,
    kaliningrad: readNumber(kaliningrad) ?? 0,
  };
}

export async function saveRingExit(token: string, exit: NewPlace & { city_code: CityKey }): Promise<void> {
  await ask(token, 'ring', { json: exit });
}

export async function fetchTariffHubs(token: string): Promise<TariffHub[]> {
  return rowsOf(await ask(token, 'hubs'), ['hubs']).map((row) => ({ ...readPlace(row), role: asText(row.role) }));
}

export async function saveTariffHub(token: string, hub: NewPlace & { role: CityKey }): Promise<void> {
  await ask(token, 'hubs', { json: hub });
}
