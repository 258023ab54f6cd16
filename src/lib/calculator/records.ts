import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf } from '@/lib/wire/record';
import type { CalcPlace } from './boxes';
import { type CityKey, type Direction, type MainlineMode, parseTransportMode } from './transportModes';

// Records of the calculator's requests and answers, under the wire's field names, and the readers of the answers.

export interface GeoPoint {
  lat: number;
  lon: number;
}

/** An address with its coordinates. */
export interface PickedAddress {
  label: string;
  fullAddress: string;
  point: GeoPoint;
  city: CityKey;
  /** Code of a warehouse, reference of a pickup point, id or address of a suggestion; absent for a spot on the map. */
  sourceId?: string;
}

export interface AddressSuggestion {
  id: string;
  uri: string;
  fullAddress: string;
  label: string;
  /** Absent until the address is geocoded. */
  point?: GeoPoint;
}

/** A chosen suggestion, or a spot on the map. */
export type GeocodeRequest = { address: string; uri?: string; city: CityKey } | (GeoPoint & { city: CityKey });

export interface GeocodeAnswer {
  label: string;
  fullAddress: string;
  point: GeoPoint;
}

export interface PartyLookup {
  party: { inn: string; fullName: string };
  partnerDirectory: { label: string; kind: string; hasEdo: boolean };
}

export interface MainlineOption {
  mode: MainlineMode;
  label: string;
  deliveryDays: number;
  estimatedRub: number;
  billableWeightKg: number;
  pricePerKg: number;
}

export interface CalcExtra {
  code: string;
  label: string;
  description: string;
}

export interface CalcOptions {
  /** Kilograms that a cubic metre counts as; 0 when the answer names none. */
  volumetricFactor: number;
  mainlineOptions: MainlineOption[];
  extras: CalcExtra[];
}

export interface CalcParty {
  mode: string;
  phone: string;
  fullName: string;
}

export interface CalcQuoteRequest {
  from: PickedAddress;
  to: PickedAddress;
  places: CalcPlace[];
  mainlineMode: MainlineMode;
  direction: Direction;
  declaredValueRub: number;
  extraCodes: string[];
  customerParty: { mode: string; inn: string; companyName: string };
  fromParty: CalcParty;
  toParty: CalcParty;
}

export interface CalcOrderRequest extends CalcQuoteRequest {
  /** Planned pickup date, "YYYY-MM-DD". */
  dataZabora: string;
}

export interface CalcQuoteLine {
  key: string;
  label: string;
  amountRub: number;
  /** An informational line names a service without adding to the total. */
  meta: { informational: boolean };
}

export interface CalcQuote {
  direction: string;
  lines: CalcQuoteLine[];
  totalRub: number;
  deliveryDays: number;
  tariffBasisFootnote: string;
  warnings: string[];
  mainlineOptions: MainlineOption[];
  quoteId: string;
}

export const CALC_REQUEST_STATUSES = ['draft', 'new', 'awaiting_call', 'agreed', 'rejected', 'submitted'] as const;

export type CalcRequestStatus = (typeof CALC_REQUEST_STATUSES)[number];

/** Waits for a manager: it can be sent, and nobody may tidy it away. */
export const isLiveRequest = (status: CalcRequestStatus): boolean =>
  status === 'new' || status === 'awaiting_call' || status === 'agreed';

/** A saved calculation: a draft, or a request on its way into the accounting system. */
export interface CalcDraft {
  id: string;
  title: string;
  status: CalcRequestStatus;
  /** Number of the order; "" until there is one. */
  nomerZayavki: string;
  loginKey: string;
  /** The calculator's form as it was saved; the calculator reads it. */
  formState: unknown;
  quoteResult: CalcQuote | null;
  recipientEmail: string;
  createdAt: string;
  updatedAt: string;
  /** The order as the orders journal shows it, once it is there. */
  documentsOrderJournal: unknown;
}

// Answers keep the fields that no screen reads: a quote goes back to the server with its draft.

const amount = (value: unknown): number => readNumber(value) ?? 0;

export function readGeoPoint(value: unknown): GeoPoint | null {
  if (!isRecord(value)) return null;
  const lat = readNumber(value.lat);
  const lon = readNumber(value.lon);
  return lat === null || lon === null ? null : { lat, lon };
}

export function readAddressSuggestions(value: unknown): AddressSuggestion[] {
  return rowsOf(value).map((row) => {
    const point = readGeoPoint(row.point);
    return {
      id: asText(row.id),
      uri: asText(row.uri),
      fullAddress: asText(row.fullAddress),
      label: asText(row.label),
      ...(point && { point }),
    };
  });
}

/** Who has emptied a price offers nothing for free. */
function readMainlineOptions(value: unknown): MainlineOption[] {
  const offered = rowsOf(value).filter(({ pricePerKg }) => readNumber(pricePerKg) !== 0);
  return offered.map((row) => ({
    ...row,
    mode: parseTransportMode(row.mode),
    label: asText(row.label),
    deliveryDays: amount(row.deliveryDays),
    estimatedRub: amount(row.estimatedRub),
    billableWeightKg: amount(row.billableWeightKg),
    pricePerKg: amount(row.pricePerKg),
  }));
}

export function readCalcOptions(value: unknown): CalcOptions | null {
  if (!isRecord(value)) return null;
  return {
    ...value,
    volumetricFactor: amount(value.volumetricFactor),
    mainlineOptions: readMainlineOptions(value.mainlineOptions),
    extras: rowsOf(value.extras).map((row) => ({
      code: asText(row.code),
      label: asText(row.label),
      description: asText(row.description),
    })),
  };
}

export function readCalcQuote(value: unknown): CalcQuote | null {
  if (!isRecord(value)) return null;
  return {
    ...value,
    direction: asText(value.direction),
    lines: rowsOf(value.lines).map((row) => ({
      ...row,
      key: asText(row.key),
      label: asText(row.label),
      amountRub: amount(row.amountRub),
      meta: { informational: isRecord(row.meta) && row.meta.informational === true },
    })),
    totalRub: amount(value.totalRub),
    deliveryDays: amount(value.deliveryDays),
    tariffBasisFootnote: asText(value.tariffBasisFootnote),
    warnings: textsOf(value.warnings),
    mainlineOptions: readMainlineOptions(value.mainlineOptions),
    quoteId: asText(value.quoteId),
  };
}

export function readCalcDraft(value: unknown): CalcDraft | null {
  if (!isRecord(value)) return null;
  return {
    ...value,
    id: asText(value.id),
    title: asText(value.title),
    status: CALC_REQUEST_STATUSES.find((status) => status === value.status) ?? 'draft',
    nomerZayavki: asText(value.nomerZayavki),
    loginKey: asText(value.loginKey),
    formState: value.formState,
    quoteResult: readCalcQuote(value.quoteResult),
    recipientEmail: asText(value.recipientEmail),
    createdAt: asText(value.createdAt),
    updatedAt: asText(value.updatedAt),
    documentsOrderJournal: value.documentsOrderJournal,
  };
}
