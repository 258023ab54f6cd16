/*
 * Talks to the admin push endpoints for subscribers, the control journal, templates, the audience
 * preview and the broadcast. Each request goes through adminRequest with the token and a callback
 * that words a failure; the untyped answer is then rebuilt field by field, so that missing values
 * turn into defaults before a screen sees them. Loading and saving templates share one path and
 * one reader. Nothing is kept between calls.
 */
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { readNumber } from '@/lib/wire/numbers';
import { asText, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest, buildAdminQuery } from '../../adminRequest';
import { BACKEND_SERVER_NAME, BACKEND_SERVICE_NAME } from '../../deployment';
import type { PushAudience, PushBroadcastRequest } from './broadcast';
import { type PushControlJournalEntry, readJournalEntry } from './journalEntries';
import type { PushTemplate } from './pushTemplates';
import { type PushSubscriber, readSubscriber } from './subscribers';

/** The answer's own text; of an older API, which does not know the address yet, what helps. */
export function apiErrorText(body: unknown, fallback: string): string {
  const text = errorTextFromBody(body, fallback);
  // Only this exact wording is replaced, so a change of case or punctuation on the server would
  // bring the bare message back to the screen.
  if (text !== 'API route not found') return text;
  return `Маршрут API не найден — обновите код на API ${BACKEND_SERVER_NAME} (git pull ветки staging и перезапуск службы ${BACKEND_SERVICE_NAME})`;
}

/**
 * Fixes the fallback when the request is made; adminRequest gets a function that still waits for
 * the body.
 */
const failure = (fallback: string) => (body: unknown) => apiErrorText(body, fallback);
/**
 * A count that readNumber gives as null or undefined becomes 0, which a screen cannot tell from a
 * real zero.
 */
const count = (value: unknown): number => readNumber(value) ?? 0;

interface PushSubscribers {
  users: number;
  devices: number;
  /** Whose documents somebody is told of. */
  companies: number;
  subscribers: PushSubscriber[];
}

export async function fetchPushSubscribers(token: string): Promise<PushSubscribers> {
  const answer = await adminRequest(token, '/api/admin-push-subscribers', {
    failure: failure('Ошибка загрузки пользователей с push'),
  });
  return {
    users: count(answer.users),
    devices: count(answer.devices),
    companies: count(answer.companies),
    subscribers: rowsOf(answer, ['subscribers']).map(readSubscriber),
  };
}

interface JournalFilter {
  login?: string;
  inn?: string;
  action?: string;
  limit: number;
}

interface PushControlJournalAnswer {
  count: number;
  entries: PushControlJournalEntry[];
  notice: string;
}

export async function fetchPushControlJournal(token: string, filter: JournalFilter): Promise<PushControlJournalAnswer> {
  const { login, inn, action, limit } = filter;
  const query = buildAdminQuery({ login, inn, action, limit });
  const answer = await adminRequest(token, `/api/admin-push-control-journal${query}`, {
    failure: failure('Ошибка загрузки журнала push'),
  });
  return {
    count: count(answer.count),
    entries: rowsOf(answer, ['entries']).map(readJournalEntry),
    notice: asText(answer.notice),
  };
}

const TEMPLATES_PATH = '/api/admin-push-templates';
/**
 * Exported because usePushTemplates passes it to fetchPushTemplates as well: its save loads the
 * present templates first, and a failure of that load has to read as a failed save.
 */
export const TEMPLATES_NOT_SAVED = 'Ошибка сохранения шаблонов push';

interface PushTemplatesAnswer {
  templates: readonly PushTemplate[];
  notice: string;
}

export async function fetchPushTemplates(
  token: string,
  fallback = 'Ошибка загрузки шаблонов push',
): Promise<PushTemplatesAnswer> {
  const answer = await adminRequest(token, TEMPLATES_PATH, { failure: failure(fallback) });
  return { templates: readTemplates(answer), notice: asText(answer.notice) };
}

/** Gives the templates as they are stored now. */
export async function savePushTemplates(token: string, templates: readonly PushTemplate[]): Promise<PushTemplate[]> {
  // Sends eventId and the three editable fields; label and updatedAt are left out. The hook hands
  // over the merged full list, not just the changed templates.
  const answer = await adminRequest(token, TEMPLATES_PATH, {
    method: 'PUT',
    json: {
      templates: templates.map(({ eventId, titleTemplate, bodyTemplate, enabled }) => ({
        eventId,
        titleTemplate,
        bodyTemplate,
        enabled,
      })),
    },
    failure: failure(TEMPLATES_NOT_SAVED),
  });
  return readTemplates(answer);
}

/**
 * Both texts go through String instead of asText, so spaces and line breaks stay as stored; null
 * becomes an empty string, which stands for the standard wording. Only a literal false switches a
 * template off: a row without enabled counts as on.
 */
function readTemplates(answer: WireRecord): PushTemplate[] {
  return rowsOf(answer, ['templates']).map((row) => ({
    eventId: asText(row.eventId),
    label: asText(row.label),
    titleTemplate: String(row.titleTemplate ?? ''),
    bodyTemplate: String(row.bodyTemplate ?? ''),
    enabled: row.enabled !== false,
    updatedAt: asText(row.updatedAt),
  }));
}

export interface PushAudiencePreview {
  recipientsTotal: number;
  /** So many of them have the application. */
  withToken: number;
  withoutToken: number;
  /** The server can send at all; null when it does not say. */
  fcmConfigured: boolean | null;
  sampleLogins: string[];
}

export async function previewPushAudience(token: string, audience: PushAudience): Promise<PushAudiencePreview> {
  const answer = await adminRequest(token, '/api/admin-push-preview', {
    json: { audience },
    failure: failure('Ошибка предпросмотра получателей'),
  });
  // Only a real boolean is kept, so a missing flag or the string 'true' gives null.
  // usePushBroadcast tests for a falsy value and reports null and false alike as not configured.
  const { fcmConfigured, sampleLogins } = answer;
  return {
    recipientsTotal: count(answer.recipientsTotal),
    withToken: count(answer.withToken),
    withoutToken: count(answer.withoutToken),
    fcmConfigured: typeof fcmConfigured === 'boolean' ? fcmConfigured : null,
    sampleLogins: Array.isArray(sampleLogins) ? sampleLogins.map(asText) : [],
  };
}

export interface PushSendResult {
  dryRun: boolean;
  /** Whom a real send would reach. */
  selected: number;
  /** Users, as are those that failed. */
  sent: number;
  failed: number;
  /**
   * Counted apart from sent, as one user may have several devices.
   */
  devicesSent: number;
  skippedNoToken: number;
  /** The limit has cut the audience. */
  truncated: boolean;
  failures: { login: string; error: string }[];
}

export async function sendPushBroadcast(token: string, request: PushBroadcastRequest): Promise<PushSendResult> {
  const answer = await adminRequest(token, '/api/admin-push-send', {
    json: request,
    failure: failure('Ошибка отправки push-уведомлений'),
  });
  // The dry-run flag comes from the answer, not from the request; anything but a literal true
  // reads as a real send.
  return {
    dryRun: answer.dryRun === true,
    selected: count(answer.selected),
    sent: count(answer.sent),
    failed: count(answer.failed),
    devicesSent: count(answer.devicesSent),
    skippedNoToken: count(answer.skippedNoToken),
    truncated: answer.truncated === true,
    failures: rowsOf(answer, ['failures']).map((row) => ({ login: asText(row.login), error: asText(row.error) })),
  };
}
