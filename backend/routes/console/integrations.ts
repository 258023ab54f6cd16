/*
 * Reports the state of the connections and of the letters sent, and runs a bulk send over the user
 * accounts. Part of the figures are fixed, others come from the logins, the shipments and the
 * daily letter counts. The bulk send adds to counters that the health report then shows.
 */
import { Hono } from 'hono';
import type { ConsoleEnv } from '../../consoleToken';
import { readBody } from '../../request';
import { lettersByDay, lettersInAll } from '../../sample/integrations';
import type { Sample } from '../../sample/sample';

/** Whether the back end reaches what it depends on, and how its letters and messengers fare. */
export default function integrationRoutes(sample: Sample): Hono<ConsoleEnv> {
  const routes = new Hono<ConsoleEnv>();
  const { logins, now } = sample;
  // Held outside the handlers so that the totals grow from run to run for as long as these routes
  // exist.
  const sendlk = { sent: 412, failed: 0, skipped: 9, bulk_runs: 3 };

  routes.get('/admin-connectivity-sandbox', (c) => {
    // A company shared by several accounts is counted once, by its inn.
    const companies = new Set(logins.newestFirst().flatMap((account) => account.companies.map(({ inn }) => inn)));
    return c.json({
      database: { ok: true, latencyMs: 4 },
      env: { databaseUrlConfigured: true, cronSecretConfigured: false },
      samples: { accountCompanies: companies.size, cachePerevozkiRows: sample.shipments.length },
    });
  });

  routes.get('/admin-integration-health', (c) => {
    // Kept between 1 and 365: 1000 becomes 365 and -5 becomes 1, while 0, like a missing or
    // unreadable value, becomes 30.
    const days = Math.min(365, Math.max(1, Number(c.req.query('days')) || 30));
    const daily = lettersByDay(now, days);
    const pins = lettersInAll(daily, 'telegram_pin');
    return c.json({
      telegram: {
        linked_total: 48,
        active: 41,
        pending: 3,
        disabled: 4,
        avg_lifetime_hours_active: null,
        avg_pending_hours: 0,
        pin_email_sent: pins.sent,
        pin_email_failed: pins.failed,
        webhook_errors: days > 7 ? 2 : 0,
      },
      email_delivery: {
        registration: lettersInAll(daily, 'registration'),
        password_reset: lettersInAll(daily, 'password_reset'),
        telegram_pin: pins,
        api_errors: { register: 1, reset: 0, tg_webhook: days > 7 ? 2 : 0 },
        sendlk,
        daily,
      },
      voice_assistant: {
        linked_logins: 17,
        linked_chats_unique: 15,
        link_errors: 0,
        max_link_errors: 0,
        max_webhook_errors: 0,
      },
    });
  });

  routes.post('/admin-sendlk-sync', async (c) => {
    const { limit } = await readBody(c);
    // An account without the active flag counts as active; only an explicit false leaves it out.
    const active = logins.newestFirst().filter(({ kind, active }) => kind === 'user' && active !== false);
    const selected = active.slice(0, Number(limit) || 500);
    // Locked accounts stand for failed letters: of 10 selected with 2 locked, 8 are added to sent
    // and 2 to failed.
    const failed = selected.filter(({ trouble }) => trouble === 'locked').length;
    sendlk.sent += selected.length - failed;
    sendlk.failed += failed;
    sendlk.bulk_runs += 1;
    return c.json({ selected: selected.length, sent: selected.length - failed, failed });
  });

  return routes;
}
