/*
 * Tests the push calls from outside, by sending requests to a complete backend and reading its
 * JSON answers. The first test follows one account from having no device, through registration and
 * preferences, to trial and real sending; its steps build on each other and cannot be reordered.
 * The second checks that another console account is turned away.
 */
import { expect, test } from 'vitest';
import { rowsOf } from '@/lib/wire/record';
import { createBackend } from '../app';
import { issueConsoleToken } from '../consoleToken';

const LOGIN = 'several@holding.example';

function openBackend(administrator = 'admin@quarn.example') {
  const backend = createBackend();
  const headers = { Authorization: `Bearer ${issueConsoleToken(administrator)}` };
  return async (path: string, body?: object) => {
    // With a body the request becomes a POST; without one `init` is undefined, its spread adds
    // nothing, and the request stays a GET.
    const init = body && { method: 'POST', body: JSON.stringify(body) };
    const response = await backend.request(`/api/${path}`, { headers, ...init });
    return { status: response.status, answer: await response.json() };
  };
}

test('a phone that is registered shows in the console, and gets what is sent from there', async () => {
  const ask = openBackend();
  const history = async () => rowsOf((await ask(`push-history?login=${LOGIN}`)).answer);
  const send = async (dryRun: boolean, event = 'broadcast') => {
    // Capitals and a leading blank are deliberate: the recipient must be found all the same.
    const audience = { type: 'logins', logins: [` ${LOGIN.toUpperCase()}`] };
    return (await ask('admin-push-send', { audience, title: 'QUARN', body: 'Привет', limit: 5, dryRun, event })).answer;
  };
  expect(await send(false)).toMatchObject({ sent: 0, skippedNoToken: 1 });

  await ask('fcm-subscribe', { login: LOGIN, token: 'token-12345678', platform: 'ios' });
  await ask('webpush-preferences', { login: LOGIN, preferences: { push: { app_update: false }, email: {} } });
  const { subscribers } = (await ask('admin-push-subscribers')).answer;
  expect(rowsOf(subscribers)[0]).toMatchObject({ login: LOGIN, platforms: ['ios'], deviceCount: 1 });
  const { entries } = (await ask(`admin-push-control-journal?login=${LOGIN}`)).answer;
  // Arrays have to match in length as well, so these are the account's only entries, newest first.
  // Just one event changed, hence it is named instead of the full list.
  expect(entries).toMatchObject([
    { action: 'prefs_save', eventId: 'app_update', enabled: false },
    { action: 'fcm_subscribe', deviceTokenSuffix: '12345678' },
  ]);

  expect(await send(true)).toMatchObject({ selected: 1, sent: 0 });
  // The account switched this event off above, so it is no longer selected, though a plain
  // broadcast still reaches it.
  expect(await send(true, 'app_update')).toMatchObject({ selected: 0 });
  // Neither trial run may leave a trace in the account's history.
  expect((await history())[0]).not.toMatchObject({ body: 'Привет' });
  expect(await send(false)).toMatchObject({ sent: 1, devicesSent: 1, failures: [] });
  expect((await history())[0]).toMatchObject({ title: 'QUARN', body: 'Привет' });
  const { answer: audit } = await ask('admin-audit-log?limit=1');
  expect(audit.entries).toMatchObject([{ action: 'admin_push_send', details: { audience: 'logins', sent: 1 } }]);
});

test('only superadministrators send notifications', async () => {
  const ask = openBackend('manager@quarn.example');
  for (const path of ['subscribers', 'control-journal', 'templates']) {
    expect((await ask(`admin-push-${path}`)).status).toBe(403);
  }
  // The bodies are empty on purpose: the answer must be 403, not a complaint about the missing
  // fields.
  expect((await ask('admin-push-preview', {})).status).toBe(403);
  expect((await ask('admin-push-send', {})).status).toBe(403);
});
