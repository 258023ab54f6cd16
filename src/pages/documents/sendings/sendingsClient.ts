import type { AuthRecord } from '@/lib/accounts/types';
import { errorTextFromBody, unexplainedText } from '@/lib/http/errorTexts';
import { apiRequest, credentialHeaders, requestJson } from '@/lib/http/request';
import { asText, isRecord, rowsOf, type WireRecord } from '@/lib/wire/record';
import { documentsAuthHeaders } from '../documentsAuthHeaders';

// The reads of marks and ferries never throw: a sending is shown without them.

async function orNull<T>(read: Promise<T>): Promise<T | null> {
  return read.catch(() => null);
}

const mapOf = (answer: unknown): WireRecord | null => (isRecord(answer) && isRecord(answer.map) ? answer.map : null);

export type EorStatus = 'entry_allowed' | 'full_inspection' | 'turnaround';

/** By the sending's row key. */
export type EorStatusMap = Record<string, EorStatus[]>;

export const EOR_STATUSES: readonly EorStatus[] = ['entry_allowed', 'full_inspection', 'turnaround'];

export async function fetchSendingsEor(auth: AuthRecord): Promise<EorStatusMap | null> {
  const map = mapOf(
    await orNull(requestJson('/api/sendings-eor', { headers: documentsAuthHeaders(auth), failure: '' })),
  );
  if (!map) return null;
  const readStatuses = (marks: unknown) =>
    EOR_STATUSES.filter((status) => Array.isArray(marks) && marks.includes(status));
  return Object.fromEntries(Object.entries(map).map(([rowKey, marks]) => [rowKey, readStatuses(marks)]));
}

export interface SendingEorBody {
  login: string;
  password: string;
  inn: string | null;
  rowKey: string;
  statuses: readonly EorStatus[];
  sendingNumber: string | null;
  sendingDate: string | null;
}

export async function saveSendingEor(body: SendingEorBody): Promise<void> {
  await requestJson('/api/sendings-eor', { json: body, failure: 'HTTP error' });
}

const PLAN_DATE_PATH = '/api/sendings-plan-date';

/** The back end writes a planned date into the accounting system cargo by cargo; this is one cargo's turn. */
export interface PlanDateTask {
  cargo_number: string;
  /** "YYYY-MM-DD". */
  target_date: string;
  /** pending, sending, verifying, done, uncertain or error. */
  state: string;
  last_error: string;
  updated_at: string;
}

const readPlanDateTask = (task: WireRecord): PlanDateTask => ({
  cargo_number: asText(task.cargo_number),
  target_date: asText(task.target_date),
  state: asText(task.state),
  last_error: asText(task.last_error),
  updated_at: asText(task.updated_at),
});

/** Null when the answer names no tasks. */
const readPlanDateTasks = (answer: unknown): PlanDateTask[] | null =>
  isRecord(answer) && Array.isArray(answer.tasks) ? rowsOf(answer, ['tasks']).map(readPlanDateTask) : null;

function postPlanDate(auth: AuthRecord, json: object, failure: string): Promise<unknown> {
  return requestJson(PLAN_DATE_PATH, { headers: documentsAuthHeaders(auth), json, failure });
}

/** `tasks` is null when the back end is too old to keep a queue. */
export async function enqueuePlanDate(date: string, cargoNumbers: readonly string[], auth: AuthRecord) {
  const answer = await postPlanDate(auth, { date, cargoNumbers }, 'Не удалось поставить дату в очередь');
  return { queued: Number(isRecord(answer) && answer.queued) || 0, tasks: readPlanDateTasks(answer) };
}

/** Null, as above, when the back end keeps no queue. */
export async function fetchPlanDateTasks(auth: AuthRecord, cargoNumbers: readonly string[]) {
  return readPlanDateTasks(
    await postPlanDate(auth, { action: 'status', cargoNumbers }, 'Не удалось прочитать очередь'),
  );
}

/** Gives the task's new state, null when the answer doesn't tell it. */
export async function resumePlanDateTask(auth: AuthRecord, task: PlanDateTask): Promise<PlanDateTask | null> {
  const { cargo_number: cargoNumber, target_date: date, updated_at: updatedAt } = task;
  const json = { action: 'resume', cargoNumber, date, updatedAt };
  const answer = await postPlanDate(auth, json, 'Не удалось продолжить');
  return isRecord(answer) && isRecord(answer.task) ? readPlanDateTask(answer.task) : null;
}

export interface Ferry {
  id: string;
  name: string;
  mmsi: string;
}

export async function loadFerriesForSendings(): Promise<Ferry[]> {
  const answer = await orNull(apiRequest('/api/ferries-list'));
  return rowsOf(answer, ['ferries']).map(({ id, name, mmsi }) => ({
    id: asText(id),
    name: asText(name),
    mmsi: asText(mmsi),
  }));
}

export interface SendingFerry {
  ferry_id: string;
  ferry_name: string;
  /** When the ferry arrives, as the back end writes it; "" when unknown. */
  eta: string;
}

/** By the sending's row key. */
export type SendingFerryMap = Record<string, SendingFerry>;

export async function fetchSendingFerryMap(login: string, password: string): Promise<SendingFerryMap> {
  const map = mapOf(
    await orNull(apiRequest('/api/sendings-ferry', { headers: credentialHeaders({ login, password }) })),
  );
  const ferries: SendingFerryMap = {};
  for (const [rowKey, ferry] of Object.entries(map ?? {})) {
    if (!isRecord(ferry)) continue;
    ferries[rowKey] = {
      ferry_id: asText(ferry.ferry_id),
      ferry_name: asText(ferry.ferry_name),
      eta: asText(ferry.eta),
    };
  }
  return ferries;
}

export interface SendingFerryBody {
  login: string;
  password: string;
  inn?: string;
  rowKey: string;
  /** Left out to take the ferry off the sending. */
  ferryId?: number;
  eta: string | null;
}

export async function saveSendingFerry(body: SendingFerryBody): Promise<unknown> {
  return requestJson('/api/sendings-ferry', {
    json: body,
    failure: (answer, { status }) =>
      status === 401
        ? 'Сохранение парома доступно только зарегистрированным пользователям. Войдите по email.'
        : errorTextFromBody(answer, unexplainedText(status)),
  });
}
