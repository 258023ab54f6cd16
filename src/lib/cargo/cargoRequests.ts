import { CARGO_DETAIL_PATH, PEREVOZKI_PATH } from '@/lib/http/endpoints';
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { ApiError, fetchJson, requestJson, sendRequest } from '@/lib/http/request';
import { firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';
import { CONTAINER_KEYS, isCargoRow, type Perevozka } from './perevozka';

/** The answer for one shipment; `extractCargoDetail` tells whether there is one in it. */
export async function fetchCargoDetail(body: WireRecord): Promise<unknown> {
  try {
    return await requestJson(CARGO_DETAIL_PATH, { json: body, failure: 'Не удалось загрузить перевозку' });
  } catch (failure) {
    // Unlike other failures this one is an answer: nobody has that number.
    if (failure instanceof ApiError && failure.status === 404 && !failure.isWebPage) return null;
    throw failure;
  }
}

/** The answer for one shipment by its number alone, for the administration console. */
export function fetchCargoByNumber(number: string): Promise<unknown> {
  return requestJson(CARGO_DETAIL_PATH, {
    json: { number },
    failure: (answer, { status }) => errorTextFromBody(answer, unexplainedText(status, 'Ошибка')),
  });
}

/** The companies that the accounting system lists for a login. A refused login is an answer, too: see `ok`. */
export async function fetchCustomersForLogin(
  login: string,
  password: string,
): Promise<{ ok: boolean; data: WireRecord }> {
  const { accepted, data } = await fetchJson('/api/getcustomers', jsonPost({ login, password }));
  return { ok: accepted, data: isRecord(data) ? data : {} };
}

/** The list of shipments as the server answers it; the caller checks the status. */
export function postPerevozki(body: WireRecord): Promise<Response> {
  return sendRequest(PEREVOZKI_PATH, jsonPost(body));
}

/** The shipment in an answer: itself, the first of a list, or inside an envelope; null when there is none. */
export function extractCargoDetail(answer: unknown): Perevozka | null {
  const found: unknown = Array.isArray(answer) ? answer[0] : answer;
  // Good rows may carry the field, too, with nothing in it.
  if (!isRecord(found) || found.error) return null;
  if (isCargoRow(found)) return found;
  return CONTAINER_KEYS.map((key) => found[key]).find(isCargoRow) ?? null;
}

/** A row that a screen already holds, made ready for the cargo card. */
export function prefetchedCargoRow(row: WireRecord, number: string): Perevozka {
  const { _role } = row;
  return {
    ...row,
    Number: String(firstPresent(row, ['Number', 'number']) ?? number),
    _role: _role === 'Sender' || _role === 'Receiver' ? _role : 'Customer',
  };
}
