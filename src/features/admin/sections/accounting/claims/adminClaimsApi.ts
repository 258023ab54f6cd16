import {
  type Claim,
  type ClaimCustomerPayload,
  type ClaimDetail,
  type ClaimStatus,
  readClaim,
  readClaimDetail,
} from '@/lib/claims/claimModel';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, textsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest } from '../../../adminRequest';

/** The name of the list, which decisions change. */
export const CLAIM_LIST = 'claims';
/** The name of the cards, which replies change. */
export const CLAIM_CARDS = 'claim cards';

/** A claim as the console knows it. */
export interface AdminClaim extends Claim {
  /** In roubles; null until somebody has decided. */
  approvedAmount: number | null;
  /** Who minds the claim. */
  expertLogin: string;
  daysInWork: number;
}

export interface AdminClaimsKpi {
  activeCount: number;
  overdueCount: number;
  /** Both sums are in roubles. */
  requestedSum: number;
  approvedSum: number;
}

/** How many claims came on one day. */
export interface AdminClaimsChartPoint {
  /** "YYYY-MM-DD" */
  day: string;
  count: number;
}

export interface AdminClaimsAnswer {
  claims: readonly AdminClaim[];
  kpi: AdminClaimsKpi | null;
  /** Oldest first. */
  chart: readonly AdminClaimsChartPoint[];
}

export interface AdminClaimEvent {
  id: number;
  eventType: string;
  toStatus: string;
  createdAt: string;
}

export interface AdminClaimDetail extends Pick<ClaimDetail, 'photos' | 'documents' | 'videoLinks'> {
  claim: AdminClaim;
  claimTypeLabel: string;
  /** What the customer stated beside the claim's own fields. */
  customerPayload: ClaimCustomerPayload | null;
  /** Oldest first. */
  events: readonly AdminClaimEvent[];
}

function readAdminClaim(row: WireRecord): AdminClaim {
  return {
    ...readClaim(row),
    // Only a claim that says so is a new one.
    status: asText(row.status),
    approvedAmount: readNumber(row.approvedAmount),
    expertLogin: asText(row.expertLogin),
    daysInWork: readNumber(row.daysInWork) ?? 0,
  };
}

const readKpi = (kpi: WireRecord): AdminClaimsKpi => ({
  activeCount: readNumber(kpi.activeCount) ?? 0,
  overdueCount: readNumber(kpi.overdueCount) ?? 0,
  requestedSum: readNumber(kpi.requestedSum) ?? 0,
  approvedSum: readNumber(kpi.approvedSum) ?? 0,
});

/** The claims of all customers; an empty filter narrows nothing. */
export async function fetchAdminClaims(
  token: string,
  { status, q }: { status: string; q: string },
): Promise<AdminClaimsAnswer> {
  const { claims, kpi, chart } = await adminRequest(token, '/api/admin-claims', {
    query: { status: status || undefined, q: q.trim() || undefined },
    failure: 'Ошибка загрузки претензий',
  });
  return {
    claims: rowsOf(claims).map(readAdminClaim),
    kpi: isRecord(kpi) ? readKpi(kpi) : null,
    chart: rowsOf(chart).map(({ day, count }) => ({ day: asText(day), count: readNumber(count) ?? 0 })),
  };
}

export async function fetchAdminClaimDetail(token: string, id: number): Promise<AdminClaimDetail> {
  const failure = 'Ошибка загрузки карточки претензии';
  const answer = await adminRequest(token, '/api/admin-claim-detail', { query: { id }, failure });
  const { claim, claimTypeLabel, customerPayload, events } = answer;
  if (!isRecord(claim) || readNumber(claim.id) === null) throw new Error(failure);
  const { photos, documents, videoLinks } = readClaimDetail(answer);
  return {
    claim: readAdminClaim(claim),
    claimTypeLabel: asText(claimTypeLabel),
    customerPayload: isRecord(customerPayload) ? readCustomerPayload(customerPayload) : null,
    photos,
    documents,
    videoLinks,
    events: rowsOf(events).map((row) => ({
      id: readNumber(row.id) ?? 0,
      eventType: asText(row.eventType),
      toStatus: asText(row.toStatus),
      createdAt: asText(row.createdAt),
    })),
  };
}

function readCustomerPayload(payload: WireRecord): ClaimCustomerPayload {
  return {
    contactName: asText(payload.contactName),
    selectedPlaces: textsOf(payload.selectedPlaces),
    manipulationSigns: textsOf(payload.manipulationSigns),
    packagingTypes: textsOf(payload.packagingTypes),
  };
}

interface StatusChange {
  claimId: number;
  status: ClaimStatus;
  approvedAmount?: number;
  expertLogin?: string;
  managerNote?: string;
  leaderComment?: string;
  /** The customer is told by a push message. */
  enqueuePush: true;
}

interface Deletion {
  action: 'delete';
  claimId: number;
}

/** What the carrier answers the customer. */
export interface ClaimReplyBody extends Pick<ClaimDetail, 'photos' | 'documents' | 'videoLinks'> {
  action: 'upload_documents';
  claimId: number;
  actorRole: 'manager' | 'leader';
  managerNote?: string;
  leaderComment?: string;
  enqueuePush: false;
}

/** `failure` is said where the answer gives no reason. */
export async function postAdminClaimUpdate(
  token: string,
  body: StatusChange | Deletion | ClaimReplyBody,
  failure: string,
): Promise<void> {
  await adminRequest(token, '/api/admin-claim-update', {
    json: body,
    failure: (answer, { ok, status, isJson, text }) =>
      ok || isJson || !text ? errorTextFromBody(answer, failure) : gatewayReason(status),
  });
}

/** A gateway answers with a web page of its own, mostly because of large files. */
const gatewayReason = (status: number): string =>
  status === 413 ? 'Файл или запрос слишком большой (лимит размера)' : `Ошибка ${status}`;
