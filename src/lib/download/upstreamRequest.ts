import { ACCOUNTING_SERVICE_ORIGIN } from '@/lib/settings';
import { isRecord, type WireRecord } from '@/lib/wire/record';

/** The accounting system's file service. Only the back end calls it; here it is described for diagnostics. */
const FILE_SERVICE_URL = `${ACCOUNTING_SERVICE_ORIGIN}/workbase/hs/DeliveryWebService/GetFile`;

/** What a screen asks for. The dates are those of the document and of the contract, at midnight: "2026-03-05T00:00:00". */
export interface DocumentDownloadRequest {
  metod: string;
  number: string;
  dateDoc?: string;
  dateDog?: string;
  inn?: string;
}

/** Documents that the back end fetches under the company's own account instead of its service account. */
export const COMPANY_ACCOUNT_METODS = ['Договор', 'Dogovor', 'АктСверки', 'AktSverki', 'РеестрКсчету', 'ЭР', 'АПП'];

const MASK = '***';

export interface UpstreamFileRequest {
  auth_mode: 'quarn' | 'service';
  upstream_url: string;
  upstream_curl: string;
}

/** The call that the back end makes to the accounting system for this document, without its credentials. */
export function buildUpstreamFileRequest(request: DocumentDownloadRequest): UpstreamFileRequest {
  const query = new URLSearchParams({ metod: request.metod, Number: request.number });
  if (request.dateDoc) query.set('DateDoc', request.dateDoc);
  if (request.dateDog) query.set('DateDog', request.dateDog);
  const inn = request.inn?.trim();
  if (inn) query.set('INN', inn);

  const upstream_url = `${FILE_SERVICE_URL}?${query}`;
  const auth_mode = COMPANY_ACCOUNT_METODS.includes(request.metod) ? 'quarn' : 'service';
  const account = auth_mode === 'quarn' ? MASK : '<PEREVOZKI_SERVICE_LOGIN>:<PEREVOZKI_SERVICE_PASSWORD>';
  const upstream_curl = curlLines([
    `curl --location '${upstream_url}'`,
    `  --header 'Auth: Basic ${account}'`,
    `  --header 'Authorization: Basic ${MASK}'`,
    `  --header 'Accept: */*'`,
    `  --header 'Accept-Encoding: identity'`,
  ]);
  return { auth_mode, upstream_url, upstream_curl };
}

/** The command line that repeats the portal's own request. `body` must already be masked. */
export function buildClientCurl(address: string, body: WireRecord): string {
  return curlLines([
    'curl --request POST',
    `  --url '${address}'`,
    `  --header 'Content-Type: application/json'`,
    `  --data '${JSON.stringify(body).replaceAll("'", String.raw`'\''`)}'`,
  ]);
}

function curlLines(lines: string[]): string {
  return lines.join(' \\\n');
}

const AUTH_HEADER = '(?:proxy-)?auth(?:orization)?';

/** Places where a credential stands in a diagnostic text: what leads to it, then the credential itself. */
const CREDENTIALS = [
  // A header in quotes, as on a command line: 'Auth: Basic login:password'. An escaped quote does not end it.
  new RegExp(String.raw`((["'])${AUTH_HEADER}\s*:\s*)((?:'\\''|\\.|(?!\2).)+)`, 'gi'),
  // The same header, or a password, in JSON.
  new RegExp(String.raw`("(?:${AUTH_HEADER}|(?:x-)?password)"\s*:\s*(["']))((?:\\.|(?!\2).)+)`, 'gi'),
  // The header on a line of its own.
  new RegExp(String.raw`(^([\s<>]*)${AUTH_HEADER}\s*:\s*)(.+)`, 'gim'),
  // https://login:password@host
  /(\b([a-z][a-z\d+.-]*):\/\/)([^\s/'"]*:[^\s/'"]*)(?=@)/gi,
];

/** Names that stand in for a credential, such as `<adminToken>`, may be read by anybody. */
const PLACEHOLDERS = /^(?:<\w+>:?)+$/;

/** Replaces every credential in a diagnostic text by "***"; the scheme ("Basic", "Bearer") stays. */
export function maskCredentials(text: string): string {
  return CREDENTIALS.reduce(
    (masked, pattern) =>
      masked.replace(pattern, (whole, lead: string, _mark, credential: string) => {
        const scheme = /^(?:basic|bearer)\s+/i.exec(credential)?.[0] ?? '';
        return PLACEHOLDERS.test(credential.slice(scheme.length)) ? whole : lead + scheme + MASK;
      }),
    text,
  );
}

const CREDENTIAL_FIELD = new RegExp(`^(?:${AUTH_HEADER}|(?:x-)?password)$`, 'i');

/** `maskCredentials` for every text of a diagnostic record, whatever its depth. */
export function maskRecord(record: WireRecord): WireRecord {
  return Object.fromEntries(
    Object.entries(record).map(([name, value]) => [name, CREDENTIAL_FIELD.test(name) ? MASK : maskValue(value)]),
  );
}

function maskValue(value: unknown): unknown {
  if (typeof value === 'string') return maskCredentials(value);
  if (Array.isArray(value)) return value.map(maskValue);
  return isRecord(value) ? maskRecord(value) : value;
}
