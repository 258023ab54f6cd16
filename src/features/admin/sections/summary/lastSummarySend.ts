/*
 * Keeps the last tried letter in the browser's storage under a key for each administrator, and
 * reads it back with its fields checked.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import { readStoredJson, writeStored } from '@/lib/browser/storage';
import { asText, isRecord } from '@/lib/wire/record';

const SUMMARY_LAST_SEND_KEY_PREFIX = 'quarn.summarySandbox.lastSend';

/** The last letter that an administrator tried out, to begin with the next time. */
export interface LastSummarySend {
  targetLogin: string;
  inn: string;
  companyName: string;
  dateFrom: string;
  dateTo: string;
}

export function summaryLastSendKey(adminLogin: string): string {
  return `${SUMMARY_LAST_SEND_KEY_PREFIX}.${loginKey(adminLogin)}`;
}

export function readLastSummarySend(adminLogin: string): LastSummarySend | null {
  // A blank login has no key of its own, so nothing is read for it, just as nothing is saved.
  const stored = adminLogin.trim() ? readStoredJson(summaryLastSendKey(adminLogin)) : null;
  // Recipient and INN are required; the other fields may come back empty.
  if (!isRecord(stored) || !asText(stored.targetLogin) || !asText(stored.inn)) return null;
  return {
    targetLogin: asText(stored.targetLogin),
    inn: asText(stored.inn),
    companyName: asText(stored.companyName),
    dateFrom: asText(stored.dateFrom),
    dateTo: asText(stored.dateTo),
  };
}

export function saveLastSummarySend(adminLogin: string, send: LastSummarySend): void {
  if (!adminLogin.trim()) return;
  // Picks the five fields by name, so extra properties of the object passed in are not stored.
  const { targetLogin, inn, companyName, dateFrom, dateTo } = send;
  writeStored(summaryLastSendKey(adminLogin), JSON.stringify({ targetLogin, inn, companyName, dateFrom, dateTo }));
}
