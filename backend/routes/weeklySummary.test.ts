/*
 * Checks the weekly summary through the backend's own requests: who may start it, how a mailing
 * runs to its end, and what a letter tells its reader. The tests share one backend, so what one
 * changes, such as switched-off letters or a finished mailing, is still there for the next. The
 * mailing test depends on its order: it starts a run, continues it until nothing is left, and only
 * then reads the log.
 */
import { expect, test } from 'vitest';
import { formatRub } from '@/lib/format/money';
import { createBackend } from '../app';
import { SAMPLE_LOGINS } from '../sample/logins';

/**
 * Months count from 0, so this is 16 December 2026. A fixed clock keeps "today" and the periods
 * below the same on every run.
 */
const backend = createBackend({ now: new Date(2026, 11, 16, 12, 30) });
const ADMINISTRATOR = { login: 'admin@quarn.example', password: 'admin' };

/**
 * The given fields come last, so a test can put another login or password in place of the
 * administrator's.
 */
async function ask(action: string, fields: object = {}, path = '/api/admin-weekly-summary') {
  const body = JSON.stringify({ ...ADMINISTRATOR, action, ...fields });
  const response = await backend.request(path, { method: 'POST', body });
  return { status: response.status, body: await response.json() };
}

test('the lists of invoices and shipments pass actions on, and only administrators may ask', async () => {
  for (const path of ['/api/invoices', '/api/perevozki']) {
    expect((await ask('cron_get', {}, path)).body).toMatchObject({ cronConfig: { enabled: true }, jobRunning: false });
    // A valid login without the right gets 403, while a wrong password gets 401.
    expect((await ask('cron_get', { login: 'user@portal.example', password: 'user' }, path)).status).toBe(403);
    expect((await ask('cron_get', { password: 'wrong' }, path)).status).toBe(401);
  }
});

test('a mailing goes out in portions, one letter for each user who wants it', async () => {
  const login = 'anna@otdel.example';
  const preferences = { push: {}, email: { weekly_summary: false } };
  const body = JSON.stringify({ login, preferences });
  expect((await backend.request('/api/webpush-preferences', { method: 'POST', body })).status).toBe(200);
  const { sendJob } = (await ask('cron_run')).body;
  // Starting again while a mailing runs returns the running one instead of opening a second.
  expect((await ask('cron_run')).body.sendJob.logId).toBe(sendJob.logId);
  let calls = 0;
  // Each request sends a portion. The one that reports the end is not counted, so more than five
  // calls means at least seven requests.
  while ((await ask('cron_continue')).body.jobRunning) calls += 1;
  expect(calls).toBeGreaterThan(5);
  const [log] = (await ask('cron_logs', { limit: 1 })).body.logs;
  expect(log).toMatchObject({ id: sendJob.logId, status: 'partial', failed: 1, skippedUnsubscribed: 3 });
  // The 4 are the one failed letter and the three users who want none; with those sent they make
  // up the total. The same four are the recipients of the next run.
  expect([log.sent + 4, log.uniqueUsers]).toEqual([sendJob.total, sendJob.total]);
  expect((await ask('cron_stop')).body.ok).toBe(false);

  // Only those who have got none can still get one today.
  expect((await ask('cron_run')).body).toMatchObject({ recipients: 4 });
});

test('the summary names every invoice that awaits payment, and what is left to pay', async () => {
  const { login, password } = SAMPLE_LOGINS.twoCompanies;
  const inn = '3906204178';
  const body = JSON.stringify({ login, password, inn });
  const { customer } = await (await backend.request('/api/getcustomer', { method: 'POST', body })).json();
  const period = { dateFrom: '2025-01-01', dateTo: '2026-12-31' };
  const { html } = (await ask('preview', { emailType: 'weekly_summary', inn, ...period })).body;
  // Takes the text after the heading and cuts each invoice off at the next tag, so the comparison
  // covers wording, order and number of lines.
  const lines = html.split('Ждут оплаты')[1].match(/Счёт [^<]+/g);
  expect(lines).toEqual(
    customer.debts.map(({ number, sum }: { number: string; sum: number }) => {
      // The letter shows the number without prefix and leading zeros: 0000-00123 would read 123.
      return `Счёт ${Number(number.replace('0000-', ''))}: ${formatRub(sum, true)}`;
    }),
  );
  expect(lines).toContainEqual(expect.stringMatching(/^Счёт 51939: /));
});

test('who sees no sums is told of no unpaid invoice', async () => {
  const { login: targetLogin, companies } = SAMPLE_LOGINS.withoutSums;
  const letter = { emailType: 'weekly_summary', inn: companies[0].inn, dateFrom: '2026-01-01', dateTo: '2026-12-31' };
  // Without a target login the section is there, so its absence in the next check is due to the
  // login and not to a lack of unpaid invoices.
  expect((await ask('preview', letter)).body.html).toContain('Ждут оплаты');
  expect((await ask('preview', { ...letter, targetLogin })).body.html).not.toContain('Ждут оплаты');
  const { cronConfig } = (await ask('cron_get')).body;
  const recipientsBy = async (criteria: object) => {
    const cron = { ...cronConfig, periodMode: 'custom_days', periodDays: 90, criteria };
    const { recipients } = (await ask('cron_recipients', { cron })).body;
    return recipients.map((one: { targetLogin: string }) => one.targetLogin);
  };
  // Shows that this login does receive letters in the period; otherwise the next check would pass
  // for the wrong reason.
  expect(await recipientsBy({ acceptance: true })).toContain(targetLogin);
  expect(await recipientsBy({ unpaid_invoices: true })).not.toContain(targetLogin);
});
