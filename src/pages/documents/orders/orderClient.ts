/*
 * Sends the order form's requests to the back end and turns the answers into typed values. Apart
 * from the options, which are fetched with a query, everything is posted through postOrderRequest
 * under the caller's scope. Answers are checked or normalised here, so callers get a value, null,
 * an empty list or an error with a readable text. No state is kept between calls, but a
 * translation needs the batch id that an earlier save returned.
 */
import { type CalcOptions, type CalcQuote, readCalcOptions, readCalcQuote } from '@/lib/calculator/records';
import type { Direction } from '@/lib/calculator/transportModes';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { toApiUrl } from '@/lib/http/origins';
import { requestJson } from '@/lib/http/request';
import { type OrderAuthScope, orderApiErrorText, postOrderRequest } from '@/lib/orders/orderApi';
import { type FivepostImport, normalizeFivepostImport, type UpdPlace } from '@/lib/orders/orderRows';
import { asText, isRecord } from '@/lib/wire/record';
import type { FivepostSheetRow } from './form/fivepostWorkbook';
import type { TrimoOrderBody } from './form/orderBody';
import type { OrderQuoteRequest } from './form/orderForm';
import type { OrderPoint } from './form/orderPlaces';

/** The address holds the password, where the back end reads it: it must stay out of caches and logs. */
export async function fetchOrderOptions(
  { login, password, inn }: OrderAuthScope,
  direction: Direction,
  chargeableKg: number,
): Promise<CalcOptions | null> {
  const answer = await requestJson('/api/documents/order-options', {
    query: { direction, chargeable_kg: chargeableKg, login, password, inn },
    noStore: true,
    failure: orderApiErrorText,
  });
  // An answer that is not an object counts as no options rather than as a failure.
  return isRecord(answer) ? readCalcOptions(answer.options) : null;
}

export async function fetchOrderQuote(scope: OrderAuthScope, request: OrderQuoteRequest): Promise<CalcQuote | null> {
  return readCalcQuote((await postOrderRequest(scope, 'order-quote', request)).quote);
}

/** Without the head of a data address. */
export interface OrderAttachment {
  name: string;
  mimeType?: string;
  base64: string;
}

export interface OrderSubmission extends OrderQuoteRequest {
  punktOtpravki: string;
  punktNaznacheniya: string;
  fromPvzRef?: string;
  toPvzRef?: string;
  fromAddressType: OrderPoint['addressType'];
  toAddressType: OrderPoint['addressType'];
  nomerZayavkiKlienta: string;
  dataZabora: string;
  tableRows: UpdPlace[];
  fivepostBatchId?: number;
  attachments?: OrderAttachment[];
  /** The same order as the accounting system takes it. */
  zayavkaPayload: TrimoOrderBody;
}

/** The accounting system may think about an order for longer than about anything else. */
const SUBMIT_TIMEOUT_MS = 120_000;
const SUBMIT_PATH = 'order-submit';

/** Gives the number of the new order. */
export async function submitDocumentsOrder(scope: OrderAuthScope, order: OrderSubmission): Promise<string> {
  const signal = AbortSignal.timeout(SUBMIT_TIMEOUT_MS);
  const answer = await postOrderRequest(scope, SUBMIT_PATH, order, { signal }).catch((failure: unknown) => {
    // The signal tells this function's own time limit from other failures, which pass through
    // unchanged. After a timeout it remains unknown whether the order was created, since giving up
    // here does not undo work on the server.
    throw signal.aborted ? new Error(`Timeout: POST ${toApiUrl(`/api/documents/${SUBMIT_PATH}`)}`) : failure;
  });
  const number = asText(answer.nomerZayavki);
  // An order counts as accepted only if the answer has both a number and a quote. A number alone
  // still ends in an error.
  if (!number || !answer.quote) throw new Error(errorTextFromBody(answer, 'Пустой ответ сервера'));
  return number;
}

/** Only orders that the accounting system has not taken over yet. */
export async function deleteDocumentsOrder(
  scope: OrderAuthScope,
  pendingOrderId: number,
  nomerZayavki: string,
): Promise<void> {
  // An empty order number is left out of the body instead of being sent as an empty string.
  await postOrderRequest(scope, 'order-delete', { pendingOrderId, ...(nomerZayavki && { nomerZayavki }) });
}

/** Numbers for so many places; there may be fewer. */
export async function allocateSendingIds(scope: OrderAuthScope, count: number): Promise<string[]> {
  const { ids } = await postOrderRequest(scope, 'allocate-sending-ids', { count });
  // An answer without a list gives no ids and no error. Entries keep their positions because
  // createPlaces pairs them with places by index, so blank ones must not be filtered out here.
  return Array.isArray(ids) ? ids.map(asText) : [];
}

export async function saveFivePostImport(
  scope: OrderAuthScope,
  workbook: { filename: string; route: Direction; rows: readonly FivepostSheetRow[] },
): Promise<FivepostImport> {
  const failure = failureWithStatus('Ошибка сохранения');
  return normalizeFivepostImport(await postOrderRequest(scope, 'fivepost-save', workbook, { failure }));
}

/** Takes minutes. */
export async function translateFivePostImport(scope: OrderAuthScope, batchId: number): Promise<FivepostImport> {
  const failure = failureWithStatus('Ошибка перевода');
  return normalizeFivepostImport(await postOrderRequest(scope, 'fivepost-translate', { batchId }, { failure }));
}

/**
 * Takes the text first and the failed response later. A status of 502 while saving gives the
 * fallback "Ошибка сохранения (502)", which shows which step failed and how.
 */
const failureWithStatus =
  (text: string) =>
  (body: unknown, { status }: Pick<Response, 'status'>) =>
    errorTextFromBody(body, `${text} (${status})`);
