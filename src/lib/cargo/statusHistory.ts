import type { AuthRecord } from '@/lib/accounts/types';
import { CARGO_DETAIL_PATH } from '@/lib/http/endpoints';
import { toNetworkError } from '@/lib/http/errorTexts';
import { ApiError, requestJson } from '@/lib/http/request';
import { asText, firstNonEmptyText, firstPresent, isRecord, type WireRecord } from '@/lib/wire/record';
import { canonicalCargoNumber } from './cargoNumber';
import { extractNomenclatureRows } from './nomenclature';
import type { Perevozka } from './perevozka';
import { containersOf, parseStatusSteps, type StatusStep, unwrapSingleRecord } from './statusChain';

const TIME_LIMIT_MS = 58_000;
const FAILURE_TEXT = 'Не удалось загрузить статусы';

export interface CargoStatusHistory {
  /** Null when the answer holds no history. */
  steps: StatusStep[] | null;
  nomenclature: WireRecord[];
  /** The mainline vehicle; texts are "" when unknown. */
  meta: { autoReg: string; autoType: string; driver: string };
}

export interface StatusRequestOptions {
  /** Ask under the back end's own access, without the account's credentials. */
  forceServiceAuth?: boolean;
}

type StatusRequest = [auth: AuthRecord, number: string, cargo: Perevozka, options?: StatusRequestOptions];

/** The history of one cargo; when the account is shown at most one step, the service form is asked too. */
export async function fetchCargoStatusHistory(...request: StatusRequest): Promise<CargoStatusHistory> {
  const [auth, number, cargo, options] = request;
  const own = await askForHistory(...request);
  const ownSteps = own.steps?.length ?? 0;
  if (ownSteps > 1 || options?.forceServiceAuth) return historyOf(own);
  const service = await askForHistory(auth, number, cargo, { forceServiceAuth: true });
  return historyOf((service.steps?.length ?? 0) > ownSteps ? service : own);
}

export async function fetchCargoStatusSteps(...request: StatusRequest): Promise<StatusStep[]> {
  return (await fetchCargoStatusHistory(...request)).steps ?? [];
}

export async function fetchCargoStatusOnce(...request: StatusRequest): Promise<CargoStatusHistory> {
  return historyOf(await askForHistory(...request));
}

interface HistoryAnswer extends CargoStatusHistory {
  /** Why there is no history. Some refusals come with a good status. */
  refusal: string;
}

function historyOf({ refusal, ...history }: HistoryAnswer): CargoStatusHistory {
  if (refusal) throw new ApiError(200, refusal);
  return history;
}

async function askForHistory(...[auth, number, cargo, options]: StatusRequest): Promise<HistoryAnswer> {
  const inn = asText(firstPresent(cargo, ['INN', 'Inn', 'inn']) ?? auth.inn);
  const answer = await postStatusRequest({
    ...(options?.forceServiceAuth ? {} : { login: auth.login, password: auth.password }),
    number: canonicalCargoNumber(number),
    ...(inn && { inn }),
    ...(auth.isRegisteredUser && !options?.forceServiceAuth && { isRegisteredUser: true }),
  });
  const steps = parseStatusSteps(answer, cargo);
  return {
    steps: steps.length > 0 ? steps : null,
    nomenclature: extractNomenclatureRows(answer),
    meta: readVehicle(answer),
    refusal: steps.length > 0 ? '' : refusalOf(Array.isArray(answer) ? answer[0] : answer),
  };
}

async function postStatusRequest(json: WireRecord): Promise<unknown> {
  try {
    return await requestJson(CARGO_DETAIL_PATH, {
      json,
      signal: AbortSignal.timeout(TIME_LIMIT_MS),
      failure: (answer, { ok, status }) => refusalText(answer) || (ok ? FAILURE_TEXT : `Ошибка ${status}`),
    });
  } catch (failure) {
    const late = failure instanceof Error && ['TimeoutError', 'AbortError'].includes(failure.name);
    throw late ? new Error('Превышено время ожидания статусов перевозки') : toNetworkError(failure);
  }
}

/** Good answers may carry the field, too, with nothing in it. */
function refusalOf(answer: unknown): string {
  return isRecord(answer) && answer.error ? refusalText(answer) || FAILURE_TEXT : '';
}

function refusalText(body: unknown): string {
  return isRecord(body) ? firstNonEmptyText(body, ['error', 'details']) : '';
}

function readVehicle(answer: unknown): CargoStatusHistory['meta'] {
  const body = unwrapSingleRecord(answer);
  const records = isRecord(body) ? [body, ...containersOf(body)] : [];
  if (isRecord(body) && Array.isArray(body.items) && isRecord(body.items[0])) records.push(body.items[0]);
  const find = (...keys: string[]) => {
    for (const record of records) {
      const text = firstNonEmptyText(record, keys);
      if (text) return text;
    }
    return '';
  };
  return {
    autoReg: find('AutoReg', 'autoReg', 'AutoREG'),
    autoType: find('AutoType', 'autoType', 'TypeOfTranzit', 'TypeOfTransit'),
    driver: find('Driver', 'driver', 'DriverFio', 'DriverName'),
  };
}
