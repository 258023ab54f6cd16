import { cargoStatusText } from '@/lib/cargo/statusChain';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';

/** What the section shows: lists of groups, and the summary that brings them together. */
export type WbTab = 'inbound' | 'returned' | 'claims' | 'summary';

/** The shipments of one status at the partner. Amounts are decimal texts. */
export interface WbStatusGroup {
  status: string;
  rowCount: number;
  totalClaimRub: string;
  totalInboundRub: string;
}

export interface WbSummaryHeader {
  /** When the back end last put the summary together. */
  formedAt: string | null;
  placeCount: number;
  totalClaimRub: string;
  totalInboundRub: string;
  totalNotInInboundClaimRub: string;
  rowCountNotInInbound: number;
  inboundByTrimoStatus: WbStatusGroup[];
}

const amount = (value: unknown): string => asText(value) || '0';
const count = (value: unknown): number => readNumber(value) ?? 0;

/** Null for an answer without totals; `total` is the number of its rows. */
export function normalizeWbSummaryHeader(header: unknown, total: number): WbSummaryHeader | null {
  if (!isRecord(header)) return null;
  return {
    formedAt: typeof header.formedAt === 'string' ? header.formedAt : null,
    placeCount: readNumber(header.placeCount) ?? total,
    totalClaimRub: amount(header.totalClaimRub),
    totalInboundRub: amount(header.totalInboundRub),
    totalNotInInboundClaimRub: amount(header.totalNotInInboundClaimRub),
    rowCountNotInInbound: count(header.rowCountNotInInbound),
    inboundByTrimoStatus: rowsOf(header, ['inboundByTrimoStatus']).map((group) => ({
      status: wbStatusText(group.status),
      rowCount: count(group.rowCount),
      totalClaimRub: amount(group.totalClaimRub),
      totalInboundRub: amount(group.totalInboundRub),
    })),
  };
}

/** A status as text; one that was lost on its way through another program counts as none. */
export function wbStatusText(status: unknown): string {
  const text = cargoStatusText(status).trim();
  return text === '[object Object]' ? '' : text;
}

export interface WbStep {
  title: string;
  date: string;
}

/** What the partner knows of a parcel. */
export interface ParcelTrackingStatus {
  lastStatus: unknown;
  /** The partner's shipment. */
  perevozka: string;
  posilkaSteps: WbStep[];
}

export const NO_PARCEL_STATUS: ParcelTrackingStatus = { lastStatus: '', perevozka: '', posilkaSteps: [] };

export function readWbSteps(steps: unknown): WbStep[] {
  return rowsOf(steps).map((step: WireRecord) => ({ title: asText(step.title), date: asText(step.date) }));
}
