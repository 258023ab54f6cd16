import { loginKey } from '@/lib/accounts/loginKey';
import { readStored, readStoredJson, writeStored } from '@/lib/browser/storage';
import { failureText } from '@/lib/http/errorTexts';
import { isNativeShell } from '@/lib/http/origins';
import {
  addPushListeners,
  nativePlatformName,
  type PushPermission,
  readPushPermission,
  registerForPush,
  removePushListeners,
  requestPushPermission,
} from '@/lib/native/bridge';
import { asText, isRecord } from '@/lib/wire/record';
import {
  fetchPushPreferences,
  type NativePlatform,
  postFcmSubscribe,
  postFcmUnsubscribe,
  savePushPreferences,
} from './pushClient';
import { allPushEventsOn } from './pushEvents';

/** One record per device: the login that registered last owns its notifications. */
const TOKEN_KEY = 'quarn.nativeFcmToken';
/** The logins that switched notifications off on this device. Only its own switch turns them on again for a login. */
const SWITCHED_OFF_KEY = 'quarn.nativePushOff';
export const FCM_REGISTRATION_TIMEOUT_MS = 20_000;

const TOKEN_NOT_SAVED_TEXT = 'Не удалось сохранить FCM-токен на сервере.';
const NO_TOKEN_TEXT =
  'Не получен FCM-токен. На iOS нужен GoogleService-Info.plist в target App и ключ APNs в Firebase.';

export type PushResult = { ok: true } | { ok: false; error: string };

interface DeviceRegistration {
  login: string;
  token: string;
  inn?: string;
  /** Set once the plugin's events are listened to; they then serve every later registration. */
  listening?: Promise<void>;
}

let device: DeviceRegistration = { login: '', token: '' };
/** Everybody who waits for a token. One token serves them all: closing the question for the permission begins a second wait. */
const waiting = new Set<(result: PushResult) => void>();

export function nativePushPlatform(): NativePlatform | null {
  return isNativeShell() ? fcmPlatformFromNativeShell() : null;
}

export function isNativePushEnvironment(): boolean {
  return isNativeShell();
}

function fcmPlatformFromNativeShell(): NativePlatform {
  return nativePlatformName() === 'ios' ? 'ios' : 'android';
}

export function hasStoredNativeFcmToken(login: string): boolean {
  const owner = loginKey(login);
  // The token in memory may serve another login of this device.
  return !switchedOffLogins().includes(owner) && currentToken(owner) !== '';
}

function switchedOffLogins(): string[] {
  const logins = readStoredJson(SWITCHED_OFF_KEY);
  // Older builds kept one login, as plain text.
  return Array.isArray(logins) ? logins.map(asText) : [readStored(SWITCHED_OFF_KEY) ?? ''];
}

function rememberSwitch(owner: string, isOn: boolean): void {
  const others = switchedOffLogins().filter((login) => login && login !== owner);
  const logins = isOn ? others : [...others, owner];
  writeStored(SWITCHED_OFF_KEY, logins.length > 0 ? JSON.stringify(logins) : null);
}

function currentToken(login: string): string {
  if (device.token) return device.token;
  const stored = readStoredJson(TOKEN_KEY);
  return isRecord(stored) && stored.login === login ? asText(stored.token) : '';
}

/** Registers this device for the login's notifications, asking for the permission when that is still open. */
export async function enableNativePushNotifications(login: string, inn?: string): Promise<PushResult> {
  const platform = nativePushPlatform();
  if (!platform) return refusal('Push доступны только в приложении QUARN (Android или iOS).');
  const owner = loginKey(login);
  if (!owner) return refusal('Не указан login.');
  try {
    let permission = await readPushPermission();
    if (isUndecided(permission)) permission = await requestPushPermission();
    if (permission !== 'granted') return refusal('Разрешение на уведомления отклонено.');

    rememberSwitch(owner, true);
    device.login = owner;
    device.inn = inn;
    await listenOnce();
    const token = currentToken(owner);
    if (token && (await reuseToken(token, platform))) return { ok: true };
    return await waitForToken();
  } catch (failure) {
    return refusal(failureText(failure, 'Не удалось включить push-уведомления.'));
  }
}

/** iOS may have replaced the token meanwhile, so that there the known one is offered but a fresh one awaited all the same. */
async function reuseToken(token: string, platform: NativePlatform): Promise<boolean> {
  try {
    await registerFcmTokenOnServer(device.login, token, device.inn);
    if (platform === 'ios') return false;
    await registerForPush();
    return true;
  } catch {
    return false;
  }
}

function waitForToken(): Promise<PushResult> {
  return new Promise((resolve, reject) => {
    const settle = (result: PushResult) => {
      clearTimeout(timer);
      waiting.delete(settle);
      resolve(result);
    };
    const timer = setTimeout(() => settle(refusal(NO_TOKEN_TEXT)), FCM_REGISTRATION_TIMEOUT_MS);
    waiting.add(settle);
    registerForPush().catch(reject);
  });
}

function settleAll(result: PushResult): void {
  for (const settle of waiting) settle(result);
}

function listenOnce(): Promise<void> {
  device.listening ??= addPushListeners({
    onToken: (token) => void receiveToken(token),
    onTokenError: (error) => settleAll(refusal(fcmErrorText(error))),
    onTap: openPushNotificationTarget,
  }).catch((failure) => {
    device.listening = undefined;
    throw failure;
  });
  return device.listening;
}

async function receiveToken(token: string): Promise<void> {
  try {
    await registerFcmTokenOnServer(device.login, token, device.inn);
    settleAll({ ok: true });
  } catch (failure) {
    settleAll(refusal(failureText(failure, TOKEN_NOT_SAVED_TEXT)));
  }
}

async function registerFcmTokenOnServer(login: string, token: string, inn?: string): Promise<void> {
  if (!login || !token.trim()) return;
  const record = { login, token: token.trim(), platform: fcmPlatformFromNativeShell() };
  device.token = record.token;
  writeStored(TOKEN_KEY, JSON.stringify(record));
  if (!(await postFcmSubscribe({ ...record, inn: inn || undefined }))) throw new Error(TOKEN_NOT_SAVED_TEXT);
}

function fcmErrorText(error: unknown): string {
  return asText(error) || (isRecord(error) ? asText(error.error) : '') || NO_TOKEN_TEXT;
}

/** A tapped notification names its target in the page's hash. */
function openPushNotificationTarget(data: unknown): void {
  const url = (isRecord(data) ? asText(data.url) : '') || '/';
  window.location.hash = url.startsWith('#') ? url : `#${url.startsWith('/') ? '' : '/'}${url}`;
}

export async function disableNativePushNotifications(login: string): Promise<PushResult> {
  if (!isNativePushEnvironment()) return { ok: true };
  try {
    const owner = loginKey(login);
    const token = currentToken(owner);
    rememberSwitch(owner, false);
    try {
      await removePushListeners();
    } finally {
      device = { login: '', token: '' };
      writeStored(TOKEN_KEY, null);
      // The back end is told last: a registration that is under way, or begins now, would have the last word there.
      if (owner && token) await postFcmUnsubscribe({ login: owner, token }).catch(() => {});
    }
    return { ok: true };
  } catch (failure) {
    return refusal(failureText(failure, 'Не удалось отключить push-уведомления.'));
  }
}

/**
 * Keeps the device registered for whoever uses it. Who is asked for the permission here and has never chosen anything gets all
 * events to begin with.
 */
export async function syncNativePushNotifications(login: string, inn?: string): Promise<void> {
  const owner = loginKey(login);
  if (!isNativePushEnvironment() || !owner || switchedOffLogins().includes(owner)) return;
  try {
    const permission = await readPushPermission();
    if (permission === 'denied') return;
    const { ok } = await enableNativePushNotifications(login, inn);
    if (!ok || !isUndecided(permission)) return;
    // The record is replaced as a whole: unread choices for e-mail would be lost with it.
    const saved = await fetchPushPreferences(login);
    const hasChosen = saved === null || Object.keys(saved.push).length > 0;
    if (!hasChosen) await savePushPreferences(login, { push: allPushEventsOn(), email: saved.email });
  } catch {
    // The next return to the application tries again.
  }
}

function isUndecided(permission: PushPermission): boolean {
  return permission === 'prompt' || permission === 'prompt-with-rationale';
}

function refusal(error: string): PushResult {
  return { ok: false, error };
}
