import type { AuthRecord } from '@/lib/accounts/types';
import { credentialHeaders, fetchJson, requestFile, requestJson, withWordedFailure } from '@/lib/http/request';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { type ParcelTrackingStatus, readWbSteps, type WbStep } from './wbRecords';

type QueryValues = Record<string, string | number | undefined>;

/** The query without what is blank, in the order of the values. */
export function buildWbQuery(values: QueryValues): Record<string, string> {
  const given = Object.entries(values).map(([key, value]) => [key, asText(value)] as const);
  return Object.fromEntries(given.filter(([, value]) => value !== ''));
}

export async function getWbJson(auth: AuthRecord, path: string, query: Record<string, string>): Promise<WireRecord> {
  const answer = await requestJson(`/api/wb/${path}`, { auth, query, failure: 'Ошибка загрузки' });
  return isRecord(answer) ? answer : {};
}

export async function postWbJson(auth: AuthRecord, path: string, json: WireRecord, failure: string): Promise<void> {
  await requestJson(`/api/wb/${path}`, { auth, json, failure });
}

/** Asks for the summary to be put together anew. What comes of it shows the next load. */
export async function refreshWbSummary(auth: AuthRecord): Promise<void> {
  await requestJson('/api/wb/summary/refresh', { auth, method: 'POST', failure: '', anyStatus: true }).catch(() => {});
}

export async function fetchWbExport(auth: AuthRecord, query: Record<string, string>): Promise<Blob> {
  return (await requestFile('/api/wb/export', { auth, query, failure: 'Ошибка выгрузки' })).file;
}

export interface WbUploadAnswer {
  ok: boolean;
  status: number;
  data: WireRecord;
  /** As it came: a gateway answers with a page. */
  rawText: string;
}

export async function postWbMultipart(auth: AuthRecord, path: string, form: FormData): Promise<WbUploadAnswer> {
  const request = { method: 'POST', headers: credentialHeaders(auth), body: form };
  const { accepted, status, data, text } = await withWordedFailure(fetchJson(`/api/wb/${path}`, request));
  return { ok: accepted, status, data: isRecord(data) ? data : {}, rawText: text };
}

/** `refresh` makes the back end ask the partner again. */
export async function fetchWbParcelStatus(
  auth: AuthRecord,
  code: string,
  refresh = false,
): Promise<ParcelTrackingStatus> {
  // Blanks and plus signs of a code have to arrive as they are.
  const query = `kind=posilka${refresh ? '&refresh=1' : ''}&code=${encodeURIComponent(code)}`;
  const { lastStatus, perevozka, posilkaSteps } = await getWbJson(auth, `trimo-getapi?${query}`, {});
  return { lastStatus, perevozka: asText(perevozka), posilkaSteps: readWbSteps(posilkaSteps) };
}

export async function fetchWbShipmentSteps(auth: AuthRecord, number: string): Promise<WbStep[]> {
  const { steps } = await getWbJson(auth, `trimo-getapi?kind=perevozka&number=${encodeURIComponent(number)}`, {});
  return readWbSteps(steps);
}
