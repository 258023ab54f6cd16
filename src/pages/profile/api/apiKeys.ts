/*
 * Reads, issues, switches and revokes API keys through one address, with the kind of request
 * telling the operations apart. Answers in snake_case become camelCase records here, and the
 * caller's sign-in data and a Russian failure text go along with the requests.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { requestJson } from '@/lib/http/request';
import { asText, isRecord, rowsOf, textsOf } from '@/lib/wire/record';

/** A key as its owner sees it: of the text itself only the beginning. */
export interface PartnerApiKey {
  id: string;
  createdAt: string;
  label: string;
  keyPrefix: string;
  scopes: string[];
  /** Tax numbers; none for every company of the owner. */
  allowedInns: string[];
  /**
   * True unless the answer holds exactly false: a row without the field counts as enabled.
   */
  enabled: boolean;
  lastUsedAt: string;
}

const PATH = '/api/my-api-keys';

export async function fetchApiKeys(auth: AuthRecord): Promise<PartnerApiKey[]> {
  const answer = await requestJson(PATH, { auth, failure: 'Не удалось загрузить ключи' });
  return rowsOf(answer, ['keys']).map((key) => ({
    id: asText(key.id),
    createdAt: asText(key.created_at),
    label: asText(key.label),
    keyPrefix: asText(key.key_prefix),
    scopes: textsOf(key.scopes),
    allowedInns: textsOf(key.allowed_inns),
    enabled: key.enabled !== false,
    lastUsedAt: asText(key.last_used_at),
  }));
}

export interface NewApiKey {
  label: string;
  scopes: string[];
  allowedInns: string[];
}

/** Gives the whole key, which nobody can ask for again. */
export async function issueApiKey(auth: AuthRecord, { label, scopes, allowedInns }: NewApiKey): Promise<string> {
  const failure = 'Не удалось выпустить ключ';
  const answer = await requestJson(PATH, { auth, json: { label, scopes, allowed_inns: allowedInns }, failure });
  // An answer that is no record, or has no key text, ends as the same failure as a refused
  // request, so the caller does not get an empty key.
  const key = isRecord(answer) ? asText(answer.key) : '';
  if (!key) throw new Error(failure);
  return key;
}

export async function switchApiKey(auth: AuthRecord, id: string, enabled: boolean): Promise<void> {
  // Sends the wanted state, not a wish to flip the present one.
  await requestJson(PATH, { auth, method: 'PATCH', json: { id, enabled }, failure: 'Не удалось изменить ключ' });
}

export async function revokeApiKey(auth: AuthRecord, id: string): Promise<void> {
  await requestJson(PATH, { auth, method: 'DELETE', query: { id }, failure: 'Не удалось отозвать ключ' });
}
