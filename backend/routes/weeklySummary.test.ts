import { expect, test } from 'vitest';
import { createBackend } from '../app';

const backend = createBackend({ now: new Date(2026, 11, 16, 12, 30) });
const ADMINISTRATOR = { login: 'admin@quarn.example', password: 'admin' };

async function ask(action: string, fields: object = {}, path = '/api/admin-weekly-summary') {
  const body = JSON.stringify({ ...ADMINISTRATOR, action, ...fields });
  const response = await backend.request(path, { method: 'POST', body });
  return { status: response.status, body: await response.json() };
}

test('the lists of invoices and shipments pass actions on, and only administrators may ask', async () => {
  for (const path of ['/api/invoices', '/api/perevozki']) {
    expect((await ask('cron_get', {}, path)).body).toMatchObject({ cronConfig: { enabled: true }, jobRunning: false });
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
  expect((await ask('cron_run')).body.sendJob.logId).toBe(sendJob.logId);
  let calls = 0;
  while ((await ask('cron_continue')).body.jobRunning) calls += 1;
  expect(calls).toBeGreaterThan(5);
  const [log] = (await ask('cron_logs', { limit: 1 })).body.logs;
  expect(log).toMatchObject({ id: sendJob.logId, status: 'partial', failed: 1, skippedUnsubscribed: 3 });
  expect([log.sent + 4, log.uniqueUsers]).toEqual([sendJob.total, sendJob.total]);
  expect((await ask('cron_stop')).body.ok).toBe(false);
});
