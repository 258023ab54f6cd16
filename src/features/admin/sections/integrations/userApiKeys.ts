/*
 * Loads the journal of users' API keys for the console and turns the raw answer into typed
 * entries. One request brings both the rows and the summary; readKey and count give each field a
 * value of its type, so a missing one does not reach the page as undefined. The label and colour
 * tables are keyed by the same status codes that the entries carry.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';

/** A key with which a user's own program asks; never the whole key. */
export interface AdminApiKeyEntry {
  id: string;
  created_at: string;
  user_login: string;
  user_full_name: string;
  /** The owner's companies; "" when unknown. */
  companies: string;
  /** The companies that the key is limited to; none for all that its owner may see. */
  allowed_inns: readonly string[];
  label: string;
  key_prefix: string;
  scopes: readonly string[];
  last_used_at: string;
  status: string;
  revoked_at: string;
}

/**
 * Taken from the answer, not counted from the keys, whose number is limited by the request. The
 * names are those of the answer's fields.
 */
export interface ApiKeyJournalSummary {
  active: number;
  disabled: number;
  revoked: number;
  used_last_7_days: number;
  never_used: number;
}

export interface ApiKeyJournal {
  keys: readonly AdminApiKeyEntry[];
  summary: ApiKeyJournalSummary;
}

/**
 * A status not listed here gives undefined at run time, though the type promises a string. The
 * colours below have the same three codes and must be extended together with these.
 */
export const API_KEY_STATUS_LABELS: Readonly<Record<string, string>> = {
  active: 'Активен',
  disabled: 'Отключён',
  revoked: 'Отозван',
};

export const API_KEY_STATUS_COLORS: Readonly<Record<string, string>> = {
  active: 'var(--q-success-text)',
  disabled: 'var(--q-warning-text)',
  revoked: 'var(--q-text-2)',
};

/**
 * The limit sent with the request; nothing is cut after the answer has come.
 */
const MOST_KEYS = 300;

export async function fetchUserApiKeys(token: string, filters: { q: string; status: string }): Promise<ApiKeyJournal> {
  // Blank filters become undefined rather than an empty string: "  " gives no q, and " anna "
  // gives "anna".
  const answer = await adminRequest(token, '/api/admin-user-api-keys', {
    query: { q: filters.q.trim() || undefined, status: filters.status || undefined, limit: MOST_KEYS },
    failure: 'Не удалось загрузить журнал API-ключей',
  });
  // An answer without a proper summary is read as an empty one, so all counts are 0 and the keys
  // are still shown.
  const summary = isRecord(answer.summary) ? answer.summary : {};
  const count = (key: keyof ApiKeyJournalSummary) => readNumber(summary[key]) ?? 0;
  return {
    keys: rowsOf(answer, ['keys']).map(readKey),
    summary: {
      active: count('active'),
      disabled: count('disabled'),
      revoked: count('revoked'),
      used_last_7_days: count('used_last_7_days'),
      never_used: count('never_used'),
    },
  };
}

/**
 * The companies come from companies_label, and from user_company_name only when the label is
 * empty.
 */
function readKey(row: WireRecord): AdminApiKeyEntry {
  return {
    id: asText(row.id),
    created_at: asText(row.created_at),
    user_login: asText(row.user_login),
    user_full_name: asText(row.user_full_name),
    companies: asText(row.companies_label) || asText(row.user_company_name),
    allowed_inns: textsOf(row.allowed_inns),
    label: asText(row.label),
    key_prefix: asText(row.key_prefix),
    scopes: textsOf(row.scopes),
    last_used_at: asText(row.last_used_at),
    status: asText(row.status),
    revoked_at: asText(row.revoked_at),
  };
}
