import type { AuthRecord } from '@/lib/accounts/types';
import type { JsonAnswer } from '@/lib/http/answers';
import { DOWNLOAD_PATH } from '@/lib/http/endpoints';
import { errorTextFromBody, failureText, translateFileNotFound } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { isNativeShell, toApiUrl } from '@/lib/http/origins';
import { fetchJson } from '@/lib/http/request';
import { isRecord, type WireRecord } from '@/lib/wire/record';
import { documentBlob, saveBlobFile, transliterateRuToLatin } from './saveFile';
import { buildClientCurl, buildUpstreamFileRequest, type DocumentDownloadRequest, maskRecord } from './upstreamRequest';

/** The `metod` of each document type that screens offer; a type outside this list is sent as it is. */
export const DOC_TYPE_METHODS: Record<string, string> = {
  ЭР: 'ЭР',
  АПП: 'АПП',
  СЧЕТ: 'Счет',
  УПД: 'Акт',
  Реестр: 'РеестрКсчету',
};

const NOT_FOUND_TEXT = 'Документ не найден';

const GATEWAY_TIMEOUT = {
  error: 'Ошибка сервера (таймаут)',
  message:
    'Gateway timeout: шлюз оборвал ответ до JSON от /api/download (часто долгий GetFile Счёт/УПД). Ниже — ожидаемый curl в 1С.',
};
const NOT_JSON = { error: 'Некорректный ответ API', message: 'Некорректный ответ API (не JSON)' };

/** What was sent and answered, for the people who look into a failed download. Holds no credentials. */
export interface DocumentDownloadDebug extends WireRecord {
  client_body: WireRecord;
}

export interface DocumentDownloadResult {
  ok: boolean;
  /** 0 when no answer came. */
  status: number;
  error?: string;
  blob?: Blob;
  fileName?: string;
  isHtml?: boolean;
  debug: DocumentDownloadDebug;
}

/** Fetches a document and saves it; throws with a text for the user. */
export async function downloadDocument(auth: AuthRecord | null, request: DocumentDownloadRequest): Promise<void> {
  const { ok, blob, fileName, error } = await fetchDocumentWithDebug(auth, request);
  if (!ok || !blob || !fileName) throw new Error(error || NOT_FOUND_TEXT);
  await saveBlobFile(blob, fileName);
}

/** Fetches a document with a record of the exchange. Never throws: a failure stands in the result. */
export async function fetchDocumentWithDebug(
  auth: AuthRecord | null,
  request: DocumentDownloadRequest,
): Promise<DocumentDownloadResult> {
  const body = downloadBody(auth, request);
  const address = isNativeShell() ? toApiUrl(DOWNLOAD_PATH) : DOWNLOAD_PATH;
  const exchange = { request, body, address };

  let answer: JsonAnswer;
  try {
    answer = await fetchJson(address, jsonPost(body));
  } catch (failure) {
    const message = failure instanceof Error ? failure.message : '';
    const details = { error: 'network', message, upstream_response_summary: message };
    const error = failureText(failure, 'Сеть недоступна');
    return { ok: false, status: 0, error, debug: describeExchange(exchange, 0, false, details) };
  }

  const { status, isJson, data } = answer;
  if (!isJson) {
    const { error, message } = status === 504 ? GATEWAY_TIMEOUT : NOT_JSON;
    const details = {
      error: 'invalid_json',
      message,
      upstream_response_summary: message,
      upstream_status: status,
    };
    return { ok: false, status, error, debug: describeExchange(exchange, status, false, details) };
  }
  return readDocument(exchange, status, isRecord(data) ? data : {});
}

/** The company of the account replaces the one of the request. Without credentials only the request itself is sent. */
function downloadBody(auth: AuthRecord | null, request: DocumentDownloadRequest): WireRecord {
  const { metod, number } = request;
  const dateDoc = request.dateDoc || undefined;
  const dateDog = request.dateDog || undefined;
  const inn = request.inn || undefined;
  if (!auth?.login || !auth.password) return { metod, number, dateDoc, dateDog, inn };
  const { login, password, isRegisteredUser } = auth;
  return { login, password, metod, number, dateDoc, dateDog, inn: auth.inn || inn, isRegisteredUser };
}

function readDocument(exchange: Exchange, status: number, answer: WireRecord): DocumentDownloadResult {
  const { data, name, isHtml } = answer;
  const accepted = status >= 200 && status <= 299;
  const file = accepted && typeof data === 'string' && data && typeof name === 'string' && name ? { data, name } : null;
  const debug = describeExchange(exchange, status, file !== null, answerDetails(answer));
  if (!file) {
    return { ok: false, status, error: accepted ? NOT_FOUND_TEXT : refusalText(status, answer), debug };
  }
  try {
    const blob = documentBlob(file.data, isHtml === true);
    return { ok: true, status, blob, fileName: transliterateRuToLatin(file.name), isHtml: isHtml === true, debug };
  } catch (failure) {
    return { ok: false, status, error: failureText(failure), debug: { ...debug, ok: false } };
  }
}

function refusalText(status: number, answer: WireRecord): string {
  if (status >= 500) return 'Ошибка сервера';
  const message = typeof answer.message === 'string' ? answer.message.trim() : '';
  const error = errorTextFromBody(answer, '');
  if (status === 404) return message || translateFileNotFound(error) || NOT_FOUND_TEXT;
  return message || error || 'Не удалось получить документ';
}

interface Exchange {
  request: DocumentDownloadRequest;
  body: WireRecord;
  address: string;
}

/** What the back end itself tells about the exchange. Its empty fields do not hide the portal's own description. */
function answerDetails({ debug, error, message }: WireRecord): WireRecord {
  const told = Object.entries({ ...(isRecord(debug) ? debug : {}), error, message });
  return Object.fromEntries(told.filter(([, value]) => value !== undefined && value !== null && value !== ''));
}

function describeExchange(
  { request, body, address }: Exchange,
  httpStatus: number,
  ok: boolean,
  details: WireRecord,
): DocumentDownloadDebug {
  const { metod, number, dateDoc } = request;
  const client_body = maskRecord(body);
  return {
    ...maskRecord({
      ok,
      httpStatus,
      metod,
      number,
      ...(dateDoc ? { dateDoc } : {}),
      ...buildUpstreamFileRequest(request),
      client_curl: buildClientCurl(address, client_body),
      client_body,
      ...details,
    }),
    ok,
    client_body,
  };
}
