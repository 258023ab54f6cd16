/*
 * Loads the legal texts and an account's acceptance of them, and records new acceptances. Both
 * loading calls go through `requestJson`, turn a 404 into null and hand the result to readers that
 * build a complete object from whatever arrived, so callers need not check its shape. Other
 * failures reach the caller, except in the silent variant of the acceptance.
 */
import { loginKey } from '@/lib/accounts/loginKey';
import { ApiError, requestJson } from '@/lib/http/request';
import { asText, isRecord } from '@/lib/wire/record';

export interface LegalDocumentVersion {
  id: string;
  version_label: string;
  body_text: string;
}

export interface LegalTexts {
  offer: LegalDocumentVersion | null;
  consent: LegalDocumentVersion | null;
}

export interface AcceptedVersion {
  accepted_at: string;
  version_label: string;
}

export interface LegalStatus {
  current: LegalTexts;
  accepted: { offer: AcceptedVersion | null; consent: AcceptedVersion | null };
  pending: { offer: boolean; consent: boolean; any: boolean };
}

/**
 * One object shared by `emptyLegalStatus` and `useLegalCompliance`, so it must not be changed in
 * place.
 */
export const NOTHING_PENDING: LegalStatus['pending'] = { offer: false, consent: false, any: false };

export const emptyLegalStatus: LegalStatus = {
  current: { offer: null, consent: null },
  accepted: { offer: null, consent: null },
  pending: NOTHING_PENDING,
};

/** The texts in force; null where none has been published. */
export async function fetchLegalPublic(): Promise<LegalTexts> {
  const request = requestJson('/api/legal-public', { failure: 'Не удалось загрузить документы' });
  return readTexts(await request.catch(nothingFound));
}

export async function fetchLegalStatus(login: string, password: string): Promise<LegalStatus> {
  const auth = { login: loginKey(login), password };
  const request = requestJson('/api/legal-status', { auth, failure: 'Ошибка проверки согласий' });
  return readStatus(await request.catch(nothingFound));
}

/** A back end without any documents answers 404. */
function nothingFound(failure: unknown): null {
  // Only a refusal by status can mean "nothing there". A lost connection is no `ApiError` and is
  // thrown on, so it cannot pass for missing documents.
  if (failure instanceof ApiError && failure.status === 404) return null;
  throw failure;
}

/** Records the acceptance of the named versions, or of the current ones when none is named. */
export async function postLegalAccept(
  login: string,
  password: string,
  versions: { offerVersionId?: string; consentVersionId?: string } = {},
): Promise<void> {
  // Undefined ids vanish when the body is turned into JSON, so a call without `versions` posts
  // `{}`.
  await requestJson('/api/legal-accept', {
    auth: { login: loginKey(login), password },
    json: { offer_version_id: versions.offerVersionId, consent_version_id: versions.consentVersionId },
    failure: 'Не удалось сохранить принятие',
  });
}

/** Records the acceptance in the background; a failure must not keep anybody from working. */
export function acceptLegalSilently(login: string, password: string): void {
  // The caller does not wait for the request; the `catch` also keeps a failure from becoming an
  // unhandled rejection.
  postLegalAccept(login, password).catch((failure: unknown) => console.warn('legal-accept:', failure));
}

function readTexts(data: unknown): LegalTexts {
  const answer = isRecord(data) ? data : {};
  return { offer: readVersion(answer.offer), consent: readVersion(answer.consent) };
}

/**
 * Any record gives a version, even one without a usable text, so a non-null result does not
 * promise a `body_text`; `shownTexts` therefore tests the text itself.
 */
function readVersion(value: unknown): LegalDocumentVersion | null {
  if (!isRecord(value)) return null;
  return {
    id: asText(value.id),
    version_label: asText(value.version_label),
    body_text: asText(value.body_text),
  };
}

function readAccepted(value: unknown): AcceptedVersion | null {
  if (!isRecord(value)) return null;
  return { accepted_at: asText(value.accepted_at), version_label: asText(value.version_label) };
}

function readStatus(data: unknown): LegalStatus {
  const answer = isRecord(data) ? data : {};
  const accepted = isRecord(answer.accepted) ? answer.accepted : {};
  const pending = isRecord(answer.pending) ? answer.pending : {};
  return {
    current: readTexts(answer.current),
    accepted: { offer: readAccepted(accepted.offer), consent: readAccepted(accepted.consent) },
    pending: {
      offer: pending.offer === true,
      consent: pending.consent === true,
      any: pending.any === true,
    },
  };
}
