/*
 * Answers the console with the API keys of all logins, newest first, together with counts by
 * status and use. The list passes through the status filter, the text search and the limit, while
 * the summary counts over the unfiltered keys and so stays the same whatever is searched. Both
 * take the status from statusOf, so a row and its count agree.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import type { StoredApiKey } from '../../sample/apiKeys';
import { shiftDay } from '../../sample/calendar';
import { findLogin } from '../../sample/logins';
import type { Sample } from '../../sample/sample';
import { shownKey } from '../apiKeys';

/** The keys of all users, for whoever answers for them. Changing one is up to its owner. */
export default function userApiKeyRoutes({ apiKeys, logins, clock }: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();

  routes.get('/admin-user-api-keys', (c) => {
    const { q = '', status = 'all', limit } = c.req.query();
    const all = apiKeys.newestFirst();
    const count = (test: (key: StoredApiKey) => boolean) => all.filter(test).length;
    // ISO texts sort like the times they stand for, so the week is compared as text. A key without
    // lastUsedAt falls back to '', which sorts before any date.
    const weekAgo = shiftDay(clock(), -7).toISOString();
    const found = all
      .filter((key) => status === 'all' || statusOf(key) === status)
      .filter((key) => searchText(key).includes(q.trim().toLowerCase()))
      .sort((one, other) => other.createdAt.localeCompare(one.createdAt));
    // A limit that is missing, 0 or not a number gives 300 rows.
    return c.json({
      keys: found.slice(0, Number(limit) || 300).map((key) => ({
        ...shownKey(key),
        status: statusOf(key),
        revoked_at: key.revokedAt ?? null,
        user_login: key.login,
        user_full_name: key.ownerName,
        companies_label: findLogin(logins, key.login)
          ?.companies.map(({ name }) => name)
          .join(', '),
      })),
      summary: {
        active: count((key) => statusOf(key) === 'active'),
        disabled: count((key) => statusOf(key) === 'disabled'),
        revoked: count((key) => statusOf(key) === 'revoked'),
        used_last_7_days: count(({ lastUsedAt = '' }) => lastUsedAt >= weekAgo),
        never_used: count(({ lastUsedAt }) => !lastUsedAt),
      },
    });
  });

  return routes;
}

/**
 * Revocation comes first: a revoked key that is still enabled counts as revoked.
 */
function statusOf({ revokedAt, enabled }: StoredApiKey) {
  return revokedAt ? 'revoked' : enabled ? 'active' : 'disabled';
}

function searchText(key: StoredApiKey): string {
  return [key.login, key.label, shownKey(key).key_prefix].join(' ').toLowerCase();
}
