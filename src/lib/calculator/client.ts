/*
 * Talks to the calculator's back end: addresses, distances, options, quotes, orders, offers by
 * mail and drafts. Most calls go through `askCalculator`, which adds the credentials, turns a
 * failed status into an error text and hands back a plain object; a reader then checks the part
 * that is needed, and `required` rejects when it is absent. Orders add a time limit and treat an
 * unreadable success as an unknown outcome. Submission to the accounting system takes a path of
 * its own, because there a failure is returned as data. `formatCalcFetchError` relies on the "HTTP
 * 503" form that `calcHttpErrorText` writes.
 */
import type { AuthRecord } from '@/lib/accounts/types';
import { NoAnswerError, unexplainedText } from '@/lib/http/errorTexts';
import { getApiBaseUrl } from '@/lib/http/origins';
import { fetchJson, type JsonRequest, requestJson } from '@/lib/http/request';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import {
  type AddressSuggestion,
  type CalcDraft,
  type CalcOptions,
  type CalcOrderRequest,
  type CalcQuote,
  type CalcQuoteRequest,
  type CalcRequestStatus,
  type GeocodeAnswer,
  type GeocodeRequest,
  type GeoPoint,
  type PartyLookup,
  readAddressSuggestions,
  readCalcDraft,
  readCalcOptions,
  readCalcQuote,
  readGeoPoint,
} from './records';
import type { CityKey, Direction } from './transportModes';

const CALCULATOR_PATH = '/api/quarn-calculator/';

/** Who asks; null is a guest. */
export type CalcAuth = Pick<AuthRecord, 'login' | 'password'> | null;

/**
 * A blank login or password makes the request a guest's one: either both credential headers are
 * sent or neither. Trimming serves the check only; the values go out as they were given.
 */
export function calcAuthHeaders(auth: CalcAuth): Record<string, string> {
  const headers = { 'Content-Type': 'application/json' };
  if (!auth?.login.trim() || !auth.password.trim()) return headers;
  return { ...headers, 'x-login': auth.login, 'x-password': auth.password };
}

// ---------- Error texts ----------

const STATUS_TEXTS: Record<number, string> = {
  502: 'сервис подсказок временно недоступен',
  503: 'сервис временно недоступен',
  504: 'сервер долго не отвечает',
};

/** What the screens say for these statuses. */
const GATEWAY_TEXTS: Record<string, string> = {
  502: 'Сервис временно недоступен. Подождите и попробуйте снова.',
  503: 'Сервис временно недоступен. Попробуйте через минуту.',
  504: 'Сервер долго не отвечает. Попробуйте ещё раз.',
};

/** The same where an organisation is looked up: beside that stands a field for its name. */
const GATEWAY_HINTS: Record<number, string> = {
  502: 'Сервис подсказок временно недоступен. Подождите и попробуйте снова или введите наименование вручную.',
  503: 'Сервис временно недоступен. Попробуйте через минуту или введите наименование вручную.',
  504: 'Сервер долго не отвечает. Попробуйте ещё раз или введите наименование вручную.',
};

/**
 * Null means that the server gave no text, which is different from an empty one. Callers join it
 * with `??` for that reason.
 */
const serverText = (body: unknown) => (isRecord(body) && typeof body.error === 'string' ? body.error : null);

/** The server's own text, even an empty one: the screen then shows its fallback. */
export function calcHttpErrorText({ status }: { status: number }, body: unknown): string {
  // For 503 without a server text this gives "HTTP 503: " and the short words.
  // `formatCalcFetchError` later finds the number in it, so the "HTTP" prefix must stay.
  const text = STATUS_TEXTS[status];
  return serverText(body) ?? (text ? `HTTP ${status}: ${text}` : unexplainedText(status));
}

/**
 * Gives "" for a status without a hint, so that a caller can go on to another text with `||`.
 */
export function gatewayErrorHint(status: number): string {
  return GATEWAY_HINTS[status] ?? '';
}

/** Words a caught failure for the screen. */
export function formatCalcFetchError(failure: unknown, fallback: string): string {
  // Something thrown that is not an `Error` has no usable message and ends at the fallback.
  const message = failure instanceof Error ? failure.message : '';
  // The three browser families word a lost connection differently.
  if (/failed to fetch|load failed|networkerror/i.test(message)) {
    return 'Не удалось связаться с сервером. Обновите страницу или попробуйте позже.';
  }
  // Without a match `status` is "", which has no entry, so the message itself is shown. "HTTP 500"
  // is matched but has no entry either and stays as it is.
  const [, status = ''] = /\bHTTP\s+(\d+)\b/.exec(message) ?? [];
  return GATEWAY_TEXTS[status] ?? (message || fallback);
}

// ---------- Requests ----------

async function askCalculator(auth: CalcAuth, path: string, request: Partial<JsonRequest> = {}): Promise<WireRecord> {
  const answer = await requestJson(CALCULATOR_PATH + path, {
    headers: calcAuthHeaders(auth),
    // Stands before the spread, so a caller's own `failure` replaces it, as `fetchPartyByInn`
    // does. Headers passed in `request` would likewise replace the credentials as a whole.
    failure: (body, response) => calcHttpErrorText(response, body),
    ...request,
  });
  // An answer that is not an object becomes an empty one. Callers can then take fields from it
  // freely, and the missing field is reported by their own check.
  return isRecord(answer) ? answer : {};
}

const post = (auth: CalcAuth, path: string, json: object) => askCalculator(auth, path, { json });

/**
 * Only null and undefined count as missing. An empty text or 0 passes, so a caller that cannot use
 * "" has to turn it into null first.
 */
function required<T>(value: T | null | undefined, missingText: string): T {
  if (value === null || value === undefined) throw new Error(missingText);
  return value;
}

export async function fetchAddressSuggestions(
  auth: CalcAuth,
  query: string,
  city: CityKey,
): Promise<AddressSuggestion[]> {
  return readAddressSuggestions(await post(auth, 'suggest', { q: query, city }));
}

export async function geocodeCalcAddress(auth: CalcAuth, request: GeocodeRequest): Promise<GeocodeAnswer> {
  const answer = await post(auth, 'geocode', request);
  const fullAddress = asText(answer.fullAddress);
  // A point without a full address is of no use, so it is treated as an empty answer even when its
  // coordinates can be read.
  const point = required(fullAddress ? readGeoPoint(answer.point) : null, 'Пустой ответ геокодера');
  return { label: asText(answer.label) || fullAddress, fullAddress, point };
}

export async function fetchWarehouseDistance(auth: CalcAuth, city: CityKey, point: GeoPoint) {
  const answer = await post(auth, 'distance', { city, ...point });
  // An unreadable `km` becomes 0, while the two other figures stay null, so that "not known" can
  // still be told from a distance there.
  return {
    km: readNumber(answer.km) ?? 0,
    osrmKm: readNumber(answer.osrmKm),
    dgisKm: readNumber(answer.dgisKm),
  };
}

export async function fetchCalcOptions(
  auth: CalcAuth,
  direction: Direction,
  chargeableKg: number,
): Promise<CalcOptions> {
  // Spreading `false` adds nothing. A weight of 25.5 gives `chargeable_kg=25.5`; 0, a negative
  // number and NaN leave the field out.
  const query = { direction, ...(chargeableKg > 0 && { chargeable_kg: chargeableKg }) };
  const { options } = await askCalculator(auth, 'options', { query });
  return required(readCalcOptions(options), 'Пустой ответ опций');
}

export async function fetchPartyByInn(auth: CalcAuth, innText: string): Promise<PartyLookup> {
  const { party, partnerDirectory } = await askCalculator(auth, 'party-by-inn', {
    json: { inn: innText.replace(/\D/g, '') },
    // The order matters: the server's own text, even an empty one, then the hint that offers the
    // name field, and the general text for statuses without a hint.
    failure: (body, response) =>
      serverText(body) ?? (gatewayErrorHint(response.status) || calcHttpErrorText(response, body)),
  });
  const fullName = isRecord(party) ? asText(party.fullName) : '';
  // An accepted answer may still lack the organisation. Without a full name nothing has been
  // found, and this is told before anything about the partner.
  if (!isRecord(party) || !fullName) throw new Error('Организация не найдена');
  const label = isRecord(partnerDirectory) ? asText(partnerDirectory.label) : '';
  // The lookup fails as a whole when the partner's label is missing, although the organisation is
  // known by then: callers can count on both parts.
  if (!isRecord(partnerDirectory) || !label) throw new Error('Не удалось проверить партнёра');
  return {
    party: { inn: asText(party.inn), fullName },
    partnerDirectory: { label, kind: asText(partnerDirectory.kind), hasEdo: partnerDirectory.hasEdo === true },
  };
}

export async function fetchCalcQuote(auth: CalcAuth, request: CalcQuoteRequest): Promise<CalcQuote> {
  const { quote } = await post(auth, 'quote', request);
  return required(readCalcQuote(quote), 'Пустой ответ расчёта');
}

export interface PlacedCalcOrder {
  nomerZayavki: string;
  quote: CalcQuote;
  quoteId: string;
}

/** After so long nobody waits any more for what has become of an order. */
const ORDER_TIMEOUT_MS = 120_000;

async function postOrder(auth: CalcAuth, path: string, json: object): Promise<WireRecord> {
  // The time limit of two minutes ends the wait on this side. It does not take back a request that
  // the back end has already received.
  return askCalculator(auth, path, { json, signal: AbortSignal.timeout(ORDER_TIMEOUT_MS) });
}

/**
 * Customers' and guests' orders both pass through here. Only a missing quote fails; an absent
 * `nomerZayavki` is passed on as an empty text. The error's type matters, since `isLostAnswer`
 * recognises it and tells such an outcome from a refusal.
 */
function readPlacedOrder(answer: WireRecord): PlacedCalcOrder {
  const quote = readCalcQuote(answer.quote);
  // The back end has not refused: there may be an order.
  if (!quote) throw new NoAnswerError('Пустой ответ оформления');
  return { nomerZayavki: asText(answer.nomerZayavki), quote, quoteId: asText(answer.quoteId) || quote.quoteId };
}

export async function submitCalcOrder(auth: CalcAuth, request: CalcOrderRequest): Promise<PlacedCalcOrder> {
  return readPlacedOrder(await postOrder(auth, 'order', request));
}

/**
 * A guest is not identified by headers, so the contacts travel in the body together with the
 * order.
 */
export interface GuestCalcOrder extends CalcOrderRequest {
  /** The form, with `guestContactPhone` and `guestContactEmail` in it. */
  formState: object;
  contactPhone: string;
  contactEmail: string;
}

export async function submitGuestQuarnCalculatorOrder(order: GuestCalcOrder) {
  // Passing null keeps credentials out of the request, whoever may be signed in.
  const answer = await postOrder(null, 'guest-order', order);
  return {
    ...readPlacedOrder(answer),
    draftId: asText(answer.draftId),
    message: asText(answer.message) || 'Заявка оформлена. Менеджер с вами свяжется.',
  };
}

// ---------- Commercial offer ----------

export async function previewQuoteEmail(auth: CalcAuth, request: CalcOrderRequest) {
  const answer = await post(auth, 'preview-quote-email', request);
  // `required` lets an empty text pass, so "" is made null here and an empty preview is rejected.
  // An empty subject is accepted.
  return { html: required(asText(answer.html) || null, 'Пустой предпросмотр'), subject: asText(answer.subject) };
}

export interface QuoteEmail extends CalcOrderRequest {
  email: string;
  formState: object;
  nomerZayavki?: string;
  draftId?: string;
}

/** Sends the offer and gives the id of the draft that the back end keeps with it. */
export async function sendQuoteEmail(auth: CalcAuth, email: QuoteEmail): Promise<string> {
  // Gives "" when the answer names no draft; the sending itself has then still been accepted.
  return asText((await post(auth, 'send-quote-email', email)).draftId);
}

// ---------- Drafts and requests ----------

export interface CalcDraftFields {
  /** Absent for a new draft. */
  id?: string;
  title?: string;
  status: CalcRequestStatus;
  nomerZayavki?: string;
  formState: object;
  quote: CalcQuote | null;
}

/**
 * Entries that cannot be read are dropped, so one damaged draft does not cost the whole list. An
 * answer without a list gives an empty one and no error.
 */
const readDrafts = ({ drafts }: WireRecord): CalcDraft[] =>
  Array.isArray(drafts) ? drafts.map(readCalcDraft).filter((draft) => draft !== null) : [];

export async function saveCalcDraft(auth: CalcAuth, fields: CalcDraftFields): Promise<CalcDraft> {
  const { draft } = await post(auth, 'drafts', fields);
  // The result is read from the answer and not from the fields sent, so it shows the draft as the
  // server reports it.
  return required(readCalcDraft(draft), 'Не удалось сохранить');
}

export async function fetchCalcDrafts(auth: CalcAuth): Promise<CalcDraft[]> {
  return readDrafts(await askCalculator(auth, 'drafts'));
}

export async function fetchSavedCalcDrafts(auth: CalcAuth): Promise<CalcDraft[]> {
  // The same route as `fetchCalcDrafts`, narrowed by `scope`.
  return readDrafts(await askCalculator(auth, 'drafts', { query: { scope: 'saved' } }));
}

export async function fetchCalcDraft(auth: CalcAuth, id: string): Promise<CalcDraft> {
  // With an `id` the drafts route answers with a single `draft` in place of the list.
  const { draft } = await askCalculator(auth, 'drafts', { query: { id } });
  return required(readCalcDraft(draft), 'Черновик не найден');
}

export async function deleteCalcDraft(auth: CalcAuth, id: string): Promise<void> {
  // The answer's body is not looked at: a status that is accepted is enough, and a failed one
  // rejects.
  await askCalculator(auth, 'drafts', { method: 'DELETE', query: { id } });
}

/** The requests of all customers, for managers. */
export async function fetchManagerCalcDrafts(auth: CalcAuth): Promise<CalcDraft[]> {
  return readDrafts(await askCalculator(auth, 'drafts-manager'));
}

export async function deleteCalcDraftAsManager(auth: CalcAuth, id: string): Promise<void> {
  // The managers' route is separate from the customers' one, for deleting as for listing.
  await askCalculator(auth, 'drafts-manager', { method: 'DELETE', query: { id } });
}

export async function updateCalcDraftStatus(auth: CalcAuth, id: string, status: CalcRequestStatus): Promise<CalcDraft> {
  // The method tells two uses of this route apart: PATCH sets a status, while
  // `submitCalcDraftTo1c` may send a POST with an `action` to it.
  const { draft } = await askCalculator(auth, 'draft-status', { method: 'PATCH', json: { id, status } });
  return required(readCalcDraft(draft), 'Пустой ответ');
}

// ---------- Submission to the accounting system ----------

interface CalcSubmitTrace {
  httpStatus: number;
  /** The address that answered. */
  apiRoute: string;
  nomerZayavki: string | null;
  /**
   * This field and the upstream ones are kept as received, without any check of their shape,
   * because they are there to be displayed.
   */
  request: unknown;
  upstreamRequest: unknown;
  upstream: unknown;
  request_id?: string;
}

/** Managers see the whole exchange with the accounting system, also when it failed. */
export type CalcSubmitResult =
  | (CalcSubmitTrace & { ok: true; message: string; draft: CalcDraft | null })
  | (CalcSubmitTrace & {
      ok: false;
      error: string;
      /** The same in the server's own words; "" when it gave none. */
      reason: string;
    });

/**
 * Works on the response and body alone and sends nothing. A body that is not an object is read as
 * an empty one, so even then a complete result comes out.
 */
export function buildCalcSubmitResult(
  response: { ok: boolean; status: number },
  body: unknown,
  apiRoute: string,
): CalcSubmitResult {
  const answer = isRecord(body) ? body : {};
  // Gathered before success is judged, so that both outcomes carry the same trace. `request_id` is
  // left out entirely unless it is a text.
  const trace = {
    httpStatus: response.status,
    apiRoute,
    nomerZayavki: asText(answer.nomerZayavki) || null,
    request: answer.request,
    upstreamRequest: answer.upstreamRequest ?? null,
    ...(typeof answer.request_id === 'string' && { request_id: answer.request_id }),
  };
  if (response.ok) {
    return {
      ...trace,
      ok: true,
      upstream: answer.upstream,
      message: asText(answer.message),
      draft: readCalcDraft(answer.draft),
    };
  }
  const reason = asText(answer.error);
  // Shows the most specific thing there is. Without `upstream`, a body with a `path` gives an
  // object holding just that path, and any other body is shown whole.
  const upstream = answer.upstream ?? (answer.path ? { path: answer.path } : answer);
  // The body is passed as null because its text has already been tried: the error then comes from
  // the status, such as "HTTP 404". `reason` stays "" in that case, so a reader can tell the
  // server's words from ours.
  return { ...trace, ok: false, upstream, error: reason || calcHttpErrorText(response, null), reason };
}

/** A failed status is a result too; rejects only when no answer came. */
export async function submitCalcDraftTo1c(auth: CalcAuth, id: string): Promise<CalcSubmitResult> {
  // Uses `fetchJson` and not `askCalculator`, which would throw at a failed status and lose the
  // body that managers are to see.
  const submit = async (path: string, body: object) => {
    const route = getApiBaseUrl() + CALCULATOR_PATH + path;
    const init = { method: 'POST', headers: calcAuthHeaders(auth), body: JSON.stringify(body) };
    // `accepted` is taken in place of a check of the status: a web page sent with status 200 must
    // not pass for a submission.
    const { accepted, status, data } = await fetchJson(route, init);
    return buildCalcSubmitResult({ ok: accepted, status }, data, route);
  };
  const result = await submit('submit-pending-1c', { id });
  // Back ends of an older version know the action of the status route only.
  const routeMissing = !result.ok && result.httpStatus === 404 && /route not found/i.test(result.error);
  // A second request goes out only when the first found no route, and so cannot have submitted
  // anything. Any other failure, a plain 404 among them, is returned as it is, since repeating it
  // could submit the draft twice.
  return routeMissing ? submit('draft-status', { id, action: 'submit-1c' }) : result;
}
