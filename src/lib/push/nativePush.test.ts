/*
 * Runs the real push module against a mocked native bridge, a fake fetch and a storage kept in a
 * map. Tokens and taps enter through the listeners the module itself registers, and results are
 * read from the requests sent, the stored text and the page's hash. The module keeps its token,
 * its waiting callers and its subscription in module variables, so each test imports a new copy
 * after the fakes are in place.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import * as bridge from '@/lib/native/bridge';
import { later } from '@/testing/later';

vi.mock('@/lib/native/bridge');
const shell = vi.mocked(bridge);
const send = vi.fn<typeof fetch>();
const stored = new Map<string, string>();
/**
 * Shared by all tests and written to by a tapped notification, which is how the last test sees the
 * target.
 */
const location = { protocol: 'capacitor:', hostname: 'localhost', hash: '' };

/** The listeners that the module has put on the plugin. */
let listeners: bridge.PushListeners | undefined;
let push: typeof import('./nativePush');

beforeEach(async () => {
  vi.resetAllMocks();
  // Without this the import below would return the cached module, with the former test's token and
  // listeners.
  vi.resetModules();
  stored.clear();
  listeners = undefined;
  vi.stubGlobal('fetch', send);
  vi.stubGlobal('window', {
    location,
    localStorage: {
      getItem: (key: string) => stored.get(key) ?? null,
      setItem: (key: string, text: string) => stored.set(key, text),
      removeItem: (key: string) => stored.delete(key),
    },
  });
  send.mockImplementation(async () => Response.json({}));
  shell.nativePlatformName.mockReturnValue('android');
  shell.readPushPermission.mockResolvedValue('granted');
  shell.addPushListeners.mockImplementation(async (added) => {
    listeners = added;
  });
  // Delivers the token during the call itself. That works because the module adds its waiter
  // before it calls registerForPush.
  shell.registerForPush.mockImplementation(async () => listeners?.onToken('token-1'));
  push = await import('./nativePush');
});

afterEach(() => {
  vi.unstubAllGlobals();
  vi.useRealTimers();
});

/** The requests sent so far, as path and body. */
const requests = () =>
  send.mock.calls.map(([path, init]) => [String(path), init?.body ? JSON.parse(String(init.body)) : null]);

test('a device is registered with its token, and that token serves the next company at once', async () => {
  // The spaces and capitals check that the login is normalised before it is sent and stored.
  expect(await push.enableNativePushNotifications(' Ivanov@A.test ', '7701')).toEqual({ ok: true });
  const device = { login: 'ivanov@a.test', token: 'token-1', platform: 'android' };
  expect(requests()).toEqual([['/api/fcm-subscribe', { ...device, inn: '7701' }]]);
  // The company number goes to the back end but is not part of the stored record.
  expect(JSON.parse(stored.get('quarn.nativeFcmToken') ?? '')).toEqual(device);

  // From here no token event comes, so success proves that the remembered token was used instead
  // of waiting for a new one.
  shell.registerForPush.mockResolvedValue();
  expect(await push.enableNativePushNotifications('ivanov@a.test', '7702')).toEqual({ ok: true });
  expect(requests().at(-1)).toEqual(['/api/fcm-subscribe', { ...device, inn: '7702' }]);
  expect(shell.addPushListeners).toHaveBeenCalledOnce();

  expect(await push.disableNativePushNotifications('ivanov@a.test')).toEqual({ ok: true });
  expect(requests().at(-1)).toEqual(['/api/fcm-unsubscribe', { login: 'ivanov@a.test', token: 'token-1' }]);
  expect(push.hasStoredNativeFcmToken('ivanov@a.test')).toBe(false);
});

test('notifications switched off stay off for that login until it switches them on, whoever else uses the device', async () => {
  const isOn = async (login: string) => {
    await push.syncNativePushNotifications(` ${login.toUpperCase()} `);
    return push.hasStoredNativeFcmToken(login);
  };
  // As an older build has kept it.
  stored.set('quarn.nativePushOff', 'old@a.test');
  await push.disableNativePushNotifications('a');
  // The awaits run from left to right, so the second look at 'a' comes after 'b' has put a token
  // in memory. It must still be false, because the switched-off list is consulted before the
  // token.
  expect([await isOn('a'), await isOn('b'), await isOn('a'), await isOn('old@a.test')]).toEqual([
    false,
    true,
    false,
    false,
  ]);
  // Switching 'a' off sent nothing, as there was no token to withdraw, and the syncs for
  // switched-off logins end before any request.
  expect(requests().map(([, body]) => body.login)).toEqual(['b']);

  await push.enableNativePushNotifications('a');
  // Switching on takes one login off the list; the one kept as plain text stays on it.
  expect([await isOn('a'), await isOn('old@a.test')]).toEqual([true, false]);
});

test('a device switched off while it is being registered anew stays off', async () => {
  // Once the listeners are gone, the registerForPush call that ends the pending registration can
  // bring no token back.
  shell.removePushListeners.mockImplementation(async () => {
    listeners = undefined;
  });
  await push.enableNativePushNotifications('a');
  const [registration, removal] = [later<Response>(), later<Response>()];
  // Both answers are held back, so the test decides in which order the two requests finish.
  send.mockReturnValueOnce(registration.answer).mockReturnValueOnce(removal.answer);
  const synced = push.syncNativePushNotifications('a');
  // The first request belongs to the completed registration; the second is the renewal, now in
  // flight.
  await vi.waitFor(() => expect(requests()).toHaveLength(2));
  const switchedOff = push.disableNativePushNotifications('a');
  // The third is the removal, sent while the renewal is still unanswered.
  await vi.waitFor(() => expect(requests()).toHaveLength(3));
  registration.arrive(Response.json({}));
  await synced;
  // Once more the application comes forward.
  await push.syncNativePushNotifications('a');
  removal.arrive(Response.json({}));
  expect(await switchedOff).toEqual({ ok: true });
  // The last request must be the removal: a subscription sent after it would register the device
  // again.
  expect(requests().at(-1)).toEqual(['/api/fcm-unsubscribe', { login: 'a', token: 'token-1' }]);
  expect(push.hasStoredNativeFcmToken('a')).toBe(false);
});

test('the back end is told also when the device refuses to stop listening', async () => {
  await push.enableNativePushNotifications('a');
  // The module withdraws the token in a finally block, so this rejection reaches the caller after
  // the back end has been told.
  shell.removePushListeners.mockRejectedValueOnce(new Error('Нет модуля'));
  expect(await push.disableNativePushNotifications('a')).toEqual({ ok: false, error: 'Нет модуля' });
  expect(requests().at(-1)).toEqual(['/api/fcm-unsubscribe', { login: 'a', token: 'token-1' }]);
});

test('a denied permission, a refusing back end and a missing token each have their text', async () => {
  shell.readPushPermission.mockResolvedValueOnce('denied');
  expect(await push.enableNativePushNotifications('a')).toEqual({
    ok: false,
    error: 'Разрешение на уведомления отклонено.',
  });
  expect(shell.addPushListeners).not.toHaveBeenCalled();

  send.mockImplementationOnce(async () => new Response('', { status: 500 }));
  expect(await push.enableNativePushNotifications('a')).toEqual({
    ok: false,
    error: 'Не удалось сохранить FCM-токен на сервере.',
  });
  // The token is stored before it is posted, so it survives a refusal by the back end and can be
  // offered again.
  expect(push.hasStoredNativeFcmToken('a')).toBe(true);

  // Clears that token; otherwise the next call would reuse it and not wait.
  await push.disableNativePushNotifications('a');
  vi.useFakeTimers();
  shell.registerForPush.mockResolvedValue();
  const result = push.enableNativePushNotifications('a');
  // The asynchronous form lets the awaits before the timer run first, so that the timer exists
  // when the clock moves.
  await vi.advanceTimersByTimeAsync(push.FCM_REGISTRATION_TIMEOUT_MS);
  expect(await result).toMatchObject({ ok: false, error: expect.stringContaining('Не получен FCM-токен') });
});

test('who allows notifications when first asked gets all events, and keeps the choices made for e-mail', async () => {
  shell.readPushPermission.mockResolvedValue('prompt');
  shell.requestPushPermission.mockResolvedValue('granted');
  send.mockImplementation(async () => Response.json({ push: {}, email: { sent: true } }));
  await push.syncNativePushNotifications('a', '7701');
  const [path, body] = requests().at(-1) ?? [];
  expect(path).toBe('/api/webpush-preferences');
  expect(body).toMatchObject({ login: 'a', preferences: { push: { sent: true }, email: { sent: true } } });
  // The count follows the list of push events and has to change with it.
  expect(Object.keys(body.preferences.push)).toHaveLength(14);

  // Unread choices are not written over.
  send.mockClear();
  // The address with a query is the read, which fails here, while registration still succeeds. A
  // failed read counts as a choice already made, so no save follows.
  send.mockImplementation(async (path) => new Response('{}', { status: String(path).includes('?') ? 503 : 200 }));
  await push.syncNativePushNotifications('a', '7701');
  expect(requests().at(-1)).toEqual(['/api/webpush-preferences?login=a', null]);

  send.mockClear();
  shell.readPushPermission.mockResolvedValue('granted');
  await push.syncNativePushNotifications('a', '7701');
  // A permission granted beforehand ends the sync before the choices are read. The comparison is
  // with the exact path, so it is the save that is ruled out.
  expect(requests().map(([address]) => address)).not.toContain('/api/webpush-preferences');
});

test.each([
  ['while the token is still on its way', false],
  ['before the answer to the question has arrived', true],
])('the return from the question, %s, takes nothing from who has just allowed notifications', async (_, isFirst) => {
  vi.useFakeTimers();
  const [question, token] = [later<'granted'>(), later()];
  // The first sync finds the question open and the second finds it granted, so the first alone may
  // save the initial choices.
  shell.readPushPermission.mockResolvedValueOnce('prompt').mockResolvedValue('granted');
  shell.requestPushPermission.mockReturnValue(question.answer);
  // Registration resolves at once but its token comes later, which lets both syncs wait together.
  shell.registerForPush.mockImplementation(async () => void token.answer.then(() => listeners?.onToken('token-1')));
  send.mockImplementation(async () => Response.json({ push: {}, email: {} }));

  const asked = push.syncNativePushNotifications('a');
  const answerQuestion = async () => {
    question.arrive('granted');
    await vi.advanceTimersByTimeAsync(0);
  };
  if (!isFirst) await answerQuestion();
  const returned = push.syncNativePushNotifications('a');
  await vi.advanceTimersByTimeAsync(0);
  if (isFirst) await answerQuestion();
  token.arrive();
  // A wait left behind by the other sync would run into its timeout here, and the first sync would
  // end without saving.
  await vi.advanceTimersByTimeAsync(push.FCM_REGISTRATION_TIMEOUT_MS);
  await Promise.all([asked, returned]);
  const saved = requests().find(([path, body]) => path === '/api/webpush-preferences' && body);
  expect(saved?.[1].preferences.push).toMatchObject({ sent: true });
});

// In the second row the choices are empty at the start and filled during the wait, so it fails if
// they are read before the token has come.
test.each([
  ['on another phone', { push: { delivered: true }, email: {} }],
  ['while the device still waits for its token', { push: {}, email: {} }],
])('choices made %s are not written over', async (_, before) => {
  shell.readPushPermission.mockResolvedValue('prompt');
  shell.requestPushPermission.mockResolvedValue('granted');
  shell.registerForPush.mockResolvedValue();
  let saved = before;
  send.mockImplementation(async () => Response.json(saved));
  const synced = push.syncNativePushNotifications('a');
  // By this call the waiter is in place, so the token sent below is not lost.
  await vi.waitFor(() => expect(shell.registerForPush).toHaveBeenCalled());
  saved = { push: { delivered: true }, email: {} };
  listeners?.onToken('token-1');
  await synced;
  // A null body marks a read; as the last request it shows that no save came after it.
  expect(requests().at(-1)).toEqual(['/api/webpush-preferences?login=a', null]);
});

// A bare path gains '#/', a value that already starts with '#' is kept, and missing data leads to
// the root.
test.each([
  [{ url: 'cargo?number=5' }, '#/cargo?number=5'],
  [{ url: '#/docs' }, '#/docs'],
  [undefined, '#/'],
])('a tapped notification with %j opens %s', async (data, hash) => {
  await push.enableNativePushNotifications('a');
  listeners?.onTap(data);
  expect(location.hash).toBe(hash);
});
