/*
 * Reads and drives the filling of the back end's document cache through a single endpoint. A plain
 * request fetches the status, one with a JSON body performs an action, and both answers pass
 * through the same reader, so callers get one shape either way. That reader insists on the `state`
 * record and fills in whatever else is missing with 0, an empty text or a default.
 */
import { unexplainedText } from '@/lib/http/errorTexts';
import { readNumber } from '@/lib/wire/numbers';
import { asText, firstNonEmptyText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

/**
 * `CacheTable` derives from this list, so adding a name here makes the compiler demand it in each
 * month and in the coverage that `readStatus` builds.
 */
export const CACHE_TABLES = ['perevozki', 'invoices', 'sendings', 'acts'] as const;
type CacheTable = (typeof CACHE_TABLES)[number];

/** Days are texts "YYYY-MM-DD", "" when unknown. */
interface CacheCoverage {
  count: number;
  minDate: string;
  maxDate: string;
}

/**
 * The values `readStatus` accepts for a month. Any other value turns into 'pending', so a new
 * state of the back end has to be added here before it can be told apart.
 */
const MONTH_STATES = ['current', 'done', 'before_range', 'pending'] as const;

/** How many rows the cache holds of one month. */
export interface BackfillMonthCoverage extends Record<CacheTable, number> {
  month: string;
  monthLabel: string;
  backfillStatus: (typeof MONTH_STATES)[number];
}

/** How far the back end's copy of the accounting system's history has come. */
export interface DocumentCacheBackfillStatus {
  state: {
    rangeStart: string;
    rangeEnd: string;
    /** Where the next step begins, and with what kind of documents. */
    nextFrom: string;
    nextKindLabel: string;
    done: boolean;
  };
  cacheEarliestDate: string;
  coverage: Record<CacheTable, CacheCoverage>;
  coverageByMonth: readonly BackfillMonthCoverage[];
}

/** `reset` goes back to the start of the range, `step` goes on, and the third does both. */
export type BackfillAction = 'reset' | 'step' | 'reset_and_run';

export interface BackfillOptions {
  historyDays: number;
  stepDays: number;
  maxSteps: number;
}

const PATH = '/api/admin-document-cache-backfill';

export async function fetchDocumentCacheBackfillStatus(token: string): Promise<DocumentCacheBackfillStatus> {
  // One text for two cases: a request that fails, and an answer that arrives without a usable
  // `state`.
  const failure = 'Ошибка статуса backfill';
  return readStatus(await adminRequest(token, PATH, { failure }), failure);
}

export async function runDocumentCacheBackfill(
  token: string,
  request: BackfillOptions & { action: BackfillAction },
): Promise<DocumentCacheBackfillStatus> {
  const answer = await adminRequest(token, PATH, {
    json: request,
    // Takes the first non-empty text of `error` and `message`, in that order. A body that is no
    // record, or has neither, leaves only the status to explain the failure.
    failure: (body, { status }) =>
      (isRecord(body) && firstNonEmptyText(body, ['error', 'message'])) || unexplainedText(status),
  });
  return readStatus(answer, 'Ошибка backfill кэша');
}

function readStatus(answer: WireRecord, failure: string): DocumentCacheBackfillStatus {
  const { state, coverage } = answer;
  // Without `state` nothing tells how far the filling has come, and defaults would pass for a run
  // that hasn't begun. Missing coverage is less serious and reads as empty tables.
  if (!isRecord(state)) throw new Error(failure);
  const tables = isRecord(coverage) ? coverage : {};
  return {
    state: {
      rangeStart: asText(state.rangeStart),
      rangeEnd: asText(state.rangeEnd),
      nextFrom: asText(state.nextFrom),
      nextKindLabel: asText(state.nextKindLabel),
      done: state.done === true,
    },
    cacheEarliestDate: asText(answer.cacheEarliestDate),
    coverage: {
      perevozki: readCoverage(tables.perevozki),
      invoices: readCoverage(tables.invoices),
      sendings: readCoverage(tables.sendings),
      acts: readCoverage(tables.acts),
    },
    coverageByMonth: rowsOf(answer, ['coverageByMonth']).map((month) => ({
      month: asText(month.month),
      monthLabel: asText(month.monthLabel),
      backfillStatus: MONTH_STATES.find((one) => one === month.backfillStatus) ?? 'pending',
      perevozki: readNumber(month.perevozki) ?? 0,
      invoices: readNumber(month.invoices) ?? 0,
      sendings: readNumber(month.sendings) ?? 0,
      acts: readNumber(month.acts) ?? 0,
    })),
  };
}

/**
 * A table that is missing or malformed gives a count of 0 and, for an absent date, the unknown day
 * "".
 */
function readCoverage(value: unknown): CacheCoverage {
  const table = isRecord(value) ? value : {};
  return { count: readNumber(table.count) ?? 0, minDate: asText(table.minDate), maxDate: asText(table.maxDate) };
}
