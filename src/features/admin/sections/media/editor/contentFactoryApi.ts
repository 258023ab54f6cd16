/*
 * Reads and changes the queue of content jobs. `fetchContentFactory` turns the loosely typed
 * answer into a `ContentFactoryState`, so that the rules and components need no checks of their
 * own. `changeContentFactory` sends one action and drops the answer; a caller has to fetch again
 * to see the effect.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, readId, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { mediaRequest, type RecordId } from '../mediaRequest';

const PATH = '/api/admin-content-factory';

export interface ContentFact {
  id: string;
  claim: string;
  /**
   * `isFactConfirmed` accepts "owner_confirmed" and "code_verified" only, and those only until
   * `valid_until`.
   */
  status: string;
  /** Until when it is confirmed; empty when it never was. */
  valid_until: string;
}

export interface ContentJob {
  id: RecordId;
  /** "check"; anything else writes a new draft. */
  kind: string;
  /**
   * The version of the material that the job belongs to; a retry needs it to equal the one in the
   * editor.
   */
  revision: number;
  state: string;
  reasons: string[];
  /** The draft that came of it; empty when there is none. */
  result_revision: string;
  sources: { reference: string; state: string }[];
}

export interface ContentJobAttempt {
  id: RecordId;
  job_id: RecordId;
  state: string;
  /** The language model was called. */
  provider_started: boolean;
  /**
   * Null means unknown and 0 a known zero; `attemptText` words them differently.
   */
  input_tokens: number | null;
  output_tokens: number | null;
  estimated_usd: number | null;
  reserved_usd: number;
}

export interface ContentFactoryState {
  settings: { generation_enabled: boolean; daily_budget_usd: number };
  facts: ContentFact[];
  jobs: ContentJob[];
  attempts: ContentJobAttempt[];
}

export type FactoryAction =
  | {
      action: 'enqueue';
      kind: 'check' | 'generate';
      id: RecordId;
      expected_revision: number;
      fact_ids: readonly string[];
    }
  /** Works on the next job of the queue that all materials share. */
  | { action: 'run' }
  | { action: 'retry'; job_id: RecordId };

export async function fetchContentFactory(token: string, id: RecordId): Promise<ContentFactoryState> {
  const { settings, facts, jobs, attempts } = await mediaRequest(token, PATH, { query: { id } });
  // An empty list passes, but a missing one rejects the whole answer, so that a partial answer is
  // not taken for an empty queue.
  if (!isRecord(settings) || ![facts, jobs, attempts].every(Array.isArray)) {
    throw new Error('Сервер ответил не полностью. Обновите очередь.');
  }
  // Flags must be exactly `true`: 1 or "true" leaves generation off. Budget and reserve fall back
  // to 0, while tokens and estimate stay null.
  return {
    settings: {
      generation_enabled: settings.generation_enabled === true,
      daily_budget_usd: readNumber(settings.daily_budget_usd) ?? 0,
    },
    facts: rowsOf(facts).map((row) => ({
      id: asText(row.id),
      claim: asText(row.claim),
      status: asText(row.status),
      valid_until: asText(row.valid_until),
    })),
    jobs: rowsOf(jobs).map(readJob),
    attempts: rowsOf(attempts).map((row) => ({
      id: readId(row.id),
      job_id: readId(row.job_id),
      state: asText(row.state),
      provider_started: row.provider_started === true,
      input_tokens: readNumber(row.input_tokens),
      output_tokens: readNumber(row.output_tokens),
      estimated_usd: readNumber(row.estimated_usd),
      reserved_usd: readNumber(row.reserved_usd) ?? 0,
    })),
  };
}

/**
 * `result_revision` stays text so that "none" is the empty string, which `ContentJobs` treats as
 * no draft.
 */
function readJob(row: WireRecord): ContentJob {
  return {
    id: readId(row.id),
    kind: asText(row.kind),
    revision: readNumber(row.revision) ?? 0,
    state: asText(row.state),
    reasons: textsOf(row.reasons),
    result_revision: asText(row.result_revision),
    sources: rowsOf(row.fact_pack, ['sources']).map((source) => ({
      reference: asText(source.reference),
      state: asText(source.state),
    })),
  };
}

export async function changeContentFactory(token: string, action: FactoryAction): Promise<void> {
  await mediaRequest(token, PATH, { json: action });
}
