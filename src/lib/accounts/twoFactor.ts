import { errorTextFromBody } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { fetchJson, withWordedFailure } from '@/lib/http/request';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import type { TwoFactorMethod } from './types';

const TIME_LIMIT_MS = 30_000;

export interface TwoFactorSettings {
  enabled: boolean;
  method: TwoFactorMethod;
  telegramLinked: boolean;
  googleSecretSet: boolean;
}

/** Calls an endpoint of the second factor. A refusal may come with a good status: only `ok` counts. */
export async function postTwoFactor(endpoint: string, body: WireRecord): Promise<WireRecord> {
  const request = { ...jsonPost(body), signal: AbortSignal.timeout(TIME_LIMIT_MS) };
  const { ok, data } = await withWordedFailure(fetchJson(`/api/${endpoint}`, request));
  if (ok && isRecord(data) && data.ok === true) return data;
  throw new Error(errorTextFromBody(data, 'Не удалось проверить 2FA. Повторите позже.'));
}

/** Fails unless every field is there: a login must not pass because its settings could not be read. */
export async function readTwoFactorSettings(login: string, password: string): Promise<TwoFactorSettings> {
  const { settings } = await postTwoFactor('2fa', { login, password, action: 'read' });
  if (isRecord(settings)) {
    const { enabled, method, telegramLinked, googleSecretSet } = settings;
    const isKnownMethod = method === 'google' || method === 'telegram';
    if (isKnownMethod && isFlag(enabled) && isFlag(telegramLinked) && isFlag(googleSecretSet)) {
      return { enabled, method, telegramLinked, googleSecretSet };
    }
  }
  throw new Error('Некорректный ответ настроек 2FA. Вход не подтверждён. Повторите позже.');
}

function isFlag(value: unknown): value is boolean {
  return typeof value === 'boolean';
}

/** The account's copy of these settings, so that screens can show them without asking. */
export function twoFactorFlags(settings: TwoFactorSettings) {
  return {
    twoFactorEnabled: settings.enabled,
    twoFactorMethod: settings.method,
    twoFactorTelegramLinked: settings.telegramLinked,
    twoFactorGoogleSecretSet: settings.googleSecretSet,
  };
}

export async function sendTelegramTwoFactorCode(login: string, password: string): Promise<void> {
  await postTwoFactor('2fa-telegram', { login, password, action: 'send' });
}

export async function verifyTwoFactorCode(
  method: TwoFactorMethod,
  login: string,
  code: string,
  password: string,
): Promise<void> {
  const endpoint = method === 'google' ? '2fa-google' : '2fa-telegram';
  await postTwoFactor(endpoint, { login, password, action: 'verify', code: code.trim() });
}
