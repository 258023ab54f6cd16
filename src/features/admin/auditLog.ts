import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest, buildAdminQuery } from './adminRequest';

/** What somebody changed in the console. */
export interface AuditLogEntry {
  id: string;
  created_at: string;
  action: string;
  /** `user`, `session`, `settings` or `preset`. */
  target_type: string;
  /** Empty when the change concerned no single object. */
  target_id: string;
  /** Of a user they may hold the `login`. */
  details: WireRecord;
}

interface AuditLogFilters {
  limit?: number;
  q?: string;
  action?: string;
  target_type?: string;
  /** "YYYY-MM-DD", as is `to`. */
  from?: string;
  to?: string;
}

export async function fetchAuditLog(token: string, filters: AuditLogFilters = {}): Promise<AuditLogEntry[]> {
  const { limit = 200, q, action, target_type, from, to } = filters;
  const query = buildAdminQuery({ limit, q: q?.trim(), action, target_type, from, to });
  const answer = await adminRequest(token, `/api/admin-audit-log${query}`, {
    failure: 'Не удалось загрузить журнал действий',
  });
  return rowsOf(answer, ['entries']).map((row) => ({
    id: asText(row.id),
    created_at: asText(row.created_at),
    action: asText(row.action),
    target_type: asText(row.target_type),
    target_id: asText(row.target_id),
    details: isRecord(row.details) ? row.details : {},
  }));
}
