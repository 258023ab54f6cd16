import type { AuthRecord } from '@/lib/accounts/types';
import { errorTextFromBody } from '@/lib/http/errorTexts';
import { fetchJson, loginHeaders } from '@/lib/http/request';
import { asText, isRecord, type WireRecord } from '@/lib/wire/record';

// The summaries are steered with the administrator's login and password, not with the console's token. Not every back end
// knows them under the same address.

export const SUMMARY_ENDPOINTS = ['/api/invoices', '/api/admin-weekly-summary', '/api/perevozki'] as const;
/** For what starts, drives and stops a mailing. */
export const SUMMARY_JOB_ENDPOINTS = ['/api/admin-weekly-summary', '/api/invoices', '/api/perevozki'] as const;

const OUTDATED = 'Устаревший API: обновите сервер (quarn-summary / invoices action=users)';

/** Asks the endpoints one after the other, until one knows the action. Any other refusal is final. */
export async function postSummaryAction(
  endpoints: readonly string[],
  body: WireRecord,
  login: string,
  password: string,
): Promise<WireRecord> {
  let lastError = 'Ошибка запроса';
  for (const endpoint of endpoints) {
    const { accepted, ok, status, data } = await fetchJson(endpoint, {
      method: 'POST',
      headers: loginHeaders({ login, password }),
      body: JSON.stringify(body),
    });
    if (ok) {
      // A web page in place of an answer has done nothing of what was asked.
      if (accepted && isRecord(data) && isAnswerTo(body.action, data)) return data;
      lastError = OUTDATED;
    } else {
      lastError = errorTextFromBody(data, `HTTP ${status}`);
      const isUnknown =
        lastError === 'API route not found' || (isRecord(data) && asText(data.path).includes('not found'));
      if (!isUnknown) break;
    }
  }
  throw new Error(lastError);
}

/** An outdated endpoint overlooks the action, and answers with its list of invoices or shipments. */
function isAnswerTo(action: unknown, data: WireRecord): boolean {
  return action === 'users' ? isSummaryDirectory(data) : !('items' in data || 'Invoices' in data);
}

export function isSummaryDirectory(answer: unknown): answer is WireRecord {
  return isRecord(answer) && ('users' in answer || 'customers' in answer);
}

/** `postSummaryAction` for somebody; the job's actions have an order of endpoints of their own. */
export function askSummary(
  { login, password, isRegisteredUser }: AuthRecord,
  action: string,
  fields: WireRecord = {},
  endpoints: readonly string[] = SUMMARY_ENDPOINTS,
): Promise<WireRecord> {
  return postSummaryAction(
    endpoints,
    { login, password, isRegisteredUser: isRegisteredUser === true, action, ...fields },
    login,
    password,
  );
}
