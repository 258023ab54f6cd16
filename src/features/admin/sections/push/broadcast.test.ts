/*
 * Checks how a typed draft becomes a request: its limit, its audience and whether it may be sent
 * at all. The last test goes through the API call with a stubbed fetch.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { type BroadcastDraft, broadcastRequest, EMPTY_BROADCAST, isMessageReady, limitDigits } from './broadcast';
import { sendPushBroadcast } from './pushAdminApi';

// Takes the stubbed fetch away again, so it cannot reach another test.
afterEach(() => void vi.unstubAllGlobals());

/**
 * The empty draft lacks only a body, so one is filled in; the given fields come last and can
 * override it.
 */
const draft = (fields: Partial<BroadcastDraft>): BroadcastDraft => ({ ...EMPTY_BROADCAST, body: 'Текст', ...fields });

test.each([
  ['', 500],
  ['0', 500],
  ['7', 7],
  ['9999', 5000],
])('a limit of %j sends to %i', (limitText, limit) => {
  // Both "" and "0" turn into 0, which is falsy and yields the usual 500; 9999 is cut to the
  // highest limit.
  expect(broadcastRequest(draft({ limitText }), true).limit).toBe(limit);
});

test('only digits reach the limit, four of them', () => {
  expect(limitDigits('до 12 345')).toBe('1234');
});

test.each([
  ['logins', ['a@a.example', '12-34', 'нет']],
  ['inns', ['', '1234', '']],
] as const)('a typed list of %s is sent entry by entry', (audienceType, entries) => {
  // Semicolon, comma and line break all separate. For tax numbers each entry then keeps its digits
  // alone: "12-34" becomes "1234", a word becomes "".
  const request = broadcastRequest(draft({ audienceType, listText: ' a@a.example;12-34,\nнет\n' }), false);
  expect(request).toMatchObject({ audience: { type: audienceType, [audienceType]: entries }, url: '/', dryRun: false });
});

test.each([
  [{}, true],
  [{ title: ' ' }, false],
  [{ body: '\n' }, false],
  [{ audienceType: 'inns' }, false],
  [{ audienceType: 'inns', listText: '5' }, true],
] as const)('the message %j is ready: %s', (fields, ready) => {
  expect(isMessageReady(draft(fields))).toBe(ready);
});

test('a web page in place of the answer does not pass for a result', async () => {
  // The stub answers with status 200, so the rejection has to come from the content and not from
  // the status.
  vi.stubGlobal('fetch', async () => new Response('<!doctype html>', { headers: { 'content-type': 'text/html' } }));
  const sent = sendPushBroadcast('token', broadcastRequest(draft({}), false));
  await expect(sent).rejects.toThrow('Ошибка отправки push-уведомлений');
});
