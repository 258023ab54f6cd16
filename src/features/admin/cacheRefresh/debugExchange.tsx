import { maskCredentials, maskRecord } from '@/lib/download/upstreamRequest';
import { asText, type WireRecord } from '@/lib/wire/record';
import styles from './cacheRefresh.module.css';

/** What was asked of a system behind the back end, and what it answered: texts for an administrator, without credentials. */
export interface DebugExchange {
  debugRequest: string;
  debugResponse: string;
}

export const NO_EXCHANGE: DebugExchange = { debugRequest: '', debugResponse: '' };

/** The command with which the back end called, as far as its answer tells. */
export function debugRequestText({ upstream_curl, upstream_url }: WireRecord, fallback: string): string {
  const address = asText(upstream_url);
  return asText(upstream_curl) || (address && `curl --location '${address}'`) || fallback;
}

/** `data` is the text as JSON, an empty object where it is none. */
export function debugResponseText(status: number, text: string, data: WireRecord): string {
  const hasFields = Object.keys(data).length > 0;
  return `HTTP ${status}\n${text ? (hasFields ? JSON.stringify(data, null, 2) : text) : '{}'}`;
}

/**
 * The exchange of an answer. Where that doesn't tell its request, the example stands in, or else the console's own.
 * The record is masked before it becomes text: in JSON a quoted command line can no longer be told from its end.
 */
export function buildDebugExchange(
  status: number,
  text: string,
  data: WireRecord,
  clientRequest: string,
  exampleRequest = clientRequest,
): DebugExchange {
  return {
    debugRequest: maskCredentials(debugRequestText(data, exampleRequest)),
    debugResponse: debugResponseText(status, maskCredentials(text), maskRecord(data)),
  };
}

export function buildDebugError(request: string, message: string): DebugExchange {
  return {
    debugRequest: maskCredentials(request),
    debugResponse: maskCredentials(`Ошибка: ${message || 'Неизвестная ошибка'}`),
  };
}

/** The console's own request as a command line. The placeholder stands for the token, which is never shown. */
export function consoleCommand(path: string, json?: object): string {
  return [
    `curl -X POST "${window.location.origin}${path}"`,
    '-H "Authorization: Bearer <adminToken>"',
    ...(json ? ['-H "Content-Type: application/json"', `-d '${JSON.stringify(json)}'`] : []),
  ].join(' ');
}

export function DebugExchangeView({ debugRequest, debugResponse }: DebugExchange) {
  if (!debugRequest && !debugResponse) return null;
  return (
    <div className={`allow-text-select ${styles.exchange}`}>
      {debugRequest && (
        <>
          <h3>Запрос:</h3>
          <pre>{debugRequest}</pre>
        </>
      )}
      {debugResponse && (
        <>
          <h3>Ответ:</h3>
          <pre>{debugResponse}</pre>
        </>
      )}
    </div>
  );
}
