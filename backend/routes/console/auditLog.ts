import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import type { AuditEntry } from '../../sample/audit';
import type { Sample } from '../../sample/sample';

export default function auditLogRoutes({ audit }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-audit-log', (c) => {
    const { limit, q = '', action, target_type, from = '', to = '9999' } = c.req.query();
    const entries = audit
      .newestFirst()
      .filter((entry) => !action || entry.action === action)
      .filter((entry) => !target_type || entry.target_type === target_type)
      .filter(({ created_at }) => from <= created_at && created_at.slice(0, 10) <= to)
      .filter((entry) => searchText(entry).includes(q.trim().toLowerCase()));
    return c.json({ entries: entries.slice(0, Number(limit) || 200) });
  });

  return routes;
}

function searchText({ action, target_type, target_id = '', details }: AuditEntry): string {
  return [action, target_type, target_id, JSON.stringify(details)].join(' ').toLowerCase();
}
