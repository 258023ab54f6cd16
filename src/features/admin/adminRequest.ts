import { ApiError, type JsonRequest, requestJson } from '@/lib/http/request';
import { isRecord, type WireRecord } from '@/lib/wire/record';

type AdminRequest = Pick<JsonRequest, 'method' | 'query' | 'json' | 'noStore' | 'anyStatus' | 'signal' | 'failure'>;

/** `requestJson` in the administrator's name. An answer that is no object counts as an empty one. */
export async function adminRequest(token: string, path: string, request: AdminRequest): Promise<WireRecord> {
  const answer = await requestJson(path, { ...request, token });
  return isRecord(answer) ? answer : {};
}

/** A query text without the values that are not given or empty, which `query` of a request would send. */
export function buildAdminQuery(values: Readonly<Record<string, string | number | undefined>>): string {
  const given = Object.entries(values).filter(([, value]) => value !== undefined && value !== '');
  return given.length > 0 ? `?${new URLSearchParams(given.map(([name, value]) => [name, String(value)]))}` : '';
}

/** Whether a request failed because the administrator's session is over. */
export function isExpired(failure: unknown): boolean {
  return failure instanceof ApiError && failure.status === 401;
}
