import { parseJson } from '@/lib/wire/json';
import { isRecord, type WireRecord } from '@/lib/wire/record';

export interface ApiRequestExample {
  id: string;
  label: string;
  query?: Record<string, string>;
  headers?: Record<string, string>;
  body?: WireRecord;
}

/** One method of an API, as its guide lists it. */
export interface PartnerApiCatalogItem {
  /** May be several: "GET/POST". */
  method: string;
  path: string;
  navLabel: string;
  note?: string;
  examples?: readonly ApiRequestExample[];
}

/** Who tries it. */
export interface TryAuth {
  login: string;
  password: string;
  inn?: string;
  isRegisteredUser?: boolean;
}

export interface QueryRow {
  name: string;
  value: string;
  enabled: boolean;
}

/** The request as it stands in the fields. */
export interface TryRequest {
  method: string;
  path: string;
  query: readonly QueryRow[];
  /** JSON texts; an empty one is nothing. */
  headers: string;
  body: string;
  bearer: string;
}

export function methodsOf({ method }: PartnerApiCatalogItem): string[] {
  return method
    .split(/[/,|]/)
    .map((name) => name.trim().toUpperCase())
    .filter(Boolean);
}

export const hasBody = (method: string): boolean => method !== 'GET' && method !== 'HEAD';

/** Only a value that is nothing but the placeholder counts; keys never do. */
function mapTexts(value: unknown, replace: (text: string) => string): unknown {
  if (typeof value === 'string') return replace(value);
  if (Array.isArray(value)) return value.map((item) => mapTexts(item, replace));
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, mapTexts(item, replace)]));
}

const PASSWORD = '{{PASSWORD}}';

/** For the fields: everything but the password, which stays a placeholder wherever it can be seen. */
function fillExample<Value>(value: Value, { login, inn }: TryAuth): Value {
  const known: Record<string, string | undefined> = { '{{LOGIN}}': login.trim(), '{{INN}}': inn?.trim() || undefined };
  return mapTexts(value, (text) => known[text] ?? text) as Value;
}

/** The back end knows customers and portal users apart by this flag, at every depth. */
function markRegisteredUser(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(markRegisteredUser);
  if (!isRecord(value)) return value;
  const marked = Object.fromEntries(Object.entries(value).map(([key, item]) => [key, markRegisteredUser(item)]));
  return { ...marked, ...(!Object.hasOwn(value, 'isRegisteredUser') && { isRegisteredUser: true }) };
}

function fillBody(body: unknown, auth: TryAuth): unknown {
  const filled = fillExample(body, auth);
  return auth.isRegisteredUser ? markRegisteredUser(filled) : filled;
}

/** What an example puts into the fields; method and path stay as they were edited. */
export function exampleFields(
  { query = {}, headers, body }: ApiRequestExample,
  auth: TryAuth,
): Pick<TryRequest, 'query' | 'headers' | 'body'> {
  return {
    query: Object.entries(fillExample(query, auth)).map(([name, value]) => ({ name, value, enabled: true })),
    headers: headers ? JSON.stringify(fillExample(headers, auth), null, 2) : '',
    body: body ? JSON.stringify(fillBody(body, auth), null, 2) : '',
  };
}

/** The request may carry a password: whatever stands in the path, it goes to this origin. */
export function tryAddress(origin: string, { path, query }: Pick<TryRequest, 'path' | 'query'>): string {
  const rows = query.filter(({ name, enabled }) => enabled && name.trim());
  const text = new URLSearchParams(rows.map(({ name, value }) => [name.trim(), value])).toString();
  const address = `${origin}/${path.trim().replace(/^[/\\\s]+/, '')}`;
  return text ? `${address}${address.includes('?') ? '&' : '?'}${text}` : address;
}

export interface PreparedRequest {
  url: string;
  init: { method: string; headers: Record<string, string>; body?: string };
}

/** Puts the request together; throws with a text for the user when a field cannot be read. */
export function prepareRequest(origin: string, request: TryRequest): PreparedRequest {
  const { method, headers, body, bearer } = request;
  const given = headers.trim() ? parseJson(headers) : {};
  if (!isRecord(given)) throw new Error('Вкладка «Заголовки»: невалидный JSON объекта');
  const sendsBody = hasBody(method) && body.trim() !== '';
  const content = sendsBody ? parseJson(body) : undefined;
  if (sendsBody && content === undefined) throw new Error('Вкладка «Тело»: невалидный JSON');
  return {
    url: tryAddress(origin, request),
    init: {
      method,
      headers: {
        ...(sendsBody && { 'Content-Type': 'application/json' }),
        ...Object.fromEntries(Object.entries(given).map(([name, value]) => [name, String(value)])),
        ...(bearer.trim() && { Authorization: `Bearer ${bearer.trim()}` }),
      },
      ...(sendsBody && { body: JSON.stringify(content, null, 2) }),
    },
  };
}

/** The request as it goes out: with the password, and with whatever was typed as a placeholder since. */
export function requestToSend(origin: string, request: TryRequest, auth: TryAuth): PreparedRequest {
  const fill = <Value>(value: Value) =>
    mapTexts(fillExample(value, auth), (text) => (text === PASSWORD ? auth.password : text)) as Value;
  const inJson = (text: string, change: (value: unknown) => unknown) => {
    const value = parseJson(text);
    return value === undefined ? text : JSON.stringify(change(value));
  };
  return prepareRequest(origin, {
    ...request,
    query: request.query.map((row) => ({ ...row, value: fill(row.value) })),
    headers: inJson(request.headers, fill),
    body: inJson(request.body, (body) => fill(fillBody(body, auth))),
  });
}

/** A command for a terminal. The key stays a placeholder, like the password. */
export function requestSnippet({ url, init }: PreparedRequest): string {
  const quote = (text: string) => `'${text.replaceAll("'", "'\\''")}'`;
  const headers = Object.entries(init.headers).map(([name, value]) => {
    const shown = name.toLowerCase() === 'authorization' ? 'Bearer {{API_KEY}}' : value;
    return `  -H ${quote(`${name}: ${shown}`)}`;
  });
  const lines = [
    `curl -X ${init.method} ${quote(url)}`,
    ...headers,
    ...(init.body ? [`  -d ${quote(init.body)}`] : []),
  ];
  return lines.join(' \\\n');
}
