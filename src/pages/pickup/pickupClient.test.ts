/*
 * Checks which request id the pickup client really sends, by replacing the global `fetch` and
 * reading the bodies it was given. The client remembers ids per command, so each test makes its
 * own client and repeats the same command with new ids.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createPickupClient } from './pickupClient';

afterEach(() => void vi.unstubAllGlobals());

const account = { login: 'driver@x.example', password: 'secret' };
const markup = '<h1>Bad gateway</h1>';

test('a command keeps the id of its first attempt until the server has decided about it', async () => {
  const fetch = vi.fn<typeof globalThis.fetch>();
  vi.stubGlobal('fetch', fetch);
  const call = createPickupClient(account);
  const sentIds: unknown[] = [];
  // Failures are returned as values, so that refusals and answers can be checked alike. The
  // foreign `login` in the command must lose to the account's own.
  const send = async (requestId: string) => {
    const outcome = await call({ action: 'complete', id: '7', login: 'other', requestId }).catch((failure) => failure);
    const body = JSON.parse(String(fetch.mock.lastCall?.[1]?.body));
    expect(body).toMatchObject({ action: 'complete', id: '7', ...account });
    sentIds.push(body.requestId);
    return outcome;
  };

  // No connection, a web page with status 200 and a 502 all leave the command undecided, so
  // 'first' is sent again each time. The 409 decides it: that attempt still carries 'first', the
  // next one its own id.
  fetch.mockRejectedValueOnce(new TypeError('Failed to fetch'));
  expect(await send('first')).not.toHaveProperty('status');
  fetch.mockResolvedValueOnce(new Response(markup));
  expect(await send('behind a gateway')).toEqual(new Error('Некорректный ответ API'));
  fetch.mockResolvedValueOnce(new Response(markup, { status: 502 }));
  expect(await send('second')).toMatchObject({ status: 502, message: 'Ошибка запроса (502)' });
  fetch.mockResolvedValueOnce(Response.json({ error: 'Точка изменена' }, { status: 409 }));
  expect(await send('third')).toMatchObject({ status: 409, message: 'Точка изменена' });
  // A plain text answer is accepted here, but it is no record, so the caller gets an empty object.
  fetch.mockResolvedValueOnce(new Response('OK'));
  expect(await send('fourth')).toEqual({});
  fetch.mockResolvedValueOnce(Response.json({ ok: true }));
  expect(await send('fifth')).toEqual({ ok: true });
  expect(sentIds).toEqual(['first', 'first', 'first', 'first', 'fourth', 'fifth']);
});

test('an arrival that is sent once more after its success is the same one', async () => {
  const fetch = vi.fn<typeof globalThis.fetch>(async () => Response.json({ ok: true }));
  vi.stubGlobal('fetch', fetch);
  const call = createPickupClient(account);
  // The version is part of what identifies a command: the second arrival at version 3 reuses
  // 'first' even after success, while version 5 is a new command.
  for (const requestId of ['first', 'second']) await call({ action: 'arrive', id: '7', version: 3, requestId });
  await call({ action: 'arrive', id: '7', version: 5, requestId: 'third' });
  const sentIds = fetch.mock.calls.map(([, init]) => JSON.parse(String(init?.body)).requestId);
  expect(sentIds).toEqual(['first', 'first', 'third']);
});
