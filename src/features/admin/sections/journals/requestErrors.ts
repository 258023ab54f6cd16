/*
 * Asks the server for a filtered list of request errors, and turns each raw row into an entry with
 * every field filled. Another helper shortens an entry's details to a single line for display.
 */
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest, buildAdminQuery } from '../../adminRequest';

/** A request that was refused or failed. */
export interface RequestErrorLogEntry {
  id: string;
  created_at: string;
  method: string;
  status_code: number;
  path: string;
  /** Empty when the answer gave no reason. */
  error_message: string;
  details: WireRecord;
}

interface RequestErrorFilters {
  limit?: number;
  q?: string;
  status?: string;
  /** "YYYY-MM-DD", as is `to`. */
  from?: string;
  to?: string;
}

export async function fetchRequestErrorLog(
  token: string,
  { limit = 200, q, status, from, to }: RequestErrorFilters = {},
): Promise<RequestErrorLogEntry[]> {
  const query = buildAdminQuery({ limit, q: q?.trim(), status, from, to });
  const answer = await adminRequest(token, `/api/admin-request-error-log${query}`, {
    failure: 'Не удалось загрузить журнал логов',
  });
  // A status code that cannot be read becomes 0, and details that are no record become {}, which
  // errorDetailsText shows as a dash.
  return rowsOf(answer, ['entries']).map((row) => ({
    id: asText(row.id),
    created_at: asText(row.created_at),
    method: asText(row.method),
    status_code: readNumber(row.status_code) ?? 0,
    path: asText(row.path),
    error_message: asText(row.error_message),
    details: isRecord(row.details) ? row.details : {},
  }));
}

const DETAILS_LENGTH = 200;

/** The beginning of the details, as they came. */
export function errorDetailsText(details: WireRecord): string {
  if (Object.keys(details).length === 0) return '—';
  const text = JSON.stringify(details);
  // With 201 characters the last one gives way to an ellipsis; exactly 200 stay whole. A cut text
  // lacks its closing brace, so it cannot be parsed again.
  return text.length > DETAILS_LENGTH ? `${text.slice(0, DETAILS_LENGTH)}…` : text;
}
