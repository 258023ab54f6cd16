import { readNumber } from '@/lib/wire/numbers';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { adminRequest, buildAdminQuery } from '../../adminRequest';

const PATH = '/api/admin-legal-documents';
const FAILURE = 'Ошибка запроса';

/** The name of what is loaded here. */
export const LEGAL_DATA = 'legal documents';

/** The two documents that everybody who uses the portal agrees to. */
export type LegalDocument = 'offer' | 'consent';

/** A version as the history lists it. */
export interface PublishedVersion {
  id: string;
  document_type: string;
  version_label: string;
  published_at: string;
  /** In characters. */
  body_length: number | null;
  is_current: boolean;
}

export interface LegalAcceptanceEntry {
  id: string;
  accepted_at: string;
  login: string;
  document_type: string;
  version_label: string;
}

/** What somebody agreed to last; empty texts for a document that was never accepted. */
export interface AcceptanceSummary {
  login: string;
  company_name: string;
  offer_version_label: string;
  offer_accepted_at: string;
  consent_version_label: string;
  consent_accepted_at: string;
}

export interface LegalDocuments {
  versions: PublishedVersion[];
  journal: LegalAcceptanceEntry[];
  summary: AcceptanceSummary[];
  /** Labels of the versions in force; empty where there is none. */
  current: Record<LegalDocument, string>;
}

/** The search narrows the acceptances only. */
export async function fetchLegalDocuments(token: string, search: string): Promise<LegalDocuments> {
  const answer = await adminRequest(token, PATH + buildAdminQuery({ q: search.trim() }), { failure: FAILURE });
  const current = isRecord(answer.current) ? answer.current : {};
  return {
    versions: rowsOf(answer, ['versions']).map(readVersion),
    journal: rowsOf(answer, ['journal']).map((row) => ({
      id: asText(row.id),
      accepted_at: asText(row.accepted_at),
      login: asText(row.login),
      document_type: asText(row.document_type),
      version_label: asText(row.version_label),
    })),
    summary: rowsOf(answer, ['summary']).map((row) => ({
      login: asText(row.login),
      company_name: asText(row.company_name),
      offer_version_label: asText(row.offer_version_label),
      offer_accepted_at: asText(row.offer_accepted_at),
      consent_version_label: asText(row.consent_version_label),
      consent_accepted_at: asText(row.consent_accepted_at),
    })),
    current: { offer: labelOf(current.offer), consent: labelOf(current.consent) },
  };
}

function readVersion(row: WireRecord): PublishedVersion {
  return {
    id: asText(row.id),
    document_type: asText(row.document_type),
    version_label: asText(row.version_label),
    published_at: asText(row.published_at),
    body_length: readNumber(row.body_length),
    is_current: row.is_current === true,
  };
}

const labelOf = (version: unknown): string => (isRecord(version) ? asText(version.version_label) : '');

export interface NewVersion {
  document_type: LegalDocument;
  version_label: string;
  /** Exactly as it was typed. */
  body_text: string;
}

/** From this moment on the version is in force. */
export async function publishLegalDocument(token: string, version: NewVersion): Promise<void> {
  await adminRequest(token, PATH, { json: version, failure: FAILURE });
}
