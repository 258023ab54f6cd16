/*
 * Sends requests for address suggestions, geocoding, pickup points and their coordinates under a
 * customer's login, and turns loosely typed answers into typed values. The address and coordinate
 * calls go through `postOrderRequest`, which puts the credentials in both headers and body. The
 * pickup point catalogue takes its own route, passing credentials only in the body and wording its
 * failures differently. Nothing is kept here between calls.
 */
import {
  type AddressSuggestion,
  type GeocodeAnswer,
  type GeocodeRequest,
  readAddressSuggestions,
  readGeoPoint,
} from '@/lib/calculator/records';
import type { CityKey } from '@/lib/calculator/transportModes';
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { type JsonRequest, loginHeaders, requestJson } from '@/lib/http/request';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';
import { type ConfirmedCoords, type PickupPoint, readPickupPoints } from './pickupPoints';

/** In whose name an order is written. */
export interface OrderAuthScope {
  login: string;
  password: string;
  /** Tax number of the company; may be empty. */
  inn: string;
  customerName: string;
}

/** These endpoints want the credentials in the body too. */
export function orderAuthBody({ login, password, inn, customerName }: OrderAuthScope, fields: object = {}): object {
  // An empty `customerName` is left out, while an empty `inn` is still sent. `fields` come last,
  // so one named `login` or `inn` would replace the credential.
  return { login, password, inn, ...(customerName && { customerName }), ...fields };
}

export function orderAuthHeaders(scope: OrderAuthScope): Record<string, string> {
  return loginHeaders(scope);
}

/**
 * A string in `error` wins, even an empty one; otherwise the wording rests on the status alone.
 */
export function orderApiErrorText(body: unknown, { status }: Pick<Response, 'status'>): string {
  return isRecord(body) && typeof body.error === 'string' ? body.error : unexplainedText(status);
}

/** Asks `/api/documents/<path>` in the company's name. */
export async function postOrderRequest(
  scope: OrderAuthScope,
  path: string,
  fields: object,
  options: Pick<Partial<JsonRequest>, 'failure' | 'signal'> = {},
): Promise<WireRecord> {
  // `options` are spread last, so a caller's `failure` replaces `orderApiErrorText`.
  const answer = await requestJson(`/api/documents/${path}`, {
    headers: orderAuthHeaders(scope),
    json: orderAuthBody(scope, fields),
    failure: orderApiErrorText,
    ...options,
  });
  // An answer that is no record becomes an empty one, so callers can read its fields without a
  // check.
  return isRecord(answer) ? answer : {};
}

/** All pickup points that the customer has anywhere. */
export async function fetchPickupPointCatalog(
  scope: Pick<OrderAuthScope, 'login' | 'password' | 'inn'>,
): Promise<PickupPoint[]> {
  const { login, password, inn } = scope;
  const answer = await requestJson('/api/pvz-list', {
    json: { login, password, ...(inn && { inn }) },
    failure: (body, { status }) => errorTextFromBody(body, `Ошибка загрузки ПВЗ (${status})`),
  });
  return readPickupPoints(answer);
}

export async function fetchOrderAddressSuggestions(
  scope: OrderAuthScope,
  text: string,
  city: CityKey,
): Promise<AddressSuggestion[]> {
  return readAddressSuggestions(await postOrderRequest(scope, 'address-suggest', { q: text, city }));
}

export async function geocodeOrderAddress(scope: OrderAuthScope, request: GeocodeRequest): Promise<GeocodeAnswer> {
  const answer = await postOrderRequest(scope, 'geocode', request);
  const point = readGeoPoint(answer.point);
  // A request that succeeds but brings no readable point still rejects, so a returned answer has
  // coordinates.
  if (!point) throw new Error('Адрес не найден');
  return { point, fullAddress: asText(answer.fullAddress), label: asText(answer.label) };
}

export async function savePickupPointCoords(
  scope: OrderAuthScope,
  coords: ConfirmedCoords & { pvzRef: string; city: CityKey },
): Promise<void> {
  await postOrderRequest(scope, 'pvz-coords', { action: 'save', ...coords });
}
