/*
 * Fetches the health figures of the integrations and turns them into a shape with no gaps, so that
 * readers needn't test for missing sections. `fetchIntegrationHealth` lets `requestReport` decide
 * whether an answer carries a report at all, then normalizes it and throws if nothing usable is
 * left. Two further requests stand apart from this: one starts the handover of accounts, the other
 * asks for the partners' health answer.
 */
import { errorTextFromBody, httpStatusMessage } from '@/lib/http/errorTexts';
import { fetchJson } from '@/lib/http/request';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../adminRequest';
import { requestReport } from './requestReport';

/**
 * Derived from what the normalizer returns, so a figure added there appears in the type by itself.
 */
export type IntegrationHealth = NonNullable<ReturnType<typeof normalizeIntegrationHealth>>;

/**
 * Makes a missing or malformed section an empty record, so the reads below it give 0 and don't
 * throw.
 */
const groupOf = (value: unknown): WireRecord => (isRecord(value) ? value : {});
/**
 * Not for averages: this would turn "nothing to average" into 0.
 */
const count = (value: unknown): number => readNumber(value) ?? 0;
/**
 * The pair of counters shared by each kind of letter. `letters(null)` gives `{ sent: 0, failed: 0
 * }`.
 */
const letters = (value: unknown) => ({ sent: count(groupOf(value).sent), failed: count(groupOf(value).failed) });

/** null when the answer reports nothing but its own failure. What it doesn't name counts as 0. */
export function normalizeIntegrationHealth(answer: unknown) {
  // Any truthy `error` voids the report, even with figures beside it. Otherwise a failure would
  // show up as a page of zeros.
  if (!isRecord(answer) || answer.error) return null;
  const telegram = groupOf(answer.telegram);
  const email = groupOf(answer.email_delivery);
  const apiErrors = groupOf(email.api_errors);
  const sendlk = groupOf(email.sendlk);
  const voice = groupOf(answer.voice_assistant);
  return {
    telegram: {
      linked_total: count(telegram.linked_total),
      active: count(telegram.active),
      pending: count(telegram.pending),
      disabled: count(telegram.disabled),
      /** In hours, like the next one. Nothing to take an average of is no average of 0. */
      avg_lifetime_hours_active: readNumber(telegram.avg_lifetime_hours_active),
      avg_pending_hours: readNumber(telegram.avg_pending_hours),
      pin_email_sent: count(telegram.pin_email_sent),
      pin_email_failed: count(telegram.pin_email_failed),
      webhook_errors: count(telegram.webhook_errors),
    },
    email_delivery: {
      registration: letters(email.registration),
      password_reset: letters(email.password_reset),
      telegram_pin: letters(email.telegram_pin),
      api_errors: {
        register: count(apiErrors.register),
        reset: count(apiErrors.reset),
        tg_webhook: count(apiErrors.tg_webhook),
      },
      /** Accounts handed on to the accounting system. */
      sendlk: { ...letters(sendlk), skipped: count(sendlk.skipped), bulk_runs: count(sendlk.bulk_runs) },
      daily: rowsOf(email, ['daily']).map((day) => ({
        day: asText(day.day),
        registration_sent: count(day.registration_sent),
        registration_failed: count(day.registration_failed),
        password_reset_sent: count(day.password_reset_sent),
        password_reset_failed: count(day.password_reset_failed),
        telegram_pin_sent: count(day.telegram_pin_sent),
        telegram_pin_failed: count(day.telegram_pin_failed),
        total_sent: count(day.total_sent),
        total_failed: count(day.total_failed),
      })),
    },
    voice_assistant: {
      linked_logins: count(voice.linked_logins),
      linked_chats_unique: count(voice.linked_chats_unique),
      link_errors: count(voice.link_errors),
      max_link_errors: count(voice.max_link_errors),
      max_webhook_errors: count(voice.max_webhook_errors),
    },
  };
}

export async function fetchIntegrationHealth(token: string, days: number): Promise<IntegrationHealth> {
  const path = `/api/admin-integration-health?days=${days}`;
  // One of these sections is enough for the body of a failed status to count as a report; the
  // sections it lacks are then filled with zeros.
  const answer = await requestReport(token, path, ['telegram', 'email_delivery', 'voice_assistant']);
  const health = normalizeIntegrationHealth(answer);
  // Reached when the answer is no record or names an error of its own. The text in the answer goes
  // first, and the general message is the fallback.
  if (!health) throw new Error(errorTextFromBody(answer, httpStatusMessage(0)));
  return health;
}

/** Hands the active accounts on to the accounting system, and says how that went. */
export async function requestSendLkSync(token: string, limit = 500) {
  const answer = await adminRequest(token, '/api/admin-sendlk-sync', {
    json: { limit },
    failure: 'Ошибка выгрузки SendLK',
  });
  // Counts the answer leaves out come back as 0, so a caller can't tell "none" from "not
  // reported".
  return { selected: count(answer.selected), sent: count(answer.sent), failed: count(answer.failed) };
}

const PARTNER_HEALTH_PATH = '/api/partner/v1/health';

/** What partners get when they ask whether the API is there, whatever it is. */
export async function fetchPartnerApiHealth(): Promise<unknown> {
  // A request that breaks off and an answer that isn't JSON end the same way, as a record with an
  // `error`. The caller therefore has something to show and no rejection to handle.
  const { isJson, data } = await fetchJson(PARTNER_HEALTH_PATH).catch(() => ({ isJson: false, data: null }));
  return isJson ? data : { error: `Не удалось загрузить ${PARTNER_HEALTH_PATH}` };
}
