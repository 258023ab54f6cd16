import { loginKey } from '@/lib/accounts/loginKey';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson, requestJson } from '@/lib/http/request';
import { asText, isRecord, rowsOf } from '@/lib/wire/record';
import { type NotificationPreferences, readPushPreferences } from './pushEvents';

// The back end knows the owner of devices and choices by the login key alone.

const PREFERENCES_PATH = '/api/webpush-preferences';

/** The saved choices; null when the back end has none to give. */
export async function fetchPushPreferences(
  login: string,
  signal?: AbortSignal,
): Promise<NotificationPreferences | null> {
  const query = new URLSearchParams({ login: loginKey(login) });
  const { accepted, data } = await fetchJson(`${PREFERENCES_PATH}?${query}`, { signal });
  if (!accepted) return null;
  const { push, email } = isRecord(data) ? data : {};
  return { push: readPushPreferences(push), email: readPushPreferences(email) };
}

/** Gives whether the back end has taken the choices. */
export async function savePushPreferences(login: string, preferences: NotificationPreferences): Promise<boolean> {
  const { accepted } = await fetchJson(PREFERENCES_PATH, jsonPost(preferencesBody(login, preferences)));
  return accepted;
}

/** For choices made just before the page closes: the request outlives it. */
export function savePushPreferencesKeepalive(login: string, preferences: NotificationPreferences): void {
  const request = { json: preferencesBody(login, preferences), keepalive: true, failure: '' };
  requestJson(PREFERENCES_PATH, request).catch(() => {
    // Nobody is left to be told.
  });
}

const preferencesBody = (login: string, preferences: NotificationPreferences) => ({
  login: loginKey(login),
  preferences,
});

export type NativePlatform = 'ios' | 'android';

interface DeviceToken {
  login: string;
  token: string;
}

/** Gives whether the back end has taken the device. */
export async function postFcmSubscribe(
  body: DeviceToken & { platform: NativePlatform; inn?: string },
): Promise<boolean> {
  const { accepted } = await fetchJson('/api/fcm-subscribe', jsonPost(body));
  return accepted;
}

export async function postFcmUnsubscribe(body: DeviceToken): Promise<void> {
  await fetchJson('/api/fcm-unsubscribe', jsonPost(body));
}

/** Tells the back end which company the user looks at, so that pushes speak of that one. */
export async function setPushSelectedInn(body: {
  login: string;
  inn: string;
}): Promise<{ ok: boolean; pushInns: unknown }> {
  const { accepted, data } = await fetchJson('/api/push-selected-inn', jsonPost(body));
  return { ok: accepted, pushInns: isRecord(data) ? data.push_inns : undefined };
}

export interface PushHistoryItem {
  id: string;
  createdAt: string;
  title: string;
  body: string;
  /** "" when the notification is about no shipment. */
  cargoNumber: string;
}

/** The notifications sent to a login, newest first. A refusal stands in `error`; only a request that cannot be made fails. */
export async function fetchPushHistory(
  login: string,
  { limit, signal }: { limit: number; signal?: AbortSignal },
): Promise<{ items: PushHistoryItem[]; error?: string }> {
  const query = new URLSearchParams({ login: loginKey(login), limit: String(limit) });
  const { accepted, status, data } = await fetchJson(`/api/push-history?${query}`, { signal });
  if (status === 404) return { items: [], error: 'История push недоступна на сервере — нужен деплой API.' };
  if (!accepted) return { items: [], error: errorTextFromBody(data, `Ошибка загрузки (${status})`) };
  const items = rowsOf(data).map((row) => ({
    id: asText(row.id),
    createdAt: asText(row.createdAt),
    title: asText(row.title),
    body: asText(row.body),
    cargoNumber: asText(row.cargoNumber),
  }));
  return { items };
}
