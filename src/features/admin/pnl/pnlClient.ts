import { readAnswer } from '@/lib/http/answers';
import { answerText, errorTextFromBody, isJsonResponse, serverErrorText, unexplainedText } from '@/lib/http/errorTexts';
import { ApiError, bearerHeaders, sendRequest } from '@/lib/http/request';
import { isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { type ExpenseCategory, readExpenseCategory, readSubdivision, type Subdivision } from './pnlModel';

/** The name of all that is counted here: each cost, payment and revenue changes the figures of many views. */
export const PNL_DATA = 'pnl';

/** Under which paths the back end answers what the views call by a shorter name. */
export const PNL_API_PATHS: Readonly<Record<string, string>> = {
  '/api/pnl': '/api/pnl-report',
  '/api/operations': '/api/pnl-operations',
  '/api/credits': '/api/pnl-credits',
  '/api/income-categories': '/api/pnl-income-categories',
  '/api/expense-categories': '/api/pnl-expense-categories',
  '/api/expense-categories/from-statement': '/api/pnl-expense-categories-from-statement',
  '/api/subdivisions': '/api/pnl-subdivisions',
  '/api/manual-entry': '/api/pnl-manual-entry',
  '/api/sales/manual': '/api/pnl-sales-manual',
  '/api/statement': '/api/pnl-statement',
  '/api/unit-economics': '/api/pnl-unit-economics',
  '/api/charts': '/api/pnl-charts',
  '/api/charts/monthly-margin': '/api/pnl-charts-monthly-margin',
  '/api/alerts': '/api/pnl-alerts',
  '/api/rules': '/api/pnl-rules',
  '/api/upload/bank': '/api/pnl-upload-bank',
  '/api/upload/sales': '/api/pnl-upload-sales',
  '/api/upload/statement': '/api/pnl-upload-statement',
  '/api/upload/expenses': '/api/pnl-upload-expenses',
  '/api/pnl-sales-auto': '/api/pnl-sales-auto',
  '/api/timesheet-accruals': '/api/pnl-timesheet-accruals',
};

/** Collections whose rows have a path of their own: what follows the prefix is the row's id. */
export const PNL_API_ID_PATHS: Readonly<Record<string, string>> = {
  '/api/expense-categories/': '/api/pnl-expense-categories',
  '/api/income-categories/': '/api/pnl-income-categories',
  '/api/subdivisions/': '/api/pnl-subdivisions',
};

/** The back end has one path for a collection and its rows, and tells them apart by the query. */
export function resolvePnlApiPath(path: string): string {
  const known = PNL_API_PATHS[path];
  if (known) return known;
  for (const [prefix, collection] of Object.entries(PNL_API_ID_PATHS)) {
    const id = path.startsWith(prefix) ? path.slice(prefix.length) : '';
    if (id && id !== 'from-statement') return `${collection}?id=${encodeURIComponent(id)}`;
  }
  return path;
}

export type PnlParams = Readonly<Record<string, string | number | undefined>>;

/** Begins with "/api/", so that it is sent to wherever the API lives. Empty values are left out. */
export function pnlApiUrl(path: string, params: PnlParams = {}): string {
  const address = resolvePnlApiPath(path);
  const given = Object.entries(params).filter(([, value]) => value);
  // As it is: a rewritten query would have "+" for a blank.
  if (given.length === 0) return address;
  const [place, query] = address.split('?');
  const search = new URLSearchParams(query);
  for (const [name, value] of given) search.set(name, String(value));
  return `${place}?${search}`;
}

/**
 * A refusal in JSON is an answer like any other, with its reason under `error`; a failure without JSON throws.
 * A gateway's web page is neither a good answer nor a reason to show.
 */
export async function readPnlResponse(response: Response): Promise<unknown> {
  const { accepted, status, data, isJson, isWebPage, text } = await readAnswer(response);
  const isDeclaredJson = isJsonResponse(response) && (isJson || !text);
  if (accepted) return isDeclaredJson ? data : {};
  if (isDeclaredJson) return withReason(data, status);
  throw new ApiError(status, answerText(text) || unexplainedText(status, 'Ошибка'), isWebPage);
}

/** The status of each refusal that was handed on as an answer, for those who want to know what became of their change. */
const refusedWith = new WeakMap<object, number>();

/** Whoever asked looks for `error` alone: without it a refusal would pass for a month without rows. */
function withReason(refusal: unknown, status: number): WireRecord {
  const fields = isRecord(refusal) ? refusal : {};
  const error = errorTextFromBody(refusal, '') || serverErrorText(refusal) || `Ошибка ${status}`;
  const answer = { ...fields, error };
  refusedWith.set(answer, status);
  return answer;
}

/** Throws the reason of a refusal. */
export function acceptedAnswer(answer: unknown): unknown {
  const refusal = errorTextFromBody(answer, '');
  if (refusal) throw new ApiError((isRecord(answer) && refusedWith.get(answer)) || 200, refusal);
  return answer;
}

interface PnlRequest {
  method?: string;
  params?: PnlParams;
  json?: object;
  form?: FormData;
}

function send(token: string, path: string, { method, params, json, form }: PnlRequest): Promise<Response> {
  return sendRequest(pnlApiUrl(path, params), {
    method,
    headers: bearerHeaders(token, json && { 'Content-Type': 'application/json' }),
    body: json ? JSON.stringify(json) : form,
    cache: method ? undefined : 'no-store',
  });
}

export async function pnlGet(token: string, path: string, params?: PnlParams): Promise<unknown> {
  return readPnlResponse(await send(token, path, { params }));
}

export async function pnlPostJson(token: string, path: string, json: object): Promise<unknown> {
  return readPnlResponse(await send(token, path, { method: 'POST', json }));
}

export async function pnlPatchJson(token: string, path: string, json: object): Promise<unknown> {
  return readPnlResponse(await send(token, path, { method: 'PATCH', json }));
}

/** The answer comes unread, whatever its status. */
export function pnlPostRaw(token: string, path: string, form: FormData): Promise<Response> {
  return send(token, path, { method: 'POST', form });
}

/** The answer comes unread, whatever its status. */
export function pnlDelete(token: string, path: string): Promise<Response> {
  return send(token, path, { method: 'DELETE' });
}

export async function fetchSubdivisions(token: string): Promise<Subdivision[]> {
  return rowsOf(acceptedAnswer(await pnlGet(token, '/api/subdivisions'))).map(readSubdivision);
}

export async function fetchPnlExpenseCategories(token: string): Promise<ExpenseCategory[]> {
  return rowsOf(acceptedAnswer(await pnlGet(token, '/api/expense-categories'))).map(readExpenseCategory);
}

/** Deletes a row. A refusal throws, with the back end's reason where it gave one. */
export async function deletePnlRow(token: string, path: string): Promise<void> {
  acceptedAnswer(await readPnlResponse(await pnlDelete(token, path)));
}

/** The answer to an uploaded file. Whatever is no good answer throws, with the back end's reason where it gave one. */
export async function uploadPnlFile(token: string, path: string, form: FormData): Promise<WireRecord> {
  const { accepted, status, data, isJson, isWebPage } = await readAnswer(await pnlPostRaw(token, path, form));
  const refusal = errorTextFromBody(data, accepted && isJson && isRecord(data) ? '' : 'Ошибка загрузки');
  if (refusal || !isRecord(data)) throw new ApiError(status, refusal, isWebPage);
  return data;
}
