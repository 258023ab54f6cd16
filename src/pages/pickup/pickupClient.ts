import type { Account } from '@/lib/accounts/types';
import { errorTextFromBody, NoAnswerError } from '@/lib/http/errorTexts';
import { jsonPost } from '@/lib/http/jsonPost';
import { ApiError, fetchJson, withWordedFailure } from '@/lib/http/request';
import { allowPickupCacheWrites } from '@/lib/pickup/pickupCache';
import { isRecord, type WireRecord } from '@/lib/wire/record';

/** One action of the pickup system with its fields, without credentials. */
export interface PickupRpcRequest extends WireRecord {
  action: string;
  /** Lets the back end recognise a command that comes twice. */
  requestId?: string;
}

/** Sends a command and gives the answer. A refusal throws an `ApiError`; without an answer there is no status. */
export type PickupCall = (command: PickupRpcRequest) => Promise<WireRecord>;

const TIMEOUT_MS = 30_000;
/** These ask other services, or carry the driver's photos over a weak link. */
const LONG_TIMEOUT_MS = 100_000;
const LONG_ACTIONS: readonly unknown[] = ['check_route', 'billing_journal', 'complete'];

/** For each version of its stop or route: asked for it again, the driver has not seen that it is done. */
const DONE_ONCE: readonly unknown[] = ['start', 'arrive'];

/** Something else than the pickup system has answered. */
export const NO_ANSWER_TEXT = 'Некорректный ответ API';

/** The one road to the pickup system. Made of the login and password alone: making it lets their data onto the device again. */
export function createPickupClient({ login, password }: Pick<Account, 'login' | 'password'>): PickupCall {
  allowPickupCacheWrites(login);
  /** By command: the id of its first attempt, until somebody has answered it. What is done only once keeps it. */
  const openRequests = new Map<string, string>();

  return async ({ requestId, ...command }) => {
    const key = JSON.stringify(command);
    const sentId = requestId && (openRequests.get(key) ?? requestId);
    if (sentId) openRequests.set(key, sentId);
    const body = { ...command, ...(sentId && { requestId: sentId }), login, password };
    const signal = AbortSignal.timeout(LONG_ACTIONS.includes(command.action) ? LONG_TIMEOUT_MS : TIMEOUT_MS);
    const { accepted, ok, status, data } = await withWordedFailure(
      fetchJson('/api/pickup', { ...jsonPost(body), signal }),
      signal,
    );
    // A gateway's web page is no answer to the command: a mark that counted as sent would be lost with its photos.
    if (ok && !accepted) throw new NoAnswerError(NO_ANSWER_TEXT);
    // After a failure of the server nobody knows whether the command was carried out.
    if (status < 500 && !(ok && DONE_ONCE.includes(command.action))) openRequests.delete(key);
    if (!ok) throw new ApiError(status, errorTextFromBody(data, `Ошибка запроса (${status})`));
    return isRecord(data) ? data : {};
  };
}

/** The command never got through: no connection, or a server in trouble. */
export function isUndelivered(failure: unknown): boolean {
  return !(failure instanceof ApiError) || failure.status >= 500;
}

/** What a record of an answer says. Null says nothing, like a field that is left out. */
export function withoutNulls(record: object) {
  return Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined));
}
