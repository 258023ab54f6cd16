import { errorTextFromBody } from '@/lib/http/errorTexts';
import { readNumber } from '@/lib/wire/numbers';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest, buildAdminQuery } from '../../adminRequest';
import { type CustomerDirectoryEntry, readCustomer } from '../../customerDirectory';

export const REFRESH_PATH = '/api/admin-refresh-customers-cache';
const CANDIDATES_PATH = '/api/admin-auto-register-candidates';

/** How many customers there are, and how many of them could be registered by themselves. */
export interface AutoRegisterStats {
  total: number;
  withEmail: number;
  validEmail: number;
  alreadyRegistered: number;
}

export interface AutoRegisterCandidates {
  candidates: CustomerDirectoryEntry[];
  stats: AutoRegisterStats | null;
  /** The back end may register customers in batches. */
  auto_mode_enabled: boolean;
}

const NO_CANDIDATES_TEXT = 'Ошибка загрузки кандидатов';

/** Customers who would get a user of their own. Nothing is registered by asking. */
export async function fetchAutoRegisterCandidates(
  token: string,
  { q }: { q: string },
): Promise<AutoRegisterCandidates> {
  const text = q.trim();
  const query = buildAdminQuery({ q: text.length >= 2 ? text : undefined });
  const answer = await adminRequest(token, CANDIDATES_PATH + query, { failure: NO_CANDIDATES_TEXT });
  // Also an answer of good status may be a refusal.
  if (answer.error) throw new Error(errorTextFromBody(answer, NO_CANDIDATES_TEXT));
  return {
    candidates: rowsOf(answer, ['candidates']).map(readCustomer),
    stats: isRecord(answer.stats) ? readStats(answer.stats) : null,
    auto_mode_enabled: answer.auto_mode_enabled === true,
  };
}

function readStats(row: WireRecord): AutoRegisterStats {
  return {
    total: count(row.total),
    withEmail: count(row.withEmail),
    validEmail: count(row.validEmail),
    alreadyRegistered: count(row.alreadyRegistered),
  };
}

/** What a batch did. */
export interface AutoRegisterResult {
  processed: number;
  created: number;
  skipped_existing: number;
  email_sent: number;
  email_failed: number;
  remaining_candidates: number;
  /** The pause between two letters: at least this, and up to the jitter more. */
  email_delay_ms: number;
  email_jitter_ms: number;
}

/** Registers the first candidates and mails them their passwords. */
export async function postAutoRegisterBatch(token: string, limit: number): Promise<AutoRegisterResult> {
  const answer = await adminRequest(token, CANDIDATES_PATH, {
    json: { limit },
    failure: 'Ошибка запуска авто-регистрации',
  });
  return {
    processed: count(answer.processed),
    created: count(answer.created),
    skipped_existing: count(answer.skipped_existing),
    email_sent: count(answer.email_sent),
    email_failed: count(answer.email_failed),
    remaining_candidates: count(answer.remaining_candidates),
    email_delay_ms: count(answer.email_delay_ms),
    email_jitter_ms: count(answer.email_jitter_ms),
  };
}

const count = (value: unknown): number => readNumber(value) ?? 0;
