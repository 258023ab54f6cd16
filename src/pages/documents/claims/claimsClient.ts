import type { AuthRecord } from '@/lib/accounts/types';
import { reloadViews } from '@/lib/async/changedData';
import {
  type Claim,
  type ClaimDetail,
  type ClaimDocument,
  type ClaimDraftBody,
  type ClaimPhoto,
  type ClaimVideoLink,
  readClaim,
  readClaimDetail,
} from '@/lib/claims/claimModel';
import { changeFailureText } from '@/lib/http/lostAnswer';
import { requestJson } from '@/lib/http/request';
import { readNumber } from '@/lib/wire/numbers';
import { isRecord, rowsOf } from '@/lib/wire/record';
import { documentsAuthHeaders } from '../documentsAuthHeaders';

const CLAIMS_PATH = '/api/claims';

/** The list of the customer's claims, as `reloadViews` knows it. */
export const OWN_CLAIMS = 'own claims';

export interface ClaimsFilter {
  /** "all" for every status. */
  status: string;
  dateFrom: string;
  dateTo: string;
}

/** The claims of the company that the credentials name. */
export async function fetchClaimsList(auth: AuthRecord, filter: ClaimsFilter): Promise<Claim[]> {
  const answer = await requestJson(CLAIMS_PATH, {
    headers: documentsAuthHeaders(auth),
    query: {
      status: filter.status === 'all' ? undefined : filter.status,
      dateFrom: filter.dateFrom || undefined,
      dateTo: filter.dateTo || undefined,
      inn: auth.inn?.trim() || undefined,
    },
    failure: 'Не удалось загрузить претензии',
  });
  return rowsOf(answer, ['claims']).map(readClaim);
}

export async function fetchClaim(auth: AuthRecord, id: number, failure: string): Promise<ClaimDetail> {
  const headers = documentsAuthHeaders(auth);
  return readClaimDetail(await requestJson(`${CLAIMS_PATH}/${id}`, { headers, failure }));
}

/** What the customer answers to a request for documents. */
export interface ClaimReply {
  action: 'upload_documents';
  photos: ClaimPhoto[];
  documents: ClaimDocument[];
  videoLinks: ClaimVideoLink[];
}

export type ClaimAction = 'submit' | 'withdraw';

export async function postClaimAction(
  auth: AuthRecord,
  id: number,
  json: { action: ClaimAction } | ClaimReply,
  failure: string,
): Promise<void> {
  await requestJson(`${CLAIMS_PATH}/${id}`, { headers: documentsAuthHeaders(auth), json, failure });
}

/** For a change that a form sends: the form is free again when its request has ended, however long the list takes. */
export async function changeFromForm<T>(request: Promise<T>): Promise<T> {
  try {
    return await request;
  } catch (failure) {
    throw new Error(changeFailureText(failure));
  } finally {
    void reloadViews(OWN_CLAIMS);
  }
}

/** A new claim without an id, else a change of that draft. Gives its id; null when the back end doesn't tell it. */
export async function saveClaimDraft(
  auth: AuthRecord,
  id: number | null,
  body: ClaimDraftBody,
): Promise<number | null> {
  const answer = await requestJson(id === null ? CLAIMS_PATH : `${CLAIMS_PATH}/${id}`, {
    headers: documentsAuthHeaders(auth),
    json: id === null ? body : { action: 'update_draft', ...body },
    failure: id === null ? 'Не удалось создать претензию' : 'Не удалось сохранить черновик',
  });
  return id ?? (isRecord(answer) ? readNumber(answer.id) : null);
}
