/*
 * Runs the real worker script in a separate context against a fake `self`, which collects its
 * handlers by event name. `raise` then calls a handler and waits for its work, so that the mocks
 * can be checked afterwards.
 */
import { readFile } from 'node:fs/promises';
import { runInNewContext } from 'node:vm';
import { beforeEach, expect, test, vi } from 'vitest';

const showNotification = vi.fn();
const openWindow = vi.fn();
const matchAll = vi.fn();
const handlers: Record<string, (event: object) => void> = {};

beforeEach(async () => {
  // Drops the calls and answers of the test before; the script then runs anew and overwrites its
  // handlers.
  vi.resetAllMocks();
  const self = {
    addEventListener: (name: string, handler: (event: object) => void) => {
      handlers[name] = handler;
    },
    registration: { showNotification },
    clients: { matchAll, openWindow },
  };
  runInNewContext(await readFile('public/push-worker.js', 'utf8'), { self });
});

/** Raises an event and waits for the work that the worker binds to it. */
async function raise(name: string, event: object) {
  const work: unknown[] = [];
  // Without a handler nothing runs, and the expectations on the mocks fail instead.
  handlers[name]?.({ ...event, waitUntil: (promise: unknown) => work.push(promise) });
  await Promise.all(work);
}

test.each([
  ['{"title":"Доставлена","body":"№ 5","url":"/cargo","tag":"c5"}', 'Доставлена', '№ 5', '/cargo', 'c5'],
  ['{}', 'QUARN', '', '/', 'quarn-notification'],
  ['Груз прибыл', 'QUARN', 'Груз прибыл', '/', 'quarn-notification'],
  ['null', 'QUARN', 'null', '/', 'quarn-notification'],
])('shows the push %s', async (text, title, body, url, tag) => {
  // `json` throws on plain text, so the body has to come from `text`; the text `null` parses but
  // holds no fields, and is shown as it is.
  await raise('push', { data: { json: () => JSON.parse(text), text: () => text } });
  expect(showNotification).toHaveBeenCalledWith(title, expect.objectContaining({ body, tag, data: { url } }));
});

test('a tap moves the open portal to the target, or opens a new window when the browser refuses', async () => {
  const focus = vi.fn();
  const portal = { url: 'https://quarn.example/', focus, navigate: vi.fn() };
  const notification = { close: vi.fn(), data: { url: '/cargo' } };
  // The first window has no `navigate`, so the worker must pass it over to reach the portal.
  matchAll.mockResolvedValue([{ url: '' }, portal]);

  // A null answer still counts as moved: the portal gets the focus and no second window opens.
  portal.navigate.mockResolvedValueOnce(null);
  await raise('notificationclick', { notification });
  expect(portal.navigate).toHaveBeenCalledWith('/cargo');
  expect(focus).toHaveBeenCalledOnce();
  expect(openWindow).not.toHaveBeenCalled();

  portal.navigate.mockRejectedValueOnce(new TypeError('not controlled'));
  await raise('notificationclick', { notification });
  expect(openWindow).toHaveBeenCalledWith('/cargo');
});
