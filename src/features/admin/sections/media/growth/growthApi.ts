/*
 * Loads the growth programme and saves single tasks or channels, all through one admin endpoint.
 * Loading and saving both answer with the whole programme, so both pass through the same reader,
 * which checks the outer shape and then converts row by row. Callers therefore get a complete new
 * state after a save and need no second load.
 */
import { errorTextFromBody } from '@/lib/http/errorTexts';
import type { JsonRequest } from '@/lib/http/request';
import { readNumber } from '@/lib/wire/numbers';
import { asText, readId, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../../adminRequest';
import type { GrowthChannelDraft, GrowthTaskDraft } from './growthDrafts';
import type { GrowthActivityEntry, GrowthChannel, GrowthProgramState, GrowthTask } from './growthModel';

const PATH = '/api/admin-media-program';

export async function fetchMediaProgram(adminToken: string): Promise<GrowthProgramState> {
  return readMediaProgramResponse(await adminRequest(adminToken, PATH, { noStore: true, failure }));
}

export function saveGrowthTask(adminToken: string, draft: GrowthTaskDraft): Promise<GrowthProgramState> {
  // `entity` follows the spread, so a field of the draft can't replace it. The spread also carries
  // `id` and `expected_updated_at`, which name the record and the version the edit rests on.
  return patchMediaProgram(adminToken, { ...draft, entity: 'task' });
}

export function saveGrowthChannel(adminToken: string, draft: GrowthChannelDraft): Promise<GrowthProgramState> {
  return patchMediaProgram(adminToken, { ...draft, entity: 'channel' });
}

async function patchMediaProgram(adminToken: string, json: object): Promise<GrowthProgramState> {
  // `failure` is defined further down as a const. That works because it is read only when a
  // request is made, after the module has been evaluated.
  return readMediaProgramResponse(await adminRequest(adminToken, PATH, { method: 'PATCH', json, failure }));
}

const NO_PROGRAM_TEXT =
  'API программы вернул неожиданный ответ. Проверьте, что backend обновлён, и повторите загрузку.';

/** A refusal without a reason leaves the words to the screen. */
const failure: JsonRequest['failure'] = (body, { ok }) => errorTextFromBody(body, ok ? NO_PROGRAM_TEXT : '');

/** Throws for an answer that is no programme, such as that of an older back end. */
export function readMediaProgramResponse(answer: WireRecord): GrowthProgramState {
  const { storage_ready, tasks, channels, activity, metrics, updated_at, setup_message } = answer;
  // Tests the type of `storage_ready`, not its truth, since false is a valid preview state. Empty
  // arrays pass as well, but an answer without `metrics`, say, is rejected as a whole.
  if (typeof storage_ready !== 'boolean' || ![tasks, channels, activity, metrics].every(Array.isArray)) {
    throw new Error(NO_PROGRAM_TEXT);
  }
  // Empty texts become undefined for the two optional fields. A metric keeps a null value, which
  // the model reads as "not measured", so it must not be turned into 0.
  return {
    storage_ready,
    tasks: rowsOf(tasks).map(readTask),
    channels: rowsOf(channels).map(readChannel),
    activity: rowsOf(activity).map(readEntry),
    metrics: rowsOf(metrics).map((row) => ({
      key: asText(row.key),
      label: asText(row.label),
      value: readNumber(row.value),
      note: asText(row.note),
    })),
    updated_at: asText(updated_at) || undefined,
    setup_message: asText(setup_message) || undefined,
  };
}

/**
 * The fields that tasks and channels share. `status` is not checked against the known keys; the
 * look functions of the model cope with strange ones.
 */
const readSaved = (row: WireRecord) => ({
  id: asText(row.id),
  notes: asText(row.notes),
  status: asText(row.status),
  // Goes back with a save, which is refused when it isn't the stored one.
  updated_at: typeof row.updated_at === 'string' ? row.updated_at : null,
  updated_by: asText(row.updated_by),
});

function readTask(row: WireRecord): GrowthTask {
  // An unreadable phase becomes 0 so that sorting by subtraction still works; such a task comes
  // before those of phase 1.
  return {
    ...readSaved(row),
    title: asText(row.title),
    description: asText(row.description),
    acceptance: asText(row.acceptance),
    track: asText(row.track),
    phase: readNumber(row.phase) ?? 0,
    priority: asText(row.priority),
    owner: asText(row.owner),
    evidence: asText(row.evidence),
    dependencies: textsOf(row.dependencies),
    files: textsOf(row.files),
    links: rowsOf(row.links).map(({ label, url }) => ({ label: asText(label), url: asText(url) })),
  };
}

const readChannel = (row: WireRecord): GrowthChannel => ({
  ...readSaved(row),
  name: asText(row.name),
  description: asText(row.description),
  url: asText(row.url),
});

/**
 * The id goes through `readId` because the model allows a number or a string here, while
 * `entity_id` is text like the ids of the records it refers to.
 */
const readEntry = (row: WireRecord): GrowthActivityEntry => ({
  id: readId(row.id),
  entity_type: asText(row.entity_type),
  entity_id: asText(row.entity_id),
  title: asText(row.title),
  from_status: asText(row.from_status),
  to_status: asText(row.to_status),
  note: asText(row.note),
  created_at: asText(row.created_at),
  created_by: asText(row.created_by),
});
