/*
 * Lists the audit journal newest first, narrowed by exact action and target type and then by the
 * general journal search.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import { searchJournal } from '../../sample/journalSearch';
import type { Sample } from '../../sample/sample';

export default function auditLogRoutes({ audit }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-audit-log', (c) => {
    // These two are taken out, so `searchJournal` gets only the remaining parameters. A missing or
    // empty one filters nothing.
    const { action, target_type, ...query } = c.req.query();
    const ofKind = audit
      .newestFirst()
      .filter((entry) => !action || entry.action === action)
      .filter((entry) => !target_type || entry.target_type === target_type);
    const entries = searchJournal(ofKind, query, (entry) => [
      entry.action,
      entry.target_type,
      entry.target_id,
      JSON.stringify(entry.details),
    ]);
    return c.json({ entries });
  });

  return routes;
}
