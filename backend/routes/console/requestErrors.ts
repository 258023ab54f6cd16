/*
 * Answers the log of failed requests, newest first, matching the status itself and leaving the
 * other query parameters to searchJournal, which gets three texts of each entry to search.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import { searchJournal } from '../../sample/journalSearch';
import type { Sample } from '../../sample/sample';

export default function requestErrorRoutes({ requestErrors }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-request-error-log', (c) => {
    const { status, ...query } = c.req.query();
    // Compared as text because a query parameter is a string; an empty status keeps every entry.
    const withStatus = requestErrors.newestFirst().filter((entry) => !status || String(entry.status_code) === status);
    const entries = searchJournal(withStatus, query, ({ path, error_message, details }) => [
      path,
      error_message,
      JSON.stringify(details),
    ]);
    return c.json({ entries });
  });

  return routes;
}
