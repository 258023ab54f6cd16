import { dateOrNone } from '@/lib/dates/format';
import { asText, firstPresent, firstText, isRecord, type WireRecord } from '@/lib/wire/record';
import { normalizeCargoStatusText } from './cargoStatus';
import type { Perevozka } from './perevozka';
import { CONTAINER_KEYS } from './perevozka';
import { cityCode } from './places';

export interface StatusStep {
  label: string;
  /** As the accounting system wrote it; "" when the step has no date. */
  date: string;
  completed: boolean;
}

export const HISTORY_KEYS = 'items Items Steps stages Statuses statuses Статусы статусы History history'.split(' ');

/** The nine steps of every shipment, in order, with the two cities of this one. */
function statusChain(cargo: Perevozka) {
  return {
    announced: 'Получена информация',
    received: `Получена в ${cityCode(cargo.CitySender) || '—'}`,
    measured: 'Измерена',
    consolidated: 'Консолидация',
    loaded: 'Загружена в ТС',
    sent: 'Отправлена',
    arrived: `Прибыла в ${cityCode(cargo.CityReceiver) || '—'}`,
    planned: 'Запланирована доставка',
    delivered: 'Доставлена',
  };
}

/** The step at which the receiving terminal took the shipment over, under the name that it has in the chain. */
export function receiptStepLabel(cargo: Perevozka): string {
  return statusChain(cargo).received;
}

// Wordings of the accounting system, without blanks and capitals; the first that occurs decides.
const WORDINGS: [RegExp, keyof ReturnType<typeof statusChain>][] = [
  [/полученаинформация/, 'announced'],
  [/полученаотзаказчика|полученанаскладе/, 'received'],
  [/упакована/, 'measured'],
  [/консолидация/, 'consolidated'],
  [/отправленаваэропорт|загружена/, 'loaded'],
  [/улетела/, 'sent'],
  [/квручению/, 'arrived'],
  [/поставленанадоставку|вместеприбытия/, 'planned'],
  [/доставлена/, 'delivered'],
];

const compact = (text: string): string => text.replace(/\s/g, '').toLowerCase();

/** The stage's name in the chain; a wording that the chain does not know stays. */
export function canonicalStatusLabel(stage: string, cargo: Perevozka): string {
  const wording = compact(stage);
  const known = WORDINGS.find(([pattern]) => pattern.test(wording));
  return known ? statusChain(cargo)[known[1]] : stage;
}

/** Steps along the chain; unknown stages follow it in the order in which they came. */
export function orderStatusSteps(steps: StatusStep[], cargo: Perevozka): StatusStep[] {
  const chain = Object.values(statusChain(cargo));
  const rank = (step: StatusStep) => chain.indexOf(step.label) + 1 || chain.length + 1;
  return steps.toSorted((one, other) => rank(one) - rank(other));
}

/** The status history of one cargo, in whatever shape the answer has it. */
export function parseStatusSteps(answer: unknown, cargo: Perevozka): StatusStep[] {
  const body = unwrapSingleRecord(answer);
  const list = findHistoryList(body);
  const steps = list ? list.map((entry) => readListedStep(entry, cargo)) : searchSteps(body, cargo);
  const named = steps.filter(({ label }) => !['', '—', '-'].includes(label.trim()));
  // A step with one of the accounting system's empty dates is yet to come.
  return orderStatusSteps(
    named.map((step) => ({ ...step, date: dateOrNone(step.date) })),
    cargo,
  );
}

/** A cargo record may come alone in a list. A list of stages looks alike, but its entries hold no lists themselves. */
export function unwrapSingleRecord(answer: unknown): unknown {
  const only = Array.isArray(answer) && answer.length === 1 ? answer[0] : null;
  return isRecord(only) && [...Object.values(only), ...containersOf(only).flatMap(Object.values)].some(Array.isArray)
    ? only
    : answer;
}

export function containersOf(record: WireRecord): WireRecord[] {
  return CONTAINER_KEYS.map((key) => record[key]).filter(isRecord);
}

function findHistoryList(answer: unknown): unknown[] | null {
  if (Array.isArray(answer)) return answer;
  return isRecord(answer) ? firstFilledList(answer, HISTORY_KEYS) : null;
}

/** Of the record itself, else of what it holds. */
export function firstFilledList(record: WireRecord, keys: readonly string[]): unknown[] | null {
  for (const holder of [record, ...containersOf(record)]) {
    for (const key of keys) {
      const list = holder[key];
      if (Array.isArray(list) && list.length > 0) return list;
    }
  }
  return null;
}

function readListedStep(entry: unknown, cargo: Perevozka): StatusStep {
  const stage = isRecord(entry) ? firstText(entry, ['Stage', 'Name', 'Status', 'label', 'title']) : asText(entry);
  const date = isRecord(entry) ? firstText(entry, ['Date', 'date', 'DatePrih', 'DateVr']) : '';
  return { label: canonicalStatusLabel(stage, cargo), date, completed: true };
}

const SEARCH_DEPTH = 7;

/** Without a list under a known name, the longest list that reads as stages is the history; a single step proves nothing. */
function searchSteps(answer: unknown, cargo: Perevozka): StatusStep[] {
  let longest: WireRecord[] = [];
  const visit = (value: unknown, depth: number) => {
    if (typeof value !== 'object' || value === null) return;
    if (Array.isArray(value) && value.length > longest.length && value.every(isRecord) && value.some(readStage)) {
      longest = value;
    }
    if (depth < SEARCH_DEPTH) for (const inner of Object.values(value)) visit(inner, depth + 1);
  };
  visit(answer, 0);
  const steps = longest
    .map(readStage)
    .filter((stage) => stage !== null)
    .map(({ title, date }) => ({ label: canonicalStatusLabel(title, cargo), date, completed: true }));
  return steps.length > 1 ? steps : [];
}

const TITLE_KEYS = 'Stage stage Name name Status status State state Состояние состояние'.split(' ');
const DATE_KEYS = ['Date', 'date', 'DatePrih', 'datePrih', 'DateVr', 'dateVr', 'Период', 'период'];

function readStage(entry: WireRecord): { title: string; date: string } | null {
  const title = firstText(entry, TITLE_KEYS);
  const date = firstText(entry, DATE_KEYS);
  if (title) return { title, date };
  return date ? null : readStageByFieldNames(entry);
}

function readStageByFieldNames(entry: WireRecord): { title: string; date: string } | null {
  let title = '';
  let date = '';
  for (const [field, value] of Object.entries(entry)) {
    const text = asText(value);
    if (!text) continue;
    const name = compact(field);
    if (name === 'date' || /дата|период|время/.test(name)) date = text;
    else if (/статус|состояние|название|наименование|этап|описание|событие/.test(name)) title = text;
  }
  return title || date ? { title: title || '—', date } : null;
}

const STATUS_TEXT_KEYS =
  'Name name Value value label Title title Статус Наименование State state Description description'.split(' ');

/** The text of a status that may come as a text, a list or a record. */
export function cargoStatusText(status: unknown): string {
  if (Array.isArray(status)) return cargoStatusText(status[0]);
  if (!isRecord(status)) return normalizeCargoStatusText(status);
  const plainValues = Object.fromEntries(Object.entries(status).filter(([, value]) => typeof value !== 'object'));
  const named = firstPresent(plainValues, STATUS_TEXT_KEYS);
  return normalizeCargoStatusText(named ?? Object.values(plainValues).find((value) => asText(value)));
}
